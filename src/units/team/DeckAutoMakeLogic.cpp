/*
 * Picks a team greedily: each pass drops the units over the present budget, takes the strongest of
 * the rest and charges its cost, which sets the budget for the next pass.
 */
#include "units/team/DeckAutoMakeLogic.h"

#include "game/core/records/UserDeckInfo.h"

#include <algorithm>

namespace {

int64_t combatScore(const UserCardInfo& unit)
{
    return unit.hitPoint + unit.attack;
}

} // namespace

std::vector<UserCardInfo> DeckAutoMakeLogic::execute(std::vector<UserCardInfo> units, UserDeckCost cost)
{
    std::vector<UserCardInfo> team;
    for (size_t pass = 0; pass < UserDeckInfo::kMembers; ++pass) {
        // Who is too costly once doesn't come back when the others turn out cheap.
        std::erase_if(units, [&](const UserCardInfo& unit) { return unit.cost > cost.budgetPerOne(); });
        const auto strongest = std::ranges::max_element(units, {}, combatScore);
        if (strongest == units.end() || strongest->userCardId < 1) continue;
        // Cost and copy are taken first, as erase invalidates the iterator.
        cost.used(strongest->cost);
        team.push_back(*strongest);
        units.erase(strongest);
    }
    return team;
}
