#include "battle/field/Geometry.h"

#include "battle/field/EnemyChoice.h"
#include "battle/field/Field.h"
#include "battle/field/Placing.h"
#include "battle/field/Ranges.h"
#include "battle/store/BattleGlobals.h"

#include <box2d/box2d.h>
#include <gtest/gtest.h>

using engine::Point;
using engine::radians;
using namespace Zyn;
using namespace ZynAi_Func;

namespace {

class Geometry : public testing::Test {
protected:
    Geometry()
    {
        forgetBattle();
        globals().mWaitInterval = 1;
        globals().mPhysicsRatio = 1;
    }

    /// A body of one point's radius.
    Outline dot(Point place) const { return placed(dot_, viewToPhysics_All(place)); }

private:
    b2CircleShape dot_ = circleShape(1 / kPointsPerMetre);
};

TEST_F(Geometry, ALaunchGoesAgainstThePullInStepsOfTwoDegrees)
{
    const struct {
        float pulled, length, flies;
    } kCases[] = {{45.9f, 30, 46}, {44.9f, 200, 44}, {-90.5f, 1, -90}, {0, 50, 0}};
    for (const auto& row : kCases) {
        const Point pull = Point{std::sin(radians(row.pulled)), std::cos(radians(row.pulled))} * -row.length;
        const b2Vec2 velocity = gGetSimpleVelocity(pull, {0, 0});
        EXPECT_NEAR(engine::degrees(std::atan2(velocity.x, velocity.y)), row.flies, 0.001) << row.pulled;
        EXPECT_NEAR(velocity.Length(), 36, 0.001);
    }
    EXPECT_EQ(gGetSimpleVelocity({5, 5}, {5, 5}), b2Vec2(0, 0));
}

TEST_F(Geometry, TheBackIsAQuarterOfTheRim)
{
    EXPECT_EQ(hitAngle({100, 100}, {100, 80}), 0);
    EXPECT_EQ(hitAngle({100, 100}, {100, 120}), 180);
    EXPECT_EQ(hitAngle({100, 100}, {120, 100}), 270);
    for (int angle : {135, 180, 225})
        EXPECT_TRUE(isFromBehind(0, angle)) << angle;
    for (int angle : {0, 134, 226})
        EXPECT_FALSE(isFromBehind(0, angle)) << angle;
    EXPECT_TRUE(isFromBehind(170, 350));
}

TEST_F(Geometry, TheBorderTurnsOnlyWhatLeadsOut)
{
    const struct {
        b2Vec2 place, velocity, after;
        bool atBorder;
    } kCases[] = {
        {{5, 5}, {-3, 4}, {-3, 4}, false},    {{0.9f, 5}, {-3, 4}, {3, 4}, true},
        {{0.9f, 5}, {3, 4}, {3, 4}, true},    {{1, 5}, {-3, 0}, {-3, 0}, true},
        {{9.5f, 14}, {3, 4}, {-3, -4}, true}, {{5, 0}, {1, -2}, {1, 2}, true},
    };
    for (const auto& row : kCases) {
        const BorderBounce bounce = sReflectVelocityAtFieldBorder(row.place, row.velocity, 32);
        EXPECT_EQ(bounce.velocity, row.after) << row.place.x;
        EXPECT_EQ(bounce.changed, row.after != row.velocity);
        EXPECT_EQ(bounce.atBorder, row.atBorder);
    }
}

TEST_F(Geometry, CirclesAreFoundThroughThreePointsAndAcrossTwo)
{
    const std::optional<b2Vec2> centre = gGetCenterCricmcircle({0, 0}, {4, 0}, {0, 2});
    ASSERT_TRUE(centre);
    EXPECT_NEAR(b2Distance(*centre, {2, 1}), 0, 1e-4);
    EXPECT_FALSE(gGetCenterCricmcircle({0, 0}, {1.1f, 1.1f}, {3.3f, 3.3f}));

    const b2CircleShape circle = circleShape(4);
    std::vector<b2Vec2> points;
    gGetCircreOverlapPoint(placed(circle, {0, 0}), placed(circle, {8, 0}), 1, points);
    const b2Vec2 kExpected[] = {{4, 3}, {4, -3}, {5, 0}, {3, 0}};
    ASSERT_EQ(points.size(), 4u);
    for (size_t i = 0; i < points.size(); ++i)
        EXPECT_NEAR(b2Distance(points[i], kExpected[i]), 0, 1e-4) << i;

    points.clear();
    gGetCircreOverlapPoint(placed(circle, {0, 0}), placed(circle, {20, 0}), 1, points);
    EXPECT_EQ(points.size(), 2u) << "circles that don't cross have only their nearest points";
}

TEST_F(Geometry, AnEnemySeesTheSidesOfAMaskTheOtherWayRound)
{
    EXPECT_EQ(convertToActualSide(kFriends, false), kFriends);
    EXPECT_EQ(convertToActualSide(kFriends | kNeutrals, true), kOpponents);
    EXPECT_EQ(convertToActualSide(kOpponents, true), kFriends);
    EXPECT_EQ(convertToActualSide(kBothSides, true), kBothSides);
    EXPECT_EQ(convertToActualSide(kNeutrals, true), kNeutrals);
}

TEST_F(Geometry, TheSpeedSettingChangesHowSoonBodiesRest)
{
    for (auto [setting, damping] : {std::pair(0, 4.0f), {1, 5.0f}, {2, 6.0f}, {7, 6.0f}}) {
        globals().sFrequencySettingNumber = setting;
        mSetSpeed();
        EXPECT_FLOAT_EQ(Field::mGetDefaultLinearDamping(), damping) << setting;
    }
}

TEST_F(Geometry, RectanglesAreAsThePlayerSeesThemAndCirclesAsThePhysicsDoes)
{
    EXPECT_TRUE(OnSquareRange({0, 0}, dot({0, 31}), {64, 64}, 0));
    EXPECT_FALSE(OnSquareRange({0, 0}, dot({0, 35}), {64, 64}, 0));
    EXPECT_TRUE(mOnSkillRange(Point{0, 0}, dot({31, 0}), 32));
    EXPECT_FALSE(mOnSkillRange(Point{0, 0}, dot({0, 31}), 32));
}

TEST_F(Geometry, AFanIsRoundedUpToWholeSlices)
{
    const auto inFan = [&](float opening, float clockwise) {
        const b2Vec2 place = turned({0, 5}, radians(-clockwise));
        return OnFanRange({0, 0}, dot(physicsToView_All(place)), 200, opening, 0);
    };
    EXPECT_TRUE(inFan(95, 51));
    EXPECT_FALSE(inFan(95, 54));
    EXPECT_FALSE(inFan(95, -49));
    EXPECT_TRUE(inFan(1e30f, 180)) << "and any opening comes to an end";
}

TEST_F(Geometry, ShapesWithoutWidthStillAnswer)
{
    EXPECT_TRUE(OnLineRange({50, 50}, {50, 50}, dot({50, 58}), 30));
    EXPECT_FALSE(OnLineRange({50, 50}, {50, 50}, dot({58, 50}), 30));
    EXPECT_FALSE(OnLineRange({50, 50}, {50, 50}, dot({50, 90}), 30)) << "in line with it, but beyond its end";
    EXPECT_TRUE(OnSquareRange({0, 0}, dot({0, 0}), {0, 0}, 1));
    EXPECT_FALSE(OnSquareRange({0, 0}, dot({9, 0}), {0, 0}, 1));
    EXPECT_TRUE(OnSquareRange({0, 0}, dot({9, 0}), {-20, 20}, 0));
    EXPECT_TRUE(OnAnnulusRange({0, 0}, dot({3, 3}), 0, 50));
    EXPECT_FALSE(OnSquareRange({0, 0}, dot({0, 0}), {INFINITY, 1}, 0));

    b2EdgeShape wall;
    wall.SetTwoSided({0, -5}, {0, 5});
    EXPECT_TRUE(OnSquareRange({0, 0}, placed(wall, {1, 0}), {80, 0}, 0));
    EXPECT_FALSE(OnSquareRange({0, 0}, placed(wall, {2, 0}), {80, 0}, 0));
}

TEST_F(Geometry, OnlyARoundBodyCanStickOutOfARange)
{
    EXPECT_FALSE(mOutSkillRange(Point{0, 0}, dot({30, 0}), 32));
    EXPECT_TRUE(mOutSkillRange(Point{0, 0}, dot({31.5f, 0}), 32));
    b2PolygonShape box;
    box.SetAsBox(1, 1);
    EXPECT_FALSE(mOutSkillRange(Point{0, 0}, placed(box, {9, 9}), 32));
    EXPECT_TRUE(mOnSkillRange(Point{0, 0}, placed(box, {1.9f, 0}), 32));
}

TEST(EnemySort, ManyEqualChoicesComeOutInTheReverseOfTheirOrder)
{
    std::vector<EnemyAi_ActionData> actions;
    for (float i = 0; i < 40; ++i)
        actions.push_back({.movePos = {i == 7 ? 1.0f : 2.0f, 0}, .angleMin = i});
    actions[3].targets = {nullptr};

    EnemySort::sort(actions, EnemySort::sTargetNum);
    EXPECT_EQ(actions[0].angleMin, 3) << "more targets";
    EXPECT_EQ(actions[1].angleMin, 7) << "nearer";
    EXPECT_EQ(actions[2].angleMin, 39);
    EXPECT_EQ(actions.back().angleMin, 0);
}

} // namespace
