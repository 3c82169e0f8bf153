#include "tests/server/GameServerTest.h"

#include "framework/core/archive/GlobalNtyPool.h"
#include "framework/core/io/Directory.h"

#include <csignal>
#include <sys/resource.h>

namespace server {
namespace {

using gorvanBase::util::GlobalNtyPool;

TEST_F(GameServerTest, ANewPlayerComesHomeWithATeam)
{
    Client client(*server);
    client.logIn(kInstallation);
    const Reply home = client.get("/users/home");
    ASSERT_EQ(home.status, 200);
    EXPECT_EQ(home["current_user/level"].asInteger(), 1);
    EXPECT_GT(home["current_user/dpoint"].asInteger(), 0);
    EXPECT_GT(home["current_user/stamina_recovery_second"].asInteger(), 0);
    EXPECT_EQ(home["current_user/total_login"].asInteger(), 1);
    EXPECT_GT(home["banners"].getLength(), 1u);
    EXPECT_EQ(home["banners"].getValue(0).getValue("end_at").asString(), "2026-01-12T04:00:00+09:00");

    const Reply units = client.get("/user_cards/?since_update_at=0&deck_user_cards_option=1");
    EXPECT_EQ(units["user_cards"].getLength(),
              static_cast<size_t>(home["current_user/card_count"].asInteger()));
    const Reply teams = client.get("/decks");
    const ValueMediator team = teams["decks"].getValue(0);
    for (const char* member : {"card_1", "card_2", "card_3", "card_4"})
        EXPECT_GT(team.getValue(member).getValue("hit_point").asInteger(), 0) << member;
    EXPECT_LE(team.getValue("total_cost").asInteger(), home["current_user/max_cost"].asInteger());
    EXPECT_EQ(units["deck_user_card_ids"].getValue(0).asInteger(),
              team.getValue("card_1/user_card_id").asInteger());
}

TEST_F(GameServerTest, AnswersEverythingThatTheTitleAndHomeAsk)
{
    Client client(*server);
    EXPECT_FALSE(client.get("/client_requirements/need_update")["need_update"].asBoolean(true));
    client.logIn(kInstallation);
    struct Case {
        const char* path;
        const char* member;
    };
    const Case kCases[] = {
        {"/before_title_movie", "server_time"},
        {"/regulations/version_check", "outdated"},
        {"/tips", "tips"},
        {"/inquiry_data", "uid"},
        {"/supporters", "supporters/npc"},
        {"/stage_maps", "stage_map/spots"},
        {"/stage_maps/special", "stage_map/spots"},
        {"/stage_maps/ticket", "stage_map/spots"},
        {"/stage_maps/random_stage_and_lottery_times_info", "stage_map"},
        {"/options", "push_permitted"},
        {"/help_categories.json", "help_categories"},
        {"/help_categories/1/helps.json", "helps"},
        {"/help_categories/1/helps/2.json", "help/body"},
        {"/menu/official_twitter", "url"},
    };
    for (const Case& c : kCases) {
        const Reply reply = client.get(c.path);
        EXPECT_EQ(reply.status, 200) << c.path;
        EXPECT_TRUE(reply[c.member]) << c.path;
    }
    EXPECT_EQ(client.get("/maintenance_check").status, 200);
    EXPECT_EQ(client.get("/no_such_thing").status, 404);
    EXPECT_EQ(client.get("/help_categories/99/helps.json").status, 404);
}

/// A browser doesn't know the game server's own certificate.
TEST_F(GameServerTest, EachAddressForTheBrowserHasItsPageThere)
{
    Client client(*server);
    client.logIn(kInstallation);
    Parser deployment;
    deployment.parse(server->assets().at("deployment.json"));
    const ValueMediator services = deployment.getRoot().getValue("services");
    const std::string support = services.getValue("faq_host").asString() + "/contact/faq_list/1467";

    const std::string notices = client.get("/information/important").text;
    constexpr std::string_view kToBrowser = "towebbrowser:";
    const size_t link = notices.find(kToBrowser) + kToBrowser.size();

    const std::pair<std::string, const char*> kPages[] = {
        {support + "?link=gorvan&user_id=1&dt=&tm=&rid=", "お問い合わせ"},
        {notices.substr(link, notices.find('"', link) - link), "お問い合わせ"},
        {services.getValue("home_page").asString(), "公式ページ"},
        {client.get("/menu/official_line")["url"].asString(), "公式ページ"},
        {client.get("/menu/official_twitter")["url"].asString(), "公式ページ"},
        {client.post("/social_share/line", {})["url"].asString(), "公式ページ"},
        {client.post("/social_share/tweet", {})["url"].asString(), "公式ページ"},
    };
    for (const auto& [address, words] : kPages)
        EXPECT_NE(WebRequest(address).getResponse().value_or("").find(words), std::string::npos) << address;
}

TEST_F(GameServerTest, RemembersWhatTheGameTells)
{
    Client client(*server);
    client.logIn(kInstallation);
    EXPECT_FALSE(client.get("/before_title_movie")["visible"].asBoolean(true)) << "it's for new players";
    command("set tutorial 1");
    EXPECT_TRUE(client.get("/before_title_movie")["visible"].asBoolean());
    EXPECT_EQ(client.put("/before_title_movie").status, 200);
    EXPECT_FALSE(client.get("/before_title_movie")["visible"].asBoolean(true));

    // The switch is sent as it stood before the tap.
    EXPECT_EQ(client.post("/options/toggle_push_notification", {{"push_permitted", true}}).status, 200);
    EXPECT_FALSE(client.get("/options")["push_permitted"].asBoolean(true));

    EXPECT_EQ(client.post("/users/device", {{"device", Object{{"udid", "a"}}}}).status, 200);
    EXPECT_EQ(client.post("/users/token", {{"uuid", kInstallation}, {"push_notification_token", "t"}}).status,
              200);
    EXPECT_EQ(client.post("/client_logs", {{"log", Object{{"type", "tutorial"}}}}).status, 200);
}

TEST_F(GameServerTest, ListensOnlyToWhoIsLoggedIn)
{
    Client client(*server);
    EXPECT_EQ(client.get("/users/home").status, 401);
    EXPECT_EQ(client.post("/users/sessions", {{"uuid", "nobody"}}).status, 401);
    EXPECT_EQ(client.post("/users/register", {{"uuid", "short"}}).status, 400);
    client.logIn(kInstallation);

    Client elsewhere(*server);
    elsewhere.logIn(kInstallation);
    EXPECT_EQ(client.get("/users/home").status, 401) << "the newer login ends the older one";
    EXPECT_EQ(elsewhere.get("/users/home").status, 200);

    elsewhere.key = "another0123456789abcdefg";
    EXPECT_EQ(elsewhere.post("/users/device", {{"device", Object()}}).status, 400);
}

TEST_F(GameServerTest, APlayerIsThereAgainAfterARestart)
{
    Client first(*server);
    first.logIn(kInstallation);
    const int64_t id = first.get("/users/home")["current_user/user_id"].asInteger();

    start();
    Client second(*server);
    second.session = first.session;
    second.key = first.key;
    EXPECT_EQ(second.get("/users/home")["current_user/user_id"].asInteger(), id) << "the session goes on";
    second = Client(*server);
    second.logIn(kInstallation);
    EXPECT_EQ(second.get("/users/home")["current_user/user_id"].asInteger(), id);
}

TEST_F(GameServerTest, ADamagedStoreGoesBackToItsLastStartAndSaysSoOnce)
{
    const auto ask = [this](const char* path) {
        Client game(*server);
        game.logIn(kInstallation);
        return game.get(path);
    };
    ask("/users/home");
    command("set coins 600");
    start();
    const std::string units = ask("/user_cards").text;
    command("set coins 700");

    startDamaged();
    EXPECT_EQ(ask("/user_cards").text, units);
    EXPECT_EQ(ask("/users/home")["current_user/current_money"].asInteger(), 600);
    const std::string notice = "きろくを なおしました";
    EXPECT_NE(ask("/information/important").text.find(notice), std::string::npos);
    EXPECT_EQ(ask("/information/important").text.find(notice), std::string::npos);
}

TEST_F(GameServerTest, SellsOnceForEachRequestKey)
{
    Client client(*server);
    client.logIn(kInstallation);
    const auto user = [&](const std::string& name) {
        return client.get("/users/home")[("current_user/" + name).c_str()].asInteger();
    };
    const int64_t diamonds = user("dpoint"), places = user("card_capacity");
    const int64_t transaction = client.get("/card_box_expansion/confirm")["transaction_id"].asInteger();
    const Object order = {{"transaction_id", transaction}, {"request_key", "order-1"}};
    EXPECT_EQ(client.post("/card_box_expansion/execute", order).status, 200);
    EXPECT_EQ(client.post("/card_box_expansion/execute", order).status, 200)
        << "the answer had been lost, say";
    EXPECT_EQ(user("dpoint"), diamonds - 1);
    EXPECT_GT(user("card_capacity"), places);

    const Object again = {{"transaction_id", transaction}, {"request_key", "order-2"}};
    EXPECT_EQ(client.post("/card_box_expansion/execute", again).status, 400);
    EXPECT_EQ(client.post("/stamina_recovery/execute", order).status, 400)
        << "the key belongs to another order";
    EXPECT_EQ(user("dpoint"), diamonds - 1);
}

TEST_F(GameServerTest, SellsNothingForTooFewDiamonds)
{
    Client client(*server);
    client.logIn(kInstallation);
    Reply sold;
    int64_t left = client.get("/users/home")["current_user/dpoint"].asInteger();
    for (; left > 0; --left) {
        const int64_t transaction = client.get("/card_box_expansion/confirm")["transaction_id"].asInteger();
        sold = client.post("/card_box_expansion/execute", {{"transaction_id", transaction}});
        ASSERT_EQ(sold.status, 200);
    }
    const int64_t transaction = client.get("/card_box_expansion/confirm")["transaction_id"].asInteger();
    const Reply refused = client.post("/card_box_expansion/execute", {{"transaction_id", transaction}});
    EXPECT_EQ(refused.status, 200) << "the shop tells the player";
    EXPECT_NE(refused["errors/message"].asString(), "");
    EXPECT_EQ(client.get("/users/home")["current_user/dpoint"].asInteger(), 0);
}

// Routes of this file alone, which the server finds like all others.
Answer echo(Call& call)
{
    return Object{{"text", call.texts[0]}, {"code", call.optionText("code")}};
}
Answer spendAndFail(Call& call)
{
    call.player.money = 0;
    call.store.run("DELETE FROM units");
    return call.option("succeed") ? Object() : fail(1234, "だめ");
}
const Routes routes = {
    {"GET", "/test/$", echo},
    {"GET", "/test/spelled_out", [](Call&) { return notFound(); }},
    {"POST", "/test/spend", spendAndFail},
};

TEST_F(GameServerTest, TakesTextsInPathsAndQueries)
{
    Client client(*server);
    client.logIn(kInstallation);
    const Reply reply = client.get("/test/012?barcode=1&code=0%261");
    EXPECT_EQ(reply["text"].asString(), "012");
    EXPECT_EQ(reply["code"].asString(), "0&1");
    EXPECT_EQ(client.get("/test/spelled_out").status, 404);
}

TEST_F(GameServerTest, AFailureChangesNothingAndCanBeTriedAgain)
{
    Client client(*server);
    client.logIn(kInstallation);
    const Reply failure = client.post("/test/spend", {{"request_key", "a"}});
    EXPECT_EQ(failure.status, 200);
    EXPECT_EQ(failure["errors/code"].asInteger(), 1234);
    EXPECT_EQ(failure["errors/message"].asString(), "だめ");
    const Reply home = client.get("/users/home");
    EXPECT_GT(home["current_user/current_money"].asInteger(), 0);
    EXPECT_GT(home["current_user/card_count"].asInteger(), 0);
    EXPECT_FALSE(client.post("/test/spend?succeed=1", {{"request_key", "a"}})["errors"]);
}

TEST_F(GameServerTest, AFullDiskSellsNothingUntilThereIsRoomAgain)
{
    Client client(*server);
    client.logIn(kInstallation);
    command("set diamonds 10");
    const auto buy = [&, offer = client.get("/card_box_expansion/confirm")["transaction_id"].asInteger()] {
        return client.post("/card_box_expansion/execute", {{"transaction_id", offer}, {"request_key", "a"}});
    };
    signal(SIGXFSZ, SIG_IGN);
    rlimit before = {};
    getrlimit(RLIMIT_FSIZE, &before);
    const rlimit full = {1, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
    const int status = buy().status;
    setrlimit(RLIMIT_FSIZE, &before);
    EXPECT_EQ(status, 500);
    command("has diamonds 10");
    EXPECT_EQ(buy()["dpoint"].asInteger(), 9);
}

TEST_F(GameServerTest, APlayerMovesToAnotherDevice)
{
    Client old(*server), fresh(*server);
    old.logIn(kInstallation);
    fresh.logIn("another-installation-0123456789");
    const auto playerOf = [](Client& client) {
        return client.get("/users/home")["current_user/user_id"].asInteger();
    };
    const int64_t player = playerOf(old);
    const Reply account = old.get("/accounts");
    Object login = {{"user_code", account["account/user_code"].asString()}, {"password", "1234"}};
    EXPECT_EQ(old.post("/accounts", {{"account", login}}).status, 400) << "too easy to guess";
    EXPECT_EQ(fresh.post("/accounts/sign_in", {{"account", login}})["errors/code"].asInteger(), 21000);

    const std::string password = account["account/passcode"].asString();
    EXPECT_EQ(password.find_first_of("ABCDEFGHIJKLMNOPQRSTUVWXYZlo01-_"), std::string::npos)
        << password << " isn't easily read on one phone and typed on another";
    login["password"] = password;
    EXPECT_EQ(old.post("/accounts", {{"account", login}}).status, 200);
    EXPECT_FALSE(old.post("/accounts/sign_in", {{"account", login}})["errors"]) << "only to try it out";
    for (const char* attempt : {"first", "again, as its answer was lost"})
        EXPECT_FALSE(fresh.post("/accounts/sign_in", {{"account", login}, {"request_key", "a"}})["errors"])
            << attempt;
    fresh = Client(*server);
    fresh.logIn("another-installation-0123456789");
    EXPECT_EQ(playerOf(fresh), player);
    EXPECT_EQ(old.get("/users/home").status, 401);
    for (const char* path : {"/users/register", "/users/sessions"})
        EXPECT_EQ(Client(*server).post(path, {{"uuid", kInstallation}}).status, 403)
            << "no other login will help, as the game tells its player then";

    Client third(*server);
    third.logIn("third-installation-0123456789");
    EXPECT_TRUE(third.post("/accounts/sign_in", {{"account", login}})["errors"]) << "it's good for one move";

    startDamaged();
    fresh = Client(*server);
    fresh.logIn("another-installation-0123456789");
    EXPECT_EQ(playerOf(fresh), player) << "the move isn't undone with the rest";
    EXPECT_EQ(Client(*server).post("/users/sessions", {{"uuid", kInstallation}}).status, 403);
}

TEST_F(GameServerTest, DaysBeginAtFourInTheMorning)
{
    Client client(*server);
    client.logIn(kInstallation);
    const auto days = [&] { return client.get("/users/home")["current_user/total_login"].asInteger(); };
    setNow("2026-01-11T03:59:00");
    EXPECT_EQ(days(), 1);
    setNow("2026-01-11T04:00:01");
    EXPECT_EQ(days(), 2);
    setNow("2026-01-10T12:00:00");
    EXPECT_EQ(days(), 2) << "a day that comes back isn't a new one";
}

TEST_F(GameServerTest, AClockThatWasAheadStopsNothing)
{
    setNow("2027-06-01T12:00:00");
    Client client(*server);
    client.logIn(kInstallation);
    command("set stamina 10");
    command("set level 2");
    const Reply ahead = client.get("/users/home");

    setNow("2026-01-10T12:00:00");
    const Reply now = client.get("/users/home");
    EXPECT_LT(now["bingo/id"].asInteger(), ahead["bingo/id"].asInteger());
    const Reply units = client.get("/user_cards");
    for (const ValueMediator unit : units["user_cards"])
        EXPECT_LE(unit.getValue("updated_day").asInteger(), Clock::seconds())
            << "the game asks only for what has changed since the last one";
    setNow("2026-01-11T12:00:00");
    const Reply tomorrow = client.get("/users/home");
    EXPECT_EQ(tomorrow["current_user/stamina"].asInteger(), tomorrow["current_user/max_stamina"].asInteger());
    EXPECT_EQ(tomorrow["current_user/total_login"].asInteger(),
              ahead["current_user/total_login"].asInteger() + 1);
}

TEST_F(GameServerTest, AClockThatWasBehindBringsNothingTwice)
{
    Client client(*server);
    client.logIn(kInstallation);
    command("set friend 101");
    command("set cleared 1000103");
    const auto homeAt = [&](const char* now) {
        setNow(now);
        const Reply home = client.get("/users/home");
        std::map<std::string, int> shown;
        for (const char* what : {"current_user/total_login", "current_user/current_money", "gift_count",
                                 "gasha_point", "point_event_banner/target_id"})
            shown[what] = whole(home[what]);
        return shown;
    };
    auto before = homeAt("2026-01-11T12:00:00");
    for (const char* behind : {"2025-11-01T12:00:00", "2025-12-01T12:00:00"}) {
        EXPECT_EQ(homeAt(behind)["current_user/total_login"], before["current_user/total_login"]) << behind;
        EXPECT_EQ(homeAt("2026-01-11T12:00:00"), before) << "after " << behind;
    }
    homeAt("2025-11-01T12:00:00");
    auto tomorrow = homeAt("2026-01-12T12:00:00");
    EXPECT_EQ(tomorrow["current_user/total_login"], before["current_user/total_login"] + 1);
    EXPECT_EQ(tomorrow["gift_count"], before["gift_count"]) << "nobody was away for long";
}

TEST_F(GameServerTest, TheLastDayInAStoreWithoutAllDaysCountsNoSecondTime)
{
    const auto daysAt = [&](const char* now) {
        setNow(now);
        Client client(*server);
        client.logIn(kInstallation);
        return client.get("/users/home")["current_user/total_login"].asInteger();
    };
    const int64_t days = daysAt("2026-01-11T12:00:00");
    server.reset();
    Store(folder / "server.db").run("DROP TABLE visited_days");
    Store(folder / "server.db").run("DELETE FROM parts WHERE name = 'visited days'");
    start();
    EXPECT_EQ(daysAt("2025-11-01T12:00:00"), days);
    EXPECT_EQ(daysAt("2026-01-11T12:00:00"), days);
}

TEST_F(GameServerTest, BringsABonusForEachDay)
{
    replaceTable("login_bonuses", R"({"campaigns": [{"id": 7, "announced": true, "bonus_items": [
        [{"content_type": "GiftItem::Money", "quantity": 10}],
        [{"content_type": "GiftItem::Money", "quantity": 200}, {"content_type": "Card", "content_id": 3}]]}]})");
    start();
    Client client(*server);
    client.logIn(kInstallation);
    const Reply first = client.get("/users/home");
    const ValueMediator shown = first["limited_login_bonus"].getValue(0);
    EXPECT_EQ(shown.getValue("login_count").asInteger(), 1);
    EXPECT_EQ(shown.getValue("bonus_items").getLength(), 2u);
    EXPECT_EQ(shown.getValue("bonus_items").getValue(1).getValue(1).getValue("card/number").asInteger(), 3);
    EXPECT_EQ(client.put("/limited_login_bonuses/7/invisible").status, 200);
    EXPECT_FALSE(client.get("/users/home")["limited_login_bonus"]);

    const auto gained = [&](const char* what) {
        return client.get("/users/home")[what].asInteger() - first[what].asInteger();
    };
    setNow("2026-01-11T12:00:00");
    EXPECT_EQ(gained("current_user/current_money"), 200);
    EXPECT_EQ(gained("current_user/card_count"), 1);
    setNow("2026-01-12T12:00:00");
    EXPECT_EQ(gained("current_user/current_money"), 200) << "the campaign is over";
}

TEST_F(GameServerTest, BringsTheTeamsOfARankAlsoToWhoHadItBefore)
{
    Client(*server).logIn(kInstallation);
    command("set rank 20");
    server.reset();
    Store(folder / "server.db").run("DELETE FROM teams WHERE place BETWEEN 6 AND 999");
    start();
    Client client(*server);
    client.logIn(kInstallation);
    EXPECT_EQ(client.get("/decks")["decks"].getLength(), 7u);
}

TEST_F(GameServerTest, CallsEverybodyToTheTitleWhenTheYearChanges)
{
    Client client(*server);
    client.logIn(kInstallation);
    const auto callsAt = [&](const char* now) {
        setNow(now);
        return client.get("/users/home")["reload_client/reload_time"].asInteger();
    };
    const int64_t newYear = callsAt("2026-12-31T23:59:59");
    EXPECT_EQ(newYear, Clock::seconds() + 1);
    EXPECT_EQ(callsAt("2026-01-10T12:00:00"), newYear);
    EXPECT_EQ(callsAt("2027-01-01T09:00:00"), newYear) << "for those who come out of a battle";
    EXPECT_GT(callsAt("2027-01-02T00:00:00"), newYear);
}

TEST_F(GameServerTest, PaysBackWhatWasBoughtWhenTheServiceHasClosed)
{
    Client client(*server);
    client.logIn(kInstallation);
    EXPECT_FALSE(client.get("/client_requirements/need_update")["service_closed"].asBoolean(true));
    command("set closed 1");
    EXPECT_TRUE(client.get("/client_requirements/need_update")["service_closed"].asBoolean());
    EXPECT_TRUE(client.get("/maintenance_check")["service_closed"]);
    EXPECT_EQ(client.get("/users/info")["current_user/refund_id"].asString(), "");
    command("give bought_diamonds 1");
    EXPECT_NE(client.get("/users/info")["current_user/refund_id"].asString(), "");
}

TEST_F(GameServerTest, TellsOfNewTermsAndOldVersions)
{
    Client client(*server);
    client.logIn(kInstallation);
    EXPECT_FALSE(client.get("/regulations/version_check")["outdated"].asBoolean(true));

    replaceTable("service", R"({"newcomer": "ready", "terms_version": 2, "oldest_version": "1.10"})");
    start();
    client = Client(*server);
    EXPECT_TRUE(client.get("/client_requirements/need_update")["need_update"].asBoolean());
    client.logIn(kInstallation);
    EXPECT_TRUE(client.get("/regulations/version_check")["outdated"].asBoolean());
}

TEST_F(GameServerTest, BreaksOffRefusesAndGoesAwayWhenTold)
{
    Client client(*server);
    client.logIn(kInstallation);
    server->setAnswer(503, "/users/*", R"({"errors": {"code": 7}})");
    server->setAnswer(0, "/tips", "");
    EXPECT_EQ(client.get("/users/home").status, 503);
    EXPECT_EQ(client.get("/users/home")["errors/code"].asInteger(), 7);
    EXPECT_EQ(client.get("/tips").status, 0);
    EXPECT_EQ(client.get("/options").status, 200);
    server->clearAnswers();
    EXPECT_EQ(client.get("/users/home").status, 200);

    server->setOffline(true);
    EXPECT_EQ(client.get("/users/home").status, 0);
    server->setOffline(false);
    EXPECT_EQ(client.get("/users/home").status, 200);
}

TEST_F(GameServerTest, BentRequestsAreRefusedAndChangeNothing)
{
    Client client(*server);
    client.logIn(kInstallation);
    const int64_t diamonds = client.get("/users/home")["current_user/dpoint"].asInteger();
    const int64_t transaction = client.get("/card_box_expansion/confirm")["transaction_id"].asInteger();
    const Json order = Object{{"transaction_id", transaction}, {"request_key", GX_UUID::makeGuid()}};
    const std::string good = JsonEnvelope::close(*order.serialize(), GorvanKey(client.key));
    std::vector<std::string> bodies = {"x",
                                       "{}",
                                       "[]",
                                       R"({"encoded": true})",
                                       R"({"data": 5, "encoded": true})",
                                       R"({"data": "!!!!", "encoded": true})"};
    for (size_t cut = 1; cut < good.size(); cut += 7)
        bodies.push_back(good.substr(0, cut));
    for (size_t i = 0; i < good.size(); i += 5) {
        std::string bent = good;
        bent[i] ^= 1;
        // The last letter has bits to spare.
        if (JsonEnvelope::open(bent, GorvanKey(client.key)) != order.serialize()) bodies.push_back(bent);
    }
    for (const std::string& body : bodies)
        EXPECT_EQ(client.sendRaw("/card_box_expansion/execute", body), 400) << body;
    EXPECT_EQ(client.get("/users/home")["current_user/dpoint"].asInteger(), diamonds);
    EXPECT_EQ(client.sendRaw("/card_box_expansion/execute", good), 200);
}

TEST_F(GameServerTest, TheListOfContainersLeadsToThem)
{
    Client client(*server);
    const std::string address = client.get("/resource_list/item")["resource_list_url"].asString();
    WebRequest request(address);
    const std::string list = request.getResponse().value_or("");
    const std::string file = folder / "res_list.nty";
    File::write(file, list);

    Parser deployment;
    deployment.parse(server->assets().at("deployment.json"));
    const GorvanKey key(deployment.getRoot().getValue("keys/resource").asString());
    ASSERT_TRUE(gorvanBase::IO::Directory::initialize(folder / "files"));
    GlobalNtyPool::initalize(&key);
    ASSERT_GE(GlobalNtyPool::attach(file), 0);
    gorvanBase::IO::StreamPtr stream;
    std::string json;
    ASSERT_GE(GlobalNtyPool::getStreamByName("resources.json", stream), 0);
    readToEnd(*stream, json);
    GlobalNtyPool::terminate();

    Parser resources;
    resources.parse(json);
    const ValueMediator entry = resources.getRoot().getValue("resources").getValue(0);
    WebRequest container(entry.getValue("url").asString() + "/" + entry.getValue("name").asString());
    EXPECT_EQ(container.getResponse(), "container");
    for (const char* path : {"/containers.json", "/ui/../../server.db", "/ui/", "/system/nothing.json"}) {
        WebRequest other(client.contentAddress + path);
        other.getResponse();
        EXPECT_EQ(other.getResponseCode(), 404) << path;
    }
    EXPECT_NE(client.get(client.contentAddress + "/system/maintenance.json")["text"].asString(), "");
}

} // namespace
} // namespace server
