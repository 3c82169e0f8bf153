#include "battle/input/Pull.h"

#include "battle/field/Geometry.h"
#include "battle/store/BattleGlobals.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace Zyn;

namespace {

constexpr Point kCoin{160, 228};

/// Stays wherever it goes for so many frames.
void hold(Pull& pull, Point finger, int frames)
{
    for (pull.follow(finger); frames > 0; --frames)
        pull.step();
}

Pull pulledFrom(Point coin, Point by, int frames = 20)
{
    Pull pull(coin, coin);
    hold(pull, coin + by, frames);
    return pull;
}

/// Clockwise from straight up.
float degrees(b2Vec2 velocity)
{
    return std::atan2(velocity.x, velocity.y) * kDegreesPerRadian;
}

class PullTest : public testing::Test {
protected:
    PullTest()
    {
        forgetBattle();
        globals().mWaitInterval = 1;
        globals().mMoveTest = false;
    }
};

TEST_F(PullTest, LaunchesTapsOrDoesNeither)
{
    enum Meaning { Launches, Taps, Nothing };
    const struct {
        const char* name;
        Point by;
        int frames;
        Meaning meaning;
    } kCases[] = {
        {"a tap", {0, 0}, 3, Taps},
        {"one that slides", {0, -30}, 10, Taps},
        {"one that takes too long", {0, -10}, 61, Nothing},
        {"too hasty a pull", {0, -50}, 10, Nothing},
        {"too short", {0, -24}, 30, Taps},
        {"just long enough", {0, -25}, 13, Launches},
        {"as long as one likes", {90, 70}, 500, Launches},
    };
    for (const auto& [name, by, frames, meaning] : kCases) {
        const Pull pull = pulledFrom(kCoin, by, frames);
        EXPECT_EQ(pull.launches(), meaning == Launches) << name;
        EXPECT_EQ(pull.isTap(), meaning == Taps) << name;
        EXPECT_EQ(pull.showsArrow(), pull.velocity() != b2Vec2(0, 0)) << name;
    }
}

TEST_F(PullTest, TakenBackItIsNeitherLaunchNorTap)
{
    Pull pull = pulledFrom(kCoin, {0, -40});
    ASSERT_TRUE(pull.launches());
    pull.follow(kCoin);
    EXPECT_FALSE(pull.launches());
    EXPECT_FALSE(pull.isTap());
    EXPECT_EQ(pull.strength(), 0);
    EXPECT_EQ(pull.velocity(), b2Vec2(0, 0));
}

TEST_F(PullTest, FliesWhereItPointsNotWhereTheFingerHasLanded)
{
    Pull pull(kCoin, kCoin + Point{26, 0});
    for (int frame = 0; frame < 30; ++frame)
        pull.step();
    EXPECT_FALSE(pull.launches()) << "it only rests";

    hold(pull, kCoin + Point{0, -40}, 1);
    ASSERT_TRUE(pull.launches());
    EXPECT_NEAR(degrees(pull.velocity()), 0, 0.01);

    hold(pull, kCoin + Point{26, 0}, 2);
    EXPECT_TRUE(pull.launches()) << "once it has pulled, that's a place like any other";
    EXPECT_NEAR(degrees(pull.velocity()), -90, 0.01);
}

TEST_F(PullTest, IgnoresTheFingersSlipAsItLifts)
{
    Pull pull = pulledFrom(kCoin, {0, -40});
    hold(pull, kCoin + Point{30, -40}, 1);
    EXPECT_NEAR(degrees(pull.velocity()), 0, 0.01);
    pull.step();
    EXPECT_NEAR(degrees(pull.velocity()), -36, 0.01) << "it was meant";

    Pull almost = pulledFrom(kCoin, {0, -20});
    almost.follow(kCoin + Point{0, -30});
    EXPECT_FALSE(almost.launches()) << "no arrow was seen";
}

TEST_F(PullTest, HoldsTheCoinFiftyPointsAwayAndGrowsStrongerBeyond)
{
    const Pull near = pulledFrom(kCoin, {60, 0}), far = pulledFrom(kCoin, {120, 0});
    EXPECT_EQ(near.offset(), Point(50, 0));
    EXPECT_EQ(far.offset(), Point(50, 0));
    EXPECT_LT(near.strength(), far.strength());
    EXPECT_LT(far.strength(), 1);
}

TEST_F(PullTest, TowardsAnEdgeOfTheScreenItIsAsStrongAsWithRoom)
{
    const float strong = pulledFrom(kCoin, {70, 0}).strength();
    EXPECT_FLOAT_EQ(pulledFrom({290, 228}, {30, 0}).strength(), strong);
    EXPECT_FLOAT_EQ(pulledFrom({30, 228}, {-30, 0}).strength(), strong);
    EXPECT_FLOAT_EQ(pulledFrom({30, 228}, {70, 0}).strength(), strong);
    EXPECT_EQ(pulledFrom({20, 228}, {-7, 0}).length(), 7) << "a finger that rests pulls nothing";
}

} // namespace
