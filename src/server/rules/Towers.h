#pragma once

#include "server/rules/Account.h"

namespace server {

// A tower's floors are cleared from below, each with a team of its own. That team is locked until the player
// gives the floor up, and with it all that lie above. What was earned there is kept.

/// Not of the requiem tower, which has rules of its own.
bool isTowerFloor(const Quest& quest);
bool isFloorCleared(Account& account, const Quest& floor);
/// The one below it has been cleared.
bool isFloorOpen(Account& account, const Quest& floor);
void clearFloor(Account& account, const Quest& floor);
void giveUpFrom(Account& account, const Quest& floor);

} // namespace server
