#pragma once

#include "battle/kinds/BattleState.h"

/// How a state behaves, whoever gives it.
struct BattleStateData {
    /// What counts its turns down.
    enum class kCountType : int32_t {
        Turn = 0,
        OwnAction = 1,
        LastOwnAction = 2,  ///< when no extra action follows
        EndsWithAction = 3, ///< anybody's, however many turns it has
        OwnLaunch = 4,
        PlayerAction = 5,
        Use = 6,
        BeforeMove = 7,
        TurnEnd = 8,
        BeforeActionEnd = 9,
        AfterActionSkill = 10,
        EnemyMoveTap = 11,
        Evasion = 12,
        TapSkillFired = 13,
        TapWithLivingGiver = 14,
        EndsWithMove = 15, ///< also where the action goes on
        ExtraAction = 16,
        UseOneByOne = 17, ///< a use costs only one source a turn
        AnyLaunch = 18,
        AnyAction = 19,
    };
    /// The moment at which it acts by itself.
    enum class kActionKind : int32_t {
        Never = 0,
        BetweenTurns = 1,
        Countdown = 2,
        FriendContact = 5,
        WallContact = 6,
        EnemyContact = 7,
        PlainHit = 8,
        BeforeMove = 9,
        FriendContactWhileAlive = 10,
        AllyContact = 11, ///< with one who was made for the same side
        EnemyMoveTap = 12,
        Death = 13,
        TurnStart = 14,
    };
    /// How the powers of several sources make one.
    enum class kCombine : int32_t { Sum = 0, Product = 1, Maximum = 2, Minimum = 3 };
    /// A group of states that can be removed together.
    enum class kBattleStateType : int32_t {
        None = 0,
        AttackUp = 1,
        DefenceUp = 2,
        AttackDown = 3,
        DefenceDown = 4,
        ReachUp = 6,
        ReachDown = 7,
        SlipDamage = 11,
        Shrinking = 18,
        SideChange = 21,
    };

    kBattleState id{};
    kCountType countType{};
    kActionKind actionKind{};
    kCombine combine = kCombine::Sum;
    bool appliesAtOnce = false; ///< coming with a hit, it doesn't wait until the damage is settled
    bool giverActs = false;     ///< its skill is played by the giver, not by the holder
    kBattleStateType type{};
};

using kCountType = BattleStateData::kCountType;
using kActionKind = BattleStateData::kActionKind;
using kBattleStateType = BattleStateData::kBattleStateType;

/// The occasions at which a source of a state is taken back: the bits of its cancel mask.
namespace CancelOn {
inline constexpr int kGiverLeaves = 1;
inline constexpr int kSkillEnds = 2;
inline constexpr int kBackgroundChanges = 4;
inline constexpr int kGiverRecovers = 8; ///< nothing weakens it any more
inline constexpr int kGiverRevives = 16;
} // namespace CancelOn

/// Above every state's number.
constexpr int kStateLimit = 699;

/// The row of a state; for a number without one, the first row.
const BattleStateData& gGetBattleStateData(kBattleState state);
