#include "battle/triggers/MoveTap.h"

#include "battle/field/Geometry.h"
#include "battle/field/Placing.h"
#include "battle/play/SkillPoints.h"
#include "battle/store/MasterTables.h"
#include "battle/unit/UnitSkills.h"
#include "engine/director/view.h"
#include "game/core/text/fill.h"
#include "tests/battle/triggers/TriggerTest.h"
#include "tests/engine/hand.h"

using namespace Zyn;

namespace {

class MoveTapTest : public TriggerTest {
protected:
    /// The hero gets a started command with these linked skills.
    void commandWith(const std::string& links)
    {
        start();
        UnitSkills& skills = unit("hero").skills;
        const int id = skill(skillOf(kActionType::TapCommand, 0, 0,
                                     R"(, "movement_type": 0, "chain_skills": [)" + links + "]"));
        skills.mAddSkill(gAddBattleSkillData(id), kSkillSlot::Command, 0);
        skills.mGetUseSkill(false)->mSetMovement();
        acts("hero");
    }
    int tapAt(float x)
    {
        return queuedDuring([&] { mSkillAction_MoveTapLinkSkill(unit("hero"), {x, 100}); });
    }
};

TEST_F(MoveTapTest, LinkedSkillsGoByTheNumberAndThePlaceOfTheTap)
{
    const struct {
        kActionType kind;
        int param, sub, taps;
        float x;
        int fires;
    } kCases[] = {
        {kActionType::TapLinkFromTap, 2, 0, 1, 0, 0},
        {kActionType::TapLinkFromTap, 2, 0, 2, 0, 1},
        {kActionType::TapLinkUpToTap, 2, 0, 2, 0, 1},
        {kActionType::TapLinkUpToTap, 2, 0, 3, 0, 0},
        {kActionType::TapLinkFirstTaps, 2, 0, 3, 0, 2},
        {kActionType::TapLinkFirstTaps, 2, 0, 4, 0, 0},
        {kActionType::TapLinkAtTap, 2, 0, 2, 0, 1},
        {kActionType::TapLinkAtTap, 2, 0, 3, 0, 0},
        {kActionType::TapLinkUpToTapRepeated, 3, 1, 1, 0, 3},
        {kActionType::TapLinkUpToTapRepeated, 3, 1, 2, 0, 0},
        {kActionType::TapLinkAtTapRepeated, 3, 1, 1, 0, 3},
        {kActionType::TapLinkAtTapRepeated, 3, 1, 0, 0, 0},
        {kActionType::TapLinkFromTapRepeated, 3, 1, 5, 0, 3},
        {kActionType::TapLinkFromTapRepeated, 3, 1, 0, 0, 0},
        {kActionType::TapLinkLeft, 1, 1, 1, 160, 1},
        {kActionType::TapLinkLeft, 1, 1, 1, 160.5f, 0},
        {kActionType::TapLinkRight, 1, 1, 1, 160, 0},
        {kActionType::TapLinkRight, 1, 1, 1, 160.5f, 1},
        {kActionType::TapLinkInThird, 2, 1, 1, 106.56f, 1},
        {kActionType::TapLinkInThird, 2, 1, 1, 213.12f, 0},
        {kActionType::TapLinkInState, 1, 0, 1, 0, 1},
        {kActionType::TapLinkInState, 1, kMarkNumber, 1, 0, 0},
        {kActionType::TapLinkOtherwise, 1, 4, 9, 0, 4},
        {kActionType::TapLinkForCost, 5, 0, 0, 0, 0},
    };
    for (const auto& each : kCases) {
        commandWith(skillOf(each.kind, each.param, each.sub));
        battle().move.taps = each.taps;
        EXPECT_EQ(tapAt(each.x), each.fires)
            << numberOf(each.kind) << " at tap " << each.taps << ", x " << each.x;
        EXPECT_EQ(battle().move.taps, each.taps + (each.fires > 0));
    }
}

TEST_F(MoveTapTest, ASkillForALongCountdownKeepsItsAlternativeFromFiring)
{
    for (const auto& [count, fired] :
         {std::pair{2, kActionType::TapLinkOnLongCount}, {99, kActionType::TapLinkOtherwise}}) {
        commandWith(skillOf(kActionType::TapLinkOtherwise) + "," +
                    skillOf(kActionType::TapLinkOnLongCount, count));
        ASSERT_EQ(tapAt(0), 1);
        EXPECT_EQ(lastRecord().skillData().actionType, fired);
    }
}

TEST_F(MoveTapTest, APaidTapFiresWhileThePointsLast)
{
    commandWith(skillOf(kActionType::TapLinkForCost, 9, 0, R"(, "cost": 20)"));
    battle().points.restore(350, SkillPoints::kFull);
    EXPECT_EQ(tapAt(0), 1);
    EXPECT_EQ(tapAt(0), 0);
    EXPECT_EQ(battle().points.points(), 150);
}

TEST_F(MoveTapTest, ATapCanStrikeInABandToEachFriend)
{
    commandWith(R"({"action_type": 445, "action_rate": 100,
        "attack_area": {"area_type": 64, "area_type_w": 30, "target_side": 4}})");
    placeUnit(unit("ogre"), (unit("hero").position() + unit("friend").position()) / 2);
    ASSERT_EQ(tapAt(0), 1);
    ASSERT_EQ(lastRecord().targetInfoList.size(), 1u);
    EXPECT_EQ(lastRecord().targetInfoList.front().data, &unit("ogre"));
}

TEST_F(BattleTest, ATapInFlightPlaysTheCommandThatStandsByUnlessItWasSwitchedOff)
{
    own("hero",
        {.cell = {10, 4},
         .command =
             R"({"movement_type": 0, "action_type": 31, "effect_type": 1, "time_type": 3, "use_count": 1,
                                "attack_area": {"area_type": 0, "target_side": 4}})"});
    enemy("ogre", {.hp = 100000, .cell = {3, 22}});
    start();
    for (bool standsBy : {true, false, true}) {
        tap("hero");
        frames(30);
        EXPECT_EQ(unit("hero").skills.onStandbySkill(), standsBy);
    }
    launch("hero", engine::Point{300, 60});
    frames(3);
    tap();
    EXPECT_TRUE(battle().move.commandSkillUsed);
    untilPlayersTurn();
    EXPECT_LT(unit("ogre").mGetCurrentHp(), 100000);
}

TEST_F(BattleTest, AnEnemyUsesItsTapSkillOnceItsTargetIsInReach)
{
    own("hero", {.hp = 100000, .cell = {10, 2}});
    enemy("ogre",
          {.cell = {10, 14},
           .actsAfter = 1,
           .command =
               R"({"movement_type": 0, "action_type": 31, "effect_type": 1, "time_type": 3, "use_count": 1,
                                  "attack_area": {"area_type": 1, "area_type_w": 90, "target_side": 4}})"});
    start();
    unit("ogre").skills.mUseEnemySkillAction = true;
    launch("hero", unit("hero").position() + engine::Point{0, 1});
    unit("hero").body().stop();
    until([&] { return battle().actor() == &unit("ogre") && battle().move.commandSkillUsed; });
    const float distance = unit("ogre").position().y - unit("hero").position().y;
    EXPECT_LT(distance, 120);
    EXPECT_GT(distance, 70) << "it doesn't wait for the move's end";
}

TEST_F(BattleTest, AnEnemyRepeatsItsTapSkillOnlyWhileItCountsItsUses)
{
    const struct {
        const char *name, *lasts;
        int times;
    } kEnemies[] = {{"one turn", R"("time_type": 1, "time_param": 1)", 1},
                    {"two uses", R"("time_type": 2, "time_param": 1, "use_count": 2)", 2},
                    {"one action", R"("time_type": 10, "use_count": 1)", 1}};
    own("hero", {.hp = 100000, .cell = {10, 2}});
    int column = 3;
    for (const auto& [name, lasts, times] : kEnemies)
        enemy(name, {.cell = {column += 4, 20},
                     .actsAfter = 1,
                     .command = fill(R"({"movement_type": 0, "action_type": 31, "effect_type": 1, %s,
                                         "damage_rate": 3, "attack_area": {"area_type": 0, "target_side": 4}})",
                                     {lasts})});
    start();
    for (const auto& each : kEnemies)
        unit(each.name).skills.mUseEnemySkillAction = true;
    pass("hero");
    for (const auto& [name, lasts, times] : kEnemies)
        EXPECT_EQ(timesLogged(fill("hit hero by %s 300", {name})), times);
}

TEST_F(MoveTapTest, WhoAnswersATapWhileAnEnemyFlies)
{
    const auto markedBy = [&](const char* giver) {
        return [=, this] { unit("ogre").states.mSetState(kMark, {.turns = 1, .giver = &unit(giver)}); };
    };
    expectAt(
        [&] {
            acts("ogre");
            mSetEnemyMoveTapSkill(battle());
            mSetEnemyMoveTapSkill(battle());
        },
        {{"once a move", kActionType::EnemyMoveTap, 0, 0, 1},
         {"not when sealed", kActionType::EnemyMoveTap, 0, 0, 0, state("hero", kBattleState::HasAnswered)},
         {"not at a marked one", kActionType::EnemyMoveTapUnmarked, kMarkNumber, 0, 0, markedBy("friend")},
         {"unless only its own mark counts", kActionType::EnemyMoveTapUnmarked, kMarkNumber, 1, 1,
          markedBy("friend")},
         {"repeated", kActionType::EnemyMoveTapUnmarkedRepeated, kMarkNumber, 3, 3, markedBy("friend")},
         {"not at its own mark", kActionType::EnemyMoveTapUnmarkedRepeated, kMarkNumber, 3, 0,
          markedBy("hero")},
         {"no rewind without its state", kActionType::EnemyMoveTapRewind, 0, 0, 0},
         {"a rewind", kActionType::EnemyMoveTapRewind, 0, 0, 1, state("hero", kBattleState::CanRewind)}});
}

TEST_F(MoveTapTest, AStateAnswersATapWithItsGiversSkill)
{
    for (const auto& [wanted, fires] : {std::pair{3, 3}, {5000, 1000}}) {
        start();
        acts("ogre");
        give("hero", kBattleState::EnemyMoveTapSkill, skillOf(kActionType::StateAtEnemyMoveTap, 2, wanted));
        EXPECT_EQ(queuedDuring([&] { mSetEnemyMoveTapSkill(battle()); }), fires);
    }
}

TEST_F(MoveTapTest, OnlyASlideOfFivePointsFiresTheSlideSkill)
{
    for (const auto& [length, fires] : {std::pair{4.9f, 0}, {5.0f, 1}}) {
        start();
        learn("hero", skillOf(kActionType::SlideAfterSmash));
        mSetExtraOperateSkillStart(unit("hero"), {100, 100});
        battle().action.mExtraSlide.end.x += length;
        EXPECT_EQ(queuedDuring([&] { mSetExtraOperateSkillEnd(battle()); }), fires);
        EXPECT_EQ(unit("hero").isActiveState(kBattleState::UsedSmashChange), fires == 1);
    }
    give("hero", kBattleState::AbilitiesSealed);
    EXPECT_FALSE(mCheckExtraOperateSlideSkill_Smash(unit("hero"), false)) << "no slide is waited for";
}

TEST_F(MoveTapTest, WhatASlideSendsOnFiresOnceAndATapAloneStopsNobody)
{
    for (const engine::Point slide : {engine::Point{0, 0}, {60, 0}}) {
        start();
        learn("hero", skillOf(kActionType::SmashChange, SmashChange::kBySlide, 0,
                              R"(, "effect_type": 86, "continuity_move": 5)"));
        launch("hero", unit("hero").position() + engine::Point{0, 100});
        until([&] { return battle().move.mMoveFrame > 5; });
        forgetLog();
        engine::Hand::down(engine::View::kCentre);
        engine::Hand::move(engine::View::kCentre + slide);
        engine::Hand::up(engine::View::kCentre + slide);
        until([&] { return battle().move.mMoveFrame > 8; });
        EXPECT_EQ(timesLogged("play hero"), 1);
        EXPECT_EQ(unit("hero").body().velocity().x > 0, slide.x > 0);
        EXPECT_EQ(unit("hero").body().velocity().y > 0, slide.x == 0);
    }
}

TEST_F(MoveTapTest, AWaitForATapEndsByItselfAndFiresItsEndSkill)
{
    start();
    learn("hero", skillOf(kActionType::BeforeRoundWaitTap, 3, 0,
                          R"(, "chain_skills": [)" + skillOf(kActionType::WaitTapEnd) + "]"));
    ZynBattleData& hero = unit("hero");
    battle().action.pendingWaitTaps.push_back(
        {.user = &hero, .userBody = &hero, .skill = hero.skills.all().back()});
    ASSERT_TRUE(mCheckExtraOperateWaitTapSkillEvent(battle()));
    EXPECT_EQ(queuedDuring([&] { frames(175); }), 0);
    EXPECT_EQ(battle().flow.getStep(), kStepExtraWaitTap);
    EXPECT_EQ(queuedDuring([&] { frames(10); }), 1);
    untilPlayersTurn();
}

TEST_F(BattleTest, WhoJumpsAboutUntilTheTapStaysWhereItWasSeen)
{
    own("hero", {.cell = {10, 4}, .abilities = {R"({"action_type": 362, "action_type_param": 9,
        "effect_type": 94, "damage_rate": 0.5, "attack_area": {"area_type": 6, "target_side": 2}})"}});
    enemy("ogre", {.cell = {10, 20}});
    open();
    until(kStepExtraWaitTap);
    frames(100);
    const engine::Point seen = unit("hero").position();
    tap();
    untilPlayersTurn();
    EXPECT_NEAR(distance(unit("hero").position(), seen), 0, 1);
}

TEST_F(MoveTapTest, StatesOpenSkillsThatCountTapsOfTheirOwn)
{
    constexpr float kSmashChange = 4711;
    const struct {
        kActionType upToTap, atTap;
        std::vector<kBattleState> openers;
    } kCases[] = {
        {kActionType::StateTapUpToTap, kActionType::StateTapAfterSmashChange, {kBattleState::TapSkillsOpen}},
        {kActionType::SmashChangeTapUpToTap,
         kActionType::SmashChangeTapAtTap,
         {kBattleState::TapSkillsAfter, kBattleState::UsedSmashChange}}};
    for (const auto& each : kCases) {
        start();
        learn("hero", skillOf(each.upToTap, 2));
        learn("hero", skillOf(each.atTap, 1));
        const auto tapStates = [&] {
            return queuedDuring([&] { mSkillAction_MoveTapLinkSkill_NotCommandSkill(unit("hero")); });
        };
        EXPECT_EQ(tapStates(), 0);
        for (kBattleState state : each.openers)
            give("hero", state, {}, kSmashChange);
        for (int fires : {1, 2, 1, 0})
            EXPECT_EQ(tapStates(), fires) << numberOf(each.upToTap);
    }
}

TEST_F(BattleTest, AnEnemyThatPlansForTwoWaitsUntilItReachesBoth)
{
    own("left", {.hp = 100000, .cell = {6, 6}});
    own("right", {.hp = 100000, .cell = {14, 6}});
    enemy("ogre",
          {.cell = {10, 22},
           .actsAfter = 1,
           .command =
               R"({"movement_type": 0, "action_type": 31, "effect_type": 1, "time_type": 3, "use_count": 1,
                          "enemy_ai": 1, "damage_rate": 3,
                          "attack_area": {"area_type": 1, "area_type_w": 70, "target_side": 4}})"});
    start();
    unit("ogre").skills.mUseEnemySkillAction = true;
    pass("left");
    EXPECT_TRUE(logged({"hit right by ogre 300", "hit left by ogre 300"}));
}

} // namespace
