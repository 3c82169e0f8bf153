#pragma once

#include "game/core/records/UserCardInfo.h"
#include "units/team/UserDeckCost.h"

#include <vector>

/// Puts a team together from the strongest units that the cost allows. Each pick leaves half of what is left
/// for the others, so the leader is the most costly.
struct DeckAutoMakeLogic {
    /// Up to four, the leader first.
    static std::vector<UserCardInfo> execute(std::vector<UserCardInfo> units, UserDeckCost cost);
};
