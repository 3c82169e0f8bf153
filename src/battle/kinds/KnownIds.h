#pragma once

#include <cstdint>

/// The skills that have rules of their own. The last two digits of an id are the skill's level.
namespace KnownSkill {

inline constexpr int32_t kStandardSmash = 5002001;       ///< every own unit has it
inline constexpr int32_t kComesBackWhenThrown = 2005001; ///< of a gadget
inline constexpr int32_t kMoveStartInAnyArea = 1941001;  ///< also where an area forbids commands
inline constexpr int32_t kKeepsBackground = 2846101;     ///< at its end
inline constexpr int32_t kNeedLivingFriends[] = {1281201, 1350201};
inline constexpr int32_t kSpareLimitWalls[] = {1174001, 1454001, 1535001};

// Whole families: ask with `isOfFamily`.
inline constexpr int32_t kLineGadget = 1017001;
inline constexpr int32_t kChaseAttack = 1057001; ///< noted on a friend, in place of being played
inline constexpr int32_t kActsOnArrival = 2031001;

/// Whether it is one of the hundred levels that begin with `first`.
constexpr bool isOfFamily(int32_t skillId, int32_t first)
{
    return skillId >= first && skillId < first + 100;
}

} // namespace KnownSkill

/// The gadgets that have rules of their own.
namespace KnownGadget {

inline constexpr int32_t kNoTargetOfItemSkills = 11;
inline constexpr int32_t kFirstItem = 25; ///< lessons and constraints lay these out
inline constexpr int32_t kLastItem = 27;
inline constexpr int32_t kRewindMark = 30030; ///< breaks when time is turned back
inline constexpr int32_t kCornerBlock = 40001;
inline constexpr int32_t kNeverBreak[] = {20138, 30007, 30008};
inline constexpr int32_t kResumedOnlyAsThemselves[] = {20086, 20114, 30014, 30015, 30016, 30017};
inline constexpr int32_t kNeverMoveOn[] = {30019, 30022, 30035};

} // namespace KnownGadget
