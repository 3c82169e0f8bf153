#include "tests/server/QuestServerTest.h"

namespace server {
namespace {

constexpr int64_t kRace = 6000101, kClock = 6000301, kDojo = 3000101;

class QuestModes : public QuestServerTest {
protected:
    ValueMediator listingOf(int64_t quest)
    {
        map_ = client.get("/stage_maps/special");
        for (const ValueMediator listing : spotOf(map_, quest / 100).getValue("quests"))
            if (listing.getValue("quest_id").asInteger() == quest) return listing;
        return {};
    }

    Reply race(int launches) { return win(kRace, {{"result", Object{{"score", launches}}}}); }
    Reply run(int seconds, const Object& more = {})
    {
        return win(kClock, overlaid({{"clear_time", seconds * 1000}}, more));
    }

private:
    Reply map_;
};

TEST_F(QuestModes, ALimitBattleRisesByOneRankForEachWinWithinItsBorder)
{
    const struct {
        const char* name;
        int launches;
        bool cleared;
        int rank, best, gifts;
    } kWins[] = {
        {"too many: only the first clear's", 31, false, 0, 31, 1},
        {"just enough", 30, true, 1, 30, 2},
        {"much better: still one", 5, true, 2, 5, 3},
        {"worse", 25, false, 2, 5, 3},
    };
    for (const auto& c : kWins) {
        EXPECT_EQ(race(c.launches)["result/limit_battle_cleared"].asBoolean(), c.cleared) << c.name;
        const ValueMediator listing = listingOf(kRace);
        EXPECT_EQ(listing.getValue("limit_battle_current_level").asInteger(), c.rank) << c.name;
        EXPECT_EQ(listing.getValue("limit_battle_next_level").asInteger(), c.rank + 1) << c.name;
        EXPECT_EQ(listing.getValue("limit_battle_best_score").asInteger(), c.best) << c.name;
        EXPECT_EQ(gifts(), c.gifts) << c.name;
    }
    for (int rank = 3; rank <= 9; ++rank)
        race(1);
    EXPECT_EQ(listingOf(kRace).getValue("limit_battle_current_level").asInteger(), 8);
    EXPECT_EQ(listingOf(kRace).getValue("limit_battle_next_level").asInteger(), 8);
    EXPECT_EQ(gifts(), 9);
}

/// The battle finds the boss in front of those whom only blue walls call.
TEST_F(QuestModes, ARaceWithBlueWallsEndsWithThoseBehindThem)
{
    command("set cleared 6000103");
    const Reply started = start(6000401);
    const ValueMediator newcomers = started["quest/limit_battle_special_fixed_enemy_ids"];
    const ValueMediator enemies = started["battles"].getValue(0).getValue("enemies");
    ASSERT_EQ(newcomers.getLength(), 2u);
    const auto first = static_cast<int>(enemies.getLength() - newcomers.getLength());
    for (int i = 0; i < 2; ++i)
        EXPECT_EQ(newcomers.getValue(i).getValue(0).asInteger(),
                  enemies.getValue(first + i).getValue("enemy_id").asInteger());
    EXPECT_TRUE(enemies.getValue(first - 1).getValue("boss").asBoolean());
    EXPECT_GT(started["quest/limit_battle_medium_boss_place"].asInteger(), 0);
}

TEST_F(QuestModes, ATimeAttackPaysEachBestTimeOnceAndEachRunAgain)
{
    const auto bordersOf = [](const Reply& reply, const char* list) {
        std::string times;
        for (const ValueMediator border : reply[("result/time_attack_rewards/" + std::string(list)).c_str()])
            times += border.getValue("time").asNumber() + " ";
        return times;
    };
    const struct {
        const char* name;
        int seconds;
        const char *best, *run;
    } kRuns[] = {
        {"first", 100, "180000 120000 ", "180000 "},
        {"slower", 170, "", "180000 "},
        {"on the border", 90, "90000 ", "180000 90000 "},
        {"no clock", 0, "", ""},
    };
    for (const auto& c : kRuns) {
        const Reply won = run(c.seconds);
        EXPECT_EQ(bordersOf(won, "time_attack_best_time_rewards"), c.best) << c.name;
        EXPECT_EQ(bordersOf(won, "time_attack_time_rewards"), c.run) << c.name;
    }
    EXPECT_EQ(listingOf(kClock).getValue("time_attack_best_time").asInteger(), 90'000);
}

TEST_F(QuestModes, EachRunPaysTimePointsForTheAimsThatItHasMet)
{
    const auto metBy = [](const Reply& reply, const char* list) {
        std::string types;
        for (const ValueMediator aim : reply[list]) {
            const ValueMediator condition = aim.getValue("quest_reward_conditions").getValue(0);
            if (condition.getValue("status").asInteger() == 20)
                types += condition.getValue("condition_type").asNumber() + " ";
        }
        return types;
    };
    const Object nobodyFell = {{"quest_reward_condition_count", Array{nullptr, Object{{"9", 1}}}}};
    for (int time = 1; time <= 2; ++time) {
        EXPECT_EQ(metBy(client.get("/quests/" + std::to_string(kClock) + "/rewards"), "quest_rewards"), "");
        EXPECT_EQ(metBy(run(100, nobodyFell), "result/quest_rewards"), "1 14 9 ") << "14 is in the team";
        command("has exchange 6 " + std::to_string(60 * time));
    }
}

TEST_F(QuestModes, ALentUnitHasItsSoulChipsInEachBattle)
{
    constexpr int kNoneLeft = -1;
    const auto heal = [&](const Reply& started) {
        const ValueMediator leader = started["decks"].getValue(0).getValue("main_1");
        const Reply healed =
            client.ask(WebRequest::kPut, "/quests/" + std::to_string(kDojo) + "/use_life_point",
                       {{"challenge_id", started["challenge_id"].asInteger()},
                        {"user_card_id", leader.getValue("user_card_id").asInteger()}});
        return healed["errors"] ? kNoneLeft : healed["current_life_point"].asInteger();
    };
    for (int battle = 0; battle < 2; ++battle) {
        const Reply started = start(kDojo);
        execute(started);
        EXPECT_EQ(started["decks"].getValue(0).getValue("main_1/current_life_point").asInteger(), 3);
        for (const int left : {2, 1, 0, kNoneLeft})
            EXPECT_EQ(heal(started), left);
    }
}

TEST_F(QuestModes, ACharacterBattleTeachesUnitsNothing)
{
    command("set level 1");
    const int64_t unit = client.unitOf(12);
    client.post("/decks/" + std::to_string(kDojo), {{"deck", Object{{"card_2", unit}}}});
    const Reply won = win(kDojo);
    const std::string change = "result/units/" + std::to_string(unit) + "/changes/exp";
    EXPECT_EQ(copyOf(won[change.c_str()]).serialize(), "[0,0]");
    EXPECT_GT(won["result/exp"].asInteger(), 0) << "its player learns all the same";
}

TEST_F(QuestModes, WhatAPagePromisesWaitsInTheGiftBoxAfterTheFirstClear)
{
    const int64_t promised = static_cast<int64_t>(start(kDojo)["quest/character_battle/rewards"].getLength());
    EXPECT_EQ(promised, 2);
    const int64_t kDiamonds = 1; // as after each first clear
    win(kDojo);
    EXPECT_EQ(gifts(), promised + kDiamonds);
    win(kDojo);
    EXPECT_EQ(gifts(), promised + kDiamonds);
}

} // namespace
} // namespace server
