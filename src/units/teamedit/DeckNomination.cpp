/*
 * Picks from the player's units those that can fill a slot beside the members. Candidates come
 * from select(), which drops the members of the team, while the create methods add the tests for
 * the element and for units that are busy elsewhere. The imitate list starts from the support list
 * and then adjusts it. The results are copies, so a caller may reorder them freely.
 */
#include "units/teamedit/DeckNomination.h"

#include "game/core/records/UnitCacheController.h"
#include "game/core/util/UtilFunc.h"

#include <algorithm>
#include <tuple>

template <class Wanted>
DeckNomination::Units DeckNomination::select(const Wanted& wanted) const
{
    Units units;
    if (!owned_) return units;
    // The map is walked by key, so the result is in ascending order of userCardId.
    for (const auto& [id, unit] : *owned_)
        if (!team_.mIsDeckUnit(id) && wanted(unit)) units.push_back(unit);
    return units;
}

bool DeckNomination::canSupportType(const UserCardInfo& base, const UserCardInfo& candidate,
                                    bool variableCheck)
{
    const int32_t element = base.mainElementNumber;
    return element == candidate.mainElementNumber ||
           (variableCheck && base.isVariableChanged &&
            UtilFunc::canSupportVariableType(element, candidate.mainElementNumber));
}

DeckNomination::Units DeckNomination::createSupportNomination(int position, bool variableCheck) const
{
    const UserCardInfo* member = team_.mGetDeckUnit(position);
    if (!member) return {};
    const UnitCacheController& cache = UnitCacheController::getUnitCacheController();
    // The member's own supporters don't count as lent, so they stay in the list and can be shown
    // as chosen.
    const UserDeck::Ids lentToOthers = team_.mGetSupporterUnitIdsExcept(position);
    const UserDeck::Ids imitated = team_.mGetActiveImitateUnitIds();
    return select([&](const UserCardInfo& unit) {
        if (!unit.supportSkill.isPresent() || lentToOthers.contains(unit.userCardId) ||
            imitated.contains(unit.userCardId) || unit.userCardId == link_)
            return false;
        // A unit of another element, which can pass only for the variable slot, must be on the
        // white list as well.
        return canSupportType(*member, unit, variableCheck) &&
               (unit.mainElementNumber == member->mainElementNumber || cache.isIncludeWhiteList(unit.number));
    });
}

DeckNomination::Units DeckNomination::createImitateNomination(int position, int64_t current) const
{
    Units units = createSupportNomination(position, false);
    const bool isListed = std::ranges::count(units, current, &UserCardInfo::userCardId) > 0;
    // The support list leaves out imitated units, and so `current` too; it is put back at the
    // front.
    if (!isListed && owned_ && owned_->contains(current)) units.insert(units.begin(), owned_->at(current));
    // Here the member's own supporters go as well, which the support list had kept.
    const UserDeck::Ids supporters = team_.mGetSupporterUnitIds();
    std::erase_if(units, [&](const UserCardInfo& unit) { return supporters.contains(unit.userCardId); });
    return units;
}

DeckNomination::Units DeckNomination::createLinkNomination() const
{
    // Needs a team with a leader, as the pointer is used without a check. The present link unit is
    // not counted as busy, so it stays in the list.
    const UserCardInfo& leader = *team_.mGetDeckUnit(UserDeck::kLeader);
    UserDeck::Ids busy = team_.mGetSupporterUnitIds();
    busy.merge(team_.mGetActiveImitateUnitIds());
    return select([&](const UserCardInfo& unit) {
        return unit.leaderSkill.isLinkSkill && !busy.contains(unit.userCardId) &&
               canSupportType(leader, unit, false);
    });
}

DeckNomination::Units DeckNomination::sortUnitTableForAbilityImitateUnit(Units units, int32_t capacity,
                                                                         int64_t current)
{
    const auto rank = [&](const UserCardInfo& unit) {
        const int32_t cost = unit.supportSkill.getCost();
        // Tuples sort upwards and false comes before true, so the negated values put high rarity
        // and high cost first. With a capacity of 10, a unit costing 8 goes before a rarer one
        // costing 12; of two equally rare units costing 8 and 10, the one costing 10 leads.
        return std::tuple(unit.userCardId != current, cost > capacity, -unit.rarity, -cost);
    };
    std::ranges::stable_sort(units, {}, rank);
    return units;
}
