#pragma once

#include <cstdint>

/// What an area does to those within. It is also the area's motif.
enum class kAreaState : int32_t {
    None = 0,
    ReachDown = 1,
    NoSmash = 2,
    NoCommand = 3,
    CannotDelay = 4,
    Damage = 5,
    AttackDown = 6,
    NoGaugeGain = 7,
};
