#include "tests/server/QuestServerTest.h"

namespace server {
namespace {

constexpr char kClears[] = "/stage_clear_count_rewards", kDefeats[] = "/defeat_count_event_rewards";

class CountEvents : public QuestServerTest {
protected:
    static ValueMediator rewardOf(const Reply& event, const char* list, const char* field, int64_t count,
                                  int64_t type)
    {
        for (const ValueMediator reward : event[list])
            if (reward.getValue(field).asInteger() == count &&
                reward.getValue("reward_type").asInteger() == type)
                return reward;
        return {};
    }
    int receiveClear(int64_t id)
    {
        return errorOf(
            client.post("/user_stage_clear_count_rewards/", {{"stage_clear_count_reward_ids", Array{id}}}));
    }
    int receiveLoop(int64_t total)
    {
        return errorOf(client.post("/user_stage_clear_count_rewards/loop", {{"total_clear_count", total}}));
    }
    int receiveDefeat(int64_t id)
    {
        return errorOf(
            client.post("/user_defeat_count_event_rewards/", {{"defeat_count_event_reward_ids", Array{id}}}));
    }
    static int errorOf(const Reply& reply)
    {
        EXPECT_EQ(reply.status, 200);
        return static_cast<int>(reply["errors/code"].asInteger());
    }
};

TEST_F(CountEvents, AWonQuestCountsForBothUntilTheWeekEnds)
{
    command("set cleared 11001");
    const int64_t others = client.get(kClears)["total_clear_count"].asInteger();
    const Reply won = win(1100201);
    EXPECT_EQ(won["result/defeat_count_event/defeat_count"].asInteger(), 6);
    EXPECT_EQ(won["result/defeat_count_event/user_defeat_count"].asInteger(), 6);

    EXPECT_EQ(client.get(kClears)["user_clear_count"].asInteger(), 1);
    EXPECT_EQ(client.get(kClears)["total_clear_count"].asInteger(), others + 1);
    EXPECT_EQ(client.get(kDefeats)["user_defeat_count"].asInteger(), 6);

    setNow("2026-01-12T04:00:01");
    client.logIn(kInstallation);
    EXPECT_EQ(client.get(kClears)["user_clear_count"].asInteger(), 0);
    EXPECT_EQ(client.get(kDefeats)["total_defeat_count"].asInteger(), 0);
}

TEST_F(CountEvents, WhoTakesAnothersPlaceIsWokenToo)
{
    command("set cleared 11001");
    const Object woken = {{"members", Array{Object{{"kill_count", 15}}, Object{{"kill_count", 8}}}}};
    const Object report = {{"result", Object{{"battles", Array{woken}}}}};
    constexpr int kPoker = 6000201, kRace = 6000101, kWakeMany = 14;
    EXPECT_EQ(win(kPoker, report)["result/defeat_count_event/defeat_count"].asInteger(), 23);
    EXPECT_EQ(win(kRace, report)["result/defeat_count_event/defeat_count"].asInteger(), 22) << "and a boss";
    EXPECT_EQ(win(1100201, report)["result/defeat_count_event/defeat_count"].asInteger(), 6);
    const Reply missions = client.get("/missions");
    EXPECT_EQ(findById(missions["missions"], kWakeMany).getValue("progress").asInteger(), 50);
}

TEST_F(CountEvents, WhatWasWonWhileTheClockWasAheadCountsInItsOwnWeek)
{
    command("set cleared 11001");
    setNow("2026-01-14T12:00:00");
    win(1100201);
    const struct {
        const char* day;
        int wins;
    } kDays[] = {{"2026-01-10T12:00:00", 0}, {"2026-01-13T12:00:00", 0}, {"2026-01-14T12:00:00", 1}};
    for (const auto& c : kDays) {
        setNow(c.day);
        EXPECT_EQ(client.get(kClears)["user_clear_count"].asInteger(), c.wins) << c.day;
    }
}

TEST_F(CountEvents, ClearsPayOnceIntoTheGiftBox)
{
    const Reply before = client.get(kClears);
    const int64_t own =
        rewardOf(before, "stage_clear_count_rewards", "clear_count", 3, 2).getValue("id").asInteger();
    const int64_t ofAll =
        rewardOf(before, "stage_clear_count_rewards", "clear_count", 500, 1).getValue("id").asInteger();
    EXPECT_EQ(receiveClear(own), 14001) << "two short";
    EXPECT_EQ(receiveClear(ofAll), 14001) << "without a share in it";
    EXPECT_EQ(receiveLoop(4200), 14000) << "likewise";

    command("set done win_quest 3");
    const int64_t waiting = gifts();
    for (const int expected : {0, 14000}) {
        EXPECT_EQ(receiveClear(own), expected);
        EXPECT_EQ(receiveClear(ofAll), expected);
        EXPECT_EQ(receiveLoop(3999), expected); // three times a thousand
    }
    EXPECT_EQ(gifts(), waiting + 3);
    const Reply after = client.get(kClears);
    EXPECT_EQ(rewardOf(after, "stage_clear_count_rewards", "clear_count", 1000, 3)
                  .getValue("received_count")
                  .asInteger(),
              3);
    EXPECT_EQ(receiveLoop(4200), 0) << "the next thousand";
}

TEST_F(CountEvents, WhatIsStillDueCanBeHadAfterTheLoopHasEnded)
{
    constexpr int kEnd = 10'000;
    const auto loop = [&](const Reply& event, const char* field) {
        return rewardOf(event, "stage_clear_count_rewards", "clear_count", 1000, 3)
            .getValue(field)
            .asInteger();
    };
    command("set done win_quest 3");
    EXPECT_EQ(receiveLoop(3999), 0);
    command("set done win_quest 9000");
    const Reply before = client.get(kClears);
    const int64_t total = before["total_clear_count"].asInteger();
    ASSERT_GT(total, kEnd);
    EXPECT_GT(loop(before, "max_loop_clear_count"), total) << "or the game would show it as finished";
    EXPECT_EQ(receiveLoop(total), 0);
    const Reply after = client.get(kClears);
    EXPECT_EQ(loop(after, "received_count"), 10);
    EXPECT_EQ(loop(after, "max_loop_clear_count"), kEnd);
}

TEST_F(CountEvents, DefeatsPayOnceAndUnitsByLetter)
{
    command("set done wake_sleeper 60");
    const Reply event = client.get(kDefeats);
    const auto idOf = [&](int64_t count) {
        return rewardOf(event, "defeat_count_event_rewards", "defeat_count", count, 2)
            .getValue("id")
            .asInteger();
    };
    const int64_t waiting = gifts();
    command("set coins 0");
    EXPECT_EQ(receiveDefeat(idOf(3)), 0);
    command("has coins 1000");
    EXPECT_EQ(receiveDefeat(idOf(3)), 25001) << "again";
    command("has coins 1000");
    EXPECT_EQ(receiveDefeat(idOf(50)), 0);
    EXPECT_EQ(gifts(), waiting + 1) << "a unit";
    EXPECT_EQ(receiveDefeat(idOf(100)), 25001) << "too early";
    const Reply twice = client.post("/user_defeat_count_event_rewards/",
                                    {{"defeat_count_event_reward_ids", Array{idOf(20), idOf(20)}}});
    EXPECT_EQ(errorOf(twice), 25001) << "named twice";
    EXPECT_EQ(receiveDefeat(idOf(20)), 0) << "and nothing of it was given";
}

} // namespace
} // namespace server
