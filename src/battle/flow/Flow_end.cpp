// How a wave is decided and closed.

#include "battle/flow/Flow.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/Placing.h"
#include "battle/flow/Lessons.h"
#include "battle/flow/Order.h"
#include "battle/flow/TurnEnd.h"
#include "battle/menus/Menus.h"
#include "battle/menus/Requests.h"
#include "battle/modes/QuestMode.h"
#include "battle/play/PopContactEvent.h"
#include "battle/play/SharedSkills.h"
#include "battle/resume/BattleResumeDatabase.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/MasterTables.h"
#include "battle/store/PartyChoice.h"
#include "battle/store/TutorialMode.h"
#include "battle/triggers/ActionEnd.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitSetup.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Hud.h"
#include "battle/view/OrderBar.h"
#include "battle/view/Stage.h"
#include "engine/action/actions.h"
#include "framework/sound/CXSoundPlayer.h"
#include "game/core/net/Fresh.h"
#include "game/core/records/UserDeckData.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/sound/SoundManager.h"
#include "quest/map/QuestChoice.h"

using namespace engine;

namespace Zyn {
namespace {

constexpr float kSecondsBeforeLoseMenu = 2;
constexpr int kRoundStartAfterContinue = 2;
/// This many frames before a result's end its combo goes, and the skills of a wave's end begin.
constexpr int kComboEndFrames = 131;

bool isOnField(const Battle& battle, kBattleSideId side)
{
    return battle.field.withoutWalls().find(
        [&](const ZynBattleData& unit) { return !unit.isGadget() && unit.mSide == side; });
}

/// The first try at a tower's floor has its reward, won or lost. The quest list announces it.
void announceChallengeReward(const DungeonData::QuestInfo& quest)
{
    if (quest.eventTowerBattle && !quest.challenged && !quest.floorChallengeRewards.empty())
        QuestChoice::sSetTowerBattleChallenge(quest.floorChallengeRewards.front(), quest.stageId);
}

/// Whether a team that comes back would find anybody to fight.
bool enemiesRemain(Battle& battle)
{
    const QuestMode& mode = battle.mode;
    if (isOnField(battle, kBattleSideId::Enemy) || gGetFreePartyMemberData_Enemy({})) return true;
    return mode.hasWalls() && !(mode.is(kQuestModeType::LimitBattle) && mode.bossBeaten);
}

/// Units that live only on borrowed time don't outlast the wave.
void mCheckResumeBeforeCloseBattleStateEvent(Battle& battle)
{
    for (ZynBattleData& unit : battle.field.ordinary()) {
        if (unit.isActiveState(kBattleState::FallsAtTurnStart)) {
            unit.damage.setSelfDestroy();
        } else if (const auto* coming = unit.states.mGetIncubationState(kBattleState::FallsAtTurnStart)) {
            unit.states.mSetState(StateData(coming->state));
            unit.damage.setSelfDestroy();
        }
        if (unit.isActiveState(kBattleState::FallsWhenAlone) ||
            unit.isActiveState(kBattleState::FallsAtActionEnd))
            unit.damage.setSelfDestroy();
    }
}

} // namespace

bool Flow::judgeGameover()
{
    QuestMode& mode = battle_.mode;
    const bool teamStands = isOnField(battle_, kBattleSideId::Own) || hasStockUnit(kBattleSideId::Own);
    const bool fieldIsClear = !isOnField(battle_, kBattleSideId::Enemy);
    const bool enemiesBeaten = fieldIsClear && !hasStockUnit(kBattleSideId::Enemy);

    if (fieldIsClear && !enemiesBeaten && mode.mNeedsRefreshOrderTableOnJudgeGameOverByQuestModeType()) {
        battle_.order.mOrderList.clear();
        battle_.wave.mRepopNextTurn = true;
    }
    // After a restart nobody has seen the boss fall.
    if (enemiesBeaten && mode.is(kQuestModeType::LimitBattle) && mode.bossAppeared) mode.bossBeaten = true;
    if (teamStands && (!enemiesBeaten || (mode.hasWalls() && !mode.bossBeaten))) return false;

    if (!globals().sResumed) {
        battle_.wave.mRepopNextTurn = false;
        BattleResumeDatabase::getInstance()->saveUnitData(battle_);
    }
    gameEndProcess(teamStands ? Result::Won : Result::Lost);
    return true;
}

void Flow::gameEndProcess(Result result)
{
    WaveMoment& wave = battle_.wave;
    wave.mBattleOver = true;
    wave.mWaveWon = result == Result::Won;
    wave.mProgressHold |= wave.mWaveWon;
    battle_.move.mStepFrame = 0;
}

void Flow::closeIfDecided(float delay)
{
    BattleResumeDatabase& saved = *BattleResumeDatabase::getInstance();
    const bool isGivenUp = saved.isGivenUp();
    // The field doesn't show that the dealer of a soul poker was called.
    const bool isReportedWon = !isGivenUp && !saved.loadBattleEndRequestKey().empty();
    if (!judgeGameover() && !isGivenUp && !isReportedWon) return;
    if (isReportedWon) gameEndProcess(Result::Won);
    mCheckResumeBeforeCloseBattleStateEvent(battle_);
    globals().sResumed = false;
    mStartHold = true;

    if (isGivenUp)
        return battle_.stage.after(
            delay, bind(&battle_, [this] { battle_.menus.mMenuCallback(MenuButton::GiveUp); }));
    const auto close = mBattleEndSkillCheck(battle_) ? &Flow::mBattleEndSkillActivateAndCloseBattle
                                                     : &Flow::preCloseBattleScene;
    battle_.stage.after(delay, bind(&battle_, [this, close] { (this->*close)(); }));
}

void Flow::mBattleEndSkillActivateAndCloseBattle()
{
    if (PopContactEvent(battle_)) return changeStep(kStepContinueSkill);
    preCloseBattleScene();
}

void Flow::preCloseBattleScene()
{
    const auto later = [&](void (Menus::*open)()) {
        battle_.stage.after(kSecondsBeforeLoseMenu,
                            bind(&battle_, [this, open] { (battle_.menus.*open)(); }));
    };
    battle_.wave.mBattleOver = false;

    if (globals().sIsLimitBreak) {
        if (battle_.wave.mWaveWon)
            battle_.requests.mStartConnectionWinLimitBreak();
        else if (hasNextMyCharacters())
            later(&Menus::mCreateEscapeMenu);
        else
            closeBattleScene();
    } else if (battle_.wave.mWaveWon) {
        closeBattleScene();
    } else if (!std::exchange(loseMenuShown, true)) {
        if (!battle_.mode.is(kQuestModeType::SoulPoker)) {
            SoundManager::getAudio()->stopBGM();
            SoundManager::getAudio()->playJIN(SOUND_JIN::kDefeat);
        }
        later(&Menus::mCreateLoseMenu);
    }
    battle_.wave.mProgressHold = true;
}

void Flow::closeBattleScene()
{
    DungeonData& session = DungeonData::sharedData();
    const WaveMoment& wave = battle_.wave;
    DungeonData::ZYNResult* result = session.getLastZYNBattle();

    gFinalFinishData();
    if (result) result->finished = wave.mWaveWon;
    announceChallengeReward(session.getQuestInfo());

    if (battle_.menus.givenUp && !battle_.requests.isResultConnectionStarted()) {
        battle_.requests.mFinishConnectionQuestResult();
        if (battle_.mode.is(kQuestModeType::SoulPoker))
            UserDeckData::sharedUserDeckData().setUpdateNeeded(true);
    }

    if (!wave.mWaveWon) {
        globals().sTutorialMode = kNoTutorial; // or the next quest would be a lesson
        if (globals().sIsLimitBreak) return leaveFestival();
        GXSSPlayerKemo::resetTextureCache();
        return battle_.requests.mFinishResult();
    }

    if (result) {
        result->drops.insert(result->drops.end(), wave.mDrops.begin(), wave.mDrops.end());
        result->dropsExtra.insert(result->dropsExtra.end(), wave.mDropsExtra.begin(), wave.mDropsExtra.end());
    }
    if (showsLessonAtWaveEnd(battle_)) return;

    const bool talkIsDue = !session.getNextZYNBattle() && session.mGetPlayedFinishDialogueIndex() == 0;
    if (talkIsDue && beginsDialogue(Dialogue::Type::Finish)) return changeStep(kStepFinishDialogue);
    callNextScene();
}

void Flow::leaveFestival()
{
    // Soul chips were spent, or a unit was won.
    Fresh::unitsHaveChanged();
    GXSSPlayerKemo::resetTextureCache();
    gorvanApp::sound::CXSoundPlayer::instance().disablePlayBufferCache(true);
    ScreenRegister::open("MyPageScene", ScreenChange::Replace);
}

void Flow::callNextScene()
{
    const Callback next = bind(&battle_, [this] { battle_.requests.nextScene(); });
    battle_.screen.run(sequence({delay(0), call(next)}), kNextSceneTag);

    if (!DungeonData::sharedData().getNextZYNBattle() && !isOfflineTutorial(globals().sTutorialMode))
        battle_.requests.mFinishConnectionQuestResult();
}

void Flow::hurryResult()
{
    battle_.wave.resultFrames = std::min(battle_.wave.resultFrames, 1);
    if (!battle_.screen.isRunning(kNextSceneTag)) return;
    battle_.screen.stopAction(kNextSceneTag);
    battle_.requests.nextScene();
}

void Flow::mCreateQuestResult()
{
    if (!std::exchange(questResultCreated_, true)) battle_.requests.showResult();
}

bool Flow::mExecResultLayer()
{
    int& frames = battle_.wave.resultFrames;
    if (frames <= 0) return false;

    const int left = frames--;
    if (left == kComboEndFrames || left == 1) battle_.hud.mClearComboView();
    if (left == kComboEndFrames && battle_.wave.mBattleOver) mBattleEndSkillCheckProcess(battle_);
    if (left > 1) return true;

    battle_.stage.resultLayer().remove();
    battle_.stage.mainLayer().removeChildren(Stage::kRoundClearedTag);
    battle_.screen.removeChildren(Stage::kRoundClearedTag);
    return false;
}

void Flow::continueWave()
{
    Battle& battle = battle_;
    BattleResumeDatabase& saved = *BattleResumeDatabase::getInstance();
    for (ZynBattleData* enemy : battle.field.sEnemyUnitsOnField)
        enemy->skills.mOneMoreUsed = false;
    for (ZynBattleData& gadget : battle.field.gadgets())
        if (gadget.mGadgetData && gadget.mGadgetData->continueBreak) takeGadgetAway(gadget);

    saved.clearBattleSkillCountQuestContinuation();
    rebornMyCharacters();
    battle.shared.sNoParentSkillArray.clear();
    battle.shared.gRecoveryLeaderSkill();
    globals().sRoundStartMode = kRoundStartAfterContinue;

    if (enemiesRemain(battle)) {
        mUpdateObjectPosAll(battle);
        return mForceNextRound(battle, true);
    }
    // The last enemy fell together with the team.
    gameEndProcess(Result::Won);
    saved.saveUnitData(battle, nullptr, {.roundStartMode = kRoundStartAfterContinue});
    mBattleEndSkillCheckProcess(battle) ? changeStep(kStepContinueSkill) : preCloseBattleScene();
}

void Flow::rebornMyCharacters()
{
    // The action in which the team fell never came to its end.
    ActionMoment& action = battle_.action;
    action.mActiveBody = action.mOperateBody = nullptr;
    action.mOneMoreAction = action.mActionContinued = action.mOneMoreGranted = false;
    action.mOrderEndSkillUsed = false;
    action.forgetSkills();
    action.allowAllAgain();
    battle_.hud.mClearComboView();
    action.resetCounts();
    battle_.move.mStepFrame = 0;
    battle_.menus.popupOpen = false;

    battle_.orderBar.removePlayers();
    Zyn::rebornMyCharacters(battle_);
    resetActionCountEnemies(battle_);
    battle_.order.mOrderList.clear();
    battle_.order.mCreateOrderTable(true);
}

void Flow::mSaveBattleResumeData()
{
    ZynBattleData* actor = battle_.action.mOneMoreAction ? battle_.actor() : nullptr;
    BattleResumeDatabase::getInstance()->saveUnitData(battle_, actor);
}

} // namespace Zyn
