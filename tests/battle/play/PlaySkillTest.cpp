#include "battle/field/Field.h"
#include "battle/field/Gadgets.h"
#include "battle/field/Geometry.h"
#include "battle/field/LineGadgets.h"
#include "battle/field/Placing.h"
#include "battle/field/Teleports.h"
#include "battle/flow/Order.h"
#include "battle/flow/Units.h"
#include "battle/menus/Menus.h"
#include "battle/play/HitReactions.h"
#include "battle/play/SharedSkills.h"
#include "battle/store/MasterTables.h"
#include "battle/triggers/Contact.h"
#include "battle/unit/UnitArea.h"
#include "battle/unit/UnitLinks.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSetup.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "game/core/text/fill.h"
#include "tests/battle/SkillTest.h"

using namespace Zyn;
using engine::Point;

namespace {

class PlaySkill : public SkillTest {};

/// `keys` and an area: all opponents, or the user.
std::string atEnemies(const std::string& keys)
{
    return "{" + keys + R"(, "attack_area": {"area_type": 0, "target_side": 4}})";
}
std::string atSelf(const std::string& keys)
{
    return "{" + keys + R"(, "attack_area": {"area_type": 6, "target_side": 2}})";
}

TEST_F(PlaySkill, HurtsThoseInItsAreaAndGivesThemItsStates)
{
    play("hero", R"({"effect_type": 1, "damage_rate": 3,
        "attack_area": {"area_type": 1, "area_type_w": 100, "target_side": 4},
        "add_state_list": [{"add_state_id": 16, "add_state_turn": 2, "add_state_immediately_apply": true}]})");

    EXPECT_EQ(booked("ogre"), 300);
    EXPECT_EQ(booked("imp"), 0);
    EXPECT_EQ(booked("friend"), 0);
    EXPECT_TRUE(unit("ogre").isActiveState(kBattleState::Poison));
    EXPECT_EQ(battle().action.mActionDamageTotal, 300);
}

TEST_F(PlaySkill, ItSpreadsFromItsTargetsAndHitsNobodyTwice)
{
    constexpr const char* kBurst = R"({"area_type": 1, "area_type_w": %d, "target_side": 4})";
    for (const auto& [radius, hurt] : {std::pair(60, 0), {280, 100}}) {
        start();
        const std::string burst = fill(kBurst, {radius});
        play("hero",
             fill(R"({"effect_type": 1, "damage_rate": 1, "attack_area": {"area_type": 4, "target_side": 4},
            "add_attack_areas": [%s, %s]})",
                  {burst, burst}));
        EXPECT_EQ(booked("ogre"), 100);
        EXPECT_EQ(booked("imp"), hurt) << radius;
    }
}

TEST_F(PlaySkill, ASparingHitLeavesOneHitPoint)
{
    unit("ogre").mSetCurrentHp(300);
    unit("imp").mSetCurrentHp(1);
    play("hero", atEnemies(R"("effect_type": 29, "damage_rate": 5)"));
    EXPECT_EQ(booked("ogre"), 299);
    EXPECT_EQ(booked("imp"), 0);
}

TEST_F(PlaySkill, ASparingHitCountsWhatIsBookedAlready)
{
    hurt("ogre", 800, "friend");
    play("hero", atEnemies(R"("effect_type": 29, "damage_rate": 5)"));
    EXPECT_EQ(booked("ogre"), 999);

    for (int payment = 0; payment < 3; ++payment)
        play("hero", atSelf(R"("effect_type": 29, "damage_rate": 4)"));
    EXPECT_EQ(booked("hero"), 999);
}

TEST_F(PlaySkill, ASkillFromBehindNeedsNoPlace)
{
    play("hero", atEnemies(R"("effect_type": 1, "back_attack": true)"));
    EXPECT_TRUE(unit("hero").mBackAttackActionFlagTurn);
    EXPECT_GT(booked("imp"), 100);
}

TEST_F(PlaySkill, SparesTheUnitToWhichItHappened)
{
    SkillRecord& record = Trigger(unit("hero")).queue(learnt("hero", atEnemies(R"("effect_type": 1)")));
    record.triggerBody = &unit("ogre");
    playOut();
    EXPECT_EQ(booked("ogre"), 0);
    EXPECT_EQ(booked("imp"), 100);
}

TEST_F(PlaySkill, WhoCoversAFriendKeepsItsOwnDefence)
{
    for (const std::string cover : {"hero", "friend"}) {
        start();
        learn(cover, R"({"effect_type": 4, "damage_rate": 0.5})");
        learn(cover, R"({"effect_type": 7, "damage_rate": 1, "attack_area": {"area_type": 0}})");
        play("ogre", atEnemies(R"("effect_type": 1)"));
        EXPECT_EQ(booked(cover), 150) << cover;
    }
}

TEST_F(PlaySkill, PresetTargetsAreTheOnlyOnes)
{
    Trigger(unit("hero"))
        .queue(learnt("hero", atEnemies(R"("effect_type": 1)")), {.targets = {&unit("imp")}})
        .hasPresetTargets = true;
    playOut();
    EXPECT_EQ(booked("ogre"), 0);
    EXPECT_EQ(booked("imp"), 100);
    EXPECT_EQ(battle().action.skillHits.size(), 1u);
}

TEST_F(PlaySkill, ACureTakesAilmentsAway)
{
    give("hero", kBattleState::Poison);
    play("hero", atSelf(R"("effect_type": 54)"));
    EXPECT_FALSE(unit("hero").isActiveState(kBattleState::Poison));
}

TEST_F(PlaySkill, ASideSwapMovesAsManyAsTheSmallerSideHas)
{
    const Point hero = unit("hero").position(), ogre = unit("ogre").position(), imp = unit("imp").position();
    unit("friend").mSetExclusion();
    hurt("friend", 1000, "ogre");
    begin("hero", atSelf(R"("effect_type": 47)"));

    EXPECT_FLOAT_EQ(phase().waitTime(), seconds(20));
    EXPECT_LT(distance(unit("hero").body().viewPosition(), imp), 1) << "the newest comes first";
    EXPECT_LT(distance(unit("imp").body().viewPosition(), hero), 1);
    EXPECT_LT(distance(unit("ogre").body().viewPosition(), ogre), 1);
}

TEST_F(PlaySkill, ASwapOfPlacesIsFollowedByItsLinkedSkill)
{
    const Point before = unit("hero").position();
    begin("hero", atSelf(R"("effect_type": 64,
        "chain_skills": [{"movement_type": 2, "action_type": 273, "no_target": true}])"));
    EXPECT_GT(distance(unit("hero").body().viewPosition(), before), 10);
    ASSERT_EQ(battle().queue.records().size(), 1u);
    EXPECT_FLOAT_EQ(battle().queue.records().front().minPhaseTime, 1.95f);
}

TEST_F(PlaySkill, WhoTeleportsAtRestIsSeenThereWithTheGadgetsThatFollow)
{
    const Point before = unit("ogre").position();
    BattleGadgetData follower;
    follower.gadgetId = 77;
    follower.w = follower.h = follower.hitPoint = 10;
    follower.traceParent = true;
    ZynBattleData& gadget = initBattleGadget(battle(), before, follower, &unit("ogre"), 0);
    gadget.mGadgetParent = &unit("ogre");
    // Nobody is near enough for the strike that would follow.
    play("ogre", R"({"effect_type": 56, "damage_rate": 1, "no_target": true, "chain_skills": [{
        "action_type": 246, "effect_type": 1, "attack_area": {"area_type": 1, "area_type_w": 40, "target_side": 4}}]})");
    frames(60);
    const Point now = unit("ogre").position();
    EXPECT_EQ(timesLogged("play ogre"), 1);
    EXPECT_GT(distance(now, before), 50);
    EXPECT_LT(distance(now, unit("ogre").body().viewPosition()), 1);
    EXPECT_LT(distance(now, gadget.position()), 1);
}

TEST_F(PlaySkill, WhoTeleportsLandsOnNobody)
{
    for (int teleport = 0; teleport < 100; ++teleport) {
        if (teleport == 50) give("hero", kBattleState::Enlarged, {}, 1.5f);
        calculateTeleportPos(unit("hero"), false);
        for (const char* other : {"friend", "ogre", "imp"})
            ASSERT_FALSE(overlap(unit("hero").body(), unit(other).body())) << other;
    }
}

TEST_F(PlaySkill, WhoWarpsIsSeenWhereItArrives)
{
    const Point before = unit("hero").position();
    play("hero", atEnemies(R"("effect_type": 1, "world_action": 6, "world_action_end_frame": 2)"));
    EXPECT_GT(distance(unit("hero").position(), before), 100);
    EXPECT_TRUE(unit("hero").node().isVisible() && unit("hero").view.coin().isVisible());
}

TEST_F(PlaySkill, ATargetMayActNext)
{
    play("hero", R"({"target_add_action": true, "attack_area": {"area_type": 4, "target_side": 4}})");
    const OrderData& next = *std::next(battle().order.mOrderList.begin());
    EXPECT_EQ(next.unit, &unit("ogre"));
    EXPECT_EQ(next.side, kBattleSideId::Enemy);
    EXPECT_TRUE(next.inserted);
}

TEST_F(PlaySkill, WhoMayDelayNobodyDoesNotDelayItselfEither)
{
    const auto delaysItself = [&] {
        const int before = unit("ogre").skills.actionCount();
        play("ogre", R"({"add_action_count": 1, "add_action_count_type": 1,
                         "attack_area": {"area_type": 6, "target_side": 2}})");
        return unit("ogre").skills.actionCount() > before;
    };
    give("ogre", kBattleState::CannotDelay);
    EXPECT_FALSE(delaysItself());
    unit("ogre").states.mRemoveStateImmediately(kBattleState::CannotDelay);
    EXPECT_TRUE(delaysItself());
}

TEST_F(PlaySkill, WaitsForATapOpenInTheirOrder)
{
    for (const char* user : {"hero", "friend"})
        play(
            user,
            fill(
                R"({"action_type": %d, "action_type_param": 3, "attack_area": {"area_type": 4, "target_side": 4}})",
                {numberOf(kActionType::BeforeRoundWaitTap)}));
    ASSERT_EQ(battle().action.pendingWaitTaps.size(), 2u);
    EXPECT_EQ(battle().action.pendingWaitTaps.front().user, &unit("hero"));
}

TEST_F(PlaySkill, ItsUserMayGoWithIt)
{
    play("hero", atEnemies(R"("effect_type": 1, "self_destruction": true)"));
    EXPECT_TRUE(unit("hero").isDead());
    EXPECT_EQ(booked("imp"), 100);
}

TEST_F(PlaySkill, LinkedSkillsCanBeLeftBehindAndStillFillTheGauge)
{
    play("hero", atSelf(R"("effect_type": 63, "chain_skills": [{"movement_type": 2, "effect_type": 37,
        "damage_rate": 7, "attack_area": {"area_type": 40, "target_side": 2}}])"));
    ASSERT_EQ(battle().shared.sNoParentSkillArray.size(), 1u);

    setPoints(0);
    Trigger(battle()).queue(*battle().shared.sNoParentSkillArray.front());
    playOut();
    EXPECT_EQ(battle().points.points(), 2 * 70);
}

TEST_F(PlaySkill, WhatAnswersItBesideItOrAfterItLaysItsGadgets)
{
    for (const char* after : {"false", "true"}) {
        start();
        CharacterSkillInfo& answer = learnt("hero", std::string(R"({"extension_effect_flag": )") + after +
                                                        R"(, "gadget_data": [{"position_list": [{}],
            "gadget": {"gadget_id": 77, "w": 8, "h": 8, "hit_point": 1}}]})");
        begin("hero", atEnemies(R"("effect_type": 1)"));
        mSetAttackOverlapEffect(battle(), answer, phase().mGetSkillData());
        playOut();
        EXPECT_FALSE(mGetGadgetAll(battle()).empty()) << "after it: " << after;
    }
}

TEST_F(PlaySkill, OnlyARunningSkillAnswersAHeal)
{
    CharacterSkillInfo& answer = learnt("hero", atSelf(R"("effect_type": 16, "overlap_skill_flag": true,
        "gadget_data": [{"gadget_attack_rate": 1, "position_list": [{"x": 0, "y": 50}],
                         "gadget": {"gadget_id": 77, "w": 16, "h": 16, "hit_point": 9}}])"));
    const auto healLays = [&] {
        const size_t before = battle().field.gadgets().list().size();
        play("hero", atSelf(R"("effect_type": 2)"));
        return battle().field.gadgets().list().size() - before;
    };
    EXPECT_EQ(healLays(), 1u);
    answer.mMovementEnd(false);
    EXPECT_EQ(healLays(), 0u);
}

TEST_F(PlaySkill, ARingShowsTheReachOfSomeSkills)
{
    begin("hero", R"({"action_type": 334, "action_type_param_sub": 3,
        "attack_area": {"area_type": 35, "area_type_h": 128, "target_side": 4}})");
    int rings = 0;
    for (const engine::Node* node : battle().stage.mainLayer().children())
        rings += node->scale() == 2 && distance(node->position(), unit("ogre").position()) < 1;
    EXPECT_EQ(rings, 1);
}

TEST_F(PlaySkill, AGaugeBeyondFullIsNotedWithItsWidth)
{
    setActor(unit("hero"));
    give("hero", kBattleState::WideGauge, {}, 2);
    battle().points.mAddSkillPoint(1500, &unit("hero"));
    play("hero", atSelf(R"("effect_type": 100)"));
    battle().points.mAddSkillPoint(-600);
    play("hero", atSelf(R"("effect_type": 68)"));
    battle().points.mAddSkillPoint(-100);
    EXPECT_EQ(battle().points.points(), 1400);
}

TEST_F(PlaySkill, OfAllWhoCanBeChosenOnlyOneIsHit)
{
    learn("hero", atEnemies(R"("movement_type": 0, "action_type": 32, "effect_type": 1, "time_type": 3,
        "use_count": 1, "target_select_attack_areas": [{"area_type": 3, "target_side": 4}])"));
    tap("hero");
    launch("hero", "friend");
    tap();
    until(kStepLongTouchTarget);
    frames(30);
    tap("imp");
    until([&] { return booked("imp") > 0; });
    EXPECT_EQ(booked("ogre"), 0);
}

TEST_F(PlaySkill, AfterAChoiceItsUserFliesOnAsTheSkillSays)
{
    const auto towards = [this](const char* name) {
        return unit(name).body().position() - unit("hero").body().position();
    };
    const struct {
        const char* name;
        int continuity;
        std::function<b2Vec2(b2Vec2 before)> course;
    } kCases[] = {{"as before", 0, [](b2Vec2 before) { return before; }},
                  {"back", 2, [](b2Vec2 before) { return -before; }},
                  {"at the strongest", 10, [&](b2Vec2) { return towards("imp"); }},
                  {"at the chosen one", 11, [&](b2Vec2) { return towards("ogre"); }}};
    for (const auto& each : kCases) {
        start();
        hurt("ogre", 500, "friend");
        learn("hero",
              atEnemies(fill(R"("movement_type": 0, "action_type": 32, "effect_type": 0, "time_type": 3,
            "use_count": 1, "continuity_move": %d,
            "target_select_attack_areas": [{"area_type": 3, "target_side": 4}])",
                             {each.continuity})));
        tap("hero");
        launch("hero", Point{300, 20});
        frames(5);
        tap();
        until(kStepLongTouchTarget);
        frames(30);
        const b2Vec2 before = unit("hero").body().velocity();
        tap("ogre");
        until([&] { return battle().flow.isIn({kStepBattle}) && !phase().mIsActive(); });
        b2Vec2 course = unit("hero").body().velocity(), expected = each.course(before);
        EXPECT_GT(course.Normalize(), 0);
        expected.Normalize();
        EXPECT_GT(b2Dot(course, expected), 0.99f) << each.name;
    }
}

TEST_F(PlaySkill, AChoiceThatOpensAfterAQuickTapTakesTheNextOne)
{
    learn("hero", atEnemies(R"("movement_type": 0, "action_type": 32, "effect_type": 1, "time_type": 3,
        "use_count": 1, "target_select_attack_areas": [{"area_type": 3, "target_side": 4}])"));
    tap("hero");
    launch("hero", "friend");
    phase().mInit({});
    phase().mSetWaitTime(0.5f); // another skill still plays when the finger comes
    tap();
    ASSERT_NE(battle().flow.getStep(), kStepLongTouchTarget);
    until(kStepLongTouchTarget);
    tap("imp");
    until([&] { return booked("imp") > 0; });
}

TEST_F(PlaySkill, WhoStandsAtAChosenPlaceCanBecomeAGadgetThatIsSeen)
{
    learn("hero", atEnemies(R"("movement_type": 0, "action_type": 97, "effect_type": 36, "time_type": 3,
        "use_count": 1, "change_gadget_data": [{"gadget": {"gadget_id": 77, "w": 8, "hit_point": 1}}])"));
    tap("hero");
    launch("hero", "friend");
    tap();
    until(kStepSkillPoint);
    frames(30);
    tap();
    until([&] { return unit("imp").mExclusion; });
    const Units frogs = mGetGadgetAll(battle());
    ASSERT_EQ(frogs.size(), 2u);
    EXPECT_TRUE(frogs[0]->node().isVisible() && frogs[1]->node().isVisible());
}

TEST_F(PlaySkill, LongWaitsOfOneActionDontAddUp)
{
    play("hero", R"({"effect_type": 65, "damage_rate": 1e9, "no_target": true})", {.copies = 10});
    EXPECT_EQ(timesLogged("play hero"), 10);
}

TEST_F(PlaySkill, APlaceCanBeChosenAroundOneWhoWasFlyingOutThroughAWall)
{
    learn("hero", R"({"movement_type": 0, "action_type": 97, "time_type": 3, "use_count": 1,
        "attack_area": {"area_type": 1, "area_type_w": 50}})");
    tap("hero");
    launch("hero", "friend");
    placeUnit(unit("hero"), {160, kFieldSize.height + 32});
    tap();
    until(kStepSkillPoint);
    frames(30);
    tap("hero");
    until(kStepBattle);
}

TEST_F(PlaySkill, AProfileIsShownOnceInAnAction)
{
    CharacterSkillInfo& shows = learnt("hero", atSelf(R"("effect_type": 80)"));
    for (const bool isFirst : {true, false}) {
        Trigger(unit("hero")).queue(shows);
        PopContactEvent(battle());
        EXPECT_EQ(battle().menus.hasInfoWindow(), isFirst);
        battle().menus.mRemoveCharacterProfileWindow();
        playOut();
    }
}

// --- The move goes on

struct CourseCase {
    const char* name;
    int continuity;
    int wall; // that it has hit
    b2Vec2 velocity;
};
const CourseCase kCourses[] = {
    {"Onwards", 1, kTopWall, {3, 4}},
    {"Backwards", 2, kTopWall, {-3, -4}},
    {"Left", 6, kTopWall, {-5, 0}},
    {"Right", 7, kTopWall, {5, 0}},
    {"ClockwiseAtTheTop", 3, kTopWall, {5, 0}},
    {"ClockwiseAtTheRight", 12, kRightWall, {0, -5}},
    {"ClockwiseAtTheBottom", 3, kBottomWall, {-5, 0}},
    {"ClockwiseAtTheLeft", 3, kLeftWall, {0, 5}},
    {"AnticlockwiseAtTheTop", 8, kTopWall, {-5, 0}},
    {"AnticlockwiseAtTheRight", 8, kRightWall, {0, 5}},
    {"AnticlockwiseAtTheBottom", 8, kBottomWall, {5, 0}},
    {"AnticlockwiseAtTheLeft", 8, kLeftWall, {0, -5}},
};
using Course = SkillTable<CourseCase>;
INSTANTIATE_TEST_SUITE_P(, Course, testing::ValuesIn(kCourses), Course::nameOf);

TEST_P(Course, AStoppedUnitFliesOn)
{
    ZynBattleData& hero = unit("hero");
    setActor(hero);
    hero.motion.mLastVelocity = {3, 4};
    battle().move.mActionFrame = 50;
    learn("hero", atEnemies(fill(R"("action_type": 6, "continuity_move": %d)", {GetParam().continuity})));
    for (ZynBattleData* wall : battle().field.mWallBodies)
        if (wall->mCharacterType == GetParam().wall) mCheckContactFieldSkill(hero, *wall, {});
    PopContactEvent(battle());

    EXPECT_EQ(hero.body().velocity(), GetParam().velocity);
    EXPECT_EQ(battle().move.mActionFrame, GetParam().continuity == 12 ? 50 : 0);
}

TEST_F(PlaySkill, OnlyWhoHasTouchedTheWallRunsAlongIt)
{
    const b2Vec2 home = unit("ogre").body().position();
    CharacterSkillInfo& answers = learnt("ogre", atEnemies(R"("continuity_move": 3)"));
    Trigger(unit("ogre")).queue(answers).mAddAttackedInfo(unit("hero"), battle().field.mWallBodies.front());
    PopContactEvent(battle());
    EXPECT_EQ(unit("ogre").body().position(), home);
}

TEST_F(PlaySkill, ALineSkillLeavesAGadgetOnEachStretchOfThePath)
{
    battle().action.mTrailPoints = {{20, 200}, {120, 200}, {120, 300}};
    file("skill_1017001.json", R"({"gadget_data": [{"gadget": {"gadget_id": 77, "hit_point": 1}}]})");
    Trigger(unit("hero")).queue(*fromSource(*gAddBattleSkillData(1017001)));
    playOut();
    const Units lines = battle().field.gadgets().list();
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_LT(distance(lines.back()->body().viewPosition(), {70, 200}), 1);
    EXPECT_EQ(lines.back()->links.parent(), &unit("hero"));
}

TEST(LineGadgets, APathIsCutAtItsCorners)
{
    using Stretches = std::vector<Stretch>;
    EXPECT_EQ(straightStretches({{0, 0}, {50, 1}, {50, 1}, {100, 0}}), (Stretches{{{0, 0}, {100, 0}}}));
    EXPECT_EQ(straightStretches({{0, 0}, {50, 0}, {50, 6}, {0, 6}}),
              (Stretches{{{0, 0}, {50, 0}}, {{50, 6}, {0, 6}}}));
    EXPECT_EQ(straightStretches({{0, 0}}), Stretches());
}

// --- The gauge

struct GaugeCase {
    const char* name;
    const char* keys;
    int after; // from 434
    bool inZone = false;
};
const GaugeCase kGauges[] = {
    {"Gain", R"("effect_type": 37, "damage_rate": 5)", 484},
    {"GainByStates", R"("effect_type": 11, "damage_rate": 5)", 484},
    {"GainByTargetNeedsOne", R"("effect_type": 107, "damage_rate": 5)", 434},
    {"Loss", R"("effect_type": 109, "damage_rate": 5)", 384},
    {"Cost", R"("effect_type": 113, "damage_rate": 5)", 384},
    {"SetAtMost5000", R"("effect_type": 124, "damage_rate": 700)", 5000},
    {"SetAtLeast0", R"("effect_type": 124, "damage_rate": -3)", 0},
    {"Restore", R"("effect_type": 68)", 120},
    {"ShareOfItself", R"("effect_type": 37, "damage_calc": 65, "damage_rate": 0.5)", 644},
    {"PerWave", R"("effect_type": 37, "damage_calc": 60, "damage_rate": 3)", 464},
    {"OnePlusKills", R"("effect_type": 37, "damage_calc": 8, "damage_calc_reflection_kind": 1)", 444},
    {"PerEnemyAction", R"("effect_type": 37, "damage_calc": 85, "damage_rate": 2)", 754},
    // The combo stands at 3, one friend is a vampire with a mark, and two things lie on the field.
    {"PerHit", R"("effect_type": 37, "damage_calc": 15, "damage_rate": 2)", 494},
    {"PerVampire", R"("effect_type": 37, "damage_calc": 26, "damage_rate": 2)", 454},
    {"PerMarkedFriend", R"("effect_type": 37, "damage_calc": 94, "damage_calc_param": 537, "damage_rate": 2)",
     454},
    {"PerGadget", R"("effect_type": 37, "damage_calc": 96, "damage_rate": 2)", 474},
    {"PerGadgetAtMost", R"("effect_type": 37, "damage_calc": 80, "damage_rate": 2, "damage_rate_max": 1)",
     454},
    {"NoGainInAZone", R"("effect_type": 37, "damage_rate": 5)", 434, true},
    {"ButLosses", R"("effect_type": 109, "damage_rate": 5)", 384, true},
};
using Gauge = SkillTable<GaugeCase>;
INSTANTIATE_TEST_SUITE_P(, Gauge, testing::ValuesIn(kGauges), Gauge::nameOf);

TEST_P(Gauge, ChangesByASkill)
{
    setPoints(434);
    battle().points.atLaunch = 120;
    battle().action.mCountData.combo = 3;
    unit("friend").states.mAttribute.set(CharacterGroups::Vampire);
    give("friend", kBattleState::BattleEndMark);
    const BattleGadgetData thing{.gadgetId = 77, .w = 8, .h = 8, .hitPoint = 10};
    for (float x : {200, 280})
        initBattleGadget(battle(), {x, 100}, thing, &unit("hero"), 0);
    if (GetParam().inZone)
        unit("hero").area.mSetAreaState(kAreaState::NoGaugeGain, {.turns = 3, .giver = &unit("ogre")}, {},
                                        true);
    play("hero", atSelf(GetParam().keys));
    EXPECT_EQ(battle().points.points(), GetParam().after);
}

} // namespace
