#pragma once

#include "server/rules/Units.h"

#include <cstdint>

// The lessons of a new player. The game keeps the steps by itself and comes back to the one that it hasn't
// finished, so each may be asked for again: it gives what it gives only once. The table "tutorial" says what.

namespace server {

/// Makes the player one who learns, and who owns nothing yet.
void beginTutorial(Account& account);
bool isInTutorial(Account& account);

/// The first unit, which leads a team with the two that come along. Until the first battle's reward it can
/// still be another, which takes its places. False when there is none of this number to choose.
[[nodiscard]] bool chooseStarter(Account& account, int64_t number);
/// After the first battle: diamonds for a draw, and the starter's double in the gift box.
void rewardFirstWin(Account& account);

struct FirstFusion {
    Unit before, after;
};
/// The guide brings the unit that the starter takes in. Nothing for a player without a starter. Whoever sees
/// the lesson again is shown how the first team's leader would grow.
std::optional<FirstFusion> fuseFirst(Account& account);

/// The player is one like all others from now on, with something to begin with.
void endTutorial(Account& account);

} // namespace server
