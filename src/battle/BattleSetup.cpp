#include "battle/BattleSetup.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/FieldEvents.h"
#include "battle/field/Placing.h"
#include "battle/flow/Flow.h"
#include "battle/flow/Order.h"
#include "battle/flow/Units.h"
#include "battle/menus/Menus.h"
#include "battle/menus/Requests.h"
#include "battle/modes/QuestMode.h"
#include "battle/modes/Tutorial.h"
#include "battle/play/SharedSkills.h"
#include "battle/play/SkillPoints.h"
#include "battle/resume/BattleResumeDatabase.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/BattleRandom.h"
#include "battle/store/TimeMeasure.h"
#include "battle/store/TutorialMode.h"
#include "battle/unit/StateData.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSetup.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Hud.h"
#include "battle/view/Opening.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/sound/SoundManager.h"
#include "game/core/text/fill.h"

using namespace engine;

namespace Zyn {
namespace {

constexpr int kDefaultBackgroundId = 5;

BattleResumeDatabase& saved()
{
    return *BattleResumeDatabase::getInstance();
}

void addFloor(Battle& battle, const DungeonData::BattleData* wave)
{
    const int id = wave ? wave->backgroundId : kDefaultBackgroundId;
    const bool resumed = globals().sResumed;
    Stage& stage = battle.stage;
    std::string& changed = stage.scenery.changedBackground;
    if (resumed) changed = saved().getBackgroundName();
    const std::string floor = changed.empty() ? fill("zyn_stage_%04d.png", {id}) : changed;

    stage.addBackground(id, floor, Scenery::getFoundationName(floor).value_or(""));
    if (resumed && saved().getBackgroundFlip()) {
        stage.backgroundColour = saved().getBackgroundColor();
        stage.background().setFlipX(true);
        stage.background().setColour(stage.backgroundColour);
    }
}

void readOptions()
{
    globals().sTutorialMode == kTutorialFling ? Menus::mSaveOption() : Menus::mLoadOption();
    mSetSpeed();
}

void addSkillGauge(Battle& battle, DungeonData& session)
{
    session.setMaxSkillCount(SkillPoints::kFull);
    const int overMax = session.getSkillCountOverMax();
    const int points = globals().sTutorialMode == kTutorialSkill ? SkillPoints::kFull
                                                                 : std::min(session.getSkillCount(), overMax);
    battle.points.restore(points, overMax);
    battle.stage.addSkillGauge(points, overMax);
}

void initScene_Layout(Battle& battle, DungeonData& session)
{
    battle.stage.addLayout();
    if (battle.mode.is(kQuestModeType::LimitBattle)) sAddLimitBattlePlayerActionCount(battle, 0);
    battle.menus.mSetElementView();
    session.getAchieves(battle.wave.mDrops, battle.wave.mDropsExtra);
    battle.hud.addDropCounts();
    addSkillGauge(battle, session);
}

/// A state can have moved or hidden the weak point.
void restoreWeakPoint(ZynBattleData& unit)
{
    const StateData* shown = getActiveWeakPointsShowChangeState(unit);
    if (!shown || (unit.mSide != kBattleSideId::Enemy && !unit.isActiveState(kBattleState::ChangedSides)))
        return;
    if (shown->mGetTotalPower() != 0) return unit.view.hideTargetSight(true);
    unit.view.setTargetSight();
    unit.motion.mSetDirectionAngle(unit.motion.mDirectionAngle, true);
}

void resume(Battle& battle)
{
    globals().sResultResumed = true;
    if (ZynBattleData* actor = saved().doResume(battle)) {
        battle.action.mActiveBody = actor;
        battle.action.mOneMoreAction = true;
    }
    battle.requests.continueTransaction = saved().getContinueTransaction();
    battle.hud.mUpdateDropCount();

    for (ZynBattleData& unit : battle.field.withoutWalls()) {
        if (unit.isGadget()) continue;
        unit.view.mUpdatePieceVisible();
        restoreWeakPoint(unit);
    }
    if (battle.mode.is(kQuestModeType::LimitBattle) && !battle.action.mOneMoreAction)
        sAddLimitBattlePlayerActionCount(battle, 0);
}

void placeUnits(Battle& battle)
{
    initMyCharacters(battle, false);
    initEnemies(battle, battle.mode.is(kQuestModeType::LimitBattle));
    battle.mode.mAddMenuButtonEffectIfNeeded();
    battle.hud.mUpdateTopRightCount();
    globals().sResumed ? resume(battle) : initGadgets(battle);
}

void startMusic(Battle& battle, const DungeonData::BattleData* wave, bool bossHasCome)
{
    Scenery& scenery = battle.stage.scenery;
    if (globals().sResumed && !scenery.bgmName.empty())
        SoundManager::getAudio()->playBGM(scenery.bgmName);
    else
        scenery.initSetBgm(wave, bossHasCome || sGetBossUnits(battle).first);
    battle.wave.musicVolume = PersonalDatabase::getInstance()->getAppConfig().bgmVolume;
}

void addWalls(Battle& battle)
{
    // They need the place of the elements' chart. The player's option stays as it is, for other quests.
    globals().sElementView = false;
    battle.menus.mSetElementView();
    battle.mode.mReinforceWallsInit();
}

void saveStart(Battle& battle)
{
    globals().sRoundStartMode = 1;
    globals().sIsTurnStart = true;
    saved().saveWaveStart(battle);
}

} // namespace

void setUpBattle(Battle& battle)
{
    DungeonData& session = DungeonData::sharedData();
    const DungeonData::BattleData* wave = session.getCurrentZYNBattle();
    Stage& stage = battle.stage;
    QuestMode& mode = battle.mode;
    clearRandomList();

    stage.addMainLayer();
    if (globals().isTutorial()) battle.tutorial.mInitTutorialMessages();
    addFloor(battle, wave);
    readOptions();
    stage.addFieldNodes();
    battle.field.mSetBolderObject();
    battle.shared.gInitLeaderSkill();
    battle.shared.initRoundSkill();

    mode.mDiscernQuestModeType();
    initScene_Layout(battle, session);
    const bool bossHasCome = mode.mSetupResumeDataByQuestModeType();
    mode.init_ReinforceLayout();

    placeUnits(battle);
    BattleScene_TimeMeasure::getInstance()->setStopped(false);
    startMusic(battle, wave, bossHasCome);
    battle.events.schedule();
    battle.events.initStageGimmick();
    battle.order.mCreateEnemyOrderTable();
    battle.order.mCreateOrderTable(true);

    // The very first wave opens under its second message, unless it is begun again without any.
    const bool opensLater = globals().sTutorialMode == kTutorialFling && !globals().sTutorialRestarted;
    const float openingSeconds = opensLater ? 0 : initScene_StartLayer(battle);
    battle.screen.addChild(&stage.startNode(), 101);
    stage.addFlowMessage();
    stage.mInitResultLayer();
    stage.trail.mInitBackgroundEffectLayer();
    if (mode.mIsRepopWallBattleByQuestModeType()) addWalls(battle);

    globals().sResumed ? battle.flow.closeIfDecided(openingSeconds) : saveStart(battle);
    saveSceneData(battle);
}

void sAddLimitBattlePlayerActionCount(Battle& battle, int count)
{
    DungeonData& session = DungeonData::sharedData();
    session.setLimitBattlePlayerActionCount(session.getLimitBattlePlayerActionCount() + count);
    const int left = session.getQuestLimitBattleInfo().border - session.getLimitBattlePlayerActionCount();
    battle.stage.showActionsLeft(std::max(left, 0));
}

} // namespace Zyn
