// The main road: a launch, its hits, the enemies' turn, the next wave, and both ends.

#include "battle/field/Geometry.h"
#include "battle/field/Placing.h"
#include "battle/flow/TurnEnd.h"
#include "battle/menus/Requests.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSetup.h"
#include "battle/unit/UnitSkills.h"
#include "tests/battle/BattleTest.h"

using namespace Zyn;

namespace {

class Fight : public BattleTest {
protected:
    /// Plays until the wave is decided: each own unit in turn flies at the first enemy.
    void fightOn()
    {
        for (int action = 0; action < 100 && !battle().wave.mWaveWon && !battle().flow.loseMenuShown;
             ++action) {
            const ZynBattleData* ready = battle().field.living().find([&](const ZynBattleData& one) {
                return one.mSide == kBattleSideId::Own && one.motion.isOperate() &&
                       (!battle().action.isExtraOperation() || &one == battle().actor());
            });
            launch(ready->card().name, battle().field.sEnemyUnitsOnField.front()->position());
            untilPlayersTurn();
        }
    }
    static DungeonData::ZYNResult& result(size_t wave = 0)
    {
        return DungeonData::sharedData().getZYNResults()[wave];
    }
};

TEST_F(Fight, AWaveOpensWithThePlayersTurn)
{
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 18}});
    start();
    EXPECT_TRUE(logged({"step 1", "step 2", "step 3", "step 4"}));
    EXPECT_TRUE(unit("hero").node().isVisible()) << "after its entrance";
    EXPECT_TRUE(unit("ogre").node().isVisible());
}

TEST_F(Fight, AUnitFliesBouncesAndComesToRestOnTheField)
{
    own("hero", {.cell = {10, 4}, .reach = 60});
    enemy("ogre", {.cell = {10, 22}});
    start();
    const float row = unit("hero").position().y;
    launch("hero", engine::Point{320, row});
    until([&] { return unit("hero").body().velocity().x < 0; });
    EXPECT_GT(unit("hero").position().x, 270) << "it turns at the wall";

    untilPlayersTurn();
    EXPECT_FALSE(unit("hero").body().isMoving());
    EXPECT_TRUE(engine::Rect({}, kFieldSize).contains(unit("hero").position()));
    EXPECT_NEAR(unit("hero").position().y, row, 2);
    EXPECT_EQ(timesLogged("hit"), 0);
}

TEST_F(Fight, AMoveEndsEvenWhenSomethingNeverComesToRest)
{
    own("hero", {.cell = {10, 4}});
    own("friend", {.cell = {2, 22}});
    enemy("ogre", {.cell = {18, 22}});
    start();
    launch("hero", engine::Point{160, 0});
    until([&] { return battle().move.started; });
    battle().action.mActiveBody = nullptr; // it fell in mid-flight
    until([&] {
        if (battle().flow.getStep() == kStepBattle) unit("friend").body().setVelocity({0, 9});
        return battle().flow.getStep() == kStepActionEnd;
    });
}

TEST_F(Fight, AMoveEndsEvenWhenOneAtRestHitsGadgetsAgainAndAgain)
{
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.cell = {18, 22}});
    start();
    const BattleGadgetData stone{
        .bodyType = b2_staticBody, .shapeType = 1, .w = 8, .h = 8, .hitPoint = 9, .battleFlag = true};
    const engine::Point places[] = {{60, 300}, {160, 300}};
    for (const engine::Point place : places)
        initBattleGadget(battle(), viewToPhysics(place), stone, &unit("hero"), 0);
    launch("hero", engine::Point{160, 0});
    until([&] {
        if (battle().flow.getStep() == kStepBattle)
            placeUnit(unit("ogre"), places[battle().move.mMoveFrame % 2]);
        return battle().flow.getStep() == kStepActionEnd;
    });
    EXPECT_GT(timesLogged("play ogre"), 0);
}

TEST_F(Fight, AMoveThatHadToEndEndsAlsoWhenItsUnitIsPushed)
{
    own("hero", {.cell = {10, 4}});
    own("friend", {.cell = {2, 4}});
    enemy("ogre", {.cell = {18, 22}});
    start();
    give("hero", kBattleState::ReachFixed, {}, 100000);
    launch("hero", engine::Point{160, 0});
    until([&] { return battle().move.started; });
    battle().move.mStepFrame = MoveMoment::kMustEnd;
    unit("friend").body().setVelocity({0, 9}); // the move goes on
    frames(1);
    EXPECT_FALSE(unit("hero").body().isMoving());
    unit("hero").body().setVelocity({0, 9});
    until(kStepActionEnd);
}

TEST_F(Fight, AHitIsBookedAtOnceAndTakenAtTheActionsEnd)
{
    own("hero", {.cell = {10, 4}, .reach = 12});
    enemy("ogre", {.cell = {10, 10}});
    start();
    launch("hero", "ogre");
    until([&] { return timesLogged("hit ogre by hero") > 0; });
    EXPECT_EQ(unit("ogre").mGetCurrentHp(), 1000);

    until(kStepActionEnd);
    const int64_t booked = unit("ogre").mTotalDamage;
    untilPlayersTurn();
    EXPECT_GT(booked, 0);
    EXPECT_EQ(unit("ogre").mGetCurrentHp(), 1000 - booked);
    EXPECT_EQ(unit("hero").mGetCurrentHp(), 1000);
}

TEST_F(Fight, AHitFromBehindPutsTheEnemysTurnOff)
{
    own("bait", {.cell = {10, 8}});
    own("rogue", {.cell = {10, 18}, .reach = 14});
    enemy("ogre", {.cell = {10, 12}, .actsAfter = 3}); // it faces the nearer one
    start();

    launch("rogue", "ogre");
    untilPlayersTurn();
    EXPECT_TRUE(unit("rogue").mBackAttackActionFlagTurn);
    EXPECT_EQ(unit("ogre").skills.actionCount(), 3) << "one more for the hit, one less for the action";
}

TEST_F(Fight, AnEnemyActsWhenItsCountHasRunOut)
{
    own("hero", {.cell = {10, 4}});
    own("friend", {.cell = {2, 22}});
    enemy("ogre", {.cell = {10, 10}, .actsAfter = 2, .actsEvery = 3});
    start();

    pass("hero");
    EXPECT_EQ(timesLogged("hit"), 0);
    pass("friend");
    EXPECT_TRUE(logged({"hit hero by ogre", "step 16", "step 31", "step 2", "step 4"}));
    EXPECT_LT(unit("hero").mGetCurrentHp(), 1000);
    EXPECT_EQ(unit("ogre").skills.actionCount(), 3);
    EXPECT_EQ(battle().turn.mTurnNumber, 2);
    EXPECT_EQ(result().enemies[0].attackCount, 1);
}

TEST_F(Fight, AKillEarnsOneMoreActionOnceATurn)
{
    own("hero", {.attack = 500, .cell = {10, 4}, .reach = 14});
    own("friend", {.cell = {2, 2}});
    enemy("first", {.hp = 10, .cell = {10, 9}});
    enemy("second", {.hp = 10, .cell = {16, 6}});
    enemy("last", {.hp = 100000, .cell = {2, 23}});
    start();

    launch("hero", "first");
    untilPlayersTurn();
    ASSERT_TRUE(logged({"death first"}));
    EXPECT_TRUE(battle().action.mOneMoreAction);
    EXPECT_EQ(unit("last").skills.actionCount(), 8) << "the extra action is free";
    tap("friend");
    EXPECT_EQ(battle().action.mOperateBody, nullptr) << "only the hero has it";

    unit("hero").motion.setMoveTick(20);
    launch("hero", "second");
    untilPlayersTurn();
    ASSERT_TRUE(logged({"death second"}));
    EXPECT_FALSE(battle().action.mOneMoreAction);
    EXPECT_EQ(unit("last").skills.actionCount(), 7);
}

TEST_F(Fight, TwoWavesAreWonAndReported)
{
    own("hero", {.attack = 400, .cell = {10, 4}});
    enemy("ogre", {.hp = 300, .attack = 50, .cell = {10, 12}, .actsAfter = 1});
    nextWave();
    enemy("king", {.hp = 600, .cell = {8, 16}, .boss = true});
    start();

    unit("hero").mSetCurrentHp(700);
    fightOn();
    ASSERT_TRUE(battle().wave.mWaveWon);
    EXPECT_FALSE(battle().requests.isResultConnectionStarted());

    until([&] { return DungeonData::sharedData().getNowRoundNumber() == 2 && !battle().wave.mWaveWon; });
    untilPlayersTurn();
    EXPECT_TRUE(unit("king").node().isVisible());
    EXPECT_EQ(battle().turn.mTurnNumber, 1);
    fightOn();
    until([&] { return battle().requests.isResultConnectionStarted(); });
    EXPECT_TRUE(result(0).finished && result(1).finished);
    EXPECT_GE(result(1).members[0].actionCount, 1);
    EXPECT_EQ(result(1).enemies[0].finishUserCardId, unit("hero").mUserCardId);
}

TEST_F(Fight, AWaveIsLostWithTheLastUnit)
{
    own("hero", {.hp = 10, .cell = {10, 4}});
    enemy("ogre", {.cell = {10, 10}, .actsAfter = 1});
    start();
    pass("hero");
    EXPECT_TRUE(logged({"hit hero by ogre", "death hero"}));
    EXPECT_TRUE(battle().flow.loseMenuShown);
    EXPECT_FALSE(battle().wave.mWaveWon);

    forgetLog();
    frames(100);
    EXPECT_EQ(log(), Lines()) << "nothing happens until the menu opens";
    EXPECT_FALSE(battle().requests.isResultConnectionStarted());
}

TEST_F(Fight, ATapAfterALossBetweenTurnsDoesNotBeginAnotherTurn)
{
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 20}});
    start();
    launch("hero", engine::Point{160, 0});
    until(kStepNextRound);
    hurt("hero", 1000, "ogre");
    turnEndProcess(battle());
    until([&] { return battle().flow.loseMenuShown; });
    ASSERT_EQ(battle().flow.getStep(), kStepTurnStart);

    forgetLog();
    tap();
    frames(100);
    EXPECT_EQ(log(), Lines());
}

TEST_F(Fight, TheSameSeedGivesTheSameBattle)
{
    own("hero", {.cell = {6, 4}});
    own("friend", {.cell = {14, 4}});
    enemy("ogre", {.cell = {7, 15}, .actsAfter = 1, .actsEvery = 1});
    enemy("imp", {.cell = {15, 19}, .actsAfter = 2, .actsEvery = 2});
    const auto played = [&](uint64_t seed) {
        start(seed);
        const int64_t before = log().front().draws;
        fightOn();
        Lines lines = log();
        for (BattleLog::Line& line : lines)
            line.draws -= before;
        return lines;
    };
    const Lines first = played(7);
    EXPECT_NE(played(8), first);
    EXPECT_EQ(played(7), first);
}

} // namespace
