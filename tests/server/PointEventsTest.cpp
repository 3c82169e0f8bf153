#include "server/rules/PointEvents.h"
#include "server/rules/Calendar.h"
#include "tests/server/QuestServerTest.h"

namespace server {
namespace {

constexpr int kBuild = 4, kLanterns = 1, kStalls = 2;
constexpr int kTogether = 1, kOwn = 2, kStart = 3, kExchange = 4;

/// A player on the first day of 10 January 2026, a Saturday.
class PointEvents : public QuestServerTest {
protected:
    PointEvents() { command("set cleared 1000103"); }

    Reply event() { return client.get("/point_event_rewards"); }
    /// The code of the refusal; 0 for a success.
    int64_t receive(int64_t event, int64_t reward, int64_t times, const std::string& key = "")
    {
        return client
            .post("/user_point_event_rewards/",
                  {{"point_event_id", event},
                   {"point_event_reward_ids_with_counts", Array{Json(Array{reward, times})}},
                   {"request_key", key}})["errors/code"]
            .asInteger();
    }
    /// The first reward of a type that gives the thing, or anything.
    static ValueMediator find(const Reply& event, int type, const std::string& contentType = {})
    {
        for (const ValueMediator reward : event["point_event_rewards"])
            if (reward.getValue("reward_type").asInteger() == type &&
                (contentType.empty() || reward.getValue("content_type").asString() == contentType))
                return reward;
        return {};
    }
};

TEST_F(PointEvents, TakeTurnsByTheDaysOfThePlayer)
{
    const struct {
        const char* now;
        int id, type;
    } kDays[] = {
        {"2026-01-11T03:59:59", 4, 4}, {"2026-01-11T04:00:00", 1, 1}, {"2026-01-12T12:00:00", 2, 2},
        {"2026-01-13T12:00:00", 3, 3}, {"2026-01-14T12:00:00", 4, 4},
    };
    for (const auto& day : kDays) {
        setNow(day.now);
        const Reply running = event();
        EXPECT_EQ(running["point_event_id"].asInteger(), day.id) << day.now;
        EXPECT_EQ(running["point_type"].asInteger(), day.type) << day.now;
        EXPECT_EQ(client.get("/users/home")["point_event_banner/target_id"].asInteger(), day.id) << day.now;
    }
}

TEST_F(PointEvents, AWinPaysByStaminaAndTheEventStageThrice)
{
    const Reply plain = win(1100102);
    EXPECT_EQ(plain["result/event_point"].asInteger(), 30);
    EXPECT_EQ(plain["point_event/user_event_point"].asInteger(), 30);
    EXPECT_EQ(win(4001001)["result/event_point"].asInteger(), 300);
    EXPECT_EQ(event()["user_event_point"].asInteger(), 330);
}

TEST_F(PointEvents, AFriendBringsPointsAndAFavouriteMore)
{
    command("set friend 101"); // who comes along
    EXPECT_EQ(win(1100102)["result/event_point"].asInteger(), 40);
    EXPECT_FALSE(client.put("/fellows/101/be_favorable")["errors"]);
    EXPECT_EQ(win(1100102)["result/event_point"].asInteger(), 50);
}

TEST_F(PointEvents, AnOwnRewardComesOnceAndALoopWithEachRound)
{
    command("set event_total 4 720"); // the last comes at 500 and every 100 from there
    const int64_t once = find(event(), kOwn).getValue("id").asInteger(), again = once + 4;
    EXPECT_EQ(receive(kBuild, once, 1, "first"), 0);
    EXPECT_EQ(receive(kBuild, once, 1, "first"), 0) << "the same request again";
    command("has custom 1 100");
    EXPECT_EQ(receive(kBuild, once, 1, "second"), 15000);
    EXPECT_EQ(receive(kBuild, again, 4), 15000) << "more than it has come";
    EXPECT_EQ(receive(kBuild, again, 3), 0);
    command("has custom 1 400");
    EXPECT_EQ(receive(kBuild, again, 1), 15000);
    EXPECT_EQ(findById(event()["point_event_rewards"], again).getValue("point").asInteger(), 800);
}

TEST_F(PointEvents, AUnitComesFirstOnceTheRestIsReceivedAndStallsKeepTheirOrder)
{
    setNow("2026-01-11T23:00:00");
    command("set event_total 1 30");
    const Reply before = event();
    for (const ValueMediator reward : before["point_event_rewards"])
        if (reward.getValue("reward_type").asInteger() == kTogether &&
            reward.getValue("content_type").asString() != "Card")
            EXPECT_EQ(receive(kLanterns, reward.getValue("id").asInteger(), 1), 0);
    EXPECT_EQ(find(event(), kTogether).getValue("content_type").asString(), "Card");

    setNow("2026-01-12T12:00:00");
    command("set event_points 2 600");
    const int64_t first = find(event(), kExchange).getValue("id").asInteger(); // there is one of it
    EXPECT_EQ(receive(kStalls, first, 1), 0);
    EXPECT_EQ(find(event(), kExchange).getValue("id").asInteger(), first);
}

TEST_F(PointEvents, WhatComesTooOftenForOneDayWaitsForTheNextRound)
{
    setNow("2026-01-11T12:00:00");
    command("set event_total 1 6000"); // diamonds have come at 1200 and every 400 from there: 13 times
    const int64_t diamonds = find(event(), kOwn, "GiftItem::FreeDiamond").getValue("id").asInteger();
    const auto expect = [this](int status, int point) {
        const Reply running = event();
        const ValueMediator reward = find(running, kOwn, "GiftItem::FreeDiamond");
        EXPECT_EQ(reward.getValue("receive_status").asInteger(), status);
        EXPECT_EQ(reward.getValue("point").asInteger(), point);
    };
    expect(1, 2400); // from where the game counts ten times up to 6000
    EXPECT_EQ(receive(kLanterns, diamonds, 11), 15000);
    EXPECT_EQ(receive(kLanterns, diamonds, 4), 0);
    expect(1, 4000);
    EXPECT_EQ(receive(kLanterns, diamonds, 6), 0);
    expect(2, 4800);
    EXPECT_EQ(receive(kLanterns, diamonds, 1), 15000);

    setNow("2026-01-15T12:00:00");
    expect(1, 5200);
    EXPECT_EQ(receive(kLanterns, diamonds, 3), 0);
    expect(0, 6400);
}

/// Diamonds fill the stamina, and quests make points of that: a few would become more and more.
TEST_F(PointEvents, NoneBringsDiamondsForEverMorePoints)
{
    const auto earnAndReceive = [this] {
        const std::string id = event()["point_event_id"].asNumber();
        command("give event_total " + id + " 100000");
        command("give event_points " + id + " 100000");
        const Reply running = event();
        for (const ValueMediator reward : running["point_event_rewards"]) {
            const int64_t times = reward.getValue("max_received_count").asInteger() -
                                  reward.getValue("received_count").asInteger();
            if (times > 0) EXPECT_EQ(receive(std::stoll(id), reward.getValue("id").asInteger(), times), 0);
        }
        return user("dpoint");
    };
    for (const char* evening :
         {"2026-01-10T23:00:00", "2026-01-11T23:00:00", "2026-01-12T23:00:00", "2026-01-13T23:00:00"}) {
        setNow(evening);
        const int64_t diamonds = earnAndReceive();
        EXPECT_EQ(earnAndReceive(), diamonds) << evening;
    }
}

TEST_F(PointEvents, AnExchangeTakesPointsAndKeepsToItsLimit)
{
    setNow("2026-01-12T12:00:00");
    const auto unit = [&] { return find(event(), kExchange, "Card").getValue("text").asString(); };
    command("give unit 76 4");
    EXPECT_EQ(unit(), "木の実投げドングリ");
    command("send unit 76 1");
    EXPECT_EQ(unit(), "木の実投げドングリ（リングに なります）") << "with the copy that waits";

    EXPECT_EQ(find(event(), kExchange, "AbilitySlotAssistNizer").getValue("text").asString(),
              "助太刀の書（いま つかえません）");

    command("set event_points 2 200");
    const int64_t coins =
        find(event(), kExchange, "GiftItem::Money").getValue("id").asInteger(); // 30, ten times
    EXPECT_EQ(receive(kStalls, coins, 7), 15002);
    EXPECT_EQ(receive(kStalls, coins, 6), 0);
    command("has event_points 2 20");
    command("set event_points 2 9999");
    EXPECT_EQ(receive(kStalls, coins, 5), 15000);
    EXPECT_EQ(receive(kStalls, coins, 4), 0);
    EXPECT_EQ(find(event(), kExchange, "GiftItem::Money").getValue("receive_status").asInteger(), 2);
    setNow("2026-01-16T12:00:00");
    EXPECT_EQ(receive(kStalls, coins, 10), 0) << "the stalls are full again in the next round";
    const Reply missions = client.get("/missions");
    constexpr int kExchangeItems = 45;
    EXPECT_EQ(findById(missions["missions"], kExchangeItems).getValue("status").asInteger(), 1);
}

TEST_F(PointEvents, TheStallsAreFullAgainAlsoWhenAnEventHasBeenAdded)
{
    const auto buyFirst = [this](const char* day) {
        setNow(day);
        command("set event_points 2 600");
        return receive(kStalls, find(event(), kExchange).getValue("id").asInteger(), 1);
    };
    EXPECT_EQ(buyFirst("2026-01-16T12:00:00"), 0);
    replaceTable("point_events", R"({"events": [{"id": 4}, {"id": 1},
        {"id": 2, "exchange": [{"price": 600, "reward": "coins 1"}]}, {"id": 3}, {"id": 5}]})");
    GameServerTest::start();
    client = Client(*server);
    client.logIn(kInstallation);
    EXPECT_EQ(buyFirst("2026-01-17T12:00:00"), 0);
}

TEST_F(PointEvents, WhatAllEarnIsOnlyForThoseWhoHelped)
{
    setNow("2026-01-12T03:00:00");
    const int64_t first = find(event(), kTogether).getValue("id").asInteger();
    EXPECT_EQ(receive(kLanterns, first, 1), 15000);
    win(1100102);
    EXPECT_EQ(receive(kLanterns, first, 1), 0);
    setNow("2026-01-12T04:00:00");
    EXPECT_EQ(receive(kLanterns, first + 1, 1), 15001) << "the event is over";
}

TEST_F(PointEvents, TheFirstHelpIsOfferedOnceToTheScreenThatShowsIt)
{
    setNow("2026-01-12T12:00:00"); // the vote's screen asks for this event, too
    const auto offersHelp = [this](const std::string& key) {
        return client.get("/point_event_rewards" + key)["show_first_help"].asBoolean();
    };
    const std::string first = "?request_key=" + GX_UUID::makeGuid();
    EXPECT_TRUE(offersHelp(""));
    EXPECT_TRUE(offersHelp(first));
    EXPECT_TRUE(offersHelp(first)) << "its answer was lost";
    EXPECT_FALSE(offersHelp("?request_key=" + GX_UUID::makeGuid()));
}

TEST_F(PointEvents, TheFirstGiftWaitsInTheBox)
{
    const Reply before = event();
    EXPECT_TRUE(before["first_transaction"].asBoolean());
    const int64_t waiting = client.get("/users/home")["gift_count"].asInteger();
    EXPECT_EQ(receive(kBuild, find(before, kStart).getValue("id").asInteger(), 1), 0);
    EXPECT_EQ(client.get("/users/home")["gift_count"].asInteger(), waiting + 1);
    EXPECT_FALSE(event()["first_transaction"].asBoolean());
}

/// Also that of the events that count for a week.
TEST_F(PointEvents, TheLastPrizeForAllCanBeHadOnTheEveningBefore)
{
    setNow("2026-01-11T22:00:00"); // a Sunday
    const Tables data(kTables);
    for (const ValueMediator event : data.get("point_events").getValue("events"))
        for (const ValueMediator prize : event.getValue("together"))
            EXPECT_GE(doneByOthers(event.getValue("others").asInteger()), prize.getValue("at").asInteger())
                << event.getValue("title").asString();
    for (const ValueMediator event : data.get("count_events").getValues())
        for (const ValueMediator prize : event.getValue("together"))
            EXPECT_GE(event.getValue("others").asDouble() * Calendar::partOfWeek(),
                      prize.getValue("at").asDouble())
                << event.getValue("name").asString();
}

} // namespace
} // namespace server
