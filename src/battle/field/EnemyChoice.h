#pragma once

#include "battle/field/Body.h"

#include <cstdint>

namespace Zyn {
class CharacterSkillInfo;
}

/// One thing that an enemy could do: where it would go, and whom it would hit.
struct EnemyAi_ActionData {
    static constexpr float kFullTurn = 6.2831855f;

    b2Vec2 movePos{0, 0};
    b2Vec2 fromPos{0, 0};
    ZynBattleData* actor = nullptr;
    Zyn::Units targets;
    bool placedByRule = false;
    // The window of launch angles. It begins inside out, so that the first angle found narrows it.
    float angleMin = kFullTurn;
    float angleMax = -kFullTurn;
    bool fallback = false; ///< a plain attack in place of a skill

    engine::Point mGetMovePos() const;
    int64_t mGetTotalTargetAttack() const;
    int64_t mGetLowHp() const;
    /// One more for each target that the actor is strong against, one less for each that it's weak against.
    int mGetTotalElementRelation() const;
};

/// Whether `a` is the better choice. Among equals the nearer one is; at the same distance each is.
namespace EnemySort {

using Order = bool (*)(const EnemyAi_ActionData& a, const EnemyAi_ActionData& b);

bool sNear(const EnemyAi_ActionData& a, const EnemyAi_ActionData& b);
bool sTargetNum(const EnemyAi_ActionData& a, const EnemyAi_ActionData& b);
bool sAttackHigh(const EnemyAi_ActionData& a, const EnemyAi_ActionData& b);
bool sHpLow(const EnemyAi_ActionData& a, const EnemyAi_ActionData& b);
bool sElement(const EnemyAi_ActionData& a, const EnemyAi_ActionData& b);

/// The best first, and among equals the later found. The standard sorts must not be given these orders.
void sort(std::vector<EnemyAi_ActionData>& actions, Order order);

} // namespace EnemySort

namespace ZynAi_Func {

/// Whether a unit stands in the way of `mover` between two places in metres.
bool CheckObstacle(b2Vec2 from, b2Vec2 to, const ZynBattleData& mover, const Zyn::Units& ignored = {});
/// Whether an opponent draws all attacks to itself.
bool IsDecoy(const ZynBattleData& unit);

/// Takes out those who already have a state that the skill gives and that can't be had twice.
void RemoveStateTarget(const Zyn::CharacterSkillInfo& skill, Zyn::Units& candidates);
void RemoveHpMaxTarget(Zyn::Units& candidates);
/// Leaves only a decoy, or else takes out those who hide behind their friends.
void RemoveTargetControlTarget(const ZynBattleData& attacker, Zyn::Units& candidates);

} // namespace ZynAi_Func
