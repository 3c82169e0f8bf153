#include "tests/server/QuestServerTest.h"

namespace server {
namespace {

class Festivals : public QuestServerTest {
protected:
    Festivals()
    {
        const Reply owned = client.get("/user_cards");
        for (const ValueMediator unit : owned["user_cards"])
            units_.push_back(unit.getValue("user_card_id").asInteger());
    }

    Reply ask(const char* step, const Object& body = {{"request_key", ""}})
    {
        return client.post("/fierce_battles/1234/" + std::string(step), body);
    }
    Reply start(const Object& deck) { return ask("start", {{"deck", deck}}); }
    Reply startWithTwo() { return start({{"card_1", units_[0]}, {"card_3", units_[1]}}); }

    int64_t chipsOf(int64_t unit)
    {
        const Reply owned = client.get("/user_cards");
        for (const ValueMediator each : owned["user_cards"])
            if (each.getValue("user_card_id").asInteger() == unit)
                return each.getValue("current_life_point").asInteger();
        return -1;
    }

    int64_t inBox()
    {
        return client.get("/festivals")["festivals"].getValue(0).getValue("box_item_count").asInteger();
    }

    std::vector<int64_t> units_;
};

TEST_F(Festivals, AreFoundByTheirWholeCode)
{
    const Reply all = client.get("/festivals");
    const ValueMediator listed = all["festivals"].getValue(0);
    const std::string code = listed.getValue("code").asString();
    EXPECT_GT(listed.getValue("remaining_time").asInteger(), 0);
    EXPECT_EQ(client.get("/festivals/search?code=" + code)["festival/festival_id"].asInteger(), 1234);
    const Reply unknown = client.get("/festivals/search?code=%26" + code);
    EXPECT_EQ(unknown.status, 200);
    EXPECT_FALSE(unknown["festival"]);
}

TEST_F(Festivals, TheFirstVictoryOfAWeekBringsMoreAndEachIsPaidOnce)
{
    EXPECT_EQ(ask("victory")["errors/code"].asInteger(), 24001) << "nobody has fought";
    const int64_t diamonds = user("dpoint");
    const int64_t before = inBox();

    const Reply started = startWithTwo();
    EXPECT_EQ(started["battles"].getLength(), 1u);
    EXPECT_TRUE(started["battles"].getValue(0).getValue("boss").asBoolean());
    EXPECT_EQ(started["decks"].getValue(0).getValue("main_2/user_card_id").asInteger(), units_[1]);
    EXPECT_EQ(ask("victory")["reward/quantity"].asInteger(), 5);
    EXPECT_EQ(ask("victory")["errors/code"].asInteger(), 24001);
    EXPECT_EQ(user("dpoint"), diamonds + 5);
    EXPECT_EQ(inBox(), before + 1);

    startWithTwo();
    EXPECT_EQ(ask("victory")["reward/quantity"].asInteger(), 50);
    EXPECT_EQ(user("dpoint"), diamonds + 5);
    setNow("2026-01-12T12:00:00");
    startWithTwo();
    EXPECT_EQ(ask("victory")["reward/quantity"].asInteger(), 5);
}

TEST_F(Festivals, AnotherTryCostsEachFighterASoulChip)
{
    startWithTwo();
    const int64_t chips = chipsOf(units_[0]);
    EXPECT_FALSE(ask("defeat")["errors"]);
    EXPECT_EQ(chipsOf(units_[0]), chips - 1);
    EXPECT_EQ(chipsOf(units_[1]), chips - 1);
    ask("defeat", {{"escape", 1}});
    EXPECT_EQ(chipsOf(units_[0]), chips - 1);
    EXPECT_EQ(ask("victory")["errors/code"].asInteger(), 24001) << "the player has escaped";

    startWithTwo();
    EXPECT_FALSE(ask("defeat")["errors"]);
    EXPECT_EQ(ask("defeat")["errors/code"].asInteger(), 24002) << "nobody could go on";
    EXPECT_EQ(chipsOf(units_[0]), 1);
}

TEST_F(Festivals, WhoComesBackWithoutTheEndOfATryGetsItsChipsBack)
{
    startWithTwo();
    const int64_t chips = chipsOf(units_[0]);
    client.logIn(kInstallation);
    EXPECT_EQ(chipsOf(units_[0]), chips) << "the first try is free";

    startWithTwo();
    ask("defeat");
    client.logIn(kInstallation);
    EXPECT_EQ(chipsOf(units_[0]), chips);
    EXPECT_EQ(chipsOf(units_[1]), chips);
    EXPECT_EQ(ask("victory")["errors/code"].asInteger(), 24001) << "the player has left";
    client.logIn(kInstallation);
    EXPECT_EQ(chipsOf(units_[0]), chips) << "given back once";

    startWithTwo();
    ask("defeat");
    ask("victory");
    client.logIn(kInstallation);
    EXPECT_EQ(chipsOf(units_[0]), chips - 1);
}

TEST_F(Festivals, RefuseTeamsThatCannotFight)
{
    const struct {
        const char* name;
        Object deck;
    } kCases[] = {
        {"nobody", {}},
        {"somebody else's", {{"card_1", 999999}}},
        {"one unit twice", {{"card_1", units_[0]}, {"card_2", units_[0]}}},
        {"too many abilities", {{"card_1", units_[0]}, {"card_1_attachments", "[1,2,3,4,5]"}}},
    };
    for (const auto& each : kCases)
        EXPECT_EQ(start(each.deck)["errors/code"].asInteger(), 24002) << each.name;
    EXPECT_EQ(client.post("/fierce_battles/7/start", {{"deck", Object()}})["errors/code"].asInteger(), 24001);
}

} // namespace
} // namespace server
