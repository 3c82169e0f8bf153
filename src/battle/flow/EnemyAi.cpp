#include "battle/flow/EnemyAi.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/Geometry.h"
#include "battle/flow/EnemyTargets.h"
#include "battle/flow/Flow.h"
#include "battle/flow/Order.h"
#include "battle/flow/Units.h"
#include "battle/input/Aim.h"
#include "battle/input/SkillButton.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/BattleRandom.h"
#include "battle/store/TutorialMode.h"
#include "battle/triggers/MoveTap.h"
#include "battle/triggers/Turn.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/OrderBar.h"
#include "battle/view/UnitView.h"

using namespace engine;

namespace Zyn {
namespace {

constexpr std::initializer_list<kBattleState> kStatesThatStopEnemy = {
    kBattleState::Stunned, kBattleState::Anchored,  kBattleState::CannotAct, kBattleState::Frozen,
    kBattleState::Brittle, kBattleState::Petrified, kBattleState::CannotAct2};

/// At the unit's launch speed towards `goal`, which is missed by `blur`. The slant stays in it on purpose.
b2Vec2 launchVelocity(const ZynBattleData& unit, Point goal, Point blur = {})
{
    const float way = distance(unit.position(), goal);
    if (way == 0) return {0, 0};
    const Point heading = (goal - unit.position() + blur) / way;
    const float speed = static_cast<float>(unit.motion.mInitialVelocity) / globals().sFrequencyValue;
    return {heading.x * speed, heading.y * speed};
}

void faceAlong(ZynBattleData& unit, b2Vec2 velocity)
{
    unit.motion.mSetDirectionAngle(hitAngle({}, physicsToView({velocity.x, velocity.y})));
}

/// A lesson's enemies aim true, but draw all the same.
Point drawBlur()
{
    const int most = globals().enemy_blur;
    const int x = getRandom(-most, most);
    const int y = getRandom(-most, most);
    return globals().isTutorial() ? Point() : Point{static_cast<float>(x), static_cast<float>(y)};
}

void beginMove(ZynBattleData& enemy)
{
    Battle& battle = enemy.battle();
    battle.field.makeB2CopyWorld({0, 0});
    battle.move.restart();
    battle.move.commandSkillUsed = false;
    battle.action.mActingSide = kBattleSideId::Enemy;
    battle.action.enemyDied = false;
    battle.action.mClearActionDeathCount();
    mDecStatesAtLaunch(enemy);
}

void countAttack(const ZynBattleData& enemy)
{
    if (DungeonData::ZYNResult* result = DungeonData::sharedData().getLastZYNBattle())
        if (auto* own = result->getEnemyResult(enemy.mEnemyId)) ++own->attackCount;
}

} // namespace

void EnemyAi::enemyTurn()
{
    ZynBattleData& enemy = *battle_.actor();
    Flow& flow = battle_.flow;
    beginMove(enemy);
    if (enemy.states.hasAny(kStatesThatStopEnemy) && !enemy.isActiveState(kBattleState::ChangedSides))
        return flow.letTurnPass(enemy);
    if (mWaitTurnSkillProcess(enemy)) {
        battle_.action.mAppealTime = Flow::kShortestPose;
        return;
    }

    const bool chainTakesTurn = mSetStateChainSkillBeforeMove(enemy);
    enemy.states.mDecState(kCountType::BeforeMove);
    if (chainTakesTurn) return flow.letTurnPass(enemy);
    mSetBeforeMoveEnemySkill(battle_);

    CharacterSkillInfo* skill = mIsMovementButtonSkill(enemy) ? enemy.skills.mGetUseSkill(true) : nullptr;
    if (skill) mMovementSkill(enemy, *skill);
    if (skill ? skill->data().suspension : enemy.motion.isHeldBySkill()) return flow.letTurnPass(enemy);
    if (skill) mUseEnemyTapSkill(battle_, TapMoment::Launch);

    action_ = mGetEnemyTargetCharacter(enemy, skill);
    if (!action_.targets.empty()) return launch(enemy);
    flow.letTurnPass(enemy);
    mUseEnemyTapSkill(battle_, TapMoment::LastChance);
}

void EnemyAi::launch(ZynBattleData& enemy)
{
    for (const OrderViewData& icon : battle_.orderBar.mEnemyOrderViews)
        if (icon.unit) icon.unit->view.hideTargetSight(false);
    countAttack(enemy);

    const b2Vec2 velocity = launchVelocity(enemy, action_.mGetMovePos(), drawBlur());
    faceAlong(enemy, velocity);
    enemy.skills.mDecContinuityCount();
    const bool reversed =
        enemy.states.hasAny({kBattleState::EnemyGoesBackwards, kBattleState::EnemyGoesBackwards2});
    enemy.body().setVelocity(reversed ? -velocity : velocity);
    battle_.action.mActionStartPending = true;
}

void EnemyAi::mSetAutoMoveCharacter(ZynBattleData& unit)
{
    battle_.flow.changeStep(kStepWaitOperate);
    if (battle_.action.isExtraOperation() && &unit != battle_.actor()) return;
    action_ = mGetEnemyTargetCharacter(unit, nullptr);
    if (action_.targets.empty()) return;

    Aim& aim = battle_.aim;
    aim.setCandidate(unit);
    setActor(unit);
    aim.mSetOperateIconVisible(false, false);
    if (!unit.motion.isOperate())
        battle_.order.mOrderList.push_front({.side = kBattleSideId::Own, .unit = &unit});
    battle_.action.mActionStartPending = battle_.move.automatic = true;

    const Point goal = action_.mGetMovePos();
    b2Vec2 velocity = launchVelocity(unit, goal);
    velocity.y /= kSlant;
    faceAlong(unit, velocity);
    aim.mStartMove(unit, Aim::mGetOperateMoveRate(distance(unit.position(), goal)),
                   isConfused(unit) ? -velocity : velocity);
}

// --- Facing

void calcEnemyAngle(ZynBattleData& enemy)
{
    const kBattleSideId other = gGetOtherSide(enemy.getSide());
    const ZynBattleData* nearest =
        nearestCoin(enemy, [&](const ZynBattleData& unit) { return unit.getSide() == other; });
    if (!nearest) return;

    const UnitStates& states = enemy.states;
    const double turned =
        states.hasAny({kBattleState::BackTurned, kBattleState::BackTurned2})
            ? 180
            : states.power(kBattleState::FacesAside2, states.power(kBattleState::FacesAside));
    enemy.motion.mSetDirectionAngle(
        (hitAngle(enemy.position(), nearest->position()) + 360 + toInteger<int>(turned) % 360) % 360, true);
    enemy.view.setTargetSight();
}

void turnStartCalcEnemiesAngle(Battle& battle)
{
    if (globals().sTutorialMode == kTutorialFling && battle.turn.mActionNumber == 1) return;
    for (ZynBattleData& unit : battle.field.ordinary())
        if (unit.getSide() == kBattleSideId::Enemy) calcEnemyAngle(unit);
}

// --- Turning a move

b2Vec2 GetVelocityEnemyHpHigh(Battle& battle, b2Vec2 velocity)
{
    const kBattleSideId other =
        battle.actor() ? gGetOtherSide(battle.actor()->getSide()) : kBattleSideId::None;
    if (other == kBattleSideId::None) return velocity;

    const ZynBattleData* strongest = nullptr;
    for (const ZynBattleData& unit : battle.field.living()) {
        if (unit.getSide() != other || isCheckNonDisplayStateField(unit)) continue;
        if (!strongest || unit.damage.mGetDamageInCurrentHp() > strongest->damage.mGetDamageInCurrentHp())
            strongest = &unit;
    }
    return GetVelocityTarget(battle, strongest, velocity);
}

b2Vec2 GetVelocityTarget(Battle& battle, const ZynBattleData* target, b2Vec2 velocity)
{
    if (!battle.actor() || !target) return velocity;
    const Point way = target->position() - battle.actor()->position();
    if (way == Point()) return velocity;
    return velocity.Length() / way.length() * b2Vec2(way.x, way.y);
}

void mSetContinueMoveTarget(ZynBattleData& mover, const ZynBattleData* target)
{
    mover.body().setVelocity(GetVelocityTarget(mover.battle(), target, mover.body().velocity()));
}

} // namespace Zyn
