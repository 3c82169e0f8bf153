#include "tests/server/QuestServerTest.h"

#include "server/rules/GachaBox.h"

#include <gmock/gmock.h>

#include <numeric>
#include <set>

namespace server {
namespace {

using testing::DoubleNear;

class GachaDraws : public QuestServerTest {
protected:
    int64_t offer(const std::string& path)
    {
        return client.get(path + "/confirm")["transaction_id"].asInteger();
    }
    Reply draw(const std::string& path, int64_t transaction, const std::string& key = "")
    {
        return client.post(path + "/execution", {{"transaction_id", transaction}, {"request_key", key}});
    }
    Reply draw(int id)
    {
        const std::string path = "/gashas/" + std::to_string(id);
        return draw(path, offer(path));
    }
    std::set<int64_t> unitNumbers()
    {
        std::set<int64_t> numbers;
        const Reply box = client.get("/user_cards");
        for (const ValueMediator unit : box["user_cards"])
            numbers.insert(unit.getValue("number").asInteger());
        return numbers;
    }
    /// Each at its highest rank.
    void ownAllFighters()
    {
        command("set capacity 300");
        const Tables tables(kTables);
        for (const auto& [number, kind] : tables.units())
            if (!kind.isFood) command("give unit " + std::to_string(number) + " 6");
        command("set rings 0");
    }
};

TEST_F(GachaDraws, AreChargedOnceAtThePriceThatWasShown)
{
    command("set diamonds 60");
    const int64_t transaction = offer("/gashas/102");
    const Reply first = draw("/gashas/102", transaction, "one decision");
    EXPECT_EQ(first["user_get_cards"].getLength(), 10U);
    EXPECT_EQ(user("dpoint"), 10);
    const std::set<int64_t> owned = unitNumbers();
    for (const ValueMediator number : first["get_card_ids"])
        EXPECT_TRUE(owned.contains(number.asInteger())) << number.asInteger();

    // The answer was lost, and the game asks again. Meanwhile other units have come.
    setNow("2026-01-12T04:00:01");
    const Reply again = draw("/gashas/102", transaction, "one decision");
    EXPECT_EQ(copyOf(again["get_card_ids"]).serialize(), copyOf(first["get_card_ids"]).serialize());
    EXPECT_EQ(user("dpoint"), 10);
    // A second tap would be another decision.
    command("give diamonds 50");
    EXPECT_EQ(draw("/gashas/102", transaction, "another")["errors/code"].asInteger(), 11005);
    EXPECT_EQ(user("dpoint"), 60);
}

TEST_F(GachaDraws, WhatIsOfferedBeforeFourIsNotPaidForOtherUnits)
{
    struct Case {
        const char* path;
        bool isPaid;
    };
    const Case kOnWednesday[] = {{"/gashas/111", false}, {"/gashas/112", false}, {"/gashas/101", true},
                                 {"/gashas/102", true},  {"/gashas/122", true},  {"/ceelos/131", true}};
    const Case kOnMonday[] = {{"/gashas/112", false}, {"/gashas/101", false}, {"/gashas/102", false},
                              {"/gashas/122", true},  {"/gashas/141", true},  {"/gashas/172", true}};
    const auto agree = [&](const Case& one, const char* offered, const char* paid) {
        command("set diamonds 0");
        command("set bought_diamonds 50");
        command("set gacha_ticket 10");
        setNow(offered);
        const int64_t transaction = offer(one.path);
        EXPECT_GT(transaction, 0) << one.path;
        setNow(paid);
        const Reply drawn = draw(one.path, transaction);
        EXPECT_EQ(drawn["errors/code"].asInteger(), one.isPaid ? 0 : 11005) << one.path << " " << paid;
        if (!one.isPaid) command("has bought_diamonds 50");
    };
    command("set capacity 300");
    for (const Case& one : kOnWednesday)
        agree(one, "2026-01-14T03:59:59", "2026-01-14T04:00:01");
    for (const Case& one : kOnMonday)
        agree(one, "2026-01-19T03:59:59", "2026-01-19T04:00:01");
}

TEST_F(GachaDraws, ShowEachUnitOfAPackAndThenAll)
{
    command("set diamonds 50");
    const Reply ten = draw(102);
    EXPECT_EQ(ten["effects"].getLength(), 11U);
    EXPECT_EQ(ten["texture_change_images"].getLength(), 11U);
    EXPECT_EQ(ten["effects"].getValue(10).getValue(0).asString(), "gasha_sheet_10_anime.ssd");
    EXPECT_EQ(ten["gasha_bonuses"].getValue(0).getValue("content_type").asString(),
              ContentType::kPlatinumRing);

    command("set friend_points 550");
    EXPECT_EQ(draw("/gashas/162", 0)["effects"].getLength(), 1U) << "draws for friend points come together";
    EXPECT_EQ(draw("/gashas/161", 0)["effects"].getLength(), 1U);
    EXPECT_EQ(draw("/gashas/161", 0)["errors/code"].asInteger(), 11005);
}

TEST_F(GachaDraws, SomeRaiseTheirRarestUnitRankByRank)
{
    command("set diamonds 60");
    const Reply drawn = draw(142);
    const int64_t ranks = drawn["rankup_bonus/user_get_card/auto_composition_times"].asInteger();
    EXPECT_GE(ranks, 1);
    EXPECT_EQ(drawn["rankup_bonus/effects"].getLength(), static_cast<size_t>(ranks));
    EXPECT_FALSE(draw(141)["rankup_bonus"]);
}

TEST_F(GachaDraws, TheUnitThatTheyRaiseIsThereAndCanStillRise)
{
    const auto drawNextWeek = [&](const char* what) {
        command("set diamonds 30");
        command("set draws 142 0");
        const char* kWeekly = "gasha_payment_pack_with_bonus_limited_times";
        const bool isPromised =
            client.get("/gashas")[kWeekly].getValue(0).getValue("enable_draw_rankup_bonus").asBoolean();
        const Reply drawn = draw(142);
        EXPECT_EQ(drawn["user_get_cards"].getLength(), 10U) << what;
        EXPECT_EQ(static_cast<bool>(drawn["rankup_bonus"]), isPromised) << what;
        return isPromised;
    };
    for (int week = 0; week < 3; ++week) {
        command("set capacity " + std::to_string(unitNumbers().size() + 1));
        EXPECT_TRUE(drawNextWeek("one place is free, and the other new ones wait among the gifts"));
    }
    command("set capacity 300");
    const Tables tables(kTables);
    for (const auto& [number, kind] : tables.units())
        if (kind.rarity >= UnitKind::kSR && !kind.isFood)
            command("give unit " + std::to_string(number) + " 6");
    EXPECT_TRUE(drawNextWeek("only the less rare can rise"));
    ownAllFighters();
    EXPECT_FALSE(drawNextWeek("all are at their highest rank"));
}

TEST_F(GachaDraws, UnitsThatCannotRiseAnyMoreBreakALimitAndBecomeRings)
{
    ownAllFighters();
    command("set diamonds 50");
    const Reply ten = draw(102);
    command("has rings 10");
    const ValueMediator change = ten["user_get_cards"].getValue(0).getValue("limit_break_changes");
    EXPECT_EQ(change.getValue("before_master_user_card/limit_break_count").asInteger(), 0);
    EXPECT_EQ(change.getValue("after_master_user_card/limit_break_count").asInteger(), 1);
    EXPECT_EQ(change.getValue("got_ring_quantity").asInteger(), 1);

    // Sooner or later one has no limits left, and the top of the gacha tells of its ring.
    int64_t told = 0;
    for (int draws = 1; draws < 50 && told == 0; ++draws) {
        command("set diamonds 50");
        const Reply more = draw(102);
        EXPECT_EQ(more["gasha_bonus_type"].asInteger(), 1) << "they are there, and in no message box";
        told = more["gasha_bonuses"].getValue(1).getValue("quantity").asInteger();
        command("has rings " + std::to_string(10 * (draws + 1)));
        for (const ValueMediator unit : more["user_get_cards"])
            told += unit.getValue("limit_break_changes") && told > 0 ? 1 : 0;
    }
    EXPECT_EQ(told, 10) << "each copy is told of once";
}

TEST_F(GachaDraws, ALanternPackBringsOneMoreUnit)
{
    command("set bought_diamonds 50");
    const Reply ten = draw(112);
    EXPECT_EQ(ten["user_get_cards"].getLength(), 10U);
    const ValueMediator more = ten["bonuses"].getValue(0);
    ASSERT_EQ(more.getValue("user_get_cards").getLength(), 1U);
    EXPECT_EQ(more.getValue("effects").getLength(), 1U);
    const ValueMediator unit = more.getValue("user_get_cards").getValue(0);
    EXPECT_GE(unit.getValue("rarity").asInteger(), 300);
    EXPECT_TRUE(unitNumbers().contains(unit.getValue("number").asInteger()));
}

TEST_F(GachaDraws, EveryUnitIsSeenHoweverManyThereAre)
{
    replaceTable("gachas", R"({"rates": {"stars": {"R": 100}}, "gachas": [
        {"id": 1, "listed": "gasha_payment", "price": "diamonds 15", "units": 3},
        {"id": 2, "listed": "gasha_payment_pack", "price": "diamonds 50", "units": 10, "more": 2}]})");
    replaceTable("exchange_places", "{}");
    GameServerTest::start();
    client = Client(*server);
    client.logIn(kInstallation);
    command("set diamonds 65");
    EXPECT_EQ(draw(1)["effects"].getLength(), 1U) << "all at once";
    const Reply ten = draw(2);
    EXPECT_EQ(ten["effects"].getLength(), 11U);
    EXPECT_EQ(ten["bonuses"].getValue(0).getValue("effects").getLength(), 3U) << "one by one, like the pack";
}

TEST_F(GachaDraws, AnEmptyBoxIsFilledAgain)
{
    command("set diamonds 150");
    EXPECT_FALSE(draw(122)["gasha_box_reset"].asBoolean());
    EXPECT_FALSE(draw(122)["gasha_box_reset"].asBoolean());
    command("has platinum_rings 2");
    command("has gifts 0");
    const Reply last = draw(122);
    EXPECT_TRUE(last["gasha_box_reset"].asBoolean());
    EXPECT_EQ(last["gasha_bonus_type"].asInteger(), 4) << "the game says that it's in the message box";
    command("has platinum_rings 2");
    command("has gifts 1");
    EXPECT_EQ(client.get("/gashas")["gasha_box_count"].asInteger(), 30);
}

TEST_F(GachaDraws, TrialsAreLookedAtForNothingAndBoughtWhole)
{
    command("set diamonds 15");
    const std::set<int64_t> before = unitNumbers();
    const Reply seen = client.post("/gashas/151/stock", {});
    ASSERT_EQ(seen["user_get_cards"].getLength(), 3U);
    EXPECT_EQ(seen["effects"].getLength(), 4U);
    EXPECT_EQ(unitNumbers(), before);
    const Reply bought = draw(151);
    EXPECT_EQ(bought["user_get_cards"].getLength(), 3U);
    EXPECT_EQ(user("dpoint"), 0);
    EXPECT_EQ(client.post("/gashas/151/stock", {})["errors/code"].asInteger(), 11003);
    EXPECT_EQ(client.post("/gashas/101/stock", {})["errors/code"].asInteger(), 11005) << "no trial";
}

TEST_F(GachaDraws, AlsoThoseOfATrialBreakLimits)
{
    ownAllFighters();
    command("set diamonds 15");
    client.post("/gashas/151/stock", {});
    const Reply bought = draw(151);
    for (const ValueMediator unit : bought["user_get_cards"])
        EXPECT_TRUE(unit.getValue("limit_break_changes")) << unit.getValue("number").asInteger();
    command("has rings 3");
}

TEST_F(GachaDraws, DiceWinAUnitOnlyOnATriple)
{
    ownAllFighters();
    const Reply details = client.get("/ceelos/131/detail");
    const ValueMediator rates = details["probabilities"];
    EXPECT_THAT(std::accumulate(rates.begin(), rates.end(), 0.0,
                                [](double sum, ValueMediator rate) {
                                    return sum + std::stod(rate.getValue("probability").asNumber());
                                }),
                DoubleNear(100, 0.0001));

    constexpr int64_t kWeek = int64_t{7} * 24 * 60 * 60 * 1000;
    bool hasWonUnit = false;
    for (int week = 0; week < 40 && !hasWonUnit; ++week) {
        command("give bought_diamonds 30");
        for (int i = 0; i < 10; ++i) {
            const Reply thrown = draw("/ceelos/131", offer("/ceelos/131"));
            ASSERT_EQ(thrown["errors/message"].asString(), "") << week << " " << i;
            std::set<int64_t> pips;
            for (const ValueMediator pip : thrown["pips"])
                pips.insert(pip.asInteger());
            EXPECT_EQ(thrown["user_get_cards"].getLength(), pips.size() == 1 ? 1U : 0U);
            if (pips.size() == 1)
                EXPECT_TRUE(thrown["user_get_cards"].getValue(0).getValue("limit_break_changes"));
            EXPECT_EQ(thrown["quest_exchange_items"].getLength(), pips.size() == 1 ? 0U : 1U);
            hasWonUnit |= pips.size() == 1;
        }
        EXPECT_EQ(client.get("/ceelos/131/confirm")["errors/code"].asInteger(), 11005) << "ten a week";
        Clock::setOffset(Clock::getOffset() + kWeek);
    }
    EXPECT_TRUE(hasWonUnit);
}

} // namespace
} // namespace server
