#include "battle/field/Geometry.h"
#include "battle/flow/Order.h"
#include "battle/modes/QuestMode.h"
#include "battle/play/PopContactEvent.h"
#include "battle/play/SkillQueue.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/Entrances.h"
#include "battle/view/OrderBar.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "engine/sprite/sprite.h"
#include "game/core/sound/SoundManager.h"
#include "tests/battle/BattleTest.h"

#include <set>

using namespace Zyn;

class Reinforcements : public BattleTest {
protected:
    /// Everybody passes, until the turn is over or the wave is lost.
    void passTurn()
    {
        const int turn = battle().turn.mTurnNumber;
        while (battle().turn.mTurnNumber == turn && !battle().flow.loseMenuShown) {
            const ZynBattleData* ready = battle().field.living().find([](const ZynBattleData& one) {
                return one.mSide == kBattleSideId::Own && one.motion.isOperate();
            });
            ASSERT_TRUE(ready);
            pass(ready->card().name);
        }
    }

    void teamOfFive()
    {
        int column = -2;
        for (const char* name : {"first", "second", "guest", "third", "reserve"})
            own(name, {.hp = 10, .cell = {column += 4, 4}});
    }

    void startLimitBattle(const std::vector<std::string>& abilities = {})
    {
        own("hero", {.cell = {10, 4}});
        for (const char* name : {"a", "b", "c", "d", "king"})
            enemy(name, {.hp = 100000, .cell = {10, 20}, .abilities = abilities});
        quest(R"({"limit_battle_enemy_count": 4, "limit_battle_boss_place": 1})");
        wave(R"({"enemy_limit": 1})");
        start();
    }
    /// Its next enemy is called.
    void hitWall()
    {
        const ReinforceWallData& wall = mode().walls.front();
        wall.sprite->setContentSize({40, 40});
        launch("hero", wall.position + engine::Point{20, 20});
    }
    QuestMode& mode() { return battle().mode; }
    size_t enemies() { return battle().field.sEnemyUnitsOnField.size(); }
};

TEST_F(Reinforcements, TheReserveTakesThePlaceOfTheFallen)
{
    teamOfFive();
    enemy("ogre", {.hp = 100000, .cell = {10, 20}, .actsAfter = 50});
    start();
    ASSERT_EQ(battle().field.sMyUnitsOnField.size(), 4u);

    hurt("first", 10, "ogre");
    passTurn();
    ASSERT_TRUE(logged({"death first"}));
    EXPECT_EQ(battle().field.sMyUnitsOnField.size(), 4u);
    EXPECT_TRUE(unit("reserve").node().isVisible());
    EXPECT_TRUE(unit("reserve").motion.isOperate());
    EXPECT_TRUE(battle().orderBar.mGetOrderCharacter(unit("reserve")));
}

TEST_F(Reinforcements, WhoEntersAtATurnsEndActsInTheNextTurn)
{
    teamOfFive();
    enemy("ogre", {.hp = 100000, .cell = {10, 20}, .actsAfter = 50});
    start();
    give("first", kBattleState::Tormented, {}, 1, "ogre");
    passTurn();
    ASSERT_TRUE(logged({"step 16", "death first"})) << "as the turn ends";
    EXPECT_TRUE(battle().order.mayGo(unit("reserve")));

    restart();
    untilPlayersTurn();
    EXPECT_TRUE(battle().order.mayGo(unit("reserve")));
}

TEST_F(Reinforcements, TwoWhoLeaveForEachOtherAsTheyEnterComeToRest)
{
    const std::vector<std::string> abilities = {
        R"({"action_type": 205, "effect_type": 20, "no_target": true})"};
    own("hero", {.hp = 10, .cell = {10, 4}});
    own("friend", {.cell = {6, 4}, .abilities = abilities});
    own("guest", {.cell = {14, 4}, .abilities = abilities});
    enemy("ogre", {.cell = {10, 20}, .actsAfter = 1});
    wave(R"({"unit_limit": 1})");
    start();
    pass("hero");
    untilPlayersTurn();
    EXPECT_TRUE(logged({"death hero", "queue friend", "queue guest", "queue friend"}));
}

TEST_F(Reinforcements, AUnitIsNotSeenBeforeItsCoinHasLanded)
{
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 14}});
    start();
    mRepopEffect(unit("ogre"), {});
    unit("ogre").view.mUpdatePieceVisible(); // an action ends while it falls
    EXPECT_FALSE(unit("ogre").node().isVisible());
    frames(300);
    EXPECT_TRUE(unit("ogre").node().isVisible());
}

TEST_F(Reinforcements, WhoFleesInAnEnemysActionDoesntTakeTheEnemyAlong)
{
    teamOfFive();
    enemy("king", {.hp = 100000, .cell = {10, 20}, .actsAfter = 1, .boss = true});
    start();
    // "When an action ends, this unit goes to the reserve."
    learn("second", R"({"action_type": 343, "effect_type": 20, "no_target": true, "time_type": 3,
        "use_count": 1})");
    battle().action.mActiveBody = &unit("king");
    Trigger(unit("second")).queue(*unit("second").skills.all().back());
    PopContactEvent(battle());
    EXPECT_TRUE(unit("king").isOnField());
    EXPECT_FALSE(unit("second").isOnField());
}

TEST_F(Reinforcements, TheWaveIsLostOnlyWhenTheReserveHasFallenToo)
{
    teamOfFive();
    enemy("ogre", {.hp = 100000, .cell = {10, 10}, .actsAfter = 1, .actsEvery = 1});
    start();
    for (int turn = 0; turn < 20 && !battle().flow.loseMenuShown; ++turn)
        passTurn();
    EXPECT_TRUE(battle().flow.loseMenuShown);
    EXPECT_EQ(timesLogged("death"), 5);
}

TEST_F(Reinforcements, TheStockFillsTheFieldUpToItsLimit)
{
    own("hero", {.cell = {10, 4}});
    for (int column : {4, 8, 12, 16})
        enemy("ogre" + std::to_string(column), {.cell = {column, 20}, .actsAfter = 50});
    wave(R"({"enemy_limit": 2})");
    start();
    ASSERT_EQ(enemies(), 2u);

    hurt("ogre4", 1000, "hero");
    hurt("ogre8", 1000, "hero");
    passTurn();
    EXPECT_FALSE(battle().wave.mWaveWon);
    EXPECT_EQ(enemies(), 2u);
    EXPECT_TRUE(unit("ogre16").node().isVisible());
}

TEST_F(Reinforcements, ASkillBringsABeatenEnemyBack)
{
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.cell = {4, 20}, .actsAfter = 50});
    enemy("witch", {.cell = {16, 20}, .actsAfter = 50});
    wave(R"({"enemy_limit": 2})");
    start();
    EXPECT_EQ(mode().mGetSkillRepopRemain(), 0);

    hurt("ogre", 1000, "hero");
    passTurn();
    EXPECT_EQ(mode().mGetSkillRepopRemain(), 1);
    mode().mCallBackSkillRepop();
    EXPECT_EQ(enemies(), 2u);
    EXPECT_EQ(battle().wave.repopCount, 1);
}

TEST_F(Reinforcements, WhoComesBackDropsNothingMore)
{
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.cell = {4, 20}, .more = R"({"drops": [{"content_type": "Card", "timing_kind": 1}]})"});
    enemy("witch", {.cell = {16, 20}});
    wave(R"({"enemy_limit": 2})");
    start();
    for (int time = 0; time < 2; ++time) {
        hurt("ogre", 1000, "hero");
        passTurn();
        EXPECT_EQ(battle().wave.mDrops.size(), 1u);
        mode().mCallBackSkillRepop();
        untilPlayersTurn();
    }
    EXPECT_EQ(timesLogged("death ogre"), 2);
}

TEST_F(Reinforcements, WhoCallsForHelpWithItsLifePaysForIt)
{
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.cell = {4, 20}, .actsAfter = 50});
    enemy("witch", {.cell = {16, 20}, .actsAfter = 50});
    wave(R"({"enemy_limit": 2})");
    start();
    hurt("ogre", 1000, "hero");
    passTurn();

    learn("witch", R"({"effect_type": 30, "damage_calc_param": 1, "time_type": 3, "use_count": 2,
        "no_target": true, "self_destruction": true})");
    CharacterSkillInfo& summons = *unit("witch").skills.all().back();
    Trigger(unit("witch")).queue(summons);
    PopContactEvent(battle());
    until([&] { return !battle().queue.mUpdateSkillEffect(1 / 60.0f); });
    EXPECT_TRUE(unit("ogre").isOnField());
    EXPECT_TRUE(unit("witch").isDead());
    EXPECT_EQ(summons.useCounter, 1);
}

TEST_F(Reinforcements, ASkillThatFindsOnlyABeatenBossCountsNobody)
{
    own("hero", {.cell = {10, 4}});
    enemy("king", {.cell = {4, 20}, .actsAfter = 50, .boss = true});
    enemy("witch", {.cell = {16, 20}, .actsAfter = 50});
    wave(R"({"enemy_limit": 2})");
    start();
    hurt("king", 1000, "hero");
    passTurn();
    mode().mCallBackSkillRepop();
    EXPECT_EQ(enemies(), 1u);
    EXPECT_EQ(battle().wave.repopCount, 0);
}

TEST_F(Reinforcements, TheMusicOfABossWhoComesLateIsTheBattlesOwn)
{
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.cell = {4, 20}, .actsAfter = 50});
    enemy("king", {.cell = {16, 20}, .actsAfter = 50, .boss = true});
    wave(R"({"enemy_limit": 1})");
    start();
    ASSERT_EQ(battle().stage.scenery.bgmName, soundFile(SOUND_BGM::kBattle));
    hurt("ogre", 1000, "hero");
    passTurn();
    // Which a continue plays again.
    EXPECT_EQ(battle().stage.scenery.bgmName, soundFile(SOUND_BGM::kBattleBoss));
}

TEST_F(Reinforcements, AWallThatIsHitCallsAnEnemyAndMovesAway)
{
    startLimitBattle();
    ASSERT_EQ(mode().walls.size(), 1u);
    const ReinforceWallData& wall = mode().walls.front();
    const int place = wall.index, stock = mode().enemyCount;
    const size_t before = enemies();

    hitWall();
    untilPlayersTurn();
    EXPECT_NE(wall.index, place);
    EXPECT_EQ(enemies(), before + 1);
    EXPECT_EQ(mode().enemyCount, stock - 1);
}

TEST_F(Reinforcements, AWallForSeveralCallsOneWhereTheRankNamesNoNumber)
{
    startLimitBattle();
    mode().walls.front().type = kWallType::Purple;
    const size_t before = enemies();
    hitWall();
    untilPlayersTurn();
    EXPECT_EQ(enemies(), before + 1);
}

TEST_F(Reinforcements, AWallThatCallsInVainCostsNoSecondAction)
{
    own("hero", {.cell = {10, 4}});
    own("friend", {.cell = {4, 4}});
    enemy("ogre", {.hp = 100000, .cell = {10, 20}});
    enemy("king", {.cell = {10, 20}});
    quest(R"({"limit_battle_enemy_count": 4, "limit_battle_boss_place": 1})");
    wave(R"({"enemy_limit": 1})");
    start();
    hitWall();
    untilPlayersTurn();
    ASSERT_EQ(enemies(), 1u) << "the king isn't due yet, and nobody else is left";
    EXPECT_EQ(battle().turn.mTurnNumber, 1) << "it is the friend's go";
}

TEST_F(Reinforcements, AllFallWithTheBossOfALimitBattle)
{
    own("hero", {.cell = {10, 4}});
    for (const char* name : {"ogre", "imp", "king"})
        enemy(name, {.hp = 100000, .cell = {10, 20}});
    quest(R"({"limit_battle_enemy_count": 1, "limit_battle_boss_place": 1})");
    wave(R"({"enemy_limit": 9, "initial_enemy_limit": 9})");
    start();
    ASSERT_TRUE(unit("king").mIsBoss);
    hurt("king", 100000, "hero");
    pass("hero");
    EXPECT_TRUE(battle().wave.mWaveWon);
    EXPECT_EQ(timesLogged("death"), 3);
}

TEST_F(Reinforcements, AnEntranceThatAKillCutShortPlaysWhenTheBattleGoesOn)
{
    startLimitBattle({R"({"action_type": 52, "no_target": true})"});
    hitWall();
    until(kStepRepop);
    restart();
    forgetLog();
    untilPlayersTurn();
    EXPECT_EQ(timesLogged("queue"), 1);
    EXPECT_FALSE(globals().sIsLimitBattleRepopSkillEffectTriggerd);
}

TEST_F(Reinforcements, WhereWallsCallASkillCallsNobody)
{
    own("hero", {.cell = {10, 4}});
    for (const char* name : {"ogre", "imp", "king"})
        enemy(name, {.cell = {10, 20}, .actsAfter = 1, .actsEvery = 5, .abilities = {R"({"action_type": 68,
            "effect_type": 30, "damage_calc_param": 1, "no_target": true})"}});
    quest(R"({"limit_battle_enemy_count": 4, "limit_battle_boss_place": 1})");
    wave(R"({"enemy_limit": 9, "initial_enemy_limit": 1})");
    start();
    pass("hero"); // the ogre's action has to end
    EXPECT_EQ(enemies(), 1u);
    EXPECT_EQ(mode().enemyCount, 4);
}

TEST_F(Reinforcements, WallsNeverShareAPlace)
{
    startLimitBattle();
    mode().wallNum = 13;
    mode().mReinforceWallsInit();
    std::set<int> places;
    for (const ReinforceWallData& wall : mode().walls)
        places.insert(wall.index);
    EXPECT_EQ(places.size(), 13u);
}

TEST_F(Reinforcements, TheCountdownShowsEveryFifthActionAndTheLastThree)
{
    startLimitBattle();
    DungeonData& session = DungeonData::sharedData();
    session.setLimitBattlePlayerActionCount(0);
    std::vector<int> shown;
    for (int left = 16; left >= 0; --left) {
        session.getQuestInfo().limitBattle.border = left;
        mode().countDownShown = false;
        if (mode().mChecklimitBattleCountDownEffect()) {
            shown.push_back(left);
            EXPECT_TRUE(battle().stage.hasBlockingEffects()) << "touches wait for its end";
        }
        EXPECT_FALSE(mode().mChecklimitBattleCountDownEffect());
    }
    EXPECT_EQ(shown, (std::vector{15, 10, 5, 3, 2, 1}));
}
