#pragma once

#include "battle/field/EnemyChoice.h"

#include <box2d/b2_math.h>

namespace Zyn {

class Battle;

/// How an enemy takes its turn: whom it goes for, and with what velocity.
class EnemyAi {
public:
    explicit EnemyAi(Battle& battle) : battle_(battle) {}

    /// Sends the acting enemy off, or lets it pass.
    void enemyTurn();
    /// Launches an own unit that chooses its target as an enemy would.
    void mSetAutoMoveCharacter(ZynBattleData& unit);
    /// What was chosen for the running move.
    const EnemyAi_ActionData& action() const { return action_; }

private:
    void launch(ZynBattleData& enemy);

    Battle& battle_;
    EnemyAi_ActionData action_;
};

/// Turns the enemy to face its nearest opponent, and shows its sight.
void calcEnemyAngle(ZynBattleData& enemy);
void turnStartCalcEnemiesAngle(Battle& battle);

// The same speed, from the actor in a new direction.
/// Towards the opponent with the most hit points.
b2Vec2 GetVelocityEnemyHpHigh(Battle& battle, b2Vec2 velocity);
b2Vec2 GetVelocityTarget(Battle& battle, const ZynBattleData* target, b2Vec2 velocity);
void mSetContinueMoveTarget(ZynBattleData& mover, const ZynBattleData* target);

} // namespace Zyn
