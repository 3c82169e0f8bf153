#include "gacha/draw/GashaShow.h"

#include "battle/store/AutoFavorite.h"
#include "battle/store/DungeonData.h"
#include "game/core/records/GameStruct.h"
#include "game/core/text/fill.h"

#include <algorithm>
#include <utility>

namespace {

std::vector<std::string> namesIn(JSON::Value list)
{
    std::vector<std::string> names;
    for (JSON::Value name : list)
        names.push_back(JSON::getString(name));
    return names;
}

template <class T>
void append(std::vector<T>& list, std::vector<T> more)
{
    std::ranges::move(more, std::back_inserter(list));
}

bool contains(const std::vector<int32_t>& ids, int32_t id)
{
    return std::ranges::find(ids, id) != ids.end();
}

} // namespace

// --- Reading

GashaShow::GashaShow(GashaDraw::Kind kind, JSON::Value answer) : kind_(kind), sets_{readDraw(answer)}
{
    for (Set more : {readRankUp(answer.getValue("rankup_bonus")), readBonus(answer.getValue("bonuses"))})
        if (!more.units.empty()) sets_.push_back(std::move(more));
    beginSet();
}

GashaShow::Set GashaShow::readDraw(JSON::Value answer)
{
    Set set;
    for (JSON::Value id : answer.getValue("get_card_ids"))
        set.cardIds.push_back(JSON::getInteger32(id));
    readUnits(answer.getValue("user_get_cards"), JSON::getInteger32(answer, "max_card_rank_up_times"), set);
    readPresentations(answer, set);
    return set;
}

GashaShow::Set GashaShow::readRankUp(JSON::Value bonus)
{
    Set set{.kind = Set::Kind::RankUp};
    const JSON::Value unit = bonus.getValue("user_get_card");
    const int32_t steps = JSON::getInteger32(unit, "auto_composition_times");
    if (steps < 1 || steps > sMaxRankupBonusCount) return set;

    GameStruct::createUserCardInfo(unit, set.units.emplace_back());
    set.cardIds.assign(static_cast<size_t>(steps), set.units.front().cardId);
    DungeonData result;
    result.setResultCard(unit);
    set.grown = result.getResultData().cards;

    const int32_t base = JSON::getInteger32(bonus, "bonus_base_rank");
    constexpr const char* kRankPicture = "gasha_backspin_0001_unit_before_rank_%02d%s.png";
    for (JSON::Value animations : bonus.getValue("effects")) {
        const auto step = static_cast<int32_t>(set.presentations.size());
        if (step == steps) break;
        const char* look = step == sMaxRankupBonusCount - 1 ? "_rainbow" : "";
        set.presentations.push_back(
            {namesIn(animations),
             {fill(kRankPicture, {base + step, ""}), fill(kRankPicture, {base + step + 1, look})}});
    }
    return set;
}

GashaShow::Set GashaShow::readBonus(JSON::Value bonuses)
{
    Set set{.kind = Set::Kind::Bonus};
    for (JSON::Value bonus : bonuses) {
        const JSON::Value units = bonus.getValue("user_get_cards");
        if (units.getLength() == 0) continue;
        readUnits(units, JSON::getInteger32(bonus, "max_card_rank_up_times"), set);
        readPresentations(bonus, set);
    }
    for (const UserCardInfo& unit : set.units)
        set.cardIds.push_back(unit.cardId);
    return set;
}

void GashaShow::readUnits(JSON::Value units, int32_t maxRankUps, Set& set)
{
    DungeonData result;
    result.setResultCard(units);
    AutoFavorite::autoFavoriteCards(result);
    std::vector<GrownUnit> cards = std::move(result.getResultData().cards);
    size_t place = 0;
    for (JSON::Value json : units) {
        UserCardInfo& unit = set.units.emplace_back();
        GameStruct::createUserCardInfo(json, unit);
        if (JSON::getBool(json, "new_card")) set.newIds.push_back(unit.cardId);
        if (const JSON::Value change = json.getValue("limit_break_changes").asObject())
            set.limitBreaks.push_back(LimitBreakResult::read(change));
        // A unit that the player didn't have can't have grown by its bonus.
        if (maxRankUps > 0 && JSON::getBool(json, "did_not_have") && place < cards.size())
            cards[place].autoCompositionTimes = 0;
        ++place;
    }
    append(set.grown, std::move(cards));
}

void GashaShow::readPresentations(JSON::Value json, Set& set)
{
    std::vector<Presentation> read;
    for (JSON::Value animations : json.getValue("effects"))
        read.push_back({namesIn(animations), {}});
    size_t count = 0;
    for (JSON::Value pictures : json.getValue("texture_change_images"))
        if (count < read.size()) read[count++].pictures = namesIn(pictures);
    read.resize(count); // each needs both
    append(set.presentations, std::move(read));
}

// --- The order

bool GashaShow::next()
{
    while (++index_ == std::ssize(set().presentations)) {
        if (set_ + 1 == sets_.size()) {
            --index_;
            return false;
        }
        ++set_;
        beginSet();
    }
    return true;
}

void GashaShow::beginSet()
{
    index_ = -1;
    introduced_.clear();
    append(grown_, set().grown);
    append(limitBreaks_, set().limitBreaks);
}

const UserCardInfo* GashaShow::takeNewUnit()
{
    const Set& shown = set();
    if (index_ < 0 || index_ >= std::ssize(shown.cardIds)) return nullptr;
    if (!isGashaRarePack()) {
        if (introduced_.size() == shown.newIds.size()) return nullptr;
        introduced_.push_back(shown.newIds[shown.newIds.size() - introduced_.size() - 1]);
        return unitOf(introduced_.back());
    }
    const int32_t id = shown.cardIds[static_cast<size_t>(index_)];
    if (!contains(shown.newIds, id) || contains(introduced_, id)) return nullptr;
    introduced_.push_back(id);
    return unitOf(id);
}

std::vector<GashaShow::GrownUnit> GashaShow::takeGrownUnits()
{
    if (isGashaRarePack() ? !isOver() : isRankUp() && !isSetOver()) return {};
    DungeonData::ResultData result;
    result.cards = std::exchange(grown_, {});
    if (isGashaRarePack() || isRankUp()) DungeonData::refactorResultChangeParameterData(result);
    std::erase_if(result.cards, [](const GrownUnit& unit) { return unit.autoCompositionTimes < 1; });
    return result.cards;
}

std::optional<LimitBreakResult> GashaShow::takeLimitBreak()
{
    if (limitBreaks_.empty() || (isGashaRarePack() && (!isSetOver() || isBonusAhead()))) return std::nullopt;
    const LimitBreakResult last = std::move(limitBreaks_.back());
    limitBreaks_.pop_back();
    return last;
}

bool GashaShow::isGashaRarePack() const
{
    using enum GashaDraw::Kind;
    return kind_ == kPack || kind_ == kTrial || kind_ == kTrialNarrow || kind_ == kTicketPack ||
           kind_ == kBoxPack;
}

bool GashaShow::isSetOver() const
{
    return index_ + 1 >= std::ssize(set().presentations);
}

bool GashaShow::isOver() const
{
    return set_ + 1 == sets_.size() && isSetOver();
}

bool GashaShow::isBonusAhead() const
{
    return set().kind != Set::Kind::Bonus && sets_.back().kind == Set::Kind::Bonus;
}

// --- The presentation at hand

const UserCardInfo* GashaShow::unitOf(int32_t cardId) const
{
    const auto found = std::ranges::find(set().units, cardId, &UserCardInfo::cardId);
    return found != set().units.end() ? &*found : nullptr;
}

std::vector<const UserCardInfo*> GashaShow::units() const
{
    std::vector<const UserCardInfo*> units;
    if (isGashaRarePackResultOnce()) return {unitOf(set().cardIds[static_cast<size_t>(index_)])};
    for (const int32_t id : set().cardIds)
        units.push_back(unitOf(id));
    return units;
}

bool GashaShow::isNew(const UserCardInfo& unit) const
{
    return contains(set().newIds, unit.cardId);
}

bool GashaShow::isGashaRarePackResultOnce() const
{
    return isGashaRarePack() && index_ >= 0 && index_ < std::ssize(set().cardIds);
}

bool GashaShow::isGashaRarePackDisableTouch() const
{
    return isGashaRarePack() && !isGashaRarePackResultOnce();
}

bool GashaShow::isMaxRankupBonusCountDisableTouch() const
{
    return isGashaRarePack() && isRankUp() && index_ >= sMaxRankupBonusCount - 1;
}

bool GashaShow::isEnableSkipRankupBonusEffects() const
{
    return isGashaRarePack() && isRankUp() && index_ < sMaxRankupBonusCount - 1;
}

bool GashaShow::holdsTouchesBack() const
{
    return isGashaRarePackDisableTouch() || isMaxRankupBonusCountDisableTouch();
}

GashaShow::SkipRange GashaShow::skipRange() const
{
    constexpr SkipRange kNever{0, -1};
    if (!isGashaRarePack()) {
        const int bonusUnits = set().kind == Set::Kind::Bonus ? static_cast<int>(set().units.size()) : 0;
        return {bonusUnits, bonusUnits + 2};
    }
    if (isRankUp()) return isEnableSkipRankupBonusEffects() ? SkipRange{0, 1} : kNever;
    const int first = index_ <= 0 ? 1 : 0;
    return {first, first + 1};
}
