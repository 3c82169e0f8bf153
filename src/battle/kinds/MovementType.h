#pragma once

#include <cstdint>

/// When a skill starts, and whether it can end.
enum class kMovementType : int32_t {
    Command = 0,
    FieldCondition = 1, ///< on while it holds
    OnTrigger = 2,      ///< starts when its moment comes
    Always = 3,
    FromStart = 4,   ///< on from the start, until it runs out
    CallReserve = 5, ///< a command
    Unused = 6,
    AlwaysAsCommand = 7,    ///< its hits count as a command's
    CommandChoice = 8,      ///< each press takes the next chained skill
    FieldConditionOnce = 9, ///< stays on
    EachMove = 10,          ///< starts anew after every move
    EachTurn = 11,
    Counted = 12,
    Counted2 = 13,
    ThroughQuest = 14,        ///< its uses last from wave to wave
    FieldConditionTimed = 15, ///< may also run out
};
