#include "tests/server/QuestServerTest.h"

#include <gmock/gmock.h>

#include <algorithm>

namespace server {
namespace {

class Bingo : public QuestServerTest {
protected:
    Reply cards() { return client.get("/bingos"); }

    /// All cells of a card, column by column, and behind them the states of its rewards: "2033… 00000".
    static std::string seen(ValueMediator card)
    {
        std::string text;
        for (const ValueMediator column : card.getValue("status"))
            for (const ValueMediator cell : column)
                text += cell.asNumber();
        text += ' ';
        for (const ValueMediator reward : card.getValue("rewards"))
            text += reward.getValue("receive_status").asNumber();
        return text;
    }
    std::string newest() { return seen(cards().json.getRoot().getValue(0)); }
    static int64_t due(const std::string& cells) { return std::ranges::count(cells, '3'); }

    /// Sends the card back as it was shown.
    Reply smash(ValueMediator card)
    {
        return client.post("/bingos/" + card.getValue("id").asNumber(),
                           {{"status", copyOf(card.getValue("status"))}});
    }
    Reply receive(const std::string& path) { return client.post("/bingo_rewards" + path, {{"all", true}}); }
};

TEST_F(Bingo, TheFirstWinCompletesALineWhoseRewardIsPaidOnce)
{
    EXPECT_EQ(newest(), "2000002000002000002000000 00000");
    win(1100201);
    const Reply shown = cards();
    EXPECT_EQ(seen(shown.json.getRoot().getValue(0)), "2000002000002000002000003 00000");
    EXPECT_EQ(client.get("/users/home")["bingo/break_count"].asInteger(), 1);

    win(1100201); // its break hasn't been seen, and stays
    const Reply smashed = smash(shown.json.getRoot().getValue(0));
    EXPECT_THAT(seen(smashed.json.getRoot()), testing::EndsWith("1 10000"));
    EXPECT_EQ(smashed["break_count"].asInteger(), 1);
    EXPECT_EQ(smash(shown.json.getRoot().getValue(0))["errors/code"].asInteger(), 20004);

    const std::string first = "/" + smashed["rewards"].getValue(0).getValue("id").asNumber();
    const std::string second = "/" + smashed["rewards"].getValue(1).getValue("id").asNumber();
    const int64_t coins = user("current_money");
    EXPECT_EQ(receive(first)["current_user/current_money"].asInteger(), coins + 1000);
    EXPECT_EQ(receive(first)["errors/code"].asInteger(), 20001);
    EXPECT_EQ(receive(second)["errors/code"].asInteger(), 20004);
    EXPECT_EQ(user("current_money"), coins + 1000);
}

TEST_F(Bingo, AFullCardPaysForAllLinesButTheUnitComesByItself)
{
    command("set bingo_breaks 25");
    const Reply full = smash(cards().json.getRoot().getValue(0));
    EXPECT_THAT(seen(full.json.getRoot()), testing::EndsWith("1 11111"));
    EXPECT_EQ(smash(full.json.getRoot())["errors/code"].asInteger(), 20000);
    const int64_t diamonds = user("dpoint");
    EXPECT_EQ(receive("")["current_user/dpoint"].asInteger(), diamonds + 10);
    EXPECT_THAT(newest(), testing::EndsWith(" 22212"));
    EXPECT_EQ(receive("")["errors/code"].asInteger(), 20001);
    const std::string unit = "/" + full["rewards"].getValue(3).getValue("id").asNumber();
    EXPECT_FALSE(receive(unit)["errors"]);
    EXPECT_EQ(receive(unit)["errors/code"].asInteger(), 20001);
    EXPECT_EQ(gifts(), 1);
}

TEST_F(Bingo, AnOldCardStaysForItsRewardsUntilTheFirstWinOfAWeekBringsANewOne)
{
    win(1100201);
    const Reply before = cards();
    setNow("2026-01-12T04:00:01");
    EXPECT_EQ(smash(before.json.getRoot().getValue(0))["errors/code"].asInteger(), 20001);
    EXPECT_EQ(newest(), "2000002000002000002000001 10000") << "no break is lost";
    EXPECT_FALSE(client.get("/users/home")["bingo/current"].asBoolean());
    win(1100201);
    EXPECT_EQ(due(newest()), 1);
    EXPECT_EQ(cards().json.getRoot().getLength(), 2);

    setNow("2026-02-16T04:00:01");
    EXPECT_EQ(cards().json.getRoot().getLength(), 1) << "the first card's rewards are gone";
}

} // namespace
} // namespace server
