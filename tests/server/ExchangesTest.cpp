#include "tests/server/GameServerTest.h"

namespace server {
namespace {

class ExchangesTest : public GameServerTest {
protected:
    ExchangesTest() : game(*server) { game.logIn(kInstallation); }

    Reply exchange(int offer, const std::string& key = "", int quantity = 1)
    {
        Object body = {{"recipes", Array{Object{{"id", offer}, {"quantity", quantity}}}}};
        if (!key.empty()) body["request_key"] = key;
        return game.post("/quest_exchange_item_recipes/exchanges", body);
    }
    int64_t stamps()
    {
        const Reply held = game.get("/user_quest_exchange_items");
        for (const ValueMediator item : held.json.getRoot())
            if (item.getValue("quest_exchange_item_id").asInteger() == 1)
                return item.getValue("quantity").asInteger();
        return -1;
    }
    int64_t left(int offer)
    {
        const Reply recipes = game.get("/quest_exchange_item_recipes?exchange_place=1");
        return findById(recipes.json.getRoot(), offer).getValue("exchangeable_count").asInteger(-1);
    }

    Client game;
};

constexpr int kGoldFrog = 102, kTicket = 113; // offers for 4 stamps each

TEST_F(ExchangesTest, PaysOnceForEachRequest)
{
    command("set exchange 1 9");
    command("set gacha_ticket 1 0");
    EXPECT_EQ(exchange(kTicket, "key").status, 200);
    EXPECT_EQ(exchange(kTicket, "key").status, 200);
    EXPECT_EQ(stamps(), 5);
    EXPECT_EQ(left(kTicket), 2);

    exchange(kTicket);
    EXPECT_EQ(exchange(kTicket)["errors/code"].asInteger(), 19000) << "one stamp is too little";
    EXPECT_EQ(left(kTicket), 1) << "a refused exchange doesn't count";
    EXPECT_NE(exchange(99).status, 200);
    EXPECT_NE(exchange(kTicket, "", 1000).status, 200);
    EXPECT_EQ(stamps(), 1);
}

TEST_F(ExchangesTest, WhatIsSoldOutComesBackWithTheNextWeek)
{
    command("set exchange 1 99");
    exchange(kGoldFrog);
    EXPECT_EQ(exchange(kGoldFrog)["errors/code"].asInteger(), 19001);
    EXPECT_EQ(stamps(), 95);
    setNow("2026-01-12T12:00:00"); // a Monday
    game.logIn(kInstallation);
    EXPECT_EQ(left(kGoldFrog), 1);
}

TEST_F(ExchangesTest, AUnitComesAsAGift)
{
    command("set exchange 1 4");
    const size_t units = game.get("/user_cards")["user_cards"].getLength();
    exchange(kGoldFrog);
    EXPECT_EQ(game.get("/user_cards")["user_cards"].getLength(), units);
    EXPECT_EQ(game.get("/gifts")["gifts"].getValue(0).getValue("content_id").asInteger(), 46);
}

TEST_F(ExchangesTest, ShopsWarnBeforeAUnitThatBringsLittle)
{
    const std::string ring = "※もう リングにしか なりません。", story = "※ストーリーでも もらえます。";
    const auto forTicket = [&](int offer) {
        const Reply offers = game.get("/quest_exchange_item_recipes?exchange_place=2&gasha_id=142");
        return findById(offers.json.getRoot(), offer).getValue("warning").asString();
    };
    const auto forRings = [&](int offer) {
        const Reply shop = game.get("/ring_exchange_items/glim_rock");
        return findById(shop["exchange_items"], offer).getValue("warning").asString();
    };
    constexpr int kNightDragon = 205, kKing = 206, kKingForRings = 703, kHammer = 701;
    command("set exchange 2 2");
    command("give unit 32 3");
    EXPECT_EQ(forTicket(kKing), "");
    EXPECT_EQ(exchange(kKing)["warning"].asString(), "") << "a fifth copy still raises its rank";
    EXPECT_EQ(exchange(kKing)["warning"].asString(), ring) << "though both still wait";
    EXPECT_EQ(forRings(kKingForRings), ring);
    game.post("/gifts/receive", {});
    EXPECT_EQ(forTicket(kKing), ring);

    EXPECT_EQ(forTicket(kNightDragon), story) << "a reward";
    EXPECT_EQ(forRings(kHammer), story) << "a sure drop";
    command("set cleared 11005");
    EXPECT_EQ(forTicket(kNightDragon), "");
}

TEST_F(ExchangesTest, ShopsWarnBeforeWhatNoUnitCanTake)
{
    const std::string nobody = "※いま つかえる ユニットが いません。",
                      noRank = "※いま だれの ランクも 上がりません。";
    const auto warning = [&](int place, int offer) {
        const Reply offers = game.get("/quest_exchange_item_recipes?exchange_place=" + std::to_string(place));
        return findById(offers.json.getRoot(), offer).getValue("warning").asString();
    };
    const auto book = [&] { return warning(5, 503); };
    const auto goldPotion = [&] { return warning(6, 603); };
    const auto promotion = [&](int offer) {
        const Reply shop = game.get("/ring_exchange_items/glim_rock");
        return findById(shop["exchange_items"], offer).getValue("warning").asString();
    };
    constexpr int kForRedSR = 713, kForBlueSR = 714;
    command("give unit 17 1");
    EXPECT_EQ(book(), nobody);
    EXPECT_EQ(goldPotion(), nobody) << "the gold unit has limits left to break";
    command("give unit 52 1");
    EXPECT_EQ(promotion(kForBlueSR), noRank) << "there are a blue SSR and a blue frog";
    EXPECT_EQ(promotion(kForRedSR), "");
    command("give unit 2 4");
    EXPECT_EQ(promotion(kForRedSR), noRank) << "the only red SR is at the highest rank";

    server->api().setNewcomer("veteran");
    game = Client(*server);
    game.logIn("veteran9abcdef0123456789abcdef01");
    EXPECT_EQ(book(), "");
    for (const int gold : {17, 32}) {
        EXPECT_EQ(goldPotion(), "") << gold;
        game.post("/variable_ability_slots/execute", {{"master_user_card_id", game.unitOf(gold)}});
    }
    EXPECT_EQ(goldPotion(), nobody) << "the slots of both are variable now";
}

TEST_F(ExchangesTest, EachBeginnersGachaHasItsOwnUnits)
{
    const auto first = [&](const char* gacha) {
        const Reply recipes =
            game.get(std::string("/quest_exchange_item_recipes?exchange_place=2&gasha_id=") + gacha);
        EXPECT_EQ(recipes.json.getRoot().getLength(), 4u) << gacha;
        return recipes.json.getRoot().getValue(0).getValue("id").asInteger();
    };
    EXPECT_NE(first("141"), first("142"));
}

TEST_F(ExchangesTest, AnOfferOfOnlyOneSaysThatThePlayerHasIt)
{
    constexpr int kPlatinumPlace = 6, kUnit = 604; // for 3 rings
    const auto isPossible = [&] {
        const Reply recipes = game.get("/quest_exchange_item_recipes?exchange_place=6");
        return findById(recipes.json.getRoot(), kUnit).getValue("posable").asBoolean();
    };
    EXPECT_EQ(game.get("/multipurpose_exchange_places/" + std::to_string(kPlatinumPlace)).status, 200);
    command("set platinum_rings 7");
    EXPECT_TRUE(isPossible());
    exchange(kUnit);
    EXPECT_FALSE(isPossible());
    EXPECT_EQ(exchange(kUnit)["errors/code"].asInteger(), 19001);
    command("has platinum_rings 4");
}

TEST_F(ExchangesTest, RingsBuyOnceForEachRequestAndSoOftenAMonth)
{
    constexpr int kTicket = 724; // for 4 rings, once a month
    const auto buy = [&](const char* key) {
        return game.post("/ring_exchange_items/" + std::to_string(kTicket) + "/exchange",
                         {{"request_key", key}});
    };
    const auto timesThisMonth = [&] {
        const Reply shop = game.get("/ring_exchange_items/glim_rock");
        return findById(shop["exchange_items"], kTicket).getValue("month_exchange_count").asInteger(-1);
    };
    command("set rings 20");
    buy("first");
    buy("first");
    EXPECT_EQ(buy("second")["errors/code"].asInteger(), 19001);
    EXPECT_EQ(game.get("/ring_exchange_items/glim_rock")["ring_quantity"].asInteger(), 16);
    EXPECT_EQ(timesThisMonth(), 1);

    setNow("2026-02-01T03:59:00"); // the night still belongs to January
    game.logIn(kInstallation);
    EXPECT_EQ(timesThisMonth(), 1);
    setNow("2026-02-01T04:00:00");
    game.logIn(kInstallation);
    EXPECT_EQ(timesThisMonth(), 0);
}

/// Friends' draws bring more rings than such an offer takes.
TEST_F(ExchangesTest, FriendPointsForRingsComeToAnEnd)
{
    const Reply shop = game.get("/ring_exchange_items/glim_rock");
    for (const ValueMediator offer : shop["exchange_items"])
        if (offer.getValue("content_type").asString() == ContentType::kFriendPoint)
            EXPECT_GT(offer.getValue("month_max_count").asInteger(), 0) << offer.getValue("id").asInteger();
}

} // namespace
} // namespace server
