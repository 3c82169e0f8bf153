#include "battle/flow/Flow.h"

#include "battle/Battle.h"
#include "battle/BattleLog.h"
#include "battle/field/Areas.h"
#include "battle/field/Field.h"
#include "battle/field/FieldEvents.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Placing.h"
#include "battle/field/Teleports.h"
#include "battle/flow/EnemyAi.h"
#include "battle/flow/Lessons.h"
#include "battle/flow/Movement.h"
#include "battle/flow/Order.h"
#include "battle/flow/SkillChoice.h"
#include "battle/flow/TurnEnd.h"
#include "battle/flow/Units.h"
#include "battle/input/Aim.h"
#include "battle/menus/Menus.h"
#include "battle/menus/Requests.h"
#include "battle/modes/Constraints.h"
#include "battle/modes/QuestMode.h"
#include "battle/modes/Tutorial.h"
#include "battle/play/SharedSkills.h"
#include "battle/play/SkillQueue.h"
#include "battle/resume/BattleResumeDatabase.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/PartyChoice.h"
#include "battle/store/TimeMeasure.h"
#include "battle/triggers/ActionEnd.h"
#include "battle/triggers/Death.h"
#include "battle/triggers/FieldCondition.h"
#include "battle/triggers/MoveTap.h"
#include "battle/triggers/Turn.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Hud.h"
#include "battle/view/Messages.h"
#include "battle/view/OrderBar.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "engine/action/actions.h"
#include "engine/base/log.h"
#include "game/ui/bar/HeaderData.h"

#include <filesystem>

using namespace engine;

namespace Zyn {
namespace {

constexpr int kSecond = 60;
constexpr int kSuspiciousWait = 20 * kSecond;
constexpr float kRoundInfoSeconds = 5;
constexpr int kTeleportPauseTag = 2;

void updateScene_TimeAttack(Battle& battle)
{
    BattleScene_TimeMeasure& clock = *BattleScene_TimeMeasure::getInstance();
    const kStep step = battle.flow.getStep();
    if (!battle.requests.isResultConnectionStarted() && step >= kStepWaitOperate &&
        step <= kStepExtraWaitTapEnd)
        clock.incrementTimeMeasureFrame();
    if (auto* hourglass = battle.stage.headerLayer().child<Sprite>(Stage::kHourglassTag))
        hourglass->setTexture(clock.getHourGlassFile());
}

void showEnemySights(Battle& battle)
{
    for (const OrderViewData& icon : battle.orderBar.mEnemyOrderViews)
        if (icon.unit) icon.unit->view.setTargetSight();
}

void hideEnemySights(Battle& battle)
{
    for (const OrderViewData& icon : battle.orderBar.mEnemyOrderViews) {
        if (!icon.unit) continue;
        icon.unit->view.hideTargetSight(false);
        icon.unit->view.hideBaseSprite();
    }
}

void openInfoWindow(Menus& menus)
{
    const Menus::InfoTarget& target = menus.infoTarget;
    if (!target.entry) return;
    if (target.unit && target.unit->mSide == kBattleSideId::Enemy)
        menus.mCreateCharacterInfoWindowEnemy(*target.entry, *target.unit);
    else
        menus.mCreateCharacterInfoWindow(target.orderIndex, *target.entry, target.unit);
}

void openReinforcementWindow(Battle& battle)
{
    if (BattleUnitData* next =
            gGetFreePartyMemberData_Enemy(listUpUnitInBattle(battle, kBattleSideId::Enemy)))
        battle.menus.mCreateCharacterInfoWindowEnemyReinforcement(*next);
}

/// The unit that jumps about the field until the player taps, or null.
ZynBattleData* teleportsUntilTap(const ExtraOperateWaitTapData& wait)
{
    const bool teleports = wait.skill && wait.skill->data().effectType == kEffectType::TeleportOnTap;
    return teleports && wait.userBody ? wait.user : nullptr;
}

} // namespace

void Flow::updateScene(float seconds)
{
    const std::source_location before = std::exchange(holder_, {});
    beginFrame();
    if (!waitsFor(battle_.stage.hasBlockingEffects())) {
        workStep(seconds);
        battle_.mode.mCheckLimitBattleReinforceWallVisible();
    }

    heldFrames_ = holder_.line() != 0 && holder_.line() == before.line() ? heldFrames_ + 1 : 0;
    if (heldFrames_ == kSuspiciousWait) log("The battle has been waiting for a long time: " + holder());
}

void Flow::beginFrame()
{
    if (battle_.mode.is(kQuestModeType::TimeAttack)) updateScene_TimeAttack(battle_);
    battle_.stage.mUpdateZoom();

    const bool timeStands = mCheckBlockSkillStateHushfallActiveBody(battle_);
    for (ZynBattleData& unit : battle_.field.withoutWalls()) {
        unit.view.placeEnemyMarks();
        if (!unit.isActiveState(kBattleState::Appearing) && !unit.isActiveState(kBattleState::Vanished))
            unit.view.updateTransparency(timeStands);
    }
}

void Flow::workStep(float seconds)
{
    switch (mStep) {
    case kStepIntro: return updateIntro();
    case kStepBattleStart: return updateBattleStart();
    case kStepTurnStart: return updateTurnStart(seconds);
    case kStepOrder: return updateOrder();
    case kStepWaitOperate: return updateWaitOperate(seconds);
    case kStepOperate: return updateScene_Operate(seconds);
    case kStepBattle: return updateScene_Battle(seconds);
    case kStepActionEnd: return updateActionEnd(seconds);
    case kStepInfoWindow: return continueLessonInWindow(battle_);
    case kStepLongTouchTarget:
    case kStepSkillTarget:
    case kStepSkillPoint:
        // Nobody can choose while the skill's start is still shown.
        if (!waitsFor(battle_.queue.mUpdateSkillEffect(seconds))) updateSkillChoice(battle_);
        return;
    case kStepExtraOperateEnd: return changeStep(kStepBattle);
    case kStepExtraWaitTap: return updateExtraWaitTap();
    case kStepExtraWaitTapEnd: return updateExtraWaitTapEnd(seconds);
    case kStepTurnEnd: return updateTurnEnd(seconds);
    case kStepLoseWait: return updateLoseWait();
    case kStepContinueSkill: return updateScene_ContinueSkillCheck(seconds);
    case kStepQuestResult: return mCreateQuestResult();
    case kStepRepop: return updateRepop(seconds);
    case kStepLifePointConfirm: return updateLifePointConfirm(seconds);
    case kStepRoundInfo: return updateRoundInfo();
    case kStepStartDialogue:
    case kStepFinishDialogue: return updateDialogue();
    default: return; // a touch, a button or a timer ends the others
    }
}

bool Flow::waitsFor(bool works, std::source_location where)
{
    if (works && holder_.line() == 0) holder_ = where;
    return works;
}

std::string Flow::holder() const
{
    std::string text = "step " + std::to_string(mStep);
    if (holder_.line() == 0) return text;
    const std::string file = std::filesystem::path(holder_.file_name()).filename();
    return text + ", at " + file + ":" + std::to_string(holder_.line());
}

bool Flow::isIn(std::initializer_list<kStep> steps) const
{
    return isOneOf(mStep, steps);
}

bool Flow::isOperational() const
{
    if (battle_.wave.mBattleOver && battle_.move.mStepFrame > kSecond) return false;
    return isIn({kStepOperate, kStepInfoWindow, kStepLifePointConfirm, kStepReinforceInfo});
}

bool Flow::isHeld() const
{
    return battle_.wave.mProgressHold || battle_.queue.waitFrames > 0 || battle_.wave.resultFrames > 0;
}

// --- From step to step

void Flow::changeStep(kStep next)
{
    battle_.log.note("step", static_cast<int>(next));
    selectionCountdown = 0;
    leaveStep(next);
    enterStep(next);
    mStep = next;
}

void Flow::leaveStep(kStep next)
{
    Menus& menus = battle_.menus;
    switch (mStep) {
    case kStepIntro: battle_.stage.startNode().remove(); break;
    case kStepOperate:
        for (ZynBattleData& unit : battle_.field.withoutWalls())
            unit.view.stopColorInOut();
        hideEnemySights(battle_);
        break;
    case kStepInfoWindow:
    case kStepReinforceInfo:
        if (next == kStepTutorialMessage && lessonPointsAtWindow(battle_)) break;
        menus.mRemoveCharacterProfileWindow();
        if (next != kStepLifePointConfirm) menus.infoTarget = {};
        break;
    case kStepLongTouchTarget:
    case kStepSkillTarget:
    case kStepSkillPoint: endSkillChoice(battle_); break;
    case kStepLifePointConfirm:
        battle_.screen.removeChild(Menus::kDialogTag);
        menus.infoTarget = {};
        break;
    default: break;
    }
}

void Flow::enterStep(kStep next)
{
    switch (next) {
    case kStepTurnStart:
        mCloseRequested = false;
        battle_.order.mCreateOrderTable(false);
        break;
    case kStepWaitOperate:
        returnStrays(battle_); // skills put units anywhere
        showEnemySights(battle_);
        for (ZynBattleData* unit : battle_.field.sMyUnitsOnField)
            unit->damage.setEmergencyEffect();
        break;
    case kStepOperate: showEnemySights(battle_); break;
    case kStepActionEnd:
    case kStepLoseWait: battle_.move.mStepFrame = 0; break;
    case kStepInfoWindow:
        if (!lessonPointsAtWindow(battle_)) openInfoWindow(battle_.menus);
        break;
    case kStepSkillPoint:
        for (ZynBattleData& unit : battle_.field.withoutWalls())
            if (!unit.isDead()) unit.view.stopColorInOut();
        [[fallthrough]];
    case kStepLongTouchTarget:
        // The finger that has opened the choice makes none as it lifts; one that is up already can't.
        selectionCountdown = battle_.aim.isTouchDown() ? 1 : 0;
        [[fallthrough]];
    case kStepSkillTarget:
        returnStrays(battle_); // no finger reaches one who is flying out through a wall
        beginSkillChoice(battle_);
        break;
    case kStepExtraWaitTapEnd:
        if (const ExtraOperateWaitTapData& wait = battle_.action.mExtraWaitTap; teleportsUntilTap(wait)) {
            placeNode(*wait.user, wait.userBody->body().viewPosition());
            wait.user->node().stopAction(kTeleportPauseTag);
        }
        break;
    case kStepLifePointConfirm: battle_.menus.mCreateUseLifePointConfirm(); break;
    case kStepReinforceInfo: openReinforcementWindow(battle_); break;
    default: break;
    }
}

// --- The wave's opening

void Flow::updateIntro()
{
    ++battle_.move.mStepFrame;
    if (waitsFor(isRunningActionUnit(battle_) || battle_.stage.startNode().child(Stage::kOpeningTag))) return;
    battle_.stage.trail.mRenderMoveBackgroundEffect();
    battle_.move.mStepFrame = 0;
    changeStep(kStepBattleStart);
}

void Flow::updateBattleStart()
{
    battle_.stage.mMoveMainLayer();
    for (ZynBattleData& unit : battle_.field.all())
        if (unit.mIsBoss) unit.node().setVisible(true);
    if (mStartHold) return;

    const DungeonData& session = DungeonData::sharedData();
    const bool talkIsDue = session.mGetPlayedStartDialogueIndex() == 0 && session.getNowRoundNumber() == 1;
    if (talkIsDue && beginsDialogue(Dialogue::Type::Start)) return changeStep(kStepStartDialogue);
    checkRoundSkillInfoStepChange();
}

bool Flow::beginsDialogue(Dialogue::Type type)
{
    const int index = Dialogue::getPlayDialogueIndex(type);
    return index > 0 && battle_.stage.dialogue.mSetDialogueIndex(battle_.screen, type, index);
}

void Flow::updateDialogue()
{
    Dialogue& dialogue = battle_.stage.dialogue;
    if (!dialogue.mUpdateDialogue()) return;

    DungeonData& session = DungeonData::sharedData();
    if (mStep == kStepStartDialogue) {
        session.mSetPlayedStartDialogueIndex(dialogue.mGetPlayedDialogIndex());
        checkRoundSkillInfoStepChange();
    } else if (session.mGetPlayedFinishDialogueIndex() == 0) {
        session.mSetPlayedFinishDialogueIndex(dialogue.mGetPlayedDialogIndex());
        callNextScene();
    }
}

void Flow::checkRoundSkillInfoStepChange()
{
    if (!battle_.shared.roundSkillArray.empty()) return changeStep(kStepRoundInfo);
    changeStep(battle_.wave.mRepopNextTurn ? kStepTurnEnd : kStepTurnStart);
}

void Flow::updateRoundInfo()
{
    battle_.hud.mShowRoundInfo();
    if (showsLessonOfRoundSkills(battle_)) return;
    battle_.stage.after(kRoundInfoSeconds, bind(&battle_, [this] { battle_.hud.mCloseRoundInfoAuto(); }));
    changeStep(kStepRoundInfoWait);
}

// --- The start of a turn

void Flow::updateTurnStart(float seconds)
{
    WaveMoment& wave = battle_.wave;
    // A tap begins the step anew, but what is closing already stays closed.
    if (battle_.move.mStepFrame++ == 0 && !mCloseRequested) wave.mProgressHold = false;

    if (battle_.tutorial.mTurnStartTutorialCheck(globals().sTutorialRestarted)) return;
    if (playsTurnStartSkills(seconds)) return;
    if (waitsFor(mExecResultLayer())) return;

    if (wave.mBattleOver && !mCloseRequested) {
        if (waitsFor(mBattleEndSkillCheckProcess(battle_))) return;
        mCloseRequested = true;
        return preCloseBattleScene();
    }
    if (!settlesDeathsAtTurnStart()) finishTurnStart();
}

bool Flow::playsTurnStartSkills(float seconds)
{
    Battle& battle = battle_;
    QuestMode& mode = battle.mode;
    if (waitsFor(mCreateAreaSkillEffect(battle, seconds))) return true;
    if (waitsFor(battle.queue.mUpdateSkillEffect(seconds))) return true;
    if (waitsFor(mCheckExtraOperateWaitTapSkillEvent(battle))) return true;
    if (globals().sRoundStartMode != 0) {
        if (waitsFor(mCheckBeforeRoundStartSkillEvent(battle))) return true;
        if (waitsFor(mCheckRoundStartSkillEvet(battle))) return true;
    }
    if (globals().sIsLimitBattleRepopSkillEffectTriggerd &&
        waitsFor(mCheckResumeStartRepopEnemySkillEvent(battle)))
        return true;

    if (!battle.action.mOneMoreAction) {
        if (waitsFor(mCheckTurnStartSkillEvent(battle))) return true;
        if (waitsFor(callsEnemiesFromWalls(mode.mHasWallEnemyStockByQuestModeType()))) return true;
        if (mode.mNeedsRepopOnTurnStartByQuestModeType() && callsReinforcements(kBattleSideId::Enemy))
            return true;
        if (waitsFor(mCheckTurnStartStateEffectEvent(battle))) return true;
    }
    return wallsHaveCalled() && callsReinforcements(kBattleSideId::Enemy);
}

bool Flow::settlesDeathsAtTurnStart()
{
    Battle& battle = battle_;
    if (waitsFor(mSetActionEndDeathSkill(battle))) return true;
    if (battle.wave.mProgressHold) return true;

    turnEndProcess(battle);
    if (battle.wave.mProgressHold && battle.wave.mBattleOver) globals().sResumed = false;
    if (isHeld()) return true;

    if (waitsFor(mSetOtherDeathActionSkill(battle))) return true;
    if (waitsFor(mSetCharacterStateSkill(battle))) return true;
    return playsFieldConditionSkills() || callsReinforcements(kBattleSideId::Own);
}

void Flow::finishTurnStart()
{
    BattleGlobals& all = globals();
    battle_.order.mInsertEnemyOrder();
    battle_.move.mStepFrame = 0;

    const bool resumedInMidTurn = all.sResumed && !all.sIsTurnStart;
    if (!resumedInMidTurn) turnStartCalcEnemiesAngle(battle_);
    if (showsLessonAtTurnStart(battle_, std::exchange(all.sTutorialRestarted, false))) return;
    if (!resumedInMidTurn || all.sRoundStartMode != 0)
        BattleResumeDatabase::getInstance()->saveUnitData(battle_);

    for (ZynBattleData& unit : battle_.field.withoutWalls()) {
        if (unit.isGadget()) continue;
        unit.view.mUpdatePieceVisible();
        unit.view.mUpdatePieceElementView();
        unit.mMoveStartFlag = false;
    }

    changeStep(kStepOrder);
    battle_.wave.mRepopNextTurn = false;
    all.sResumed = all.sIsTurnStart = false;
    all.sRoundStartMode = 0;
    saveSceneData(battle_);
}

void Flow::updateOrder()
{
    FieldEvents& events = battle_.events;
    events.mTurnUpdateFieldEvent();
    events.mCheckMovementFieldEvent();
    if (events.isRunning()) events.endFieldEvent();

    battle_.order.mUpdateOrderTable();
    if (battle_.order.mOrderList.empty()) return changeStep(kStepActionEnd);
    battle_.order.mSetNextOrder();
}

void Flow::updateWaitOperate(float seconds)
{
    QuestMode& mode = battle_.mode;
    const bool countsDown = mode.mNeedsCountDownEffectByQuestModeType() && !battle_.action.mOneMoreAction &&
                            !mCheckBlockSkillStateHushfallActiveBody(battle_);
    if (countsDown && mode.mChecklimitBattleCountDownEffect()) return;

    const bool plays = battle_.queue.mUpdateSkillEffect(seconds);
    mode.mAddMenuButtonEffectIfNeeded();
    mode.mAddRepopZeroEffectIfNeeded();

    // A skill can meanwhile have held down the last who could go.
    const auto mayGo = [this](const ZynBattleData& unit) { return battle_.order.mayGo(unit); };
    if (!plays && !battle_.field.all().find(mayGo)) battle_.order.mSetNextOrder();
}

// --- A skill that waits for a tap

void Flow::updateExtraWaitTap()
{
    const ExtraOperateWaitTapData& wait = battle_.action.mExtraWaitTap;
    ZynBattleData* user = teleportsUntilTap(wait);
    if (!user || user->node().isRunning(kTeleportPauseTag)) return;
    calculateTeleportPos(*user, false);
    showAtBody(*user); // that's where it stays when the player taps
    user->node().run(delay(wait.skill->data().damageRate), kTeleportPauseTag);
}

void Flow::updateExtraWaitTapEnd(float seconds)
{
    if (waitsFor(battle_.queue.mUpdateSkillEffect(seconds))) return;
    battle_.action.mExtraWaitTap = {};
    changeStep(kStepTurnStart);
}

// --- The end of a turn

void Flow::updateTurnEnd(float seconds)
{
    // A constraint is dealt when the turn is through, which mustn't end a second time meanwhile.
    const bool isDealing = battle_.constraints.mUpdateConstraintEffect();
    if (!isDealing && (!updateScene_TurnEnd(seconds) || callsReinforcements(kBattleSideId::Own))) return;

    if (battle_.mode.is(kQuestModeType::Normal)) {
        if (!globals().isTutorial() && callsReinforcements(kBattleSideId::Enemy)) return;
    } else {
        if (waitsFor(callsEnemiesFromWalls(wallsHaveCalled()))) return;
        // Dealt at an action's end already, and nobody came: the turn itself has yet to end.
        if (isDealing && !battle_.turn.did(Once::TurnEndStates)) return;
        battle_.constraints.mCheckTurnRemoveConstraint();
    }
    mClearTurnEndStateChainSkillFlag(battle_);
    mNextRound(battle_, true);
}

bool Flow::updateScene_TurnEnd(float seconds)
{
    Battle& battle = battle_;
    if (waitsFor(battle.queue.mUpdateSkillEffect(seconds))) return false;
    if (waitsFor(battle.events.mCheckMovementFieldEvent())) return false;
    if (waitsFor(mCheckTurnendGadgetEvent(battle))) return false;
    if (waitsFor(mCheckTurnEndSkillEvent(battle))) return false;
    if (waitsFor(mSetTurnEndStateChainSkill(battle))) return false;
    if (waitsFor(mCheckChangeTurnProsess(battle))) return false;
    // An actor that is still set can leave a result here, whose time nothing else would count down.
    if (waitsFor(mExecResultLayer())) return false;

    if (battle.wave.mBattleOver) {
        if (!waitsFor(mBattleEndSkillCheckProcess(battle))) preCloseBattleScene();
        return false;
    }

    if (waitsFor(mSetActionEndDeathSkill(battle))) return false;
    mDecAllBodyState(battle, kCountType::TurnEnd);
    if (battle.wave.mProgressHold) return false;
    turnEndProcess(battle);
    if (isHeld() || playsSkillsAfterDeaths()) return false;

    battle.action.resetCounts();
    battle.hud.mClearComboView();
    mClearAbilityName(battle);
    return true;
}

// --- Workers that several steps share

bool Flow::playsSkillsAfterDeaths()
{
    if (waitsFor(mSetKillActionSkill(battle_))) return true;
    if (waitsFor(mSetOtherDeathActionSkill(battle_))) return true;
    return waitsFor(mSetCharacterStateSkill(battle_));
}

bool Flow::playsFieldConditionSkills()
{
    if (waitsFor(mUpdateFieldConditonSkill(battle_))) return true;
    return waitsFor(mCheckFieldConditionSkill(battle_));
}

bool Flow::callsReinforcements(kBattleSideId side)
{
    return battle_.mode.mSetRepopEvent(side, false);
}

bool Flow::wallsHaveCalled() const
{
    return battle_.mode.mHasWallEnemyStockByQuestModeType() && !battle_.mode.bossBeaten;
}

bool Flow::callsEnemiesFromWalls(bool called)
{
    QuestMode& mode = battle_.mode;
    if (!called && !mode.mNeedsForceRepopOnBattleEndByQuestModeType()) return false;
    if (!battle_.constraints.mActivateConstraint()) return true;
    if (!called) mode.mPrepareForceWallRepop();
    return callsReinforcements(kBattleSideId::Enemy);
}

// --- Steps off the main road

void Flow::updateRepop(float seconds)
{
    if (waitsFor(mCreateAreaSkillEffect(battle_, seconds))) return;
    // Before the conditions are asked anew: what plays may bring the state that ends its own.
    if (waitsFor(battle_.queue.mUpdateSkillEffect(seconds))) return;
    if (playsFieldConditionSkills()) return;

    battle_.order.mInsertEnemyOrder();
    if (battle_.order.mOrderList.empty()) return changeStep(kStepTurnEnd);
    battle_.order.mSetNextOrder();
}

void Flow::updateLifePointConfirm(float seconds)
{
    if (!battle_.menus.lifePointSkillsPending) return;
    if (waitsFor(battle_.queue.mUpdateSkillEffect(seconds))) return;
    if (playsFieldConditionSkills()) return;
    if (waitsFor(mSetUseLifePointSkillEvent_LS(battle_))) return;
    if (waitsFor(mSetUseLifePointSkillEvent(battle_))) return;
    battle_.menus.mCloseUseLifePointConfirm();
}

void Flow::updateLoseWait()
{
    if (++battle_.move.mStepFrame != kSecond) return;
    // The player is back from the shop.
    DungeonData::sharedData().getUserData().stamina = HeaderData::getData().getCurrentStamina();
    battle_.menus.mCreateLoseMenu();
}

void Flow::updateScene_ContinueSkillCheck(float seconds)
{
    if (waitsFor(battle_.queue.mUpdateSkillEffect(seconds))) return;
    if (battle_.wave.mBattleOver) preCloseBattleScene();
}

} // namespace Zyn
