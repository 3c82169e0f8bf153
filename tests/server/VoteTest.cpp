#include "tests/server/QuestServerTest.h"

#include <gmock/gmock.h>

namespace server {
namespace {

/// The player began on the 10th, so the vote's first day is the 12th.
class Vote : public QuestServerTest {
protected:
    Vote()
    {
        client.get("/users/home");
        setNow("2026-01-12T12:00:00");
    }

    Reply cast(const Object& points)
    {
        return client.ask(WebRequest::kPut, "/vote_events/1",
                          {{"vote_event_candidate_ids_with_points", points}});
    }
    static int64_t idOf(const Reply& vote, int place)
    {
        return vote["vote_event_candidates"].getValue(place).getValue("vote_event_candidate_id").asInteger();
    }
};

TEST_F(Vote, AWinBringsTicketsForOneMorePointEach)
{
    EXPECT_EQ(client.get("/vote_events/current")["vote_event_ticket_count"].asInteger(), 0);
    win(1100201);
    const Reply before = client.get("/vote_events/current");
    EXPECT_EQ(before["vote_event_ticket_count"].asInteger(), 5);
    EXPECT_FALSE(before["voted"].asBoolean());

    const std::string second = std::to_string(idOf(before, 1)), third = std::to_string(idOf(before, 2));
    EXPECT_EQ(cast({{second, 4}, {third, 2}})["errors/code"].asInteger(), 23001);
    EXPECT_EQ(cast({{second, 1}, {"99", 1}})["errors/code"].asInteger(), 23001);
    EXPECT_EQ(cast({{second, -1}})["errors/code"].asInteger(), 23001);
    EXPECT_EQ(client.get("/vote_events/current")["vote_event_ticket_count"].asInteger(), 5);

    const Reply after = cast({{second, 4}, {third, 1}});
    EXPECT_EQ(after["vote_event_ticket_count"].asInteger(), 0);
    EXPECT_EQ(after["point_total"].asInteger(), 5);
    EXPECT_TRUE(after["voted"].asBoolean());
}

TEST_F(Vote, ItsBannerNamesItsOwnEnd)
{
    const Reply home = client.get("/users/home");
    std::string end;
    for (const ValueMediator banner : home["banners"])
        if (banner.getValue("file_path").asString() == "bnr_event_0018.png")
            end = banner.getValue("end_at").asString();
    EXPECT_EQ(end, "2026-01-13T04:00:00+09:00");
}

TEST_F(Vote, TheFavouriteOfAllStandsFirstAndEachRoundBeginsAnew)
{
    command("set vote_ticket 50000");
    const Reply before = client.get("/vote_events/current");
    const int64_t last = idOf(before, 8);
    const Reply after = cast({{std::to_string(last), 50000}});
    EXPECT_EQ(idOf(after, 0), last);

    setNow("2026-01-13T12:00:00");
    EXPECT_EQ(client.get("/vote_events/current")["errors/code"].asInteger(), 23000);
    EXPECT_EQ(cast({{"1", 1}})["errors/code"].asInteger(), 23000);
    setNow("2026-01-16T12:00:00");
    EXPECT_FALSE(client.get("/vote_events/current")["voted"].asBoolean());
    EXPECT_EQ(idOf(client.get("/vote_events/current"), 8), last);
}

} // namespace
} // namespace server
