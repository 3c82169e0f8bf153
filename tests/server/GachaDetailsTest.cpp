#include "tests/server/QuestServerTest.h"

#include "server/rules/GachaTrials.h"
#include "server/rules/Units.h"

#include <gmock/gmock.h>

#include <numeric>

namespace server {
namespace {

using testing::DoubleNear;

class GachaDetails : public QuestServerTest {
protected:
    static double sumOf(ValueMediator list)
    {
        return std::accumulate(list.begin(), list.end(), 0.0, [](double sum, ValueMediator entry) {
            return sum + std::stod(entry.getValue("probability").asNumber());
        });
    }
    static double sumOfUnits(ValueMediator lists)
    {
        return sumOf(lists.getValue("ssr_unit")) + sumOf(lists.getValue("sr_unit")) +
               sumOf(lists.getValue("r_unit"));
    }
};

TEST_F(GachaDetails, TheRatesOfAllThatAreDrawnAddUp)
{
    for (const char* id : {"102", "111", "121", "141", "151", "171"}) {
        const Reply rates = client.get(std::string("/gashas/") + id + "/draw_probability");
        EXPECT_THAT(sumOf(rates["rarity_probability"]), DoubleNear(100, 0.0001)) << id;
        EXPECT_THAT(sumOfUnits(rates["unit_probability"]), DoubleNear(100, 0.0001)) << id;
    }
    const Reply ten = client.get("/gashas/102/draw_probability");
    EXPECT_EQ(ten["first_time_sr_ssr/r_unit"].getLength(), 0U) << "the last of ten is an SR or better";
    EXPECT_THAT(sumOfUnits(ten["first_time_sr_ssr"]), DoubleNear(100, 0.0001));
    EXPECT_EQ(client.get("/gashas/999/draw_probability")["errors/code"].asInteger(), 11005);
}

TEST_F(GachaDetails, OnlyABoxThatWasDrawnFromIsFilledAnew)
{
    const auto taken = [&] {
        int64_t count = 0;
        const Reply box = client.get("/gashas/121/user_gasha_box");
        for (const char* list : {"box_pickup_unit", "box_unit/sr_unit", "box_unit/r_unit"})
            for (const ValueMediator unit : box[list])
                count += unit.getValue("get_count").asInteger();
        return count;
    };
    EXPECT_EQ(client.put("/gashas/121/gasha_box_reset")["errors/code"].asInteger(), 11006);
    client.post("/gashas/121/execution",
                {{"transaction_id", client.get("/gashas/121/confirm")["transaction_id"].asInteger()}});
    EXPECT_EQ(taken(), 1);
    EXPECT_EQ(client.put("/gashas/121/gasha_box_reset")["gasha_box_count"].asInteger(), 30);
    EXPECT_EQ(taken(), 0);
    EXPECT_EQ(client.put("/gashas/101/gasha_box_reset")["errors/code"].asInteger(), 11007) << "it has no box";
}

/// A player of the rules alone, without requests.
class GachaTrials : public testing::Test {
protected:
    GachaTrials()
    {
        Clock::setOffset(0);
        account.player.freeDiamonds = 100;
    }
    ~GachaTrials() override { Clock::setOffset(0); }

    TemporaryFolder folder;
    Store store{folder / "server.db"};
    Tables tables{"content/data"};
    Account account{store, tables, createPlayer(store, "key")};
    Gacha trial = gachasListedAs(tables, "gasha_trial").at(0);
};

TEST_F(GachaTrials, TheUnitsWaitUntilTheDayEnds)
{
    EXPECT_TRUE(loadTrial(account, trial).units.empty());
    const std::vector<const UnitKind*> units = drawTrial(account, trial).units;
    EXPECT_EQ(units.size(), 3U);
    EXPECT_EQ(drawTrial(account, trial).units, units) << "one look a day";
    EXPECT_EQ(takeTrial(account, trial).cards.size(), 3U);
    EXPECT_TRUE(loadTrial(account, trial).isTaken);

    constexpr int64_t kDay = 24 * 60 * 60 * 1000;
    Clock::setOffset(kDay);
    EXPECT_FALSE(loadTrial(account, trial).isTaken);
    EXPECT_TRUE(loadTrial(account, trial).units.empty());
}

TEST_F(GachaTrials, TellWhatKeepsThePlayerFromThem)
{
    EXPECT_EQ(whyNotTaken(account, trial), "");
    account.player.freeDiamonds = 14;
    EXPECT_EQ(whyNotTaken(account, trial), "ダイヤが足りません");
    account.player.unitCapacity = countUnits(account);
    EXPECT_EQ(whyNotTaken(account, trial), "ユニットBOXが一杯です");
}

} // namespace
} // namespace server
