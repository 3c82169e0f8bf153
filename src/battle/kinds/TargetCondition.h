#pragma once

#include <cstdint>

/// Whom in its area a skill takes. "param" is `targetConditionParam`.
enum class kTargetCondition : int32_t {
    None = 0,
    Alive = 1, ///< or indestructible
    NotSelf = 2,
    SoapBall = 3,
    Dying = 4,
    Lens = 5,
    RippleUser = 6,
    Knife = 7,
    InOwnState = 8, ///< param: a state that the attacker gave
    Trap = 9,
    IronBall = 10,
    OneWall = 11,            ///< param: 0 top, 1 bottom, 2 right, 3 left
    InOwnOrOwnersState = 12, ///< param: state
    Visible = 13,
    NoLens = 14,
    LivingOther = 15,
    NotYetHit = 16,        ///< by this skill in this action
    LivingInOwnState = 17, ///< param: state
    TopOrBottomWall = 18,
    InState = 19,       ///< param: state
    LivingInState = 20, ///< param: state
    OppositeWall = 21,  ///< param: as OneWall
    NotInState = 22,    ///< param: state
    WallContacts = 23,  ///< param: at least
    FriendOrItem = 24,
    CountAtLeast = 25, ///< param: the countdown of an enemy's skill
    CountAtMost = 26,  ///< param: the countdown of an enemy's skill
    LumenUser = 27,
    Any = 28,
    OtherLumenUser = 29,
    DyingInOwnState = 30, ///< param: state
    Token = 31,
    Pod = 32, ///< param above 0: only its own
    Bubble = 33,
    OwnSpark = 34,
    Charm = 35,
    HpAtLeast = 36, ///< param: percent
    HpAtMost = 37,  ///< param: percent
    OwnEmber = 38,
    Bound = 39,
};
