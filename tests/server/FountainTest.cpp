#include "tests/server/QuestServerTest.h"

#include <gmock/gmock.h>

namespace server {
namespace {

class FountainFrogs : public QuestServerTest {
protected:
    FountainFrogs() { command("set coins 100000"); }

    /// "112 5000": how large each frog is, and the seconds on the way to the next one's time.
    std::string look()
    {
        const Reply event = client.get("/map_events/2");
        std::string seen;
        for (const ValueMediator size : event["data/effect_numbers"])
            seen += size.asNumber();
        return seen + " " + (event["data/elapsed_time"] ? event["data/elapsed_time"].asNumber() : "full");
    }
    Reply catchFrogs(int quantity)
    {
        return client.post("/map_events/2/achievement",
                           {{"event_data", R"({"quantity": )" + std::to_string(quantity) + "}"}});
    }
};

TEST_F(FountainFrogs, OneComesEveryThreeHoursUntilThereIsNoRoom)
{
    EXPECT_THAT(look(), testing::StartsWith("111 3240"));
    setNow("2026-01-10T14:59:59");
    EXPECT_THAT(look(), testing::StartsWith("111 431"));
    setNow("2026-01-10T15:00:10");
    EXPECT_THAT(look(), testing::StartsWith("1111 432"));
    setNow("2026-01-12T12:00:00");
    EXPECT_EQ(look(), "11111 full");
}

TEST_F(FountainFrogs, StayWhenTheClockIsTurnedBack)
{
    look();
    setNow("2026-01-09T12:00:00");
    EXPECT_THAT(look(), testing::StartsWith("111 3240"));
    catchFrogs(3);
    setNow("2026-01-08T12:00:00");
    EXPECT_EQ(look(), " 0");
}

TEST_F(FountainFrogs, ThoseThatThePlayerHasSeenAreCaughtOnce)
{
    look();
    EXPECT_EQ(catchFrogs(0)["errors/code"].asInteger(), 18101);
    const Reply caught = catchFrogs(2);
    EXPECT_EQ(gifts(), 2);
    ASSERT_NE(caught["lottery_result"].asInteger(), 2) << "choose another seed";
    EXPECT_THAT(look(), testing::StartsWith("1 1080"));
    catchFrogs(5);
    EXPECT_EQ(gifts(), 3);
}

TEST_F(FountainFrogs, WithLuckAsManySmallOnesComeAtOnce)
{
    replaceTable("fountain", R"({"event": 2, "growth_price": 1, "growth_percent": 100, "again_percent": 100,
                                 "brings": ["coins 1", "coins 2", "coins 3", "coins 4"]})");
    GameServerTest::start();
    client = Client(*server);
    client.logIn(kInstallation);
    look();
    setNow("2026-01-10T14:00:00");
    client.post("/map_events/2/breed", {});
    EXPECT_THAT(look(), testing::StartsWith("222 396"));
    EXPECT_EQ(catchFrogs(2)["lottery_result"].asInteger(), 2);
    EXPECT_THAT(look(), testing::StartsWith("211 396")) << "the next one comes no later for that";
    EXPECT_EQ(gifts(), 2);
}

TEST_F(FountainFrogs, CoinsLetThemGrowToTheFourthSize)
{
    look();
    int64_t coins = 100'000;
    for (int meal = 0; meal < 40; ++meal) {
        const Reply fed = client.post("/map_events/2/breed", {});
        if (fed["errors/code"].asInteger() != 0) break;
        EXPECT_LT(fed["data/money"].asInteger(), coins);
        coins = fed["data/money"].asInteger();
    }
    EXPECT_THAT(look(), testing::StartsWith("444 3240"));
    EXPECT_EQ(user("current_money"), coins) << "who is full grown eats nothing";
}

} // namespace
} // namespace server
