#include "battle/input/SkillButton.h"

#include "battle/Battle.h"
#include "battle/damage/CalcDamage.h"
#include "battle/field/Field.h"
#include "battle/field/Targets.h"
#include "battle/flow/Flow.h"
#include "battle/flow/Lessons.h"
#include "battle/flow/Units.h"
#include "battle/input/Aim.h"
#include "battle/menus/Menus.h"
#include "battle/modes/Constraints.h"
#include "battle/modes/QuestMode.h"
#include "battle/play/PopContactEvent.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillPoints.h"
#include "battle/play/SkillQueue.h"
#include "battle/store/BattleDeckData.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/PartyChoice.h"
#include "battle/triggers/Death.h"
#include "battle/triggers/Repop.h"
#include "battle/triggers/Trigger.h"
#include "battle/triggers/Turn.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitDeath.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Effects.h"
#include "battle/view/Hud.h"
#include "battle/view/OrderBar.h"
#include "battle/view/SkillGauge.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"

using namespace engine;

namespace Zyn {
namespace {

using enum kBattleSideId;

bool choosesTarget(const CharacterSkillInfo& skill)
{
    return skill.data().actionType == kActionType::CommandChooseUnit;
}

bool mIsMovementSkill(ZynBattleData& unit, kMovementType type)
{
    const CharacterSkillInfo* skill =
        unit.skills.checkMovementSkill(type) ? unit.skills.mGetUseSkill(true) : nullptr;
    if (!skill) return false;
    if (unit.getSide() != Own) return unit.skills.mUseEnemySkillAction;

    Battle& battle = unit.battle();
    const BattleSkillData& data = skill->data();
    const bool isFree = mCheckSkillGaugeUseCostZeroForceState(unit, true, false);
    if (battle.points.points() < data.getCalcedCost(true, mGetReduceCommandSkillCost(unit), isFree))
        return false;
    if (type == kMovementType::CallReserve)
        return gGetFreePartyMemberData(listUpUnitInBattle(battle, Own), Reserve::Ready);
    if (type != kMovementType::Command) return true;

    switch (data.actionType) {
    case kActionType::TapCommandHpAtMost: return unit.hpPercent() <= data.actionTypeParam;
    case kActionType::TapCommandWhenReadyFree: return unit.mMovementSkillFlag;
    case kActionType::TapCommandInLastWave: return mIsLastRound();
    default: return true;
    }
}

void waitForTarget(ZynBattleData& unit)
{
    Battle& battle = unit.battle();
    battle.aim.mSetOperateIconVisible(false, false);
    if (unit.getSide() == Own) battle.stage.dialBase().setVisible(false);
    SkillTargetSelect& select = battle.action.mTargetSelect = {&unit, &unit, unit.skills.mGetUseSkill(false)};
    select.candidates = mGetTargetList(battle, &unit, select.skill->data().attackArea,
                                       {.from = unit.position(), .inRange = false});
    std::erase_if(select.candidates, [](const ZynBattleData* target) { return target->isWall(); });
    // With nobody to choose, the player goes on aiming, and can take the skill back.
    if (select.candidates.empty()) return battle.flow.changeStep(kStepOperate);
    payForStandbySkill(unit);
    battle.flow.changeStep(kStepLongTouchTarget);
}

void mCallBackSkillButton(Battle& battle)
{
    ZynBattleData* unit = battle.action.mOperateBody;
    if (!battle.flow.isOperational() || !unit || !mIsMovementButtonSkill(*unit)) return;
    CharacterSkillInfo* skill = unit->skills.mGetUseSkill(true);

    battle.aim.mChangeOperateCharacter(*unit);
    const bool suspended = mMovementSkill(*unit, *skill);
    // What plays before a launch, or in its place, can't be taken back.
    if (suspended || skill->data().actionType == kActionType::CommandAtOnce) payForStandbySkill(*unit);
    if (skill->data().movementType == kMovementType::CommandChoice)
        skill = UnitSkills::mGetLinkButtonSkill(*skill);
    if (!skill) return;

    if (choosesTarget(*skill))
        waitForTarget(*unit);
    else
        battle.flow.changeStep(suspended ? kStepBattle : kStepOperate);
    if (!suspended) battle.menus.showSkillInfoView(*unit, *skill);
}

void switchOn(ZynBattleData& unit)
{
    Battle& battle = unit.battle();
    battle.flow.changeStep(kStepOperate);
    const Showing how{
        .at = unit.position(), .z = 8, .tag = Stage::kSkillStandbyTag, .scale = unit.view.coin().scale()};
    playEndlessly(battle.stage.mainLayer(), "zyn_system_skill_startmotion_0004_anime_1.ssd", how)
        .mSetPosTraceNode(&unit.node());
    unit.view.runActionRotCoin();

    if (!battle.action.mOperateBody) battle.aim.setCandidate(unit);
    const CharacterSkillInfo* command = unit.skills.mGetUseSkill(true);
    mCallBackSkillButton(battle);
    battle.move.commandSkillUsed = false;

    int& choice = unit.skills.mLinkButtonSkillIndex;
    if (++choice >= UnitSkills::mGetChainButtonSkillNum(*command)) choice = 0;
    continueLessonAfterSwitchingOn(battle);
    battle.stage.dialBase().setVisible(false);
}

void strikeArea(ZynBattleData& unit, CharacterSkillInfo& skill)
{
    Battle& battle = unit.battle();
    SkillEffectPhaseData& phase = battle.queue.phase;
    phase.mInit({.skill = &skill, .attacker = &unit, .attackBody = &unit});
    for (ZynBattleData* target : mGetTargetList(battle, &unit, skill, unit.position())) {
        CalcDamageOption option = optionForHit(unit, &skill, *target);
        const int64_t damage = unit.damage.calcDamage(&skill, target, option);
        phase.mAddAttacked(*target);
        phase.mSetDamage(*target, damage, option.spHitType);
    }
    const int delay = mSetSkillAttackEffect(battle, unit.position(), 0);
    phase.marks.selfDestruction |= skill.data().selfDestruction;
    battle.queue.mSetSkillWorldAction(delay);
}

void strikeNearest(ZynBattleData& unit, CharacterSkillInfo& skill, const ZynBattleData* nearest)
{
    if (nearest) Trigger(unit).queue(skill);
    PopContactEvent(unit.battle());
}

void actAtOnce(ZynBattleData& unit, CharacterSkillInfo& skill)
{
    // Unless another skill plays already, as one of a state does before an enemy's move.
    if (unit.battle().queue.phase.firstTarget()) {
        Trigger(unit).queue(skill);
        return;
    }
    switch (skill.data().attackArea.areaType) {
    case kAreaType::Everywhere:
    case kAreaType::Circle:
    case kAreaType::CircleWithRing:
    case kAreaType::MineCircle:
    case kAreaType::DarkMineCircle:
    case kAreaType::HeartCircle:
    case kAreaType::SmashRange:
    case kAreaType::CircleByMaxHp: return strikeArea(unit, skill);
    case kAreaType::Nearest: return strikeNearest(unit, skill, mGetNearTarget(unit, unit.position()));
    case kAreaType::NearestOther:
        return strikeNearest(unit, skill, mGetNearFriendTarget(unit, unit.position()));
    default: return;
    }
}

void goToReserve(ZynBattleData& unit)
{
    Battle& battle = unit.battle();
    if (!unit.isDead()) unit.damage.processDamage(); // the action's end won't find it any more
    if (DungeonData::UnitData* record = unit.record()) {
        record->standbyNumber = gGetStandbyNumberMax() + 1;
        record->standbyPop = true;
        gResetStandbyNumber();
        record->currentHp = unit.mGetCurrentHp();
    }
    standbyProcess(unit);
    unit.view.hideBaseSprite();
    unit.view.refreshHpBar();
    if (battle.stage.scenery.backgroundOwner == unit.mUserCardId) battle.stage.scenery.mResetStageBg(0, 0);
    battle.mode.wentToReserve = true;
}

void leaveField(ZynBattleData& unit, bool forReserve)
{
    Battle& battle = unit.battle();
    withdraw(unit);
    if (unit.mSide == Own) {
        battle.orderBar.removeSkillReadyMarks(unit);
        unit.node().removeChild(UnitTag::kSkillReadyExtra);
        battle.orderBar.mRemovePlayerOrder(unit, forReserve);
    } else if (unit.mSide == Enemy) {
        countEnemyOut(unit);
    }
    forgetAsActor(unit);
    forReserve ? goToReserve(unit) : deadProcess(unit, 0, battle.wave.mDrops, battle.wave.mDropsExtra);
}

} // namespace

bool mToggleStandbySkill(ZynBattleData& unit, bool changesStep)
{
    if (!unit.motion.isOperate() || globals().sDisableActiveSkill) return false;
    Battle& battle = unit.battle();
    if (!unit.skills.onStandbySkill()) {
        if (!mIsMovementButtonSkill(unit)) return false;
        switchOn(unit);
        return true;
    }

    if (globals().sTutorialMode == kTutorialSkill) return false;
    battle.stage.mainLayer().removeChild(Stage::kSkillStandbyTag);
    unit.view.runActionRotCoin();
    mCancelStandbySkill(battle, changesStep);
    return true;
}

bool mIsMovementButtonSkill(ZynBattleData& unit)
{
    if (unit.getSide() == Own &&
        unit.battle().constraints.mGetActiveConstraintData_Single(kBattleConstraint::NoCommands))
        return false;
    return mIsMovementSkill(unit, kMovementType::Command) ||
           mIsMovementSkill(unit, kMovementType::CallReserve) ||
           mIsMovementSkill(unit, kMovementType::CommandChoice);
}

bool mCheckSkillReservation(ZynBattleData& unit)
{
    return unit.getSide() == Enemy && mIsMovementButtonSkill(unit);
}

bool mMovementSkill(ZynBattleData& unit, CharacterSkillInfo& skill)
{
    Battle& battle = unit.battle();
    if (unit.skills.useSkillPreProcess(skill)) {
        gadgetDeadProcess(battle);
        mSetSkillMovementEffect(unit, skill, battle.queue.phase);
    }

    const bool isOwn = unit.getSide() == Own;
    if (isOwn) battle.stage.skillGauge().mSetCostBar(costFor(unit, skill));
    const bool suspends = isOwn && skill.data().suspension && !choosesTarget(skill);
    if (suspends) battle.flow.mSuspensionCharacter(unit);
    if (skill.data().actionType == kActionType::CommandAtOnce) actAtOnce(unit, skill);
    return suspends;
}

bool mRemoveStandbySkill(ZynBattleData& unit, CharacterSkillInfo* skill)
{
    if (!skill) return false;
    Battle& battle = unit.battle();
    unit.skills.cancelSkillPreProcess(*skill);
    mRemoveSkillEffect_PieceDivide(unit, *skill);
    if (!skill->data().changePiece.empty()) unit.view.removePiece();
    gadgetDeadProcess(battle);
    battle.queue.phase.mFinal();
    battle.stage.skillGauge().mClearCostBar();
    return skill->data().suspension && !choosesTarget(*skill);
}

bool checkActionTypeStandBySkill(kActionType kind)
{
    return kind == kActionType::InReserve ||
           (kind == kActionType::InReserveAtRoundStart && globals().sRoundStartMode == 1);
}

bool isActionTypeStandBySkill(kActionType kind)
{
    return isOneOf(kind, {kActionType::InReserve, kActionType::InReserveAtRoundStart,
                          kActionType::InReserveEnemyRepop, kActionType::InReserveFriendRepop});
}

bool checkHasDoubleStandBySkillUnit(const ZynBattleData& unit)
{
    return unit.battle().field.checkHasDoubleStandbyUnit(&unit);
}

bool mCheckOperateSkill(Battle& battle, const SkillRecord& record)
{
    if (!record.skillInfo) return false;
    if (isOneOf(record.skillData().actionType, kSkillsOfHeldFinger)) return true;
    if (!BattleSkillData::isMovementTypeFieldConditionGroup(record.skillData().movementType, true) ||
        !battle.aim.mCheckLongTouched())
        return false;
    battle.aim.mInitOperate();
    return true;
}

void standbyProcess(Battle& battle, const ZynBattleData& leaver)
{
    const auto leaves = [&](const ZynBattleData& unit) { return &unit == &leaver || unit.mDeadFlag; };
    while (ZynBattleData* unit = battle.field.withoutWalls().find(leaves))
        leaveField(*unit, unit == &leaver);
}

CalcDamageOption optionForHit(const ZynBattleData& user, const CharacterSkillInfo* skill,
                              const ZynBattleData& target)
{
    CalcDamageOption option;
    option.comboCount = option.comboBefore = user.battle().comboCount();
    option.hitPosition = target.position();
    option.isCritical = user.damage.mCheckCriticalAttack(skill, &target);
    option.spHitType = user.damage.mCheckSPHitType(skill, false, &target);
    return option;
}

} // namespace Zyn
