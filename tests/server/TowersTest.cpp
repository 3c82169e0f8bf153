#include "tests/server/QuestServerTest.h"

namespace server {
namespace {

constexpr int64_t kFirstFloor = 5000101, kFirstArea = 5000201;

class Towers : public QuestServerTest {
protected:
    Towers() { command("set cleared 1000103"); }

    ValueMediator spot(int64_t stage)
    {
        map_ = client.get("/stage_maps/" + std::to_string(stage));
        return map_["stage_map/spot"];
    }
    ValueMediator floor(size_t index) { return spot(50001).getValue("quests").getValue(index); }
    int64_t climb(const char* name)
    {
        return spot(50002).getValue("requiem_tower_battle").getValue(name).asInteger();
    }

    int64_t lead(int64_t team, int64_t number)
    {
        const Reply reply = client.post("/decks/" + std::to_string(team),
                                        {{"deck", Object{{"card_1", client.unitOf(number)}}}});
        return reply["errors/code"].asInteger();
    }
    Reply fight(int64_t quest)
    {
        Reply started = start(quest);
        execute(started);
        return started;
    }
    Reply goBack(int area)
    {
        return client.post("/user_requiem_tower_battle_progresses/reset",
                           {{"stage_id", 50002}, {"reset_floor", area}});
    }
    int64_t returnsLeft()
    {
        return client
            .post("/user_requiem_tower_battle_progresses/reset_confirm",
                  {{"stage_id", 50002}})["remaining_reset_count"]
            .asInteger();
    }

private:
    Reply map_;
};

TEST_F(Towers, AFloorPaysForItsFirstTryAndItsFirstClear)
{
    command("set stamina 99");
    ASSERT_EQ(lead(kFirstFloor, 12), 0);
    EXPECT_FALSE(floor(0).getValue("challenge_reward_received").asBoolean());
    for (int attempt = 1; attempt <= 2; ++attempt) {
        const Reply lost = fight(kFirstFloor);
        const Reply givenUp =
            post(kFirstFloor, "retire", {{"challenge_id", lost["challenge_id"].asInteger()}});
        EXPECT_TRUE(givenUp["reload_stage_map"].asBoolean()) << "or the reward is announced again";
        EXPECT_EQ(gifts(), 1) << "attempt " << attempt;
    }
    EXPECT_TRUE(floor(0).getValue("challenge_reward_received").asBoolean());

    command("set diamonds 5");
    const Reply continued = fight(kFirstFloor);
    client.post("/continue/execute",
                {{"challenge_id", continued["challenge_id"].asInteger()},
                 {"transaction_id", client.get("/continue/confirm")["transaction_id"].asInteger()}});
    finish(continued);
    EXPECT_EQ(gifts(), 3) << "also the first clear's diamonds";
    EXPECT_TRUE(floor(0).getValue("cleared").asBoolean());
    EXPECT_FALSE(floor(0).getValue("not_continue").asBoolean());
    finish(fight(kFirstFloor));
    EXPECT_EQ(gifts(), 3);
    EXPECT_TRUE(floor(0).getValue("not_continue").asBoolean()) << "this time without a continue";
}

TEST_F(Towers, WhatTheTopPaysWaitsInTheGiftBox)
{
    constexpr struct {
        const char* below;
        int64_t top, team;
    } kTowers[] = {{"set cleared 5000102", kFirstFloor + 2, kFirstFloor + 2},
                   {"set cleared 5000205", kFirstArea + 5, kFirstArea}};
    for (const auto& [below, top, team] : kTowers) {
        command(below);
        command("set stamina 99");
        ASSERT_EQ(lead(team, 12), 0);
        const Reply started = fight(top);
        const int64_t before = gifts();
        EXPECT_TRUE(finish(started)["result/stage_clear_reward/present_box"].asBoolean());
        EXPECT_EQ(gifts(), before + 3) << "the first clear's, the floor's and the tower's";
    }
}

TEST_F(Towers, WhoHasClearedAnAreaRestsDuringTheNext)
{
    command("set stamina 99");
    const auto resting = [&] {
        const Reply reply = client.get("/user_requiem_tower_battle_lock?stage_id=50002");
        return reply["locked_card_numbers"].getLength() == 1
                   ? reply["locked_card_numbers"].getValue(0).asInteger()
                   : 0;
    };
    ASSERT_EQ(lead(kFirstArea, 12), 0);
    EXPECT_EQ(spot(50002).getValue("quests").getLength(), 1u);
    finish(fight(kFirstArea));
    EXPECT_EQ(climb("current_floor"), 2);
    EXPECT_EQ(resting(), 12);
    EXPECT_NE(start(kFirstArea + 1)["errors/code"].asInteger(), 0) << "the team is empty";

    EXPECT_NE(lead(kFirstArea, 12), 0);
    ASSERT_EQ(lead(kFirstArea, 2), 0);
    EXPECT_NE(start(kFirstArea)["errors/code"].asInteger(), 0) << "that area lies behind";
    finish(fight(kFirstArea + 1));
    EXPECT_EQ(resting(), 2);
    EXPECT_EQ(lead(kFirstArea, 12), 0);
}

TEST_F(Towers, OnceAWeekThePlayerGoesBackToAnEarlierArea)
{
    command("set cleared 5000205");
    EXPECT_EQ(climb("current_floor"), 6);
    for (const int area : {0, 3, 6, 8})
        EXPECT_NE(goBack(area)["errors/code"].asInteger(), 0) << area;
    ASSERT_EQ(returnsLeft(), 1);
    EXPECT_EQ(goBack(4)["errors/code"].asInteger(), 0);
    EXPECT_EQ(climb("current_floor"), 4);
    EXPECT_EQ(climb("best_floor"), 5);
    EXPECT_EQ(returnsLeft(), 0);
    EXPECT_NE(goBack(1)["errors/code"].asInteger(), 0);

    setNow("2026-01-17T03:59:00"); // a Saturday
    EXPECT_EQ(returnsLeft(), 0);
    setNow("2026-01-17T04:00:00");
    EXPECT_EQ(returnsLeft(), 1);
}

} // namespace
} // namespace server
