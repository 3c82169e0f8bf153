#pragma once

// How a unit flies on after its skill.

#include "battle/play/SkillRecord.h"

namespace Zyn {

/// A skill's `continuityMove`. Most of them also let the move begin anew.
enum class Continuity : int32_t {
    None = 0,
    Onwards = 1,
    Backwards = 2,
    AlongWallClockwise = 3,
    OnlyLonger = 4, ///< neither its course nor its tap change
    Unstopped = 5,
    Left = 6,
    Right = 7,
    AlongWallAnticlockwise = 8,
    OnlyTap = 9, ///< it may be tapped again
    AtStrongest = 10,
    AtTarget = 11,
    AlongWallNoLonger = 12, ///< clockwise, for what is left of the move
};

/// As the skill of the running activation says.
void continueMove(Battle& battle, const SkillRecord& record);
/// Gives a stopped body its speed back, and the courses that need no wall. `user` may be null.
void flyOn(ZynBattleData* user, ZynBattleData& mover, Continuity how);

} // namespace Zyn
