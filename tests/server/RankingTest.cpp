#include "tests/server/QuestServerTest.h"

namespace server {
namespace {

constexpr int64_t kPoker = 6000201;

class Rankings : public QuestServerTest {
protected:
    Rankings()
    {
        command("set cleared 1000103");
        command("set level 60");
    }

    int64_t ranked(const char* field) { return client.get("/ranking_event")[field].asInteger(); }
    Reply pages(int ofGroup, int ofAll)
    {
        return client.get("/ranking_event/ranking?group_ranking_page=" + std::to_string(ofGroup) +
                          "&whole_ranking_page=" + std::to_string(ofAll));
    }
};

TEST_F(Rankings, AnHourOfPlayReachesAboutPlaceTwenty)
{
    EXPECT_EQ(ranked("whole_rank"), 0) << "without points";
    for (const char* day : {"2026-01-05T13:00:00", "2026-01-08T20:00:00", "2026-01-12T03:00:00"}) {
        setNow(day);
        command("set ranking 400");
        EXPECT_GE(ranked("whole_rank"), 15) << day;
        EXPECT_LE(ranked("whole_rank"), 21) << day;
    }
}

TEST_F(Rankings, MarkTheOnePrizeThatThePlayersPlaceWins)
{
    const struct {
        const char* command;
        std::vector<int> marked; ///< by their order among those of all players
    } kPoints[] = {{"set ranking 0", {}}, {"set ranking 1", {5}}, {"set ranking 9999", {0}}};
    for (const auto& points : kPoints) {
        command(points.command);
        const Reply event = client.get("/ranking_event");
        std::vector<int> marked;
        for (int i = 0; i < static_cast<int>(event["whole_rewards"].getLength()); ++i)
            if (event["whole_rewards"].getValue(i).getValue("is_included").asBoolean()) marked.push_back(i);
        EXPECT_EQ(marked, points.marked) << points.command;
    }
}

/// The first week counts the chips of the poker, the next one event points.
TEST_F(Rankings, EachWeekCountsWhatItAsksFor)
{
    const struct {
        const char* name;
        const char* day;
        int64_t ofPoker, ofQuest;
    } kWeeks[] = {
        {"poker", "2026-01-10T12:00:00", 30, 0},
        {"event points", "2026-01-14T12:00:00", 100, 40},
        {"poker again", "2026-01-19T12:00:00", 30, 0},
    };
    for (const auto& c : kWeeks) {
        setNow(c.day);
        client.logIn(kInstallation);
        const int64_t before = ranked("point");
        EXPECT_EQ(win(kPoker, {{"soul_poker_point", 30}})["ranking_event/ranking_point"].asInteger(),
                  c.ofPoker)
            << c.name;
        EXPECT_EQ(win(1100201)["ranking_event/ranking_point"].asInteger(), c.ofQuest) << c.name;
        EXPECT_EQ(ranked("point") - before, c.ofPoker + c.ofQuest) << c.name;
    }
}

TEST_F(Rankings, PayOnceAfterTheirWeek)
{
    command("set ranking 700");
    EXPECT_FALSE(client.get("/ranking_event")["given_rewards"]) << "while it runs";
    const int64_t gifts = client.get("/users/home")["gift_count"].asInteger();
    setNow("2026-01-27T12:00:00");
    client.logIn(kInstallation);
    const Reply first = client.get("/ranking_event");
    EXPECT_EQ(first["given_rewards/group_rewards"].getLength(), 1u);
    EXPECT_EQ(first["given_rewards/whole_rewards"].getLength(), 1u);
    EXPECT_EQ(first["point"].asInteger(), 0) << "a new one has begun";
    EXPECT_FALSE(client.get("/ranking_event")["given_rewards"]) << "again";
    EXPECT_EQ(client.get("/users/home")["gift_count"].asInteger(), gifts + 2);

    command("set ranking 700");
    setNow("2026-03-30T12:00:00");
    client.logIn(kInstallation);
    EXPECT_FALSE(client.get("/ranking_event")["given_rewards"]) << "too late";
}

TEST_F(Rankings, PayForTheFinalPlaceAlsoAfterAClockThatWasAhead)
{
    const auto isPaidAt = [&](const char* now) {
        setNow(now);
        return bool{client.get("/ranking_event")["given_rewards"]};
    };
    win(kPoker, {{"soul_poker_point", 30}});
    EXPECT_TRUE(isPaidAt("2026-01-14T12:00:00"));
    EXPECT_FALSE(isPaidAt("2026-01-10T12:00:00"));
    win(kPoker, {{"soul_poker_point", 500}});
    EXPECT_TRUE(isPaidAt("2026-01-14T12:00:00"));
    EXPECT_FALSE(isPaidAt("2026-01-14T12:01:00"));
}

TEST_F(Rankings, TurnTheirPagesUntilTheWeekEnds)
{
    command("set ranking 700");
    client.get("/ranking_event");
    const Reply first = pages(1, 1), last = pages(1, 3);
    EXPECT_TRUE(first["whole_ranking/has_next"].asBoolean());
    EXPECT_FALSE(last["whole_ranking/has_next"].asBoolean());
    EXPECT_EQ(first["whole_ranking/users"].getLength() * 2 + last["whole_ranking/users"].getLength(), 61u);
    EXPECT_EQ(last["whole_ranking/users"].getValue(0).getValue("rank").asInteger(), 51);
    EXPECT_EQ(pages(-4, 99)["whole_ranking/users"].getValue(0).getValue("rank").asInteger(), 51);

    const int64_t rival = last["whole_ranking/users"].getValue(0).getValue("user_id").asInteger();
    EXPECT_EQ(client.get("/users/" + std::to_string(rival) + "/decks")["decks"].getLength(), 1u);

    setNow("2026-01-12T04:00:01");
    EXPECT_EQ(pages(1, 1)["errors/code"].asInteger(), 26001);
}

} // namespace
} // namespace server
