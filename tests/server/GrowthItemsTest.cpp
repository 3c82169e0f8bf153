#include "tests/server/GameServerTest.h"

namespace server {
namespace {

class GrowthItemsTest : public GameServerTest {
protected:
    GrowthItemsTest() : game(*server) { game.logIn(kInstallation); }

    Reply exchange(int offer, int count, int rate, const std::string& key = "")
    {
        Object body = {{"exchange_count", count}, {"exchange_rate", rate}};
        if (!key.empty()) body["request_key"] = key;
        return game.post("/item_exchange_materials/" + std::to_string(offer) + "/exchange", body);
    }
    int64_t money() { return game.get("/users/home")["current_user/current_money"].asInteger(); }
    size_t units() { return game.get("/user_cards")["user_cards"].getLength(); }
    Reply sell(const Array& ids) { return game.post("/user_cards/disposal", {{"target_ids", ids}}); }

    Client game;
};

constexpr int kStonesForNext = 1, kSlotStoneForStones = 6; // offers

TEST_F(GrowthItemsTest, AnExchangeTakesThePriceOfTheTableOnce)
{
    command("set stone 1 7");
    command("set stone 2 0");
    EXPECT_EQ(exchange(kStonesForNext, 2, 3, "key")["target/quantity"].asInteger(), 2);
    EXPECT_EQ(exchange(kStonesForNext, 2, 3, "key")["materials"].getValue(0).getValue("quantity").asInteger(),
              1);

    EXPECT_EQ(exchange(kStonesForNext, 1, 3)["errors/code"].asInteger(), 28001) << "one stone is too little";
    EXPECT_EQ(exchange(kStonesForNext, 1, 1)["errors/code"].asInteger(), 28000)
        << "the game can't name a price";
    for (int count : {0, -3, 1000})
        EXPECT_NE(exchange(kStonesForNext, count, 3).status, 200) << count;
    EXPECT_NE(exchange(99, 1, 3).status, 200);
    const Reply left = game.get("/item_exchange_materials?content_type=LimitBreaker&content_id=2");
    EXPECT_EQ(left["target/quantity"].asInteger(), 2);
    EXPECT_EQ(left["materials"].getValue(0).getValue("quantity").asInteger(), 1);
}

TEST_F(GrowthItemsTest, ALoweredPriceEndsWithItsDay)
{
    command("set stone 1 20");
    const auto offer = [&] {
        return game.get("/item_exchange_materials?content_type=LimitBreaker&content_id=5");
    };
    EXPECT_EQ(offer()["materials"].getValue(0).getValue("end_at").asString(), "");
    setNow("2026-01-11T12:00:00");
    game.logIn(kInstallation);
    EXPECT_EQ(offer()["materials"].getValue(0).getValue("end_at").asString(), "1/12 04:00");
    EXPECT_EQ(exchange(kSlotStoneForStones, 1, 5)["materials"].getValue(0).getValue("quantity").asInteger(),
              15);
    setNow("2026-01-12T12:00:00");
    game.logIn(kInstallation);
    EXPECT_EQ(exchange(kSlotStoneForStones, 1, 5)["errors/code"].asInteger(), 28000);
}

TEST_F(GrowthItemsTest, TheBoxTellsWhereItsItemsDrop)
{
    command("set potion 71 2");
    const Reply box = game.get("/item_box");
    EXPECT_EQ(box["ability_slot_variablers"].getValue(0).getValue("quantity").asInteger(), 2);
    EXPECT_EQ(box["ability_slot_enhance_items"].getValue(0).getValue("limit_breaker_id").asInteger(), 5);
    const Reply stone = game.get("/limit_breakers/1");
    EXPECT_EQ(stone.json.getRoot().getValues()[1].asString(), "星のかけら")
        << "the game looks at its second member";
    EXPECT_GT(stone["quests"].getLength(), 0u);
    EXPECT_EQ(game.get("/limit_breakers/77").status, 404);

    const auto whereOnce = [&] { // what comes for a first clear doesn't come again
        return game.get("/ability_slot_variablers/81")["quests"]
            .getValue(0)
            .getValue("quest_title")
            .asString();
    };
    EXPECT_EQ(whereOnce(), "こばんの蔵 中級（1回だけ）");
    command("set cleared 4000302");
    EXPECT_EQ(whereOnce(), "こばんの蔵 中級（1回だけ・クリアずみ）");
}

TEST_F(GrowthItemsTest, ASalePaysForEachUnitOrChangesNothing)
{
    command("give unit 46 2"); // gold frogs
    const Reply owned = game.get("/user_cards");
    const size_t count = owned["user_cards"].getLength();
    std::vector<int64_t> frogs;
    for (const ValueMediator unit : owned["user_cards"])
        if (unit.getValue("number").asInteger() == 46)
            frogs.push_back(unit.getValue("user_card_id").asInteger());
    const int64_t member =
        game.get("/decks")["decks"].getValue(0).getValue("card_1/user_card_id").asInteger();
    ASSERT_EQ(frogs.size(), 2u);
    const int64_t before = money();

    EXPECT_TRUE(sell({frogs[0], member})["errors"]) << "one of them is in a team";
    EXPECT_TRUE(sell({frogs[0], frogs[0]})["errors"]) << "twice the same";
    EXPECT_NE(sell({}).status, 200);
    EXPECT_EQ(units(), count);
    EXPECT_EQ(money(), before);

    EXPECT_FALSE(sell({frogs[0], frogs[1]})["errors"]);
    EXPECT_EQ(units(), count - 2);
    EXPECT_EQ(money(), before + 20'000);
}

} // namespace
} // namespace server
