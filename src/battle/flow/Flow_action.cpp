// One action: aiming, the move, and its end.

#include "battle/flow/Flow.h"

#include "battle/Battle.h"
#include "battle/field/Areas.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Geometry.h"
#include "battle/field/SkillGadgets.h"
#include "battle/field/Teleports.h"
#include "battle/flow/EnemyAi.h"
#include "battle/flow/Lessons.h"
#include "battle/flow/Movement.h"
#include "battle/flow/Order.h"
#include "battle/flow/TurnEnd.h"
#include "battle/flow/Units.h"
#include "battle/input/Aim.h"
#include "battle/menus/Menus.h"
#include "battle/modes/Constraints.h"
#include "battle/modes/QuestMode.h"
#include "battle/modes/Tutorial.h"
#include "battle/play/PopContactEvent.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillQueue.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/TutorialMode.h"
#include "battle/triggers/ActionEnd.h"
#include "battle/triggers/Death.h"
#include "battle/triggers/FieldCondition.h"
#include "battle/triggers/MoveStart.h"
#include "battle/triggers/MoveTap.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Effects.h"
#include "battle/view/Hud.h"
#include "battle/view/Messages.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "engine/director/view.h"
#include "game/core/sound/SoundManager.h"

using namespace engine;

namespace Zyn {
namespace {

/// The sign that says what a tap on the flying unit would do.
void showTapButton(ZynBattleData& actor)
{
    Battle& battle = actor.battle();
    if (actor.getSide() != kBattleSideId::Own || mGetuseSmashSkill(actor)) return;

    Node& hud = battle.stage.hudLayer();
    if (auto* button = hud.child<GXSSPlayerKemo>(Stage::kTapButtonTag)) {
        if (button->getStep() == 0) button->remove();
        return;
    }
    if (globals().sTutorialMode == kTutorialSmash && battle.comboCount() <= 2) return;

    const char* file = mIsActiveSkillAction_MoveTap(actor) ? "zyn_system_tapbtn_icon_skill_0001_anime_1.ssd"
                                                           : "zyn_system_tapbtn_icon_smash_0001_anime_1.ssd";
    playEndlessly(hud, file, {.at = {View::kCentre.x, 2}, .z = 8, .tag = Stage::kTapButtonTag, .scale = 1.1f})
        .setVisible(!globals().sDisableTapBomb);
}

void stopTapButton(Battle& battle)
{
    if (auto* button = battle.stage.hudLayer().child<GXSSPlayerKemo>(Stage::kTapButtonTag)) {
        button->setStep(0);
        button->setVisible(false);
    }
}

/// After its pose a unit that no finger has launched sets off.
void setOff(ZynBattleData& actor)
{
    Battle& battle = actor.battle();
    const bool isEnemy = actor.getSide() == kBattleSideId::Enemy;
    saveSceneData(battle);
    if (isEnemy) {
        actor.view.mHideDirectionAngle();
    } else {
        actor.view.mRemoveDirectionAngle();
        mCheckAreaSkillContact(actor);
    }
    battle.stage.mMoveMainLayer();
    battle.stage.mInitResultLayer();

    if (actor.body().isMoving()) {
        mAddMoveStartEffect(actor, actor.position(), {}, 0);
        mSetMoveStartLeaderSkill(actor);
        fireMoveStartSkills(actor);
    }

    isEnemy ? actor.view.removeCharBustup() : battle.aim.mEndOperate();
    battle.move.started = true;
}

void mBeforeActionEndProcess(Battle& battle)
{
    if (battle.actor()) mDecAllBodyState(battle, kCountType::BeforeActionEnd);
}

void mActionEndBattleStateProcess(Battle& battle)
{
    for (ZynBattleData& unit : battle.field.ordinary())
        unit.damage.mSetActionEndStateDamage();
    battle.action.once(Once::ActionEndStates);
}

/// What a go does to everybody when the actor goes on without an action's end.
void wearOffAtContinue(ZynBattleData& actor)
{
    Battle& battle = actor.battle();
    actor.skills.mDecSkillActionCount();
    actor.skills.resetIndividualMovementSkill();
    forgetLastContacts(battle);

    for (ZynBattleData& unit : battle.field.present()) {
        if (unit.mGadgetData && unit.mGadgetData->autoClashFlagActionEndContinueBattle) {
            wearGadget(unit);
        } else {
            unit.states.mDecState(kCountType::EndsWithMove);
            if (&unit == &actor && battle.action.mOneMoreAction)
                unit.states.mDecState(kCountType::ExtraAction);
        }
        if (unit.getSide() != actor.getSide() && unit.isActiveState(kBattleState::ResistsTimeStop))
            unit.skills.resetIndividualMovementSkill();
    }
}

/// Those who fell while time stood still are mourned now.
void answerDeathsUnderHushfall(Battle& battle)
{
    ActionMoment& action = battle.action;
    Units fallen;
    for (ZynBattleData& unit : battle.field.dying())
        if (isOneOf(&unit, action.mDeathCandidates)) fallen.push_back(&unit);
    action.mDeathCandidates.clear();
    mSetDeathOfOhtersSkill_Immediately(battle, fallen);
    action.mDeathCheckPending = false;
}

/// What let the unit evade in this action is used up.
void spendEvasion(ZynBattleData& unit)
{
    if (!std::exchange(unit.mEvaded, false)) return;
    if (unit.isActiveState(kBattleState::EvadesOnce))
        return unit.states.mRemoveStateImmediately(kBattleState::EvadesOnce);
    if (getActiveCloneState(unit)) mRemoveCloneUnitMedal(unit, 1);
    unit.states.mDecState(kCountType::Evasion);
}

void endActionOfUnits(Battle& battle)
{
    // A skill that plays later in the action's end brings the flow here again.
    const bool isFirst = battle.action.once(Once::ActionWornOff);
    for (ZynBattleData& unit : battle.field.withoutWalls()) {
        if (unit.isDead()) continue;
        if (isFirst) unit.damage.mActionEndProcess(&unit == battle.actor(), false);
        unit.damage.mDamagedThisAction = unit.damage.mPositiveDamageThisAction = false;
        if (unit.isActiveState(kBattleState::ShowsReinforcements)) battle.hud.mUpdateEnemyCountBG(true);
        spendEvasion(unit);
        unit.damage.mWallContactCount = 0;
        unit.damage.mGadgetWallPassingNum = 0;
        unit.mDodgeCount = 0;
    }
}

} // namespace

void Flow::mSuspensionCharacter(ZynBattleData& unit)
{
    battle_.move.restartFrames();
    unit.skills.mDecContinuityCount();
    battle_.action.aiming = false;
    battle_.action.mOperateBody = nullptr;
    battle_.stage.mainLayer().removeChild(Stage::kSkillStandbyTag);
    battle_.menus.removeSkillInfoView();
    if (unit.getSide() == kBattleSideId::Own) battle_.stage.dialBase().setVisible(false);
}

void Flow::letTurnPass(ZynBattleData& unit)
{
    battle_.action.mAppealTime = kShortestPose;
    mSuspensionCharacter(unit);
}

// --- Aiming

void Flow::updateScene_Operate(float seconds)
{
    if (waitsFor(battle_.queue.mUpdateSkillEffect(seconds))) return;

    ZynBattleData* picked = battle_.action.mOperateBody;
    if (!picked) return changeStep(kStepBattle);
    // A skill can have held it down meanwhile.
    if (!battle_.order.mayGo(*picked)) return mSuspensionCharacter(*picked);
    battle_.aim.update(*picked);
}

// --- The move

void Flow::updateScene_Battle(float seconds)
{
    Battle& battle = battle_;
    if (waitsFor(posesForLaunch(seconds))) return;
    if (waitsFor(battle.queue.mUpdateSkillEffect(seconds))) {
        battle.action.mSkillInterrupted = true;
        return;
    }
    if (waitsFor(PopContactEvent(battle))) return;

    if (ZynBattleData* actor = battle.actor(); std::exchange(battle.action.mSkillInterrupted, false) && actor)
        mAddMoveRestartEffect(*actor, actor->position(), physicsToView_All(actor->body().velocity()), 0);
    if (lessonHoldsMove(battle)) return;

    const Motion motion = moveBodies(battle);
    if (waitsFor(motion == Motion::SkillPlays)) return;
    if (motion == Motion::AtRest) {
        mUseEnemyTapSkill(battle, TapMoment::LastChance);
        if (battle.queue.empty() && !battle.queue.phase.mIsActive() && !endsMove()) return;
    }
    if (battle.actor()) showTapButton(*battle.actor());
}

bool Flow::posesForLaunch(float seconds)
{
    ActionMoment& action = battle_.action;
    ZynBattleData* actor = battle_.actor();
    if (!actor) return false;

    if (std::exchange(action.mActionStartPending, false)) {
        const bool usesSkill = actor->skills.onStandbySkill();
        battle_.move.poseMovesCamera = usesSkill;
        if (usesSkill) battle_.stage.mMoveCamera(actor->position());
        // However short the pose is, its end has to come.
        action.mAppealTime =
            std::max(actor->view.appealNext(usesSkill, actor->body().isMoving()), kShortestPose);
        return true;
    }
    if (action.mAppealTime <= 0) return false;

    action.mAppealTime -= seconds;
    if (action.mAppealTime <= 0) setOff(*actor);
    return true;
}

bool Flow::endsMove()
{
    Battle& battle = battle_;
    if (waitsFor(skillAction_MoveStop(battle))) return false;
    if (waitsFor(mBeforeActionEndProcessCheckSkill(battle))) return false;
    mBeforeActionEndProcess(battle);

    if (ZynBattleData* actor = battle.actor()) {
        endVanguards(*actor);
        mAddActionEndEffect(*actor);
        actor->skills.mSetSkillFirstActionFlag();
        if (battle.stage.trail.isDrawn) battle.stage.trail.measure();
        if (isWallThrough(*actor)) landOnField(*actor);
    }
    ++battle.turn.mActionNumber;
    battle.move.mActionFrame = battle.move.mMoveFrame = 0;
    returnStrays(battle);

    if (showsLessonAfterMove(battle)) return false;
    if (!mCheckBattleContinue()) changeStep(kStepActionEnd);
    return true;
}

bool Flow::mCheckBattleContinue()
{
    Battle& battle = battle_;
    ActionMoment& action = battle.action;
    ZynBattleData* actor = battle.actor();
    action.mActionContinued = false;
    if (!actor) return false;

    // The player has to launch it again.
    bool continues = actor->isActiveState(kBattleState::ActsOn) && actor->motion.isOperate();
    if (continues) actor->states.mDecState(kCountType::PlayerAction, kBattleState::ActsOn);
    if (mCheckBlockSkillStateHushfallActiveBody(battle) && actor->isDead()) {
        mRemoveWorldVornEffect(*actor);
        continues = false;
    }
    if (!continues) {
        if (action.mDeathCheckPending) answerDeathsUnderHushfall(battle);
        return false;
    }

    wearOffAtContinue(*actor);
    action.allowStopAgain();
    actor->skills.mIncContinuityCount(false);
    action.mActionContinued = true;
    changeStep(kStepWaitOperate);
    battle.aim.mSetOperateIconVisible(true, true);

    battle.stage.mInitResultLayer();
    action.forgetSkills();
    mClearAbilityName(battle);
    mUpdateFieldConditonSkill(battle);
    mCheckFieldConditionSkill(battle);
    mUpdateStateIcon(battle);
    battle.hud.mClearComboView();
    action.resetCounts();
    return true;
}

// --- The action's end

void Flow::updateActionEnd(float seconds)
{
    // A constraint is dealt when the action is through, which mustn't end a second time meanwhile.
    const Constraints& constraints = battle_.constraints;
    const bool isThrough = constraints.mUpdateConstraintEffect() || updateScene_BattleEnd(seconds);
    if (!isThrough || !battle_.mode.hasWalls() || mStep == kStepTurnStart) return;
    if (waitsFor(callsEnemiesFromWalls(wallsHaveCalled()))) return;
    // Nor when a wall has called, and nobody can come.
    if (mStep == kStepActionEnd && !constraints.mUpdateConstraintEffect()) changeStep(kStepRepop);
}

bool Flow::updateScene_BattleEnd(float seconds)
{
    Battle& battle = battle_;
    stopTapButton(battle);
    mClearCutinAction(battle);
    if (playsActionEndSkills(seconds)) return false;

    const int combo = battle.comboCount();
    battle.hud.mClearComboView();
    battle.action.resetAllCounts();

    const ZynBattleData* actor = battle.actor();
    const bool goesAgain = actor && actor->getSide() == battle.order.mGetActiveSideId() &&
                           !battle.action.mOrderEndSkillUsed && actor->skills.mIsActionContinuity();
    if (windsActionUp(goesAgain) || advancesOrderLater(goesAgain)) return false;

    battle.action.allowAllAgain();
    battle.aim.forgetHolding();
    battle.order.mUpdateOrderTable();
    mClearAbilityName(battle);
    saveSceneData(battle);
    battle.mode.mSaveActiveUnitOnBattleEndByQuestModeType(goesAgain ? battle.actor() : nullptr);
    return handsOver(showsLessonAfterAction(battle, combo));
}

bool Flow::playsActionEndSkills(float seconds)
{
    Battle& battle = battle_;
    if (waitsFor(mCreateAreaSkillEffect(battle, seconds))) return true;
    if (waitsFor(battle.queue.mUpdateSkillEffect(seconds))) return true;
    if (waitsFor(mExecResultLayer())) return true;

    if (battle.wave.mBattleOver) {
        // The result can have been too short for them.
        if (!waitsFor(mBattleEndSkillCheckProcess(battle))) preCloseBattleScene();
        return true;
    }

    if (waitsFor(mActionEndSkillFirstCheckProcess(battle))) return true;
    if (waitsFor(mActionEndSkillBeforeProcess(battle))) return true;
    if (waitsFor(mActionEndSkillAfterProcess(battle))) return true;
    mUpdateAreaState_BattleEnd(battle);
    if (waitsFor(mSetActionEndDeathSkill(battle))) return true;
    if (battle.wave.mProgressHold) return true;

    mActionEndBattleStateProcess(battle);
    turnEndProcess(battle);
    if (isHeld()) return true;

    if (waitsFor(battle.constraints.mActionEndConstraintProcess())) return true;
    if (playsSkillsAfterDeaths()) return true;
    if (waitsFor(mSetActionEndStatusUpdateAfterSkill(battle))) return true;
    return !battle.action.mOrderEndSkillUsed && waitsFor(setActionEndDamageStateSkill(battle));
}

bool Flow::windsActionUp(bool goesAgain)
{
    Battle& battle = battle_;
    if (!goesAgain) {
        if (callsReinforcements(kBattleSideId::Own)) return true;
        if (!battle.mode.hasWalls() && !globals().isTutorial() && callsReinforcements(kBattleSideId::Enemy))
            return true;
    }
    if (playsFieldConditionSkills()) return true;
    if (!goesAgain && !battle.action.mOrderEndSkillUsed) {
        if (waitsFor(battle.order.mUpdatePlayerActionCount())) return true;
        battle.order.mUpdateSomeoneActionCount();
    }
    endActionOfUnits(battle);

    if (ZynBattleData* actor = battle.actor()) {
        actor->skills.mCheckSkillMovementEnd();
        SoundManager::getAudio()->fadeVolumeBGMValue(battle.wave.musicVolume);
        if (battle.action.once(Once::SkillActionCount) && waitsFor(actor->skills.mDecSkillActionCount()))
            return true;
        if (actor->getSide() == kBattleSideId::Enemy) calcEnemyAngle(*actor);
    }

    battle.stage.mInitResultLayer();
    battle.action.forgetSkills();
    battle.action.mOneMoreGranted = false;
    return givesUpLesson(battle);
}

bool Flow::advancesOrderLater(bool goesAgain)
{
    Battle& battle = battle_;
    ActionMoment& action = battle.action;
    action.mOneMoreAction = action.mActionContinued = false;
    if (!goesAgain && waitsFor(mSetActionEndForceNextTurnSkill(battle))) {
        if (mStep == kStepActionEnd) return true; // it makes units smash, and this action ends after them
        action.allowAllAgain();
        battle.constraints.mCheckTurnRemoveConstraint();
        return true;
    }

    if (battle.actor()) battle.actor()->skills.mLinkButtonSkillIndex = 0;
    if (goesAgain) {
        action.mOneMoreAction = !globals().sDisableOneMore;
        return false;
    }
    if (battle.order.mGetActiveSideId() == kBattleSideId::Own &&
        waitsFor(mActionEndOrderTableEndSkillCheck(battle)))
        return true;
    action.mOrderEndSkillUsed = false;
    battle.order.advance();
    return false;
}

bool Flow::handsOver(bool lessonShown)
{
    Battle& battle = battle_;
    QuestMode& mode = battle.mode;
    const bool turnIsOver = battle.order.mOrderList.empty();
    if (turnIsOver) battle.action.mOperateBody = battle.action.mActiveBody = nullptr;
    if (lessonShown) {
        battle.tutorial.nextOrderDue = !turnIsOver;
        return false;
    }
    if (turnIsOver) {
        changeStep(kStepTurnEnd);
        return true;
    }

    // Where walls have called enemies, those come first.
    if (mode.is(kQuestModeType::LimitBattle)) {
        mSaveBattleResumeData();
        if (wallsHaveCalled()) return true;
    } else if (mode.is(kQuestModeType::SoulPoker)) {
        if (mode.mHasWallEnemyStockByQuestModeType() || mode.mNeedsForceRepopOnBattleEndByQuestModeType())
            return true;
        mSaveBattleResumeData();
    }
    battle.order.mSetNextOrder();
    return true;
}

} // namespace Zyn
