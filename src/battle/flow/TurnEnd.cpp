#include "battle/flow/TurnEnd.h"

#include "battle/Battle.h"
#include "battle/field/Areas.h"
#include "battle/field/Field.h"
#include "battle/field/FieldEvents.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Gadgets.h"
#include "battle/field/Geometry.h"
#include "battle/flow/Flow.h"
#include "battle/flow/Lessons.h"
#include "battle/flow/Movement.h"
#include "battle/flow/Order.h"
#include "battle/flow/Units.h"
#include "battle/input/Aim.h"
#include "battle/menus/Menus.h"
#include "battle/modes/QuestMode.h"
#include "battle/play/PopContactEvent.h"
#include "battle/play/SharedSkills.h"
#include "battle/play/SkillQueue.h"
#include "battle/resume/BattleResumeDatabase.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/MasterTables.h"
#include "battle/store/TimeMeasure.h"
#include "battle/triggers/ActionEnd.h"
#include "battle/triggers/Death.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSetup.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Effects.h"
#include "battle/view/Hud.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "engine/director/view.h"

using namespace engine;

namespace Zyn {
namespace {

using enum kBattleSideId;

// How long a result is shown, in frames.
constexpr int kResultFrames = 20;
constexpr int kFramesPerDrop = 100;
constexpr int kFramesForBoss = 150;
constexpr int kFramesSavedInLesson = 60;

constexpr float kSecondsBetweenTurns = 0.6666667f;
constexpr int kPendingGadgetId = 10;

/// What came of the damage that was booked.
struct Outcome {
    bool actorKilledEnemy = false;
    bool ownUnitDied = false;
    bool bossDied = false;
    bool enemiesRemain = false;
    bool teamStands = false;
    bool earnsOneMore = false;
    bool oneMoreByState = false; ///< a state gave it, and shows it in its own way
    bool lessonShown = false;
    int mostDrops = 0;
    Point dropPlace; ///< of the last one that leaves something
};

void countDeath(ZynBattleData& unit, Outcome& outcome)
{
    Battle& battle = unit.battle();
    if (const ZynBattleData* actor = battle.actor(); actor && actor->getSide() != unit.getSide()) {
        outcome.earnsOneMore |= unit.damage.mOneMoreKill;
        outcome.actorKilledEnemy |= unit.mSide == Enemy;
    }
    outcome.bossDied |= unit.mIsBoss;
    if (unit.mSide == Own && !std::exchange(outcome.ownUnitDied, true)) globals().sResetFrequencyRatio();
    ++battle.turn.kills;
    outcome.mostDrops = std::max(outcome.mostDrops, static_cast<int>(unit.damage.mDropList.size()));
    if (!unit.damage.mDropList.empty()) outcome.dropPlace = unit.position();
}

Outcome settleDamage(Battle& battle)
{
    Outcome outcome;
    forgetLastContacts(battle);
    for (ZynBattleData& unit : battle.field.withoutWalls()) {
        unit.damage.mClearDamageViewOffset();
        unit.damage.processDamage(battle.actor());
        if (!unit.mDeadFlag) unit.skills.mResetCurrentBreakDown();
        if (unit.isGadget()) continue;
        if (unit.mDeadFlag) {
            countDeath(unit, outcome);
            continue;
        }
        outcome.enemiesRemain |= unit.mSide == Enemy;
        outcome.teamStands |= unit.mSide == Own;
    }
    outcome.enemiesRemain |= hasStockUnit(Enemy);
    outcome.teamStands |= hasStockUnit(Own);
    return outcome;
}

/// In a limit battle all fall with their boss.
void exterminate(Battle& battle)
{
    battle.mode.bossBeaten = true;
    for (ZynBattleData& unit : battle.field.all()) {
        if (unit.mSide != Enemy || unit.isGadget() || unit.isNoFight()) continue;
        unit.damage.dealDamage(
            {.damage = unit.mGetCurrentHp(), .attacker = &unit, .spHitType = kBattleSPHitType::GadgetBreak},
            {}, true);
        unit.damage.processDamage(nullptr);
    }
}

// --- One more action

bool masterHasFallen(const ZynBattleData& actor)
{
    const StateData* controlled = actor.states.mGetActiveState(kBattleState::ChangedSides);
    return controlled && std::ranges::none_of(controlled->sources, [](const StateData::Source& source) {
               return source.giver && !source.giver->isDead();
           });
}

void setPending(UnitSkills& skills, bool pending)
{
    skills.mOneMorePending = skills.mSecondOneMorePending = pending;
}

/// States give an extra action of their own, or put off the one that a kill has earned.
void applyOneMoreStates(ZynBattleData& actor, Outcome& outcome)
{
    UnitSkills& skills = actor.skills;
    if (actor.isActiveState(kBattleState::OneMoreAfterBackAttack) && actor.mBackAttackActionFlagTurn &&
        actor.mBackAttackActionFlag) {
        if (outcome.earnsOneMore) setPending(skills, true);
        actor.mBackAttackActionFlag = false;
        actor.states.mDecState(kCountType::Use, kBattleState::OneMoreAfterBackAttack);
        actor.states.mDecState(kCountType::UseOneByOne, kBattleState::OneMoreAfterBackAttack);
        outcome.oneMoreByState = outcome.earnsOneMore = true;
    }
    const bool putsOff = actor.isActiveState(kBattleState::OneMoreWithoutSmash) ||
                         actor.isActiveState(kBattleState::OneMoreAfterSmash);
    if (putsOff && outcome.earnsOneMore) setPending(skills, true);
    outcome.earnsOneMore |= skills.mOneMorePending;
}

void grantOneMore(ZynBattleData& actor, Outcome& outcome)
{
    UnitSkills& skills = actor.skills;
    if (masterHasFallen(actor)) {
        outcome.earnsOneMore = false;
        return setPending(skills, false);
    }
    skills.mIncContinuityCount(false);
    if (outcome.oneMoreByState) return;
    setPending(skills, false);
    skills.mOneMoreUsed = true;
    actor.battle().action.mOneMoreGranted = true;
}

void decideOneMore(ZynBattleData& actor, Outcome& outcome)
{
    UnitSkills& skills = actor.skills;
    if (skills.mCheckOnemorePossible()) applyOneMoreStates(actor, outcome);

    const bool deserves = outcome.earnsOneMore && actor.motion.isOperate() && !skills.mOneMoreUsed &&
                          !actor.isActiveState(kBattleState::NoOneMoreForKill) &&
                          skills.mCheckOnemorePossible();
    if (deserves && !skills.mIsActionContinuity()) {
        grantOneMore(actor, outcome);
    } else if (deserves && skills.mSecondOneMorePending) {
        // It has an action left, so this one waits.
        if (!outcome.oneMoreByState) setPending(skills, true);
        outcome.earnsOneMore = outcome.oneMoreByState;
    } else {
        if (outcome.oneMoreByState)
            skills.mIncContinuityCount(false);
        else if (!skills.mIsActionContinuity())
            setPending(skills, false);
        outcome.earnsOneMore = outcome.oneMoreByState;
    }

    actor.view.mUpdateOperateIcon(true, false);
    actor.battle().aim.mSetOperateIconVisible(false, false);
}

// --- Showing the result

Showing overField(Battle& battle, int tag, int delay)
{
    return {.at = battle.stage.mainLayer().toLocal(View::kCentre), .z = 10000, .tag = tag, .delay = delay};
}

void showRoundCleared(Battle& battle, int delay)
{
    const Showing how = overField(battle, Stage::kRoundClearedTag, delay);
    battle.wave.resultFrames +=
        playOnce(battle.stage.mainLayer(), "zyn_ui_wave_0001_roundcleared_root.ssd", how).getTotalFrame();
}

void showOneMore(Battle& battle, bool forLesson, int delay)
{
    Node& field = battle.stage.mainLayer();
    if (forLesson)
        playAndStay(field, "zyn_system_quietus_0001_1more_stay_root.ssd",
                    overField(battle, Stage::kOneMoreLessonTag, delay));
    else
        playOnce(field, "zyn_system_quietus_0001_1more_root.ssd",
                 overField(battle, Stage::kOneMoreTag, delay));
}

void showOutcome(ZynBattleData& actor, const Outcome& outcome)
{
    Battle& battle = actor.battle();
    const QuestMode& mode = battle.mode;
    const bool forLesson = lessonExplainsOneMore(battle);
    const bool announcesOneMore = outcome.earnsOneMore && !outcome.oneMoreByState;
    const bool goesOn = outcome.enemiesRemain && !outcome.lessonShown;
    // A boss's end takes its own time, however much is dropped.
    const int length = battle.wave.resultFrames + kResultFrames +
                       (outcome.bossDied ? kFramesForBoss : kFramesPerDrop * outcome.mostDrops);

    if (!outcome.actorKilledEnemy) {
        if (announcesOneMore && goesOn && !actor.isGadget()) showOneMore(battle, forLesson, length);
        if (outcome.ownUnitDied && actor.getSide() == Enemy) battle.wave.resultFrames = length;
        return;
    }
    if (actor.isGadget()) return;

    battle.wave.resultFrames = length - (forLesson ? kFramesSavedInLesson : 0);
    if (!outcome.teamStands) return; // the last of both sides have fallen together: that's a defeat
    if (mode.is(kQuestModeType::LimitBattle) && mode.bossBeaten) {
        showRoundCleared(battle, length);
    } else if (mode.hasWalls() || goesOn) {
        if (announcesOneMore) showOneMore(battle, forLesson, length);
    } else if (!outcome.enemiesRemain && !outcome.lessonShown && !outcome.bossDied) {
        showRoundCleared(battle, length);
        BattleScene_TimeMeasure::getInstance()->setStopped(true);
    }
}

void placePendingGadgets(Battle& battle)
{
    for (Point point : std::exchange(battle.wave.pendingGadgetPoints, {}))
        if (const BattleGadgetData* gadget = gAddGadgetData(kPendingGadgetId))
            initGadget(battle, viewToPhysics(point), *gadget, None);
}

void mChangeRound(Battle& battle)
{
    for (ZynBattleData& unit : battle.field.withoutWalls())
        if (lessonAllows(unit)) unit.view.mRefreshUnitIcon();
    battle.order.beginTurn();
    battle.flow.changeStep(kStepTurnStart);
}

int turnsOnField(const ZynBattleData& unit, int turn)
{
    return turn - unit.mTurnEntered + 1;
}

} // namespace

void turnEndProcess(Battle& battle)
{
    Outcome outcome = settleDamage(battle);
    outcome.lessonShown = outcome.mostDrops > 0 && showsLessonAfterDrop(battle, outcome.dropPlace);
    if (outcome.bossDied && battle.mode.mShouldExterminateWhenBossDeadByQuestModeType()) exterminate(battle);
    if (ZynBattleData* actor = battle.actor()) {
        decideOneMore(*actor, outcome);
        showOutcome(*actor, outcome);
    }

    for (ZynBattleData* carried : Units(battle.field.sFriendAttackingList))
        carried->mRemoveFriendAttacking();
    deadProcess(battle);
    battle.hud.mUpdateChipPoint(true);
    mUpdateCharacterSkillAll(battle);
    battle.flow.judgeGameover();
    if (battle.mode.mNeedsForceNextTurnOnTurnEndByQuestModeType()) {
        battle.order.mOrderList.clear();
        battle.wave.mRepopNextTurn = false;
    }
    placePendingGadgets(battle);
}

bool mCheckChangeTurnProsess(Battle& battle)
{
    if (battle.stage.mainLayer().child(kDamageNumberTag)) return true;
    if (!battle.turn.once(Once::TurnEndStates)) return false;

    const Units fallenBefore = battle.field.dying().list();
    for (ZynBattleData& unit : battle.field.present())
        unit.damage.mSetSlipStateDamage();
    mUpdateAreaState_TurnEnd(battle);
    for (ZynBattleData& unit : battle.field.present())
        unit.damage.mTurnStartProcess();

    Units fallen = battle.field.dying().list();
    std::erase_if(fallen, [&](ZynBattleData* unit) { return isAmong(unit, fallenBefore); });
    if (fallen.empty()) return true;
    battle.action.mClearActionDeathCount(); // those of the last action have had their answer
    mSetDeathOfOhtersSkill_Immediately(battle, fallen);
    return true;
}

void mNextRound(Battle& battle, bool showsTelop)
{
    battle.turn.advance();
    releaseLastUnits(battle);
    if (showsTelop)
        playOnce(battle.screen, "zyn_system_nextturn_telop_0001_anime_1.ssd",
                 {.at = {kFieldCenter.x, 300}, .z = 18, .delay = 30});

    for (ZynBattleData& unit : battle.field.living()) {
        KillCounts& kills = unit.damage.kills;
        kills.prevTurn = std::exchange(kills.turn, 0);
        kills.actionPrevTurn = std::exchange(kills.actionTurn, 0);
        unit.mBackAttackActionFlagPrevTurn = std::exchange(unit.mBackAttackActionFlagTurn, false);
        unit.skills.decSkillTurnEndCount();
    }
    mUpdateStateIcon(battle);
    battle.events.mTurnUpdateFieldEvent();
    turnEndProcess(battle);
    mUpdateCharacterSkillAll(battle);
    battle.flow.changeStep(kStepNextRound);

    if (battle.mode.hasWalls()) battle.flow.judgeGameover();
    battle.wave.mRepopNextTurn = false;
    // Who entered or came back while the turn ended acts in the new one, too. Enemies go by their count.
    for (ZynBattleData& unit : battle.field.living())
        if (unit.mSide == Own && !unit.skills.mIsActionContinuity()) unit.skills.resetContinuityTurn();
    BattleResumeDatabase::getInstance()->saveUnitData(
        battle, nullptr, {.roundStartMode = globals().sRoundStartMode, .turnStart = true});
    globals().sIsTurnStart = true;
    battle.stage.after(kSecondsBetweenTurns, bind(&battle, [&battle] { mChangeRound(battle); }));
}

void mForceNextRound(Battle& battle, bool showsTelop)
{
    battle.order.mOrderList.clear();
    mNextRound(battle, showsTelop);
}

void mForceNextRoundCallBack(Battle& battle)
{
    battle.action.mOperateBody = battle.action.mActiveBody = nullptr;
    battle.order.mOrderList.clear();
    for (ZynBattleData& unit : battle.field.present()) {
        if (unit.isDead()) continue;
        if (unit.mSide == Own) unit.skills.resetContinuityTurn();
        unit.damage.mTurnStartProcess();
        unit.mAutoOperateDone = false;
    }
    mUpdateAreaState_TurnEnd(battle);
    for (const auto& skill : Skills(battle.shared.sNoParentSkillArray))
        if (skill->data().actionType == kActionType::TurnEndWithoutOwner)
            battle.shared.useNoParentSkillUseCount(*skill);

    if (battle.wave.mBattleOver) {
        if (!mBattleEndSkillCheckProcess(battle)) battle.flow.preCloseBattleScene();
        return;
    }
    if (battle.menus.popupOpen) return;
    turnEndProcess(battle);
    if (battle.menus.popupOpen || battle.queue.waitFrames > 0 || battle.wave.resultFrames > 0) return;
    battle.action.mCountData.mInit();
    battle.hud.mClearComboView();
    mNextRound(battle, true);
}

bool updateLiveCount(Battle& battle)
{
    // Each death counts once, however often its skills hold it up.
    for (ZynBattleData& unit : battle.field.dying())
        if (!unit.skills.deathMarks.mPendingDeathSkill &&
            !unit.skills.deathMarks.mPendingBeforeRevivalLinkSkill)
            unit.skills.decSkillLiveCount();
    return PopContactEvent(battle);
}

void beforeActionEndState(ZynBattleData& unit)
{
    if (unit.isActiveState(kBattleState::HidesAreaAtActionEnd)) unit.view.removeSkillAttackAreaEffect_Sub();
    if (unit.isActiveState(kBattleState::DropsPiecesAtActionEnd))
        unit.view.mRemoveSkillEffect_PieceDivide_All();
}

bool sIsCycleTurnSincePop(const ZynBattleData* unit, int period, int turn)
{
    return period == 0 || (unit && period > 0 && turnsOnField(*unit, turn) % period == 0);
}

bool sIsWithinTurnsSincePop(const ZynBattleData* unit, int turns, int turn)
{
    return unit && turns > 0 && turnsOnField(*unit, turn) <= turns;
}

} // namespace Zyn
