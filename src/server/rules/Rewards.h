#pragma once

#include "server/data/Descriptions.h"
#include "server/rules/Units.h"

#include <cstdint>
#include <vector>

// What a player owns, gets and pays. Nothing falls below 0, and what doesn't fit waits in the gift box.

namespace server {

/// What became of a unit that was given. A second copy of a fighter merges into the first and raises its
/// rank; at the highest rank it becomes a ring.
struct Arrival {
    Unit before;        ///< differs only when a copy has merged into it
    Unit unit;          ///< its id is 0 while it waits in the gift box
    bool isNew = false; ///< the player's first of its kind
    bool becameRing = false;
};

struct Given {
    std::vector<Arrival> units; ///< one for each that was given
    int64_t waiting = 0;        ///< how many went to the gift box
};

/// How many of it the player has; the quantity isn't looked at.
int64_t owned(Account& account, const Reward& thing);
/// Whether give() would leave nothing of it waiting.
bool fits(Account& account, const Reward& reward);
Given give(Account& account, const Reward& reward);
/// Takes a price. False, and nothing is taken, when the player has too little. Units go through spendUnits().
[[nodiscard]] bool take(Account& account, const Reward& price);

/// For screens that let the player look at a unit before they have it: with its whole "card_info".
Object describeInDetail(const Tables& tables, const Reward& reward);
/// A card of a result: the unit with "new_card", "auto_composition_times" and "changes".
Object describe(const Arrival& arrival);

} // namespace server
