#include "battle/input/SkillButton.h"

#include "battle/field/Placing.h"
#include "battle/input/Aim.h"
#include "battle/menus/Menus.h"
#include "battle/play/SkillPoints.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "game/core/text/fill.h"
#include "tests/battle/BattleTest.h"
#include "tests/engine/hand.h"

using namespace engine;
using namespace Zyn;

namespace {

class SkillButton : public BattleTest {
protected:
    static constexpr const char* kTapCommand =
        R"({"movement_type": 0, "action_type": 31, "cost": 30, "time_type": 3})";

    void begin(int points, const char* command = kTapCommand)
    {
        own("hero", {.cell = {10, 9}, .command = command});
        enemy("ogre", {.cell = {13, 9}});
        start();
        battle().points.restore(points, 1000);
    }
};

TEST_F(SkillButton, ATapMakesTheSkillStandByAndCostsNothingYet)
{
    begin(800);
    tap("hero");
    EXPECT_TRUE(unit("hero").skills.onStandbySkill());
    EXPECT_EQ(battle().flow.getStep(), kStepOperate);
    EXPECT_EQ(battle().points.points(), 800);

    launch("hero", "ogre");
    EXPECT_LT(battle().points.points(), 800);
}

/// Commands that play before the launch, or in its place. Else each tap would strike again, for nothing.
class EarlyCommand : public SkillButton, public testing::WithParamInterface<const char*> {};
INSTANTIATE_TEST_SUITE_P(, EarlyCommand,
                         testing::Values(R"("action_type": 12)", R"("action_type": 12, "suspension": true)",
                                         R"("action_type": 13)"));

TEST_P(EarlyCommand, IsPaidForAtOnce)
{
    const std::string command = fill(R"({"movement_type": 0, "cost": 30, "time_type": 3, "use_count": 1,
        "effect_type": 1, "attack_area": {"area_type": 0, "target_side": 4}, %s})",
                                     {GetParam()});
    begin(800, command.c_str());
    tap("hero");
    if (battle().flow.getStep() == kStepLongTouchTarget) tap("ogre");
    untilPlayersTurn();
    EXPECT_TRUE(logged({"hit ogre by hero"}));
    EXPECT_LT(battle().points.points(), 600); // the hit itself gives some back
}

TEST_F(SkillButton, OnlyATapSwitchesIt)
{
    const struct {
        const char* name;
        Point place, landing, by; // from the coin's middle
        bool switches;
    } kCases[] = {
        {"a tap that slips", {160, 150}, {0, 0}, {4, -5}, true},
        {"one at the border", {20, 150}, {0, 0}, {-4, 5}, true},
        {"one on the coin's edge", {160, 150}, {0, -26}, {0, -27}, true},
        {"one that slides", {160, 150}, {0, 0}, {0, -30}, true},
        {"a hasty pull", {160, 150}, {0, 0}, {0, -64}, false},
        {"one at the border", {20, 20}, {0, 0}, {-15, -40}, false},
        {"one from the coin's edge", {160, 150}, {0, -26}, {0, -64}, false},
    };
    begin(800);
    for (const auto& each : kCases) {
        start();
        battle().points.restore(800, 1000);
        placeUnit(unit("hero"), each.place);
        Hand::drag(onScreen(each.place + each.landing), onScreen(each.place + each.by), 6);
        Hand::up(onScreen(each.place + each.by));
        EXPECT_EQ(unit("hero").skills.onStandbySkill(), each.switches) << each.name;
        EXPECT_NE(battle().flow.getStep(), kStepBattle) << each.name;
    }
}

TEST_F(SkillButton, ACommandTakenBackLeavesWhatItsLastUseHasGiven)
{
    begin(800, R"({"movement_type": 0, "action_type": 11, "cost": 10, "time_type": 10, "use_count": 1,
        "attack_area": {"area_type": 6}, "add_state_list": [{"add_state_id": 44, "add_state_turn": 3}]})");
    learn("hero", R"({"movement_type": 1})");
    const auto isStronger = [&] { return unit("hero").isActiveState(kBattleState::AttackUp); };
    tap("hero");
    EXPECT_TRUE(isStronger());
    UnitSkills& skills = unit("hero").skills;
    skills.useSkillPreProcess(*skills.all().back()); // an ability starts meanwhile
    tap("hero");
    EXPECT_FALSE(isStronger());

    tap("hero");
    launch("hero", Point{300, 60});
    untilPlayersTurn();
    ASSERT_TRUE(isStronger());
    tap("hero");
    ASSERT_TRUE(unit("hero").skills.onStandbySkill());
    tap("hero");
    ASSERT_FALSE(unit("hero").skills.onStandbySkill());
    EXPECT_TRUE(isStronger());
}

TEST_F(SkillButton, APullTakenBackSwitchesNothing)
{
    begin(800);
    placeUnit(unit("hero"), {160, 150});
    Hand::drag(onScreen({160, 150}), onScreen({160, 86}), 20);
    Hand::move(onScreen({160, 150}));
    frames(2);
    Hand::up(onScreen({160, 150}));
    EXPECT_FALSE(unit("hero").skills.onStandbySkill());
    EXPECT_NE(battle().flow.getStep(), kStepBattle);
}

/// Of every time type.
class LastingCommand : public SkillButton, public testing::WithParamInterface<int> {};
INSTANTIATE_TEST_SUITE_P(, LastingCommand, testing::Range(0, 17));

TEST_P(LastingCommand, IsPaidOnceAndNotAgainForOneMore)
{
    const std::string timeType = std::to_string(GetParam());
    own("hero", {.attack = 200,
                 .cell = {10, 6},
                 .command = R"({"movement_type": 0, "action_type": 11,
        "cost": 20, "time_param": 2, "use_count": 2, "attack_area": {"area_type": 6}, "time_type": )" +
                            timeType + "}"});
    enemy("imp", {.hp = 10, .cell = {10, 16}});
    enemy("ogre", {.hp = 100000, .cell = {18, 22}});
    start();
    const auto launchCosts = [&](Point goal) {
        const int before = battle().points.points();
        launch("hero", goal);
        return before - battle().points.points();
    };
    battle().points.restore(900, 1000);
    tap("hero");
    EXPECT_TRUE(unit("hero").skills.onStandbySkill());
    EXPECT_EQ(launchCosts(unit("imp").position()), 200);

    untilPlayersTurn();
    ASSERT_EQ(battle().turn.mTurnNumber, 1);
    EXPECT_FALSE(unit("hero").skills.onStandbySkill());
    EXPECT_EQ(launchCosts({40, 100}), 0);
}

/// One that fires nothing which would count as a use.
class CountedCommand : public SkillButton, public testing::WithParamInterface<const char*> {};
INSTANTIATE_TEST_SUITE_P(, CountedCommand,
                         testing::Values(R"("action_type": 11, "time_type": 3)",
                                         R"("action_type": 11, "time_type": 11)",
                                         R"("action_type": 11, "time_type": 5)",
                                         R"("action_type": 12, "time_type": 3)"));

TEST_P(CountedCommand, CanBeBoughtAgainAfterAsManyTurns)
{
    const std::string command =
        fill(R"({"movement_type": 0, "cost": 20, "use_count": 2, "attack_area": {"area_type": 6}, %s})",
             {GetParam()});
    begin(0, command.c_str());
    const auto goCosts = [&] {
        battle().points.restore(900, 1000);
        tap("hero");
        launch("hero", Point{40, 100});
        const int left = battle().points.points();
        untilPlayersTurn();
        return 900 - left;
    };
    std::vector<int> costs;
    for (int go = 0; go < 5; ++go)
        costs.push_back(goCosts());
    EXPECT_EQ(costs, (std::vector{200, 0, 200, 0, 200}));
}

TEST_F(SkillButton, ACommandThatCountsItsUsesProtectsUntilItsUnitsNextTurn)
{
    own("hero", {.cell = {10, 4}, .command = R"({"movement_type": 0, "action_type": 11, "cost": 20,
        "time_type": 3, "use_count": 1, "effect_type": 26, "attack_area": {"area_type": 6}})"});
    enemy("ogre", {.cell = {10, 20}, .actsAfter = 1});
    start();
    battle().points.restore(900, 1000);
    const auto isProtected = [&] { return mIsActiveSkillEffect(unit("hero"), kEffectType::DebuffProof); };
    tap("hero");
    launch("hero", Point{40, 100});
    until([&] { return battle().actor() == &unit("ogre"); });
    EXPECT_TRUE(isProtected());
    untilPlayersTurn();
    EXPECT_FALSE(isProtected());
}

TEST_F(SkillButton, WhileACommandStandsByNobodyElseOffersTheirs)
{
    own("hero", {.cell = {10, 9}, .command = kTapCommand});
    own("friend", {.cell = {3, 3}, .command = kTapCommand});
    enemy("ogre", {.cell = {13, 9}});
    start();
    battle().points.restore(800, 1000);
    battle().aim.mSetOperateIconVisible(true, false);
    const auto offers = [&] { return unit("friend").node().child(UnitTag::kSkillReadySight) != nullptr; };
    ASSERT_TRUE(offers());

    constexpr Point kFirstInOrderBar{30, 30};
    Hand::tap(kFirstInOrderBar);
    ASSERT_TRUE(unit("hero").skills.onStandbySkill());
    EXPECT_FALSE(offers());
    Hand::tap(kFirstInOrderBar);
    ASSERT_FALSE(unit("hero").skills.onStandbySkill());
    EXPECT_TRUE(offers());
}

TEST_F(SkillButton, AFingerOnAnotherCoinMovesNobodyWhileACommandStandsBy)
{
    own("friend", {.cell = {3, 3}});
    begin(800);
    tap("hero");
    const Point hero = unit("hero").position(), beside = hero + Point{60, 0};
    placeUnit(unit("friend"), beside);
    Hand::drag(onScreen(beside), onScreen(beside + Point{0, -40}), 15);
    EXPECT_FALSE(battle().isAiming());
    EXPECT_EQ(unit("hero").position(), hero);
    Hand::up(onScreen(beside + Point{0, -40}));
    EXPECT_TRUE(unit("hero").skills.onStandbySkill());
}

TEST_F(SkillButton, WithoutThePointsATapSwitchesNothing)
{
    begin(0);
    EXPECT_FALSE(mIsMovementButtonSkill(unit("hero")));
    tap("hero");
    EXPECT_FALSE(unit("hero").skills.onStandbySkill());
}

/// Where a finger that slips a little would send it.
TEST_F(SkillButton, WhoGivesUpItsMoveForACommandStaysWhereItIs)
{
    begin(0, R"({"movement_type": 0, "action_type": 14, "suspension": true})");
    const Point before = unit("hero").position();
    Hand::tap(onScreen(before) + Point{6, 0});
    untilPlayersTurn();
    EXPECT_EQ(battle().turn.mTurnNumber, 2);
    EXPECT_EQ(unit("hero").position(), before);
}

TEST_F(SkillButton, ACommandInPlaceOfTheMoveIsOffTheScreenWhenTheNextUnitsTurnComes)
{
    own("second", {.cell = {4, 9}});
    begin(0, R"({"movement_type": 0, "action_type": 12, "effect_type": 1, "suspension": true, "time_type": 3,
        "use_count": 1, "attack_area": {"area_type": 0, "target_side": 4}})");
    tap("hero");
    untilPlayersTurn();
    EXPECT_EQ(battle().turn.mActionNumber, 2);
    EXPECT_FALSE(battle().screen.child(Menus::kSkillInfoTag));
    EXPECT_FALSE(battle().stage.mainLayer().child(Stage::kSkillStandbyTag));
}

TEST_F(SkillButton, WhoLeavesForTheReserveTakesItsDamageAlong)
{
    begin(0);
    const DungeonData::UnitData* record = unit("hero").record();
    hurt("hero", 300, "ogre");
    standbyProcess(battle(), unit("hero"));
    EXPECT_EQ(record->currentHp, 700);
}

TEST_F(SkillButton, ATapChoosesTheTargetAndAimsAtNobody)
{
    begin(0, R"({"movement_type": 0, "action_type": 13, "effect_type": 1,
        "attack_area": {"area_type": 0, "target_side": 4}})");
    const Point before = unit("hero").position();
    tap("hero");
    ASSERT_EQ(battle().flow.getStep(), kStepLongTouchTarget);
    Hand::tap(onScreen(unit("ogre").position()));
    EXPECT_FALSE(battle().isAiming());
    frames(60);
    EXPECT_TRUE(logged({"hit ogre by hero"}));
    EXPECT_EQ(unit("hero").position(), before);
}

/// The choice itself comes when the finger is lifted.
TEST_F(SkillButton, ASkillStrikesTheHeldTargetAsOftenAsItMay)
{
    begin(800, R"({"movement_type": 0, "action_type": 13, "effect_type": 1,
        "attack_area": {"area_type": 0, "target_side": 4}})");
    learn("hero", R"({"action_type": 431, "action_type_param": 200, "action_type_param_sub": 2,
        "effect_type": 1, "damage_calc": 16, "damage_rate": 70, "attack_area": {"area_type": 3}})");
    tap("hero");
    Hand::down(onScreen(unit("ogre").position()));
    for (const auto& [held, damage] : {std::pair{8, 0}, {8, 70}, {60, 140}}) {
        frames(held);
        EXPECT_EQ(unit("ogre").mTotalDamage, damage);
    }
    EXPECT_EQ(battle().flow.getStep(), kStepLongTouchTarget);
    Hand::up(onScreen(unit("ogre").position()));
    untilPlayersTurn();
    EXPECT_TRUE(logged({"hit ogre by hero 70", "hit ogre by hero 70", "hit ogre by hero 100"}));
}

TEST_F(SkillButton, TheAnimationsOfACommandGoWhenItIsSwitchedOff)
{
    begin(0, R"({"movement_type": 0, "action_type": 11, "piece_sprite_studios": [{"filename": "fire.ssd"}],
        "target_select_sprite_studios": [{"filename": "smoke.ssd"}]})");
    const auto shown = [&] { return battle().stage.mainLayer().children().size(); };
    const size_t before = shown();
    tap("hero");
    EXPECT_GT(shown(), before);
    frames(2);
    tap("hero");
    EXPECT_EQ(shown(), before);
}

TEST_F(SkillButton, ACommandThatStandsByShowsItsPiece)
{
    begin(0, R"({"movement_type": 0, "action_type": 11, "change_piece": [{"name": "frog.png"}]})");
    for (bool shown : {true, false}) {
        tap("hero");
        frames(5);
        EXPECT_EQ(unit("hero").node().child(UnitTag::kPiece) != nullptr, shown);
    }
}

TEST_F(SkillButton, ASkillForALongTouchShowsThatItWaitsWhileItHasUses)
{
    begin(800);
    learn("hero", R"({"action_type": 423, "action_type_param": 60000, "action_type_param_sub": 1})");
    Hand::down(onScreen(unit("hero").position()));
    const auto isHinted = [&] {
        frames(2);
        return unit("hero").node().child(UnitTag::kLongTouchHint) != nullptr;
    };
    EXPECT_TRUE(isHinted());
    unit("hero").skills.mSetLongTouchedSkillUseCount(unit("hero").skills.all().back()->data().battleSkillId,
                                                     1);
    EXPECT_FALSE(isHinted());
    Hand::up({});
}

} // namespace
