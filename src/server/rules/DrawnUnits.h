#pragma once

#include "server/rules/Account.h"

#include <cstdint>
#include <vector>

namespace server {

/// Units that came out of a draw, as its result shows them.
struct DrawnUnits {
    Array cards;
    int64_t rings = 0; ///< for copies that could neither rise nor break a limit
};

/// Gives the units of any draw to the player. A copy of one at its highest rank breaks one of its limits, as
/// no other gift does.
DrawnUnits giveDrawn(Account& account, const std::vector<const UnitKind*>& units);

} // namespace server
