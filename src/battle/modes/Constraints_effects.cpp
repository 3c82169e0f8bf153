// The constraints that act by themselves: when they are dealt, or after an action of the player.

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/Gadgets.h"
#include "battle/field/Geometry.h"
#include "battle/flow/TurnEnd.h"
#include "battle/kinds/KnownIds.h"
#include "battle/modes/Constraints.h"
#include "battle/play/PopContactEvent.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillPoints.h"
#include "battle/play/SkillQueue.h"
#include "battle/store/BattleRandom.h"
#include "battle/store/MasterTables.h"
#include "battle/unit/UnitSetup.h"
#include "battle/unit/UnitStates.h"
#include "battle/view/Hud.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"

namespace Zyn {
namespace {

using enum kBattleConstraint;

constexpr float kEvasionPercent = 99;
constexpr float kItemMargin = 27;

void changeGauge(Battle& battle, float points, const char* animation)
{
    battle.points.mAddSkillPoint(toInteger<int>(points), nullptr, {.skipConstraint = true});
    playOnce(battle.stage.screen(), animation, {.at = {119, 74}, .z = 17});
}

void layOutItems(Battle& battle, int count)
{
    for (int i = std::min(count, gadgetsToSpare(battle)); i > 0; --i) {
        const BattleGadgetData* item =
            gAddGadgetData(getRandom(KnownGadget::kFirstItem, KnownGadget::kLastItem));
        const engine::Point point = gGetRandomFieldPos(kItemMargin);
        if (item) initGadget(battle, viewToPhysics(point), *item, kBattleSideId::Own);
    }
}

void redrawOwnHpBars(Battle& battle)
{
    for (ZynBattleData& unit : battle.field.ordinary())
        if (unit.getSide() == kBattleSideId::Own) unit.view.refreshHpBar();
}

/// Below 0 a recovery.
int64_t damageOf(const BattleConstraintData& constraint, const ZynBattleData& unit)
{
    switch (constraint.type) {
    case Heal:
        if (constraint.typeParam == 0) return -unit.mGetMaxHp();
        return -toInteger<int64_t>(constraint.typeParam * 0.01 * asDouble(unit.mGetMaxHp()));
    case DivideHp:
        return constraint.param == 0 ? 0
                                     : toInteger<int64_t>(asDouble(unit.mGetCurrentHp()) / constraint.param);
    case DamagePerComboWithoutKill:
        if (constraint.typeParam != 0) return 0;
        return toInteger<int64_t>(asFloat(unit.battle().comboCount()) * constraint.param);
    case DamageUpToCombo:
    case DamageFromCombo: return toInteger<int64_t>(constraint.param);
    default: return 0;
    }
}

void mActivateDamageConstraint_Single(const BattleConstraintData& constraint, ZynBattleData& unit,
                                      SkillRecord& record)
{
    const int64_t damage = damageOf(constraint, unit);
    if (damage == 0) return;
    record.mAddAttackedInfo(unit);
    record.fieldDamageList.push_back(damage);

    const auto show = [&](const char* animation) {
        playOnce(unit.battle().stage.mainLayer(), animation, {.at = unit.position(), .z = 5});
    };
    if (damage < 0) return show("zyn_common_0001_cure_0001_root.ssd");
    show("zyn_common_attack_0011_hit_0002_root.ssd");
    show("zyn_common_attack_0011_hit_0001_root.ssd");
}

bool holdsAfterAction(const Battle& battle, const BattleConstraintData& constraint)
{
    const bool enemiesRemain = !battle.field.sEnemyUnitsOnField.empty();
    switch (constraint.type) {
    case DamagePerComboWithoutKill:
        return enemiesRemain && battle.action.mGetActionDeathCount(kBattleSideId::Enemy) == 0;
    case DamageUpToCombo:
    case ChipsDownUpToCombo:
    case ChipsUpUpToCombo: return enemiesRemain && battle.comboCount() <= constraint.typeParam;
    case DamageFromCombo:
    case GaugeDownFromCombo:
    case ChipsDownFromCombo:
    case ChipsUpFromCombo: return enemiesRemain && battle.comboCount() >= constraint.typeParam;
    case ChipsDown:
    case ChipsUp: return true;
    default: return false;
    }
}

} // namespace

Units Constraints::targetsOf(const BattleConstraintData& constraint) const
{
    Units targets = battle_.field.ordinary().list();
    std::erase_if(targets,
                  [&](ZynBattleData* unit) { return !mCheckConstraintFilterTarget(constraint, unit); });
    return targets;
}

void Constraints::mActivateInstantConstraint(const BattleConstraintData& constraint)
{
    mActivateFieldEffectConstraint(constraint);
    if (constraint.instantApply) mActivateFieldDamageConstraint(constraint, true);
}

void Constraints::mActivateFieldEffectConstraint(const BattleConstraintData& constraint)
{
    switch (constraint.type) {
    case GaugeUp:
        if (constraint.param > 0)
            changeGauge(battle_, kPointsPerBar * constraint.param,
                        "zyn_common_0001_skill_gauge_up_0001_root.ssd");
        break;
    case Evasion:
        for (ZynBattleData* unit : targetsOf(constraint))
            unit->states.mSetState(kBattleState::EvadesOnce,
                                   {.turns = StateData::kForEver, .power = kEvasionPercent});
        break;
    case RemoveAttackBuffs:
        for (ZynBattleData* unit : targetsOf(constraint))
            unit->states.mRemoveStateTypeAll(kBattleStateType::AttackUp);
        break;
    case RemoveReachBuffs:
        for (ZynBattleData* unit : targetsOf(constraint))
            unit->states.mRemoveStateTypeAll(kBattleStateType::ReachUp);
        break;
    case Items: layOutItems(battle_, toInteger<int>(constraint.param)); break;
    case HpHidden: redrawOwnHpBars(battle_); break;
    case ResetTurn: battle_.turn.mTurnNumber = 0; break;
    case EndAll: mRemoveConstraintAll(); break;
    default: break;
    }
}

void Constraints::mActivateFieldDamageConstraint(const BattleConstraintData& constraint, bool playsNow)
{
    SkillRecord record;
    record.fieldDamage = true;
    for (ZynBattleData* unit : targetsOf(constraint))
        mActivateDamageConstraint_Single(constraint, *unit, record);
    if (record.targetInfoList.empty()) return;

    battle_.queue.add(record);
    if (playsNow && PopContactEvent(battle_)) {
        battle_.queue.phase.mFinal();
        turnEndProcess(battle_);
    }
}

void Constraints::mRemoveEffectConstraint(const BattleConstraintData& constraint)
{
    if (constraint.type == HpHidden) redrawOwnHpBars(battle_);
}

bool Constraints::mActionEndConstraintProcess()
{
    ActionMoment& action = battle_.action;
    if (!action.once(Once::ConstraintsDone) || action.mActingSide != kBattleSideId::Own) return false;

    bool acted = false;
    for (const BattleConstraintData& constraint : mActiveConstraints) {
        if (!constraint.active || !holdsAfterAction(battle_, constraint)) continue;
        actAfterAction(constraint);
        acted = true;
    }
    if (acted) action.once(Once::ConstraintsApplied);
    return acted;
}

void Constraints::actAfterAction(const BattleConstraintData& constraint)
{
    switch (constraint.type) {
    case GaugeDownFromCombo:
        return changeGauge(battle_, -kPointsPerBar * constraint.param,
                           "zyn_common_0001_skill_gauge_down_0001_anime.ssd");
    case ChipsDown:
    case ChipsDownFromCombo:
    case ChipsDownUpToCombo: return addChips(-constraint.param);
    case ChipsUp:
    case ChipsUpFromCombo:
    case ChipsUpUpToCombo: return addChips(constraint.param);
    default: return mActivateFieldDamageConstraint(constraint, false);
    }
}

void Constraints::addChips(float chips)
{
    mConstraintPlusPoint = toInteger<int32_t>(asFloat(mConstraintPlusPoint) + chips);
    // Nobody owes chips.
    mConstraintPlusPoint -= std::min(battle_.hud.mGetChipPoint(), 0);
    battle_.hud.mUpdateChipPoint(true);
}

} // namespace Zyn
