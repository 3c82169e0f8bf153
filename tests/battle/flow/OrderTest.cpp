#include "battle/flow/Order.h"

#include "battle/field/Placing.h"
#include "battle/flow/TurnEnd.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/OrderBar.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "game/core/text/fill.h"
#include "tests/battle/BattleTest.h"

using namespace Zyn;

namespace {

class OrderTest : public BattleTest {
protected:
    void team()
    {
        own("leader", {.cell = {2, 2}});
        own("second", {.cell = {7, 2}});
        own("guest", {.cell = {12, 2}});
        own("third", {.cell = {17, 2}});
        own("reserve", {});
    }
};

TEST_F(OrderTest, ThePlayerHasAnEntryForEachUnitThatCanAct)
{
    team();
    enemy("ogre", {.cell = {10, 20}});
    start();
    EXPECT_EQ(battle().order.mOrderList.size(), 4u) << "the reserve has none";

    give("second", kBattleState::CannotAct);
    battle().order.mUpdateOrderTable();
    EXPECT_EQ(battle().order.mOrderList.size(), 3u);

    pass("third");
    tap("third");
    EXPECT_EQ(battle().flow.getStep(), kStepWaitOperate) << "it has acted";
    pass("leader");
    pass("guest");
    EXPECT_EQ(battle().turn.mTurnNumber, 2);
}

TEST_F(OrderTest, TheGuestStandsLastInTheBarAndALittleApart)
{
    team();
    enemy("ogre", {.cell = {10, 20}});
    start();
    const OrderBar& bar = battle().orderBar;
    const OrderViewData& first = bar.mPlayerOrderViews.front();
    EXPECT_EQ(first.unit, &unit("guest"));
    EXPECT_EQ(first.node->position(), (engine::Point{9 + 4 * 60 + 3, 18}));

    EXPECT_EQ(bar.mGetOrderCharacter({68, 40}).unit, &unit("leader"));
    EXPECT_EQ(bar.mGetOrderCharacter({69, 40}).unit, &unit("second"));
    EXPECT_EQ(bar.mGetOrderCharacter({200, 40}).unit, nullptr) << "the reserve";
    EXPECT_NE(bar.mGetOrderCharacter({200, 40}).member, nullptr);
    EXPECT_EQ(bar.mGetOrderCharacter({309, 40}).slot, -1);
}

TEST_F(OrderTest, AnEnemyThatComesBackActsAgain)
{
    own("hero", {.cell = {2, 2}});
    enemy("ogre", {.cell = {10, 20}, .actsAfter = 1});
    enemy("imp", {.cell = {15, 20}});
    start();
    unit("ogre").mSetExclusion(); // as a skill does that turns it into something else
    pass("hero");
    unit("ogre").mClearExclusion();
    EXPECT_EQ(unit("ogre").skills.actionCount(), 1);
    pass("hero");
    EXPECT_EQ(unit("ogre").skills.actionCount(), 9) << "it has acted";
}

TEST_F(OrderTest, EnemiesWhoseTimeHasComeActInTheirOrderBeforeThePlayerGoesOn)
{
    own("hero", {.hp = 100000, .cell = {10, 4}, .more = R"({"weight": 50})"}); // it isn't knocked far
    own("friend", {.hp = 100000, .cell = {15, 23}});
    enemy("first", {.cell = {5, 8}, .actsAfter = 1});
    enemy("second", {.cell = {15, 18}, .actsAfter = 1});
    start();
    pass("hero");
    EXPECT_TRUE(logged({"hit hero by first", "hit friend by second"}));
    EXPECT_EQ(battle().turn.mTurnNumber, 1);
}

TEST_F(OrderTest, AnEnemyDelayedJustBeforeItsTurnLowersItsSightWhileOthersFly)
{
    own("hero", {.hp = 100000, .cell = {10, 4}});
    enemy("first", {.cell = {5, 18}, .actsAfter = 1});
    enemy("second", {.cell = {15, 18}, .actsAfter = 1});
    start();
    const auto looksOut = [&](const char* name) {
        return unit(name).node().child(UnitTag::kSight)->isVisible();
    };
    launch("hero", engine::Point{10, 300});
    until([&] { return battle().actor() == &unit("first"); });
    unit("second").skills.mSetActionCountNotEffect(5);
    untilPlayersTurn();
    EXPECT_TRUE(looksOut("first") && looksOut("second"));
    launch("hero", engine::Point{10, 300});
    EXPECT_FALSE(looksOut("first") || looksOut("second"));
}

TEST_F(OrderTest, StatesChangeHowAnEnemyCountsDown)
{
    struct Given {
        kBattleState state;
        float power = 0;
    };
    const struct {
        const char* name;
        int before;
        std::vector<Given> states;
        int after;
    } kCases[] = {
        {"plain", 5, {}, 4},
        {"stopped", 5, {{kBattleState::Buried}}, 5},
        {"hastened", 5, {{kBattleState::CountsFaster, 3}}, 2},
        {"with an extra count", 5, {{kBattleState::CountsMore, 2}}, 2},
        {"held back, far from its turn", 5, {{kBattleState::BoundCountHeld}}, 4},
        {"held back and hastened", 2, {{kBattleState::BoundCountHeld}, {kBattleState::CountsFaster, 2}}, 1},
        {"held back at 1", 1, {{kBattleState::BoundCountHeld}}, 1},
    };
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 20}});
    for (const auto& each : kCases) {
        start();
        unit("ogre").skills.mSetActionCountNotEffect(each.before);
        for (const Given& given : each.states)
            give("ogre", given.state, {}, given.power);
        battle().order.advance();
        EXPECT_EQ(unit("ogre").skills.actionCount(), each.after) << each.name;
    }
}

TEST_F(OrderTest, ACountThatRunsUpwardFiresItsSkillAsOftenAsThatMay)
{
    own("hero", {.cell = {10, 4}});
    own("friend", {.cell = {2, 2}});
    enemy("ogre", {.cell = {10, 20}, .actsAfter = 3, .abilities = {R"({"action_type": 160,
        "action_type_param": 5, "movement_type": 4, "time_type": 3, "use_count": 2, "no_target": true})"}});
    start();
    give("ogre", kBattleState::CountReversed);
    for (const auto& [name, count, plays] :
         {std::tuple{"hero", 4, 0}, {"friend", 5, 1}, {"hero", 6, 2}, {"friend", 7, 2}}) {
        pass(name);
        EXPECT_EQ(unit("ogre").skills.actionCount(), count);
        EXPECT_EQ(timesLogged("play ogre"), plays);
    }
}

TEST_F(OrderTest, ExtraActionsThatBringFurtherOnesLeaveThePlayerItsTurn)
{
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 20}});
    start();
    Order& order = battle().order;
    UnitSkills& ogre = unit("ogre").skills;
    const size_t entries = order.mOrderList.size();
    for (bool barred : {true, false}) {
        battle().turn.actionsAlone = barred ? 30 : 29;
        ogre.mDecContinuityCount();
        order.mReSelectionTarget(unit("ogre"));
        EXPECT_EQ(ogre.mIsActionContinuity(), !barred);
        order.mInsertPlayerOrder(unit("hero"));
        EXPECT_EQ(order.mOrderList.size(), entries + !barred);
    }
}

/// Whoever it touches first acts for the other side, or whoever is nearest at another moment.
std::string charms(int actions, const char* moment = R"("action_type": 1)")
{
    return fill(R"({"movement_type": 4, %s, "time_type": 3, "use_count": 1, "target_add_action": true,
        "attack_area": {"area_type": 4, "target_side": 4}, "add_state_list": [
        {"add_state_id": 21, "add_state_turn": %d, "add_state_immediately_apply": true}]})",
                {moment, actions});
}
constexpr const char* kAtActionEnd = R"("action_type": 55)";

TEST_F(OrderTest, ThePlayerLaunchesAnEnemyThatIsWonOver)
{
    own("hero", {.attack = 10, .cell = {10, 4}, .reach = 20, .abilities = {charms(1)}});
    own("friend", {.cell = {2, 2}});
    enemy("ogre", {.cell = {10, 9}});
    enemy("imp", {.cell = {16, 18}});
    start();
    launch("hero", "ogre");
    untilPlayersTurn();
    launch("ogre", "imp");
    untilPlayersTurn();
    EXPECT_TRUE(logged({"gain ogre 21", "hit imp by ogre", "lose ogre 21"}));
    EXPECT_TRUE(unit("friend").motion.isOperate());
}

TEST_F(OrderTest, WhoIsWonOverFollowsTheOneWhoGoesAgainAlsoAfterARestart)
{
    own("hero", {.cell = {3, 4}});
    own("friend", {.cell = {18, 2}});
    enemy("ogre", {.cell = {16, 20}});
    enemy("imp", {.cell = {3, 20}});
    start();
    learn("hero", charms(1, kAtActionEnd));
    hurt("ogre", 1000, "hero");
    unit("ogre").damage.mOneMoreKill = true;
    pass("hero");
    restart();
    untilPlayersTurn();
    for (const char* name : {"hero", "imp", "friend"})
        pass(name);
    EXPECT_EQ(battle().turn.mTurnNumber, 2);
}

TEST_F(OrderTest, AUnitThatTheEnemyWinsOverComesBack)
{
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.attack = 10, .cell = {10, 10}, .actsAfter = 1, .abilities = {charms(1)}});
    for (const char* passer : {"hero", "friend"}) {
        if (passer == std::string("friend")) own("friend", {.cell = {2, 2}});
        start();
        pass(passer);
        EXPECT_TRUE(logged({"gain hero 21", "lose hero 21"}));
        EXPECT_TRUE(unit("hero").motion.isOperate());
    }
    EXPECT_TRUE(logged({"gain hero 21", "hit friend by hero", "lose hero 21"}));
}

TEST_F(OrderTest, AUnitThatIsWonOverForSomeActionsMakesOneEachTurn)
{
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.attack = 10, .cell = {10, 10}, .actsAfter = 1, .abilities = {charms(3)}});
    start();
    pass("hero");
    EXPECT_TRUE(logged({"gain hero 21", "lose hero 21"}));
    EXPECT_EQ(battle().turn.mTurnNumber, 4);
}

TEST_F(OrderTest, TheLastEnemyCanBeBeatenAfterItWasWonOver)
{
    own("hero", {.attack = 10, .cell = {10, 4}, .reach = 20, .abilities = {charms(2)}});
    enemy("ogre", {.cell = {10, 9}});
    start();
    launch("hero", "ogre");
    untilPlayersTurn();
    pass("ogre");
    EXPECT_EQ(battle().turn.mTurnNumber, 2);
    pass("ogre");
    EXPECT_TRUE(logged({"gain ogre 21", "lose ogre 21"}));
    EXPECT_TRUE(unit("hero").motion.isOperate());
}

TEST_F(OrderTest, WhileATeamIsHeldTheEnemiesDoNotCountDown)
{
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 20}, .actsAfter = 2});
    for (const kBattleState state : {kBattleState::CannotAct, kBattleState::Petrified}) {
        start();
        launch("hero", engine::Point{10, 4});
        unit("hero").states.mSetState(state, {.turns = 9, .giver = &unit("ogre")});
        untilPlayersTurn();
        EXPECT_EQ(battle().turn.mTurnNumber, 10);
        EXPECT_EQ(unit("ogre").skills.actionCount(), 1);
        EXPECT_TRUE(unit("hero").motion.isOperate());
    }
}

TEST_F(OrderTest, ATeamThatCanNeverActAgainLosesInTheEnd)
{
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.attack = 10000, .cell = {10, 20}});
    start();
    launch("hero", engine::Point{10, 4});
    give("hero", kBattleState::Petrified);
    until([&] { return battle().flow.loseMenuShown; });
    EXPECT_TRUE(unit("hero").isDead());
}

TEST_F(OrderTest, AnExtraActionGivenAtATurnsEndTakesNobodysTurn)
{
    const std::string toItself = R"("attack_area": {"area_type": 6, "target_side": 2})";
    const std::string toTheOgre = R"("attack_area": {"area_type": 4, "target_side": 4})";
    const std::string winsOver =
        R"(, "add_state_list": [{"add_state_id": 21, "add_state_turn": 2, "add_state_immediately_apply": true}])";
    const struct {
        const char* name;
        std::string gives;
        std::vector<std::string> nextTurn;
    } kCases[] = {
        {"an action of its own", R"("target_add_action": true, )" + toItself, {"hero", "hero", "friend"}},
        {"a further choice", R"("effect_type": 74, )" + toItself, {"hero", "friend"}},
        {"to an enemy that still counts", R"("target_add_action": true, )" + toTheOgre, {"hero", "friend"}},
        {"to one that is won over",
         R"("target_add_action": true, )" + toTheOgre + winsOver,
         {"ogre", "hero", "friend"}},
    };
    own("hero", {.cell = {10, 4}});
    own("friend", {.cell = {2, 2}});
    enemy("ogre", {.cell = {16, 18}});
    for (const auto& each : kCases) {
        SCOPED_TRACE(each.name);
        start();
        learn("hero",
              R"({"movement_type": 3, "action_type": 30, "action_type_param": 1, )" + each.gives + "}");
        pass("hero");
        pass("friend");
        for (const std::string& name : each.nextTurn) {
            EXPECT_EQ(battle().turn.mTurnNumber, 2) << name;
            pass(name);
        }
        EXPECT_EQ(battle().turn.mTurnNumber, 3);
    }
}

TEST_F(OrderTest, NobodyActsForEverHoweverManyActionsAFileGives)
{
    own("hero", {.hp = 100000, .cell = {10, 4}});
    enemy("ogre", {.cell = {10, 14}, .actsAfter = 1});
    start();
    give("ogre", kBattleState::OneMoreAction, {}, 1e9f);
    launch("hero", "ogre");
    frames(2 * 60 * 60);
    untilPlayersTurn();
    EXPECT_EQ(battle().turn.mTurnNumber, 2);
}

TEST_F(OrderTest, WhoIsWonOverButPinnedDownPassesAtATouch)
{
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.cell = {16, 18}});
    for (const kBattleState state : {kBattleState::Paralysed, kBattleState::Buried}) {
        start();
        learn("hero", charms(1, kAtActionEnd));
        pass("hero");
        ASSERT_EQ(battle().actor(), &unit("ogre"));
        give("ogre", state);
        tap("ogre");
        untilPlayersTurn();
        EXPECT_EQ(battle().flow.getStep(), kStepWaitOperate);
        EXPECT_TRUE(unit("hero").motion.isOperate());
    }
}

TEST_F(OrderTest, WhoFallsWhileItIsWonOverDoesNotComeAgain)
{
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 10}});
    start();
    give("hero", kBattleState::ChangedSides);
    hurt("hero", 1000, "ogre");
    unit("hero").damage.processDamage();
    EXPECT_EQ(unit("hero").record()->currentHp, 0);
}

TEST_F(OrderTest, AResultIsShownLongerForDropsAndForABoss)
{
    const char* drop = R"({"drops": [{"drop_id": 1, "content_type": "Card", "timing_kind": 1}]})";
    own("hero", {.cell = {10, 4}});
    enemy("plain", {.cell = {3, 20}});
    enemy("rich", {.cell = {8, 20}, .more = drop});
    enemy("king", {.cell = {13, 20}, .boss = true, .more = drop});
    enemy("last", {.cell = {18, 20}});
    for (const auto& [name, frames] : {std::pair{"plain", 20}, {"rich", 120}, {"king", 170}}) {
        start();
        battle().action.mActiveBody = &unit("hero");
        hurt(name, 1000, "hero");
        turnEndProcess(battle());
        EXPECT_EQ(battle().wave.resultFrames, frames) << name;
    }
}

TEST_F(OrderTest, ATapTakesTheLastWordsOfABossAway)
{
    own("hero", {.cell = {10, 4}});
    enemy("king", {.cell = {13, 20}, .boss = true});
    start();
    unit("king").view.mSetDeathEffect(0);
    const engine::Node& screen = battle().screen;
    ASSERT_TRUE(screen.child(Stage::kBossDefeatTag));
    tap();
    EXPECT_FALSE(screen.child(Stage::kBossDefeatTag)) << "else they lie over the player's aim";
}

TEST_F(OrderTest, ARoundInWhichAllHaveFallenIsNotCalledCleared)
{
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 20}});
    for (bool heroFalls : {false, true}) {
        start();
        battle().action.mActiveBody = &unit("hero");
        hurt("ogre", 1000, "hero");
        if (heroFalls) hurt("hero", 1000, "ogre");
        turnEndProcess(battle());
        EXPECT_EQ(battle().wave.mWaveWon, !heroFalls);
        EXPECT_EQ(battle().stage.mainLayer().child(Stage::kRoundClearedTag) != nullptr, !heroFalls);
    }
}

TEST_F(OrderTest, TurnsAreCountedFromAUnitsEntry)
{
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 20}});
    start();
    ZynBattleData* ogre = &unit("ogre");
    ogre->mTurnEntered = 3;
    EXPECT_TRUE(sIsCycleTurnSincePop(ogre, 2, 4));
    EXPECT_FALSE(sIsCycleTurnSincePop(ogre, 2, 5));
    EXPECT_TRUE(sIsCycleTurnSincePop(nullptr, 0, 5));
    EXPECT_TRUE(sIsWithinTurnsSincePop(ogre, 2, 4));
    EXPECT_FALSE(sIsWithinTurnsSincePop(ogre, 2, 5));
}

TEST_F(OrderTest, ASkillCanEndTheTurnBeforeAllHaveActed)
{
    const std::string kHeals = R"("effect_type": 14, "damage_rate": 1, "attack_area": {"target_side": 6}})";
    own("hero", {.cell = {4, 4}, .abilities = {R"({"action_type": 176, )" + kHeals}});
    own("friend", {.cell = {16, 4}});
    enemy("ogre", {.cell = {10, 20}});
    start();
    pass("hero");
    EXPECT_EQ(battle().turn.mTurnNumber, 2);
    EXPECT_EQ(battle().order.mOrderList.size(), 2u) << "both may act again";
    pass("friend");
    EXPECT_EQ(battle().turn.mTurnNumber, 2);

    give("friend", kBattleState::ForcesNextTurn, "{" + kHeals);
    pass("hero");
    EXPECT_EQ(battle().turn.mTurnNumber, 3);
}

TEST_F(OrderTest, ASkillThatEndsTheTurnLetsTheFriendsSmashBefore)
{
    own("hero", {.cell = {4, 4}, .abilities = {R"({"action_type": 176, "effect_type": 57,
        "attack_area": {"target_side": 2}})"}});
    own("friend", {.cell = {16, 4}});
    enemy("ogre", {.cell = {10, 20}});
    start();
    pass("hero");
    EXPECT_EQ(timesLogged("play friend"), 1);
    EXPECT_EQ(battle().turn.mTurnNumber, 2);
}

TEST_F(OrderTest, WhoGoesOutOfTurnIsWithinReachOfAFinger)
{
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 20}});
    start();
    placeUnit(unit("hero"), {0, 0});
    battle().order.mOrderList.push_front(
        {.side = kBattleSideId::Own, .unit = &unit("hero"), .inserted = true});
    battle().order.mSetNextOrder();
    launch("hero", "ogre");
    until(kStepActionEnd);
}

} // namespace
