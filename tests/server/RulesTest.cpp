#include "framework/core/time/Clock.h"
#include "server/api/Route.h"
#include "server/rules/Calendar.h"
#include "server/rules/Player.h"

#include <gtest/gtest.h>

namespace server {
namespace {

namespace Clock = gorvanBase::Clock;

TEST(Paths, FitTheirPattern)
{
    struct Case {
        const char* pattern;
        const char* path;
        std::optional<PathValues> values;
    };
    const Case kCases[] = {
        {"/tips", "/tips", PathValues{}},
        {"/tips", "/tips/", PathValues{}},
        {"/tips", "/tip", std::nullopt},
        {"/tips", "/tips2", std::nullopt},
        {"/a/#/b/#.json", "/a/12/b/7.json", PathValues{.numbers = {12, 7}}},
        {"/a/#/b/#.json", "/a/x/b/7.json", std::nullopt},
        {"/a/#", "/a/", std::nullopt},
        {"/a/#", "/a/99999999999999999999", std::nullopt},
        {"/a/#", "/a/-1", std::nullopt},
        {"/a/$/b/#", "/a/007/b/007", PathValues{{7}, {"007"}}},
        {"/a/$", "/a/x%2Fy", PathValues{.texts = {"x/y"}}},
        {"/a/$", "/a/x/y", std::nullopt},
        {"/a/$/b", "/a//b", std::nullopt},
    };
    for (const Case& c : kCases)
        EXPECT_EQ(match(c.pattern, c.path), c.values) << c.pattern << " " << c.path;
}

TEST(GameDays, EndAtFourInJapan)
{
    const int64_t noon = 1768014000; // Saturday, 2026-01-10, 12:00 in Japan
    EXPECT_EQ(Calendar::format(noon), "2026-01-10T12:00:00+09:00");
    EXPECT_EQ(Calendar::format(Calendar::endOfDay(noon)), "2026-01-11T04:00:00+09:00");
    EXPECT_EQ(Calendar::format(Calendar::endOfWeek(noon)), "2026-01-12T04:00:00+09:00");
    const int64_t monday = Calendar::endOfWeek(noon);
    EXPECT_EQ(Calendar::format(Calendar::endOfWeek(monday)), "2026-01-19T04:00:00+09:00");
    EXPECT_EQ(Calendar::endOfWeek(monday - 1), monday);
}

class Stamina : public testing::Test {
protected:
    ~Stamina() override { Clock::setOffset(0); }
    static void pass(int64_t seconds) { Clock::setOffset(Clock::getOffset() + seconds * 1000); }

    static constexpr int64_t kPoint = PlayerRules::kSecondsPerStamina;
};

TEST_F(Stamina, GrowsUpToTheMaximum)
{
    Player player;
    player.stamina = player.maxStamina();
    player.staminaAt = Calendar::now();
    player.useStamina(3);
    EXPECT_EQ(player.staminaNow(), player.maxStamina() - 3);
    pass(kPoint + kPoint / 2);
    EXPECT_EQ(player.staminaNow(), player.maxStamina() - 2);

    // Half a point has grown, and goes on growing.
    player.useStamina(1);
    pass(kPoint / 2 + 1);
    EXPECT_EQ(player.staminaNow(), player.maxStamina() - 2);
    pass(100 * kPoint);
    EXPECT_EQ(player.staminaNow(), player.maxStamina());
    EXPECT_EQ(player.secondsToFullStamina(), 0);
}

TEST_F(Stamina, StaysAboveTheMaximum)
{
    Player player;
    player.staminaAt = Calendar::now();
    player.useStamina(-2 * player.maxStamina());
    pass(10 * kPoint);
    EXPECT_EQ(player.staminaNow(), 2 * player.maxStamina());
    pass(-20 * kPoint); // the clock is turned back
    EXPECT_EQ(player.staminaNow(), 2 * player.maxStamina());
}

TEST(Diamonds, GivenOnesAreSpentFirst)
{
    Player player;
    player.freeDiamonds = 3;
    player.paidDiamonds = 5;
    EXPECT_FALSE(player.payDiamonds(9));
    EXPECT_FALSE(player.payDiamonds(-1));
    EXPECT_TRUE(player.payDiamonds(4));
    EXPECT_EQ(player.freeDiamonds, 0);
    EXPECT_EQ(player.paidDiamonds, 4);
}

} // namespace
} // namespace server
