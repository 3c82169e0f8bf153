#include "battle/modes/QuestMode.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/flow/Flow.h"
#include "battle/modes/Constraints.h"
#include "battle/resume/BattleResumeDatabase.h"
#include "battle/store/BattleGlobals.h"
#include "battle/unit/UnitSetup.h"
#include "battle/view/Hud.h"
#include "quest/map/StageMapSoulPokerInfo.h"

namespace Zyn {
namespace {

DungeonData& session()
{
    return DungeonData::sharedData();
}

const StageMapSoulPokerInfo* poker()
{
    return session().getQuestInfo().soulPoker.get();
}

} // namespace

QuestMode::QuestMode(Battle& battle) : battle_(battle) {}
QuestMode::~QuestMode() = default;

void QuestMode::mDiscernQuestModeType()
{
    const DungeonData::QuestInfo& quest = session().getQuestInfo();
    if (quest.soulPoker)
        beginSoulPoker(*quest.soulPoker);
    else if (quest.timeAttack)
        mQuestModeType = kQuestModeType::TimeAttack;
    else if (quest.limitBattleBossPlace >= 1 && quest.limitBattleEnemyCount >= 1)
        beginLimitBattle(quest);
}

void QuestMode::beginSoulPoker(const StageMapSoulPokerInfo& poker)
{
    mQuestModeType = kQuestModeType::SoulPoker;
    enemyCount = poker.enemyCountMax;
    wallTypeRates = poker.wallTypes;
    wallNum = poker.wallsNum;
    battle_.constraints.mSelectStundbyConstraintId();
    if (globals().sResumed) return;

    session().setLimitBattleEnemyCount(enemyCount);
    session().setLimitBattleWallTypes(wallTypeRates);
    session().setLimitBattleWallNum(wallNum);
    mSaveSoulPokerInfo();
}

void QuestMode::beginLimitBattle(const DungeonData::QuestInfo& quest)
{
    mQuestModeType = kQuestModeType::LimitBattle;
    enemyCount = quest.limitBattleEnemyCount;
    bossPlace = quest.limitBattleBossPlace;
    mediumBossPlace = quest.limitBattleMediumBossPlace;
    fixedEnemyIds = quest.limitBattleSpecialFixedEnemyIds;
    wallTypeRates = quest.limitBattle.wallTypes;
    repopAppearCount = quest.limitBattle.repopAppearCount;
    wallNum = quest.limitBattle.wallsNum;

    if (!globals().sResumed) {
        session().setLimitBattleEnemyCount(enemyCount);
        session().setLimitBattleFixedEnemyIds(fixedEnemyIds);
        session().setLimitBattleWallTypes(wallTypeRates);
        session().setLimitBattlePluralCount(repopAppearCount);
        session().setLimitBattleWallNum(wallNum);
    }

    // Each of the two lessons shows one type of wall.
    if (globals().sTutorialMode == kTutorialLimitBattle) wallTypeRates = {{0, 100}, {1, 0}, {2, 0}};
    if (globals().sTutorialMode == kTutorialLimitBattleWalls) wallTypeRates = {{0, 0}, {1, 100}, {2, 0}};
}

bool QuestMode::mSetupResumeDataByQuestModeType()
{
    if (hasWalls() && globals().sResumed) {
        BattleResumeDatabase::getInstance()->doResumeLimitBattleData();
        enemyCount = session().getLimitBattleEnemyCount();
        wallTypeRates = session().getLimitBattleWallTypes();
        wallNum = session().getLimitBattleWallNum();
        if (is(kQuestModeType::SoulPoker)) {
            BattleResumeDatabase::getInstance()->loadSoulPokerMutableInfo(battle_.constraints);
        } else {
            fixedEnemyIds = session().getLimitBattleFixedEnemyIds();
            repopAppearCount = session().getLimitBattlePluralCount();
        }
    }
    if (is(kQuestModeType::LimitBattle) && enemyCount <= bossPlace) bossAppeared = true;
    return bossAppeared;
}

bool QuestMode::mNeedsForceNextTurnOnTurnEndByQuestModeType() const
{
    return !hasWalls() && globals().sResumed && battle_.wave.mRepopNextTurn;
}

bool QuestMode::mNeedsInsertEnemyOrderOnBattleEndByQuestModeType() const
{
    // Enemies that have been called insert all orders when they have come; after the boss none comes.
    return !mHasWallEnemyStockByQuestModeType() || bossBeaten;
}

bool QuestMode::mNeedsCallButtonByQuestModeType() const
{
    return is(kQuestModeType::SoulPoker) && battle_.field.sEnemyUnitsOnField.empty();
}

bool QuestMode::mNeedsEndEffectSkipButtonByQuestModeType() const
{
    // Only who has seen the end before may skip it.
    return is(kQuestModeType::SoulPoker) && poker()->bestScore > 0;
}

bool QuestMode::mNeedsForceRepopOnBattleEndByQuestModeType() const
{
    return is(kQuestModeType::SoulPoker) && mIsSoulPokerWallAlive() && poker()->isForceRepopTiming() &&
           enemyCount > 0;
}

int QuestMode::mGetMaxRepopCountByQuestModeType() const
{
    return is(kQuestModeType::LimitBattle) ? 7 : is(kQuestModeType::SoulPoker) ? 5 : 0;
}

int QuestMode::mGetEnemyStockCountByQuestModeType() const
{
    if (is(kQuestModeType::LimitBattle)) return enemyCount;
    const DungeonData::BattleData* wave = session().getCurrentZYNBattle();
    if (hasWalls() || !globals().isDeckBattle() || !wave) return 0;

    const bool firstFill = !firstFillDone && wave->initialEnemyLimit > 0;
    return getStockUnitCount(kBattleSideId::Enemy) - (firstFill ? wave->initialEnemyLimit : wave->enemyLimit);
}

bool QuestMode::mShowEnemyStockCountByQuestModeType(int stock) const
{
    return hasWalls() ? is(kQuestModeType::LimitBattle) : stock > 0;
}

void QuestMode::mDidTouchTopCenterAreaByQuestModeType()
{
    if (is(kQuestModeType::SoulPoker)) {
        battle_.constraints.mShowConstraintList();
        battle_.flow.changeStep(kStepConstraintList);
    } else {
        battle_.hud.mShowRoundInfo();
        battle_.flow.changeStep(kStepRoundInfoView);
    }
}

void QuestMode::mShowChipRewardsByQuestModeType()
{
    if (!is(kQuestModeType::SoulPoker)) return;
    // The step comes first: a list that can't be shown closes at once, and leaves it again.
    battle_.flow.changeStep(kStepChipRewards);
    battle_.hud.mShowRewardList();
}

void QuestMode::mSaveActiveUnitOnBattleEndByQuestModeType(ZynBattleData* actor)
{
    if (!hasWalls()) BattleResumeDatabase::getInstance()->saveUnitData(battle_, actor);
}

void QuestMode::mSaveSoulPokerInfo()
{
    if (is(kQuestModeType::SoulPoker))
        BattleResumeDatabase::getInstance()->saveSoulPokerMutableInfo(battle_.constraints);
}

} // namespace Zyn
