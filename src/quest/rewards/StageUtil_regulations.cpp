/*
 * Decides which units may enter a quest and puts that into words. createQuestRegulation() turns
 * the quest's three lists of ids into flags and counts, and both the checks and the explanations
 * work from these. Rarity, element and attribute are judged separately, and a unit has to pass all
 * three. The checks gather every failed condition instead of stopping at the first, so that
 * regulationMessage() can list them together.
 */
#include "quest/rewards/StageUtil.h"

#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"

#include <algorithm>

namespace StageUtil {
namespace {

constexpr const char* kRarityNames[] = {"Ｎ", "Ｒ", "ＳＲ", "ＳＳＲ"};

/// In the order of RegulationElement::allowed. A quest numbers the elements in its own way.
struct Element {
    int32_t regulationId;
    std::string_view word;
};
// The position in this table is the place of the flag: id 3 is green at place 1, id 2 is blue at
// place 2. This order has to match the flags, since both checks and names go by it.
constexpr Element kElements[] = {{1, "red"},   {3, "green"}, {2, "blue"},  {4, "white"},
                                 {5, "black"}, {7, "gold"},  {8, "silver"}};

constexpr int32_t kFromR = 11, kFromSSR = 13; // "R or above" to "SSR or above"
constexpr int32_t kFirstGroup = 11;

/// Nothing for a place outside of the flags.
template <size_t count>
void allow(std::bitset<count>& flags, int64_t place)
{
    if (place >= 0 && place < static_cast<int64_t>(count)) flags.set(static_cast<size_t>(place));
}

template <size_t count>
bool allows(const std::bitset<count>& flags, int64_t place)
{
    return place >= 0 && place < static_cast<int64_t>(count) && flags[static_cast<size_t>(place)];
}

// `names` is what the list starts with, so that a second set of flags can continue the list of a
// first one. A comma is added only when something stands before it.
template <size_t count, class Namer>
std::string namesOf(const std::bitset<count>& flags, Namer nameAt, std::string names = "")
{
    for (size_t i = 0; i < count; ++i)
        if (flags[i]) names += (names.empty() ? "" : ",") + std::string(nameAt(i));
    return names;
}

RegulationRarity createQuestRegulationRarity(const std::vector<int32_t>& ids)
{
    RegulationRarity regulation;
    for (const int32_t id : ids) {
        if (id >= 1 && id <= std::ssize(kRarityNames)) {
            allow(regulation.allowed, id - 1);
            ++regulation.count;
        } else if (id >= kFromR && id <= kFromSSR) {
            // Turns the id into the lowest rank allowed: 11 gives 2 for R, 13 gives 4 for SSR.
            const int rank = id - kFromR + 2;
            // Of several such ids the most generous wins: 12 and 13 together give 3, SR or above.
            regulation.atLeast = regulation.atLeast == 0 ? rank : std::min(regulation.atLeast, rank);
            // The limit itself is in `atLeast`; the count only has to be other than 0 for the rule
            // to apply.
            regulation.count = 1;
        }
    }
    return regulation;
}

RegulationElement createQuestRegulationElement(const std::vector<int32_t>& ids)
{
    // Counts ids without a flag too. A list of nothing but unknown ids therefore still is a
    // restriction, and one that no element meets.
    RegulationElement regulation{.count = static_cast<int>(ids.size())};
    for (const int32_t id : ids)
        allow(regulation.allowed, std::ranges::find(kElements, id, &Element::regulationId) - kElements);
    return regulation;
}

RegulationAttribute createQuestRegulationAttribute(const std::vector<int32_t>& ids)
{
    RegulationAttribute regulation{.count = static_cast<int>(ids.size())};
    for (const int64_t id : ids) {
        // One list holds both kinds: ids 1 to 5 are parts of the story, ids from 11 on are groups.
        // Each id is offered to both sets, and allow() drops it where it falls outside: 2 is part
        // place 1 but group place -9.
        allow(regulation.parts, id - 1);
        allow(regulation.groups, id - kFirstGroup);
    }
    return regulation;
}

bool isAllowed(const RegulationElement& regulation, const UserCardInfo& unit)
{
    return regulation.count == 0 ||
           allows(regulation.allowed,
                  std::ranges::find(kElements, unit.mainElement, &Element::word) - kElements);
}

/// A character of whose groups nothing is known gets the benefit of the doubt.
bool isAllowed(const RegulationAttribute& regulation, const CharacterInfo& character)
{
    if (regulation.count == 0) return true;
    const auto groups = CharacterGroups::ofCharacter(character.characterId);
    if (!groups) return true;
    // One match is enough, be it a group or the part of the story. A chapter of 0 gives place -1,
    // which matches nothing.
    return (*groups & regulation.groups).any() || allows(regulation.parts, int64_t{character.chapter} - 1);
}

} // namespace

Regulation createQuestRegulation(const StageMapQuestInfo& quest)
{
    return {createQuestRegulationRarity(quest.rarityRegulationIds),
            createQuestRegulationElement(quest.colorRegulationIds),
            createQuestRegulationAttribute(quest.attributeRegulationIds)};
}

// --- Checking

bool isCardRegulationRarity(const RegulationRarity& regulation, int rank)
{
    if (regulation.count == 0) return true;
    // A lower limit goes before the single flags: with 3, ranks 3 and 4 pass. Ranks start at 1 and
    // flags at 0.
    return regulation.atLeast != 0 ? rank >= regulation.atLeast : allows(regulation.allowed, rank - 1);
}

kBattleTypeRegulationResult isValidCardBattleTypeRegulation(const UserCardInfo& unit,
                                                            const Regulation& regulation)
{
    return {.failsElement = !isAllowed(regulation.element, unit),
            .failsRarity = !isCardRegulationRarity(regulation.rarity, unit.rarity / 100),
            .failsAttribute = !isAllowed(regulation.attribute, unit.character)};
}

kBattleTypeRegulationResult isValidDeckBattleTypeRegulation(const UserDeckInfo& team,
                                                            const UserCardInfo& supporter,
                                                            const StageMapQuestInfo& quest)
{
    // Built once here, as it is the same for each unit of the team.
    const Regulation regulation = createQuestRegulation(quest);
    kBattleTypeRegulationResult all;
    const auto check = [&](const UserCardInfo& unit) {
        if (unit.userCardId == 0) return;
        const kBattleTypeRegulationResult one = isValidCardBattleTypeRegulation(unit, regulation);
        // One failing unit is enough to fail the whole team on that condition.
        all.failsElement |= one.failsElement;
        all.failsRarity |= one.failsRarity;
        all.failsAttribute |= one.failsAttribute;
    };
    for (const UserDeckInfo::Member& member : team.members)
        check(member.card);
    check(supporter);
    return all;
}

// --- Explaining: who may enter, or who may not where that is shorter

std::string createQuestRegulationRarityExplanation(const RegulationRarity& regulation)
{
    if (regulation.count == 0) return "";
    if (regulation.count == std::ssize(kRarityNames)) return "全レアリティ";
    // A limit of 3 reads "レアリティがＳＲ以上".
    if (regulation.atLeast != 0) return fill("レアリティが%s以上", {kRarityNames[regulation.atLeast - 1]});
    const auto nameAt = [](size_t i) { return kRarityNames[i]; };
    // One or two rarities are named. With three it is shorter to name the one left out: N, R and
    // SR give "ＳＳＲ以外".
    return "レアリティが" + (regulation.count < 3 ? namesOf(regulation.allowed, nameAt)
                                                  : namesOf(~regulation.allowed, nameAt) + "以外");
}

std::string createQuestRegulationElementExplanation(const RegulationElement& regulation)
{
    if (regulation.count == 0) return "";
    if (regulation.count == std::ssize(kElements)) return "全属性";
    // Up to five elements are named; with six of the seven, only the missing one is, followed by
    // "属性以外".
    const bool namesAllowed = regulation.count < 6;
    const std::string names = namesOf(namesAllowed ? regulation.allowed : ~regulation.allowed, [](size_t i) {
        return UtilFunc::getConvertStringColorName(kElements[i].word);
    });
    // No names are left when none of the ids was known, and then the phrase is dropped rather than
    // left without a subject.
    return names.empty() ? "" : names + (namesAllowed ? "属性" : "属性以外");
}

std::string createQuestRegulationAttributeExplanation(const RegulationAttribute& regulation)
{
    // Parts come first, and the groups go on in the same list. Without any flags the result is
    // empty, so no count is needed.
    const std::string parts = namesOf(regulation.parts, [](size_t i) { return fill("%d部", {i + 1}); });
    return namesOf(regulation.groups, &CharacterGroups::nameOf, parts);
}

std::string createQuestRegulationExplanation(const StageMapQuestInfo& quest)
{
    if (!quest.getEventTypeRegulation()) return "";
    const Regulation regulation = createQuestRegulation(quest);
    const std::string rarity = createQuestRegulationRarityExplanation(regulation.rarity);
    const std::string element = createQuestRegulationElementExplanation(regulation.element);
    const std::string attribute = createQuestRegulationAttributeExplanation(regulation.attribute);

    // For SR or above, red, and part 2 the pieces join to "レアリティがＳＲ以上の赤属性かつ、2部ユニットが突入可能ッ！". The
    // joining words appear only beside a piece that isn't empty, "かつ、" only between two of them.
    std::string sentence = quest.isTowerBattle ? "このフロアは" : "このクエストは";
    if (!rarity.empty()) sentence += rarity + "の";
    sentence += element;
    if (!element.empty() && !attribute.empty()) sentence += "かつ、";
    return sentence + attribute + "ユニットが突入可能ッ！";
}

std::string regulationMessage(const kBattleTypeRegulationResult& result)
{
    // The heading is there in any case, so this makes sense only for a result that isn't valid.
    std::string message = "下記条件を満たしておりません\n";
    if (result.failsElement) message += "・属性\n";
    if (result.failsRarity) message += "・レアリティ\n";
    if (result.failsAttribute) message += "・その他条件\n";
    return message;
}

} // namespace StageUtil
