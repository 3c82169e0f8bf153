#pragma once

#include "server/rules/Account.h"

#include <set>

namespace server {

// A tower's floors are cleared from below, each with a team of its own. That team is locked until the player
// gives the floor up, and with it all that lie above. What was earned there is kept.

/// Not of the requiem tower, which has rules of its own.
bool isTowerFloor(const Quest& quest);
bool isFloorCleared(Account& account, const Quest& floor);
/// Its last clear took no continue.
bool isFloorClearedUnaided(Account& account, const Quest& floor);
/// The one below it has been cleared.
bool isFloorOpen(Account& account, const Quest& floor);
void clearFloor(Account& account, const Quest& floor, bool unaided);
void giveUpFrom(Account& account, const Quest& floor);

/// Notes the player's first try at the floor, which pays whatever comes of it. False for a later one.
bool beginFirstTry(Account& account, const Quest& floor);
bool hasTried(Account& account, const Quest& floor);

/// As if the player had just cleared it, and in a tower all below it. Does nothing for another quest.
void climbTo(Account& account, const Quest& quest);

// The requiem tower is climbed area by area with a single team. Who has cleared an area rests during the next
// one. Once a week the player may go back to an earlier area, and finds everybody rested.

bool isRequiemTower(const Stage& stage);

struct Climb {
    int64_t area = 1; ///< the one to be cleared next; beyond the last one at the end of the way
    int64_t best = 0; ///< the highest that was ever cleared
    int64_t movedBackAt = 0;

    bool mayMoveBack() const;
    /// Every so many areas there is one to go back to, and the first.
    bool canReturnTo(int64_t earlier, const Stage& tower) const;
};

/// Between two areas that one can go back to.
int64_t areaInterval(const Stage& tower);
Climb loadClimb(Account& account, const Stage& tower);
void saveClimb(Account& account, const Stage& tower, const Climb& climb);
/// The area in front of the player; the last one at the end of the way.
const Quest& areaOf(const Climb& climb, const Stage& tower);

/// By their kinds' numbers.
std::set<int64_t> loadResting(Account& account, const Stage& tower);
void saveResting(Account& account, const Stage& tower, const std::set<int64_t>& numbers);

} // namespace server
