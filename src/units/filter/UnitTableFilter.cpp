#include "units/filter/UnitTableFilter.h"

#include "game/core/records/PersonalDatabase.h"
#include "game/core/records/UserCardFavoriteDatabase.h"

namespace {

using Filter = UnitTableFilter;

constexpr uint64_t flags(std::initializer_list<int> bits)
{
    uint64_t all = 0;
    for (int bit : bits)
        all |= Filter::flag(bit);
    return all;
}

constexpr uint64_t flagsFromTo(int first, int last)
{
    uint64_t all = 0;
    for (int bit = first; bit <= last; ++bit)
        all |= Filter::flag(bit);
    return all;
}

constexpr uint64_t kElementFlags = flags({Filter::kWhite, Filter::kBlack, Filter::kGreen, Filter::kBlue,
                                          Filter::kRed, Filter::kGold, Filter::kSilver});
constexpr uint64_t kBreakSkillFlags = flagsFromTo(Filter::kBreakSkill1, Filter::kBreakSkill1 + 7);
constexpr uint64_t kRarityFlags = flagsFromTo(Filter::kRarityR, Filter::kRaritySSR);
constexpr uint64_t kExtraFlags = flags({Filter::kSpecialSlot, Filter::kLinkSkill, Filter::kOnlySupport});
constexpr uint64_t kPartFlags = flagsFromTo(Filter::kPart1, Filter::kPartAll) | Filter::flag(Filter::kPart5);
constexpr uint64_t kGroupFlags =
    flagsFromTo(Filter::kVampire, Filter::kBellamont) | flagsFromTo(Filter::kGang, Filter::kHushwingTeam);
constexpr uint64_t kFavoriteFlag = Filter::flag(Filter::kFavorite);
constexpr uint64_t kFrogFlag = Filter::flag(Filter::kFrog);

constexpr uint64_t kAllButFavorites = kElementFlags | kFrogFlag | kBreakSkillFlags | kRarityFlags |
                                      kExtraFlags | kPartFlags | kGroupFlags |
                                      flags({Filter::kVariable, Filter::kAssist});
constexpr uint64_t kAbilityFlags = flags({Filter::kAbilityReleased, Filter::kAffordable});
constexpr uint64_t kHighRarities = flags({Filter::kRaritySR, Filter::kRaritySSR});

/// Where a list's filter is stored, and what it offers.
struct Stored {
    uint64_t UserAction::*flags = nullptr;
    uint64_t offered = 0;
};

Stored storedOf(int context)
{
    switch (context) {
    case Filter::kImitation:
    case Filter::kUnits:
    case Filter::kTowerMembers:
    case Filter::kBulkSelection:
    case Filter::kCommon: return {&UserAction::unitFilterType, kAllButFavorites | kFavoriteFlag};
    case Filter::kFusionMaterials:
    case Filter::kSale: return {&UserAction::unitFilterType, kAllButFavorites};
    case Filter::kLimitBreak:
        return {&UserAction::unitLimitFilterType, kElementFlags | Filter::flag(Filter::kLastLevel)};
    case Filter::kBreakSkills:
        return {&UserAction::unitAntiAreaSkillFilterType,
                kElementFlags | kBreakSkillFlags | Filter::flag(Filter::kGrowing)};
    case Filter::kAutoSale:
        return {&UserAction::unitAutoSellFilterType, flags({Filter::kGoldFrog, Filter::kNormal})};
    case Filter::kSupporters:
        return {&UserAction::unitEquipAbilityFilterType, kAbilityFlags | Filter::flag(Filter::kEquipped)};
    case Filter::kVariableSlot:
        return {&UserAction::unitVariableFilterType, kHighRarities | flags({Filter::kGold, Filter::kSilver})};
    case Filter::kGoldSupporters:
        return {&UserAction::unitEquipVariableAbilityGoldFilterType,
                kAbilityFlags | flags({Filter::kGreen, Filter::kBlue, Filter::kRed, Filter::kGold})};
    case Filter::kSilverSupporters:
        return {&UserAction::unitEquipVariableAbilitySilverFilterType,
                kAbilityFlags | flags({Filter::kBlack, Filter::kWhite, Filter::kSilver})};
    case Filter::kAssistSlot: return {&UserAction::unitAssistFilterType, kElementFlags | kHighRarities};
    default: return {};
    }
}

/// By mainElementNumber; 0 for one that no filter knows.
constexpr int kElementBits[] = {
    0, Filter::kWhite, Filter::kBlack, Filter::kGreen, Filter::kBlue, Filter::kRed,
    0, Filter::kGold,  Filter::kSilver};
/// By rarity / 100.
constexpr int kRarityBits[] = {0, 0, Filter::kRarityR, Filter::kRaritySR, Filter::kRaritySSR};
/// By chapter.
constexpr int kPartBits[] = {0, 28, 29, 30, 31, Filter::kPart5, 0, 0, 0, 0, Filter::kPartAll};
/// In the order of `CharacterGroups::Group`.
constexpr int kGroupBits[] = {Filter::kVampire,    Filter::kRipple,      Filter::kLumenUser,
                              Filter::kHarrowgate, Filter::kBellamont,   Filter::kObelithMen,
                              Filter::kGang,       Filter::kDunmoorTeam, Filter::kHushwingTeam};

template <size_t N>
uint64_t lookUp(const int (&bits)[N], int32_t index)
{
    const int bit = index >= 0 && index < static_cast<int32_t>(N) ? bits[index] : 0;
    return bit ? Filter::flag(bit) : 0;
}

uint64_t breakSkill(int32_t id)
{
    constexpr int32_t kFirstId = 10'100'000, kIdsOfAKind = 100'000, kKinds = 8;
    const int32_t kind = id / kIdsOfAKind - kFirstId / kIdsOfAKind;
    return kind >= 0 && kind < kKinds ? Filter::flag(Filter::kBreakSkill1 + kind) : 0;
}

} // namespace

void UnitTableFilter::initUnitFilter(int context)
{
    groups_.clear();
    flags_ = 0;
    const Stored stored = storedOf(context);
    if (!stored.flags) return;
    flags_ = PersonalDatabase::getInstance()->userAction().*stored.flags;
    offered_ = stored.offered;
    // Favourites can't be picked there, so nobody looks for them alone. The other lists still do.
    if (context == kBulkSelection) offered_ &= ~kFavoriteFlag;
}

bool UnitTableFilter::saveFilterType(int context) const
{
    const Stored stored = storedOf(context);
    return stored.flags && PersonalDatabase::getInstance()->update(stored.flags, flags_ & stored.offered);
}

void UnitTableFilter::executeFilter(std::span<UserCardInfo> units)
{
    for (UserCardInfo& unit : units)
        unit.passesFilter = isFilterCard(unit);
}

bool UnitTableFilter::isFilterCard(const UserCardInfo& unit)
{
    const uint64_t wanted = activeFlags();
    if (!wanted) return true;
    const uint64_t traits = traitsOf(unit);
    const auto passes = [&](uint64_t kind) { return !(wanted & kind) || (wanted & kind & traits); };

    // Who can grow is always of interest, in the elements that are looked for.
    if ((wanted & traits & flag(kGrowing)) && passes(kElementFlags)) return true;

    const bool onlyFavoritesOrFrogs =
        isFilter(kFavoriteFlag | kFrogFlag) && !isFilter(kElementFlags | kBreakSkillFlags | kRarityFlags);
    if (!onlyFavoritesOrFrogs && !(passes(kExtraFlags) && passes(kPartFlags) && passes(kGroupFlags)))
        return false;

    return passes(kElementFlags) && passes(kBreakSkillFlags) && passes(kRarityFlags) &&
           passes(kFavoriteFlag) && passes(kFrogFlag) && passes(flag(kLastLevel)) &&
           passes(flag(kVariable)) && passes(flag(kAssist)) && passes(flag(kAbilityReleased)) &&
           passes(flag(kAffordable));
}

/// The flags of all that the unit has.
uint64_t UnitTableFilter::traitsOf(const UserCardInfo& unit)
{
    const auto when = [](bool has, Bit bit) { return has ? flag(bit) : 0; };
    const bool isFavorite = UserCardFavoriteDatabase::getInstance()->isFavorite(unit.userCardId);
    uint64_t traits = lookUp(kElementBits, unit.mainElementNumber) | lookUp(kRarityBits, unit.rarity / 100);
    traits |= breakSkill(unit.antiAreaSkillId1) | breakSkill(unit.antiAreaSkillId2);
    traits |= when(isFavorite, kFavorite);
    traits |= when(unit.character.isFrog, kFrog);
    traits |= when(unit.level >= unit.maxLevel, kLastLevel);
    traits |= when(unit.limitBreakCount > 0 || unit.onlySupport, kAbilityReleased);
    traits |= when(growing_.contains(unit.userCardId), kGrowing);
    traits |= when(unit.specialAbilitySlotStatus != UserCardInfo::kNoSpecialSlot, kSpecialSlot);
    traits |= when(unit.leaderSkill.isLinkSkill, kLinkSkill);
    traits |= when(unit.onlySupport, kOnlySupport);
    traits |= when(unit.isVariableChanged, kVariable);
    traits |= when(unit.isAssistAbilitySlotChanged, kAssist);
    if (!unit.character.isFrog) traits |= lookUp(kPartBits, unit.character.chapter);
    // These look into data files.
    if (isFilter(flag(kAffordable)))
        traits |= when(collected_.contains(unit.userCardId) || unit.supportSkill.getCost() <= remainingCost_,
                       kAffordable);
    if (isFilter(kGroupFlags)) traits |= groupsOf(unit.character.characterId);
    return traits;
}

uint64_t UnitTableFilter::groupsOf(int32_t characterId)
{
    const auto [known, isNew] = groups_.try_emplace(characterId);
    if (isNew) {
        const CharacterGroups groups = CharacterGroups::ofCharacter(characterId).value_or(CharacterGroups());
        for (size_t group = 0; group < groups.size(); ++group)
            if (groups[group]) known->second |= flag(kGroupBits[group]);
    }
    return known->second;
}
