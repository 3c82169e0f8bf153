#include "battle/field/BeginContact.h"
#include "battle/field/Placing.h"
#include "battle/field/Teleports.h"
#include "battle/play/PopContactEvent.h"
#include "battle/play/SkillPoints.h"
#include "battle/play/SkillQueue.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSetup.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/Stage.h"
#include "game/core/text/fill.h"
#include "tests/battle/BattleTest.h"

#include <box2d/b2_body.h>
#include <box2d/b2_circle_shape.h>

using engine::Point;
using namespace Zyn;

namespace {

class FieldTest : public BattleTest {
protected:
    FieldTest()
    {
        own("hero", {.cell = {10, 4}});
        own("friend", {.cell = {4, 4}});
        enemy("ogre", {.cell = {10, 12}});
        start();
    }

    Field& field() { return battle().field; }

    /// Sends the unit off without the flow: contacts are decided, and nothing is played.
    void send(const std::string& name, b2Vec2 velocity, int steps)
    {
        battle().action.mActiveBody = &unit(name);
        battle().move.launchedAhead = true;
        field().makeB2CopyWorld(velocity);
        for (int i = 0; i < steps; ++i) {
            ++battle().move.mMoveFrame;
            field().step();
        }
    }

    size_t queued() { return battle().queue.records().size(); }

    /// Calls `change` inside the step in which the hero hits the ogre, at the moment when the hit is logged.
    void duringTheHit(const std::function<void()>& change)
    {
        bool done = false;
        battle().log.start([&](const ZynBattleData&) {
            if (field().isStepping() && !std::exchange(done, true)) change();
            return "somebody";
        });
        send("hero", {0, 36}, 10);
        battle().log.start(nullptr);
        ASSERT_TRUE(done);
    }
};

TEST_F(FieldTest, AWalkGoesNewestFirstAndSurvivesChanges)
{
    ZynBattleData& newcomer = field().create();
    Units seen;
    for (ZynBattleData& walker : field().ordinary()) {
        seen.push_back(&walker);
        if (seen.size() > 1) continue;
        field().removeBody(unit("friend"));
        field().addB2Body(newcomer, b2_dynamicBody, {0, 0}, {40, 300}, 10, 1);
    }
    EXPECT_EQ(seen, (Units{&unit("ogre"), &unit("hero")}));
    EXPECT_EQ(field().ordinary().list(), (Units{&newcomer, &unit("ogre"), &unit("hero")}));
}

TEST_F(FieldTest, AHandleOutlivesTheWorldAndItsBody)
{
    const Body body = unit("friend").body();
    const b2Vec2 place = body.position();
    send("hero", {0, 10}, 0);
    EXPECT_EQ(body.position(), place);
    EXPECT_EQ(unit("hero").body().velocity(), b2Vec2(0, 10));

    field().removeBody(unit("friend"));
    body.moveTo({1, 1});
    EXPECT_FALSE(body);
    EXPECT_EQ(body.position(), place);
}

TEST_F(FieldTest, ChangesInsideAStepWaitForItsEnd)
{
    ZynBattleData& newcomer = field().create();
    ZynBattleData& passing = field().create();
    duringTheHit([&] {
        field().addB2Body(newcomer, b2_dynamicBody, {-2, 0}, {288, 384}, 10, 1);
        field().addB2Body(passing, b2_dynamicBody, {0, 0}, {40, 384}, 10, 1);
        field().removeBody(passing);
        field().removeBody(unit("ogre"));
        field().mResetCharacterBody(unit("friend"), b2_staticBody, 16, 1);
        unit("friend").body().moveTo({2, 7});

        EXPECT_TRUE(newcomer.isOnField());
        EXPECT_FALSE(unit("ogre").isOnField());
        EXPECT_FALSE(PopContactEvent(battle()));
    });

    EXPECT_LT(newcomer.body().position().x, 9) << "it moves in the real world";
    EXPECT_FALSE(passing.isOnField());
    EXPECT_EQ(unit("friend").body().position(), b2Vec2(2, 7));
    EXPECT_EQ(unit("friend").body().radius(), 0.5f);
    EXPECT_TRUE(unit("friend").body().isStatic());
    EXPECT_EQ(queued(), 1u) << "the hit still waits";
}

TEST_F(FieldTest, ABodyAddedBesideTheSkillWorldShiftsNobody)
{
    const b2Vec2 hero = unit("hero").body().position(), ogre = unit("ogre").body().position();
    field().makeB2SkillWorld(&unit("hero"));
    field().addB2Body(field().create(), b2_dynamicBody, {0, 0}, {40, 400}, 10, 1);
    field().setSkillVelocity(unit("ogre"), {6, 0});
    field().stepSkillWorld();

    EXPECT_EQ(unit("hero").body().position(), hero);
    EXPECT_NEAR(unit("ogre").body().position().x, ogre.x + 0.1f, 0.02f);
    EXPECT_EQ(unit("ogre").position(), unit("ogre").body().viewPosition());
}

TEST_F(FieldTest, AHitIsQueuedAndEarnsPoints)
{
    const int points = battle().points.points();
    send("hero", {0, 36}, 8);
    ASSERT_EQ(queued(), 1u);
    const SkillRecord& hit = battle().queue.records().front();
    EXPECT_EQ(hit.attackData, &unit("hero"));
    EXPECT_EQ(hit.targetInfoList.at(0).data, &unit("ogre"));
    EXPECT_NEAR(hit.contactPos.y, 192 - 24 / kSlant, 1);
    EXPECT_EQ(battle().points.points(), points + 20);
    EXPECT_GT(unit("ogre").body().velocity().y, 0);
}

TEST_F(FieldTest, FriendsArePushedButNotHit)
{
    send("hero", {-36, 0}, 6);
    EXPECT_EQ(queued(), 0u);
    EXPECT_EQ(unit("hero").damage.mContactCountFriend, 1);
    EXPECT_LT(unit("friend").body().position().x, 2);
}

TEST_F(FieldTest, ASecondTouchAMomentLaterIsNoHit)
{
    unit("ogre").mHitStopCounter = 6;
    send("hero", {0, 36}, 8);
    EXPECT_EQ(queued(), 0u);
    EXPECT_GT(unit("ogre").body().velocity().y, 0) << "but it still pushes";
}

TEST_F(FieldTest, OneWhoEvadesIsPassedThrough)
{
    give("ogre", kBattleState::Evades2, {}, 100);
    send("hero", {0, 36}, 40);
    EXPECT_EQ(queued(), 0u);
    EXPECT_FALSE(unit("ogre").body().isMoving());
    EXPECT_GT(unit("hero").body().position().y, unit("ogre").body().position().y);
    EXPECT_FALSE(field().mGetContactData(&unit("hero"), &unit("ogre"))) << "the record ends when they part";
}

TEST_F(FieldTest, WhatLetsAUnitEvade)
{
    using enum kBattleState;
    const struct {
        kBattleState state;
        bool alsoASureHit, costs;
    } kCases[] = {{EvadesOnce, true, true},       {Untouchable, true, false},    {EvadesOnce2, false, true},
                  {EvadesCounted2, false, false}, {EvadesCounted, false, false}, {Dodges, false, false},
                  {EvadesUnseen, false, false},   {Evades2, false, false},       {Evades3, false, false},
                  {Evades, false, false}};
    for (const auto& row : kCases) {
        start();
        const auto evades = [&] { return mCheckContactThroughState(unit("hero"), unit("ogre")); };
        give("ogre", row.state, {}, 100);
        EXPECT_TRUE(evades()) << numberOf(row.state);
        EXPECT_EQ(unit("ogre").mEvaded, row.costs) << numberOf(row.state);
        give("hero", CannotBeEvaded);
        EXPECT_EQ(evades(), row.alsoASureHit) << numberOf(row.state);
        give("hero", TimeStop);
        EXPECT_FALSE(evades()) << numberOf(row.state);
    }
}

TEST_F(FieldTest, AnEvasionMayHaveASkillOfItsOwn)
{
    give("ogre", kBattleState::Evades, R"({"effect_type": 2, "no_target": true})", 100);
    EXPECT_TRUE(mCheckContactThroughState(unit("hero"), unit("ogre")));
    ASSERT_EQ(queued(), 1u);
    EXPECT_EQ(battle().queue.records().front().attackData, &unit("ogre"));
}

TEST_F(FieldTest, OneWhoIsPulledAwayHasParted)
{
    const BattleGadgetData definition{
        .gadgetId = 77, .w = 8, .addMovableRatio = 2, .addDensityRatio = 3, .hitPoint = 1, .useType = 2};
    const auto weight = [&] { return unit("hero").bodySlot.main->GetMass(); };
    give("ogre", kBattleState::Evades2, {}, 100);
    send("hero", {0, 36}, 10);
    const float usual = weight();
    ZynBattleData& ride = initGadget(battle(), viewToPhysics({60, 300}), definition, kBattleSideId::None);
    mSetRideGadget(unit("hero"), ride);
    ASSERT_TRUE(field().mGetContactData(&unit("hero"), &unit("ogre")));

    placeNode(unit("hero"), {160, 40});
    send("hero", {0, 36}, 0);
    EXPECT_FALSE(field().mGetContactData(&unit("hero"), &unit("ogre")));
    EXPECT_EQ(unit("hero").motion.mGetMoveInfluenceMoveableRatio(), 1);
    EXPECT_EQ(weight(), usual) << "it flies without the ride's weight at once";
}

TEST_F(FieldTest, OneWhoStoodFirmStillFliesInItsOwnTurn)
{
    learn("ogre", R"({"firm": true})");
    placeUnit(unit("hero"), unit("ogre").position() - Point{0, 50 / kSlant});
    send("hero", {0, 0.95f}, 120);
    ASSERT_TRUE(field().mGetContactData(&unit("hero"), &unit("ogre"))) << "the two still touch";

    const b2Vec2 before = unit("ogre").body().position();
    send("ogre", {0, 36}, 10);
    EXPECT_GT(unit("ogre").body().position().y, before.y + 1);
}

TEST_F(FieldTest, ACoinTouchesNobodyOnItsWayBackFromThePull)
{
    placeUnit(unit("ogre"), {160, 110});
    placeNode(unit("hero"), {160, 70});
    battle().action.mActiveBody = &unit("hero");
    battle().move = {.pickPosition = {160, 110}, .launchPosition = {160, 70}};
    field().makeB2CopyWorld({0, 36});
    battle().move.mMoveFrame = 1;
    field().step();
    EXPECT_EQ(queued(), 0u);
    EXPECT_FALSE(unit("ogre").body().isMoving());
}

TEST_F(FieldTest, AWallCountsABounce)
{
    send("hero", {36, 0}, 14);
    EXPECT_EQ(unit("hero").damage.mWallContactCount, 1);
    EXPECT_LT(unit("hero").body().velocity().x, 0);
}

TEST_F(FieldTest, AChargedFieldAnswersAtTheWallsThatItNames)
{
    using enum kTargetCondition;
    const struct {
        const char* name;
        kActionType kind;
        int param;
        kTargetCondition walls;
        int wall; // 0 top, 1 bottom, 2 right, 3 left
        int answers;
    } kCases[] = {
        {"any wall", kActionType::CounterField, 0, None, 0, 3},
        {"the right one", kActionType::CounterField, 0, OneWall, 2, 2},
        {"the one opposite the right", kActionType::CounterField, 0, OppositeWall, 2, 1},
        {"top and bottom", kActionType::CounterField, 0, TopOrBottomWall, 0, 0},
        {"three times each", kActionType::CounterFieldRepeated, 3, None, 0, 9},
        {"who is poisoned", kActionType::CounterFieldOnState, numberOf(kBattleState::Poison), None, 0, 0},
        {"in its owner's move", kActionType::CounterFieldInOwnMove, 0, None, 0, 0},
        {"holding the mover fast", kActionType::CounterFieldWithFollowUp, 0, None, 0, 1},
    };
    for (const auto& each : kCases) {
        start();
        learn("ogre", fill(R"({"action_type": %d, "action_type_param": %d, "action_type_param_sub": 1,
            "attack_area": {"area_type": 3, "target_side": 4, "target_condition": %d,
                            "target_condition_param": %d}})",
                           {numberOf(each.kind), each.param, numberOf(each.walls), each.wall}));
        unit("ogre").skills.useSkillPreProcess(*unit("ogre").skills.all().back());
        placeUnit(unit("hero"), {250, 128});
        launch("hero", Point{310, 128}); // to the right wall, the left one, and the right one again
        untilPlayersTurn();
        EXPECT_EQ(timesLogged("queue ogre"), each.answers) << each.name;
    }
}

TEST_F(FieldTest, AnEnemysLastHitEndsItsMove)
{
    send("ogre", {0, -36}, 8);
    EXPECT_EQ(queued(), 1u);
    EXPECT_EQ(battle().move.mStepFrame, MoveMoment::kMustEnd);
}

TEST_F(FieldTest, ACreepingBodyIsBroughtToRest)
{
    unit("hero").body().setVelocity({1, 0});
    EXPECT_FALSE(field().stopIfSlow(unit("hero")));
    unit("hero").body().setVelocity({0.99f, -0.99f});
    EXPECT_TRUE(field().stopIfSlow(unit("hero")));
    EXPECT_FALSE(unit("hero").body().isMoving());
}

TEST_F(FieldTest, OneWhoHasLeftComesBackAtAFreePlaceOnTheBorder)
{
    placeUnit(unit("hero"), {400, 200});
    mReturnField(unit("hero"));
    EXPECT_EQ(unit("hero").body().position(), b2Vec2(9.25f, 6.25f));

    placeUnit(unit("friend"), {400, 200});
    mReturnField(unit("friend"));
    EXPECT_EQ(unit("friend").body().position(), b2Vec2(9.25f, 6.25f + 3 * 0.75f));
}

TEST_F(FieldTest, AFreePlaceIsTheNearestThatTouchesNobody)
{
    const b2CircleShape shape = circleShape(0.5f);
    const Point ogre = unit("ogre").position();
    EXPECT_NEAR(distance(*gGetFreePos(field(), shape, {250, 300}), {250, 300}), 0, 0.01);
    EXPECT_NEAR(distance(*gGetFreePos(field(), shape, ogre), ogre + Point{48, 0}), 0, 0.01);
    EXPECT_NEAR(distance(*gGetFreePos(field(), shape, ogre, {&unit("ogre")}), ogre), 0, 0.01);
    EXPECT_FALSE(gGetFreePos(field(), shape, {-900, 0}));
    EXPECT_NEAR(
        distance(*gGetFreeNearPos(field(), unit("ogre").body(), unit("hero").body()), ogre + Point{0, 40}), 0,
        0.01);
}

TEST_F(FieldTest, AUnitThatChangesPlacesIsSeenThereLater)
{
    const Point before = unit("hero").position();
    mSidePositionChangeSkill(unit("hero"), viewToPhysics_All({250, 300}), 10, false);
    EXPECT_EQ(unit("hero").body().position(), viewToPhysics_All({250, 300}));
    frames(5);
    EXPECT_EQ(unit("hero").position(), before);
    frames(30);
    EXPECT_NEAR(distance(unit("hero").position(), {250, 300}), 0, 0.01);
}

TEST_F(FieldTest, PaintJoinsItsMarksButNotAcrossAJump)
{
    PaintedTrail& trail = battle().stage.trail;
    trail.mDrawSquare({160, 100}, {100, 100}, 1);
    trail.mDrawSquare({221, 100}, {160, 100}, 1);
    const engine::Children bars = trail.layer().child(PaintedTrail::kBarsTag)->children();
    ASSERT_EQ(bars.size(), 1u);
    EXPECT_EQ(bars[0]->position(), (Point{130, 100}));
    EXPECT_EQ(bars[0]->rotation(), 90);
}

TEST_F(FieldTest, AFingerPicksOnlyWhatIsNearAndOnItsSide)
{
    const Point hero = onScreen(unit("hero").position());
    EXPECT_EQ(gGetBody(field(), hero + Point{27, 0}, kBattleSideId::Own, false), &unit("hero"));
    EXPECT_EQ(gGetBody(field(), hero + Point{28, 0}, kBattleSideId::Own, false), nullptr);
    EXPECT_EQ(gGetBody(field(), hero, kBattleSideId::Enemy, false), nullptr);
}

} // namespace
