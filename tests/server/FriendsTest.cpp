#include "tests/server/GameServerTest.h"

#include "server/rules/Friends.h"

namespace server {
namespace {

enum Refused { kNobody = 3001, kFriendAlready = 3002, kTheirListIsFull = 3003 };

class Friends : public GameServerTest {
protected:
    Friends() { client.logIn(kInstallation); }

    int64_t post(const std::string& path) { return client.post(path, {})["errors/code"].asInteger(); }
    size_t friends() { return client.get("/fellows")["fellows"].getLength(); }
    size_t requests() { return client.get("/fellow_requests")["fellow_requests"].getLength(); }

    Client client{*server};
};

TEST_F(Friends, AreFoundByTheirCodeAndAgreeUnlessTheirListIsFull)
{
    EXPECT_EQ(client.get("/fellows/search?code=900000102")["user/nickname"].asString(), "ソラマメ");
    for (const char* code : {"123456789", "", "%25d%27%20OR%201"})
        EXPECT_EQ(client.get(std::string("/fellows/search?code=") + code)["errors/code"].asInteger(),
                  kNobody);

    EXPECT_EQ(post("/users/900000102/fellow_request"), 0);
    EXPECT_EQ(post("/users/900000102/fellow_request"), kFriendAlready);
    EXPECT_EQ(post("/users/900000108/fellow_request"), kTheirListIsFull);
    EXPECT_EQ(post("/users/900000006/fellow_request"), 0) << "a guest takes it, and becomes no friend";
    EXPECT_EQ(post("/users/999/fellow_request"), kNobody);
    EXPECT_EQ(friends(), 1u);

    EXPECT_EQ(post("/fellows/102"), 0);
    EXPECT_EQ(post("/fellows/102"), kNobody);
    EXPECT_EQ(friends(), 0u);
}

TEST_F(Friends, AreFoundDuringTheFirstStageButComeAlongOnlyAfterIt)
{
    ASSERT_TRUE(server->api().setNewcomer("novice"));
    client = Client(*server);
    client.logIn("another installation");
    const auto offered = [&](const char* list) {
        return client.get("/supporters")["supporters"].getValue(list).getLength();
    };
    EXPECT_EQ(client.get("/fellows/search?code=900000102")["user/nickname"].asString(), "ソラマメ");
    EXPECT_EQ(post("/users/900000102/fellow_request"), 0);
    EXPECT_EQ(friends(), 1u);
    EXPECT_EQ(offered("fellows") + offered("adventurers"), 0u);
    EXPECT_EQ(offered("npc"), 1u) << "the one who teaches";
    command("set cleared 11001");
    EXPECT_EQ(offered("fellows"), 1u);
}

TEST_F(Friends, AskAfterTheSecondStageAndTakeAnAnswerForGood)
{
    EXPECT_EQ(client.get("/users/home")["friend_request_count"].asInteger(-1), 0);
    command("set cleared 11002");
    EXPECT_EQ(client.get("/users/home")["friend_request_count"].asInteger(), 2);
    EXPECT_EQ(post("/fellow_requests/101/accept"), kNobody) << "who doesn't ask can't be accepted";
    EXPECT_EQ(post("/fellow_requests/106/accept"), 0);
    EXPECT_EQ(post("/fellow_requests/107/refuse"), 0);
    EXPECT_EQ(requests(), 0u);
    EXPECT_EQ(friends(), 1u);
    post("/fellows/106");
    EXPECT_EQ(requests(), 0u);
}

TEST_F(Friends, OnlyThreeCanBeFavourites)
{
    for (const char* id : {"101", "102", "103", "104"})
        command(std::string("set friend ") + id);
    for (const char* id : {"101", "102", "102", "103"})
        EXPECT_FALSE(client.put(std::string("/fellows/") + id + "/be_favorable")["errors"]);
    EXPECT_TRUE(client.put("/fellows/104/be_favorable")["errors"]);
    EXPECT_TRUE(client.put("/fellows/105/be_favorable")["errors"]) << "no friend";
    EXPECT_EQ(client.get("/supporters")["supporters/favorable_fellows"].getLength(), 3u);
    post("/fellows/101");
    EXPECT_EQ(client.get("/fellows")["rest_favorable_fellow_request_count"].asInteger(), 1);
}

TEST(Friendship, RanksTakeEverMoreQuestsUpToTheTenth)
{
    struct Case {
        int64_t quests;
        int rank;
    };
    for (const Case& c : {Case{0, 0}, {1, 1}, {2, 1}, {3, 2}, {54, 9}, {55, 10}, {5000, 10}})
        EXPECT_EQ(FriendRules::rankOf(c.quests), c.rank) << c.quests;
    EXPECT_DOUBLE_EQ(Friendship({.borrowed = 3, .lent = 1}).bonus(), 0.015);
}

TEST_F(Friends, SeeWhatThePlayerTypedOrThePlayerHearsWhyNot)
{
    struct Case {
        const char* text;
        bool isKept;
    };
    const Case kNames[] = {{"きつね\"; --", true}, {"100%d%s", true}, {"🦊🌟", false}, {"", false},
                           {"　 ", false},         {"a\nb", false},   {"123456789", false}};
    std::string kept = client.get("/users/mydata.json")["current_user/nickname"].asString();
    for (const Case& c : kNames) {
        const Reply reply = client.post("/users", {{"nickname", c.text}});
        EXPECT_EQ(reply["status"].asString() == "ok", c.isKept) << c.text;
        EXPECT_EQ(reply["errors/message"].asString().empty(), c.isKept) << c.text;
        if (c.isKept) kept = c.text;
        EXPECT_EQ(client.get("/users/mydata.json")["current_user/nickname"].asString(), kept);
    }
}

TEST_F(Friends, SeeOnlyATitleThatThePlayerHasEarned)
{
    const auto wear = [&](int id) {
        return client.ask(WebRequest::kPut, "/users/honor", {{"honor_id", id}});
    };
    EXPECT_TRUE(wear(2)["status"]);
    EXPECT_TRUE(wear(6)["errors"]);
    EXPECT_TRUE(wear(99)["errors"]);
    EXPECT_EQ(client.get("/users/mydata.json")["current_user/honor/id"].asInteger(), 2);
}

TEST_F(GameServerTest, ChangedTermsAreShownUntilThePlayerGetsHomeThroughThem)
{
    ASSERT_TRUE(server->api().setNewcomer("returning"));
    Client client(*server);
    client.logIn(kInstallation);
    const auto isOutdated = [&] { return client.get("/regulations/version_check")["outdated"].asBoolean(); };
    EXPECT_TRUE(isOutdated());
    EXPECT_TRUE(isOutdated());
    client.get("/users/home");
    EXPECT_FALSE(isOutdated());
    command("set terms 0"); // they change while the player is at home
    client.get("/users/home");
    EXPECT_TRUE(isOutdated());
}

TEST_F(Friends, PayOnceForTheNightsWithThePlayersLeader)
{
    command("set friend 101");
    command("set friend 102");
    EXPECT_FALSE(client.get("/users/home")["support_bonus"]) << "nothing has happened yet";
    command("set friend_points 0");

    setNow("2026-01-13T12:00:00");
    client.logIn(kInstallation);
    const Reply home = client.get("/users/home");
    EXPECT_EQ(home["support_bonus/support_count"].asInteger(), 2);
    EXPECT_EQ(home["support_bonus/support_point"].asInteger(), 60) << "three nights of two friends";
    EXPECT_EQ(home["support_bonus/fellows"].getValue(0).getValue("from_fellow_rank").asInteger(), 2);
    EXPECT_EQ(home["support_bonus/rewards"].getLength(), 2u);
    EXPECT_EQ(home["support_bonus/next_rank"].asInteger(), 3);
    EXPECT_GE(home["gasha_point"].asInteger(), 60);
    EXPECT_FALSE(client.get("/users/home")["support_bonus"]);

    post("/fellows/101");
    post("/users/900000101/fellow_request");
    setNow("2026-01-14T12:00:00");
    client.logIn(kInstallation);
    EXPECT_EQ(client.get("/users/home")["support_bonus/support_count"].asInteger(), 2)
        << "a friendship that begins anew counts from its first night";
}

TEST_F(Friends, BorrowThePlayersLeaderOnceANightWhateverTheClockSaysMeanwhile)
{
    const auto pointsAt = [&](const char* now) {
        setNow(now);
        return client.get("/users/home")["support_bonus/support_point"].asInteger();
    };
    command("set friend 101");
    setNow("2027-06-01T12:00:00");
    command("set friend 102");
    pointsAt("2027-06-01T12:00:00");
    EXPECT_EQ(pointsAt("2026-01-10T12:00:00"), 0);
    EXPECT_EQ(pointsAt("2026-01-11T12:00:00"), 20);
    EXPECT_EQ(pointsAt("2025-11-01T12:00:00"), 0);
    EXPECT_EQ(pointsAt("2026-01-11T12:00:00"), 0);
    EXPECT_EQ(pointsAt("2026-01-12T12:00:00"), 20);
    EXPECT_EQ(pointsAt("2027-05-01T12:00:00"), 20) << "a clock that is ahead again brings no year again";
}

} // namespace
} // namespace server
