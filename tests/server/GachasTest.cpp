#include "tests/server/QuestServerTest.h"

#include "framework/core/util/Random.h"
#include "server/rules/Calendar.h"
#include "server/rules/GachaBox.h"
#include "server/rules/Gachas.h"
#include "server/rules/Rewards.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <map>

namespace server {
namespace {

/// A player of the rules alone, without requests.
class GachaRules : public testing::Test {
protected:
    GachaRules() { Clock::setOffset(0); }

    Account newPlayer()
    {
        Account account = {store, tables, createPlayer(store, "key")};
        account.player.freeDiamonds = 100;
        account.player.paidDiamonds = 10;
        account.player.friendPoints = 60;
        return account;
    }
    Gacha gacha(int64_t id) { return findGacha(tables, id).value(); }
    /// As a screen does it; false when it's refused.
    bool draw(Account& account, int64_t id)
    {
        return whyNotDrawn(account, gacha(id)).empty() &&
               payDraw(account, gacha(id), offerDraw(account, gacha(id)));
    }

    TemporaryFolder folder;
    Store store{folder / "server.db"};
    Tables tables{"content/data"};
};

constexpr int64_t kStar = 101, kStarTen = 102, kNarrow = 111, kBox = 121, kBeginners = 141, kFriend = 161;

std::map<int, double> percentsByRarity(const Chances& chances)
{
    std::map<int, double> percents;
    for (const Chances::Chance& chance : chances.all())
        percents[chance.unit->rarity] += chances.percentOf(chance);
    return percents;
}

TEST_F(GachaRules, TheLastOfTenIsAnSROrBetter)
{
    using testing::DoubleNear;
    using testing::ElementsAre;
    using testing::Pair;
    Account account = newPlayer();
    const auto near = [](double percent) { return DoubleNear(percent, 0.001); };
    EXPECT_THAT(percentsByRarity(chancesOf(account, gacha(kStarTen), 0)),
                ElementsAre(Pair(2, near(70)), Pair(3, near(24)), Pair(4, near(6))));
    EXPECT_THAT(percentsByRarity(chancesOf(account, gacha(kStarTen), 9)),
                ElementsAre(Pair(3, near(94)), Pair(4, near(6))));
    EXPECT_EQ(chancesOf(account, gacha(kFriend)).all().back().unit->isFood, true);
}

TEST_F(GachaRules, EveryDaysElementHasUnitsOfEachRarity)
{
    using testing::DoubleNear;
    using testing::ElementsAre;
    using testing::Pair;
    Account account = newPlayer();
    for (int day = 0; day < 7; ++day) {
        Clock::setOffset(int64_t{day} * 24 * 60 * 60 * 1000);
        EXPECT_THAT(percentsByRarity(chancesOf(account, gacha(kNarrow))),
                    ElementsAre(Pair(2, DoubleNear(70, 0.001)), Pair(3, DoubleNear(24, 0.001)),
                                Pair(4, DoubleNear(6, 0.001))))
            << gacha(kNarrow).name;
    }
    Clock::setOffset(0);
}

TEST_F(GachaRules, EveryFifthTenDrawHoldsThePickedUpSSR)
{
    Account account = newPlayer();
    account.player.freeDiamonds = 1000;
    for (int i = 0; i < 4; ++i)
        ASSERT_TRUE(draw(account, kStarTen));
    EXPECT_EQ(chancesOf(account, gacha(kStarTen), 9).all().size(), 1U);
    EXPECT_EQ(chancesOf(account, gacha(kStarTen), 9).draw(), pickedUpUnits(tables).front());
    EXPECT_GT(chancesOf(account, gacha(kStarTen), 8).all().size(), 1U);
}

TEST_F(GachaRules, TheFirstDrawEverIsTheGuidesChoice)
{
    Account account = newPlayer();
    EXPECT_EQ(chancesOf(account, gacha(kStar)).draw()->number, 14);
    const int64_t offer = offerDraw(account, gacha(kStar));
    Clock::setOffset(Calendar::kWeek * 1000); // the lesson waits while the phone is in a pocket
    EXPECT_TRUE(payDraw(account, gacha(kStar), offer));
    Clock::setOffset(0);
    EXPECT_GT(chancesOf(account, gacha(kStar)).all().size(), 20U);
}

TEST_F(GachaRules, AnOfferIsPaidOnceAtItsPrice)
{
    Account account = newPlayer();
    const int64_t offer = offerDraw(account, gacha(kStar));
    EXPECT_FALSE(payDraw(account, gacha(kStarTen), offer)) << "the offer is for another draw";
    EXPECT_TRUE(payDraw(account, gacha(kStar), offer));
    EXPECT_FALSE(payDraw(account, gacha(kStar), offer));
    EXPECT_EQ(account.player.diamonds(), 105);
    // Only bought diamonds buy these.
    ASSERT_TRUE(draw(account, kNarrow));
    EXPECT_EQ(account.player.paidDiamonds, 5);
    EXPECT_TRUE(payDraw(account, gacha(kFriend), 0)) << "friend points need no offer";
    EXPECT_EQ(account.player.friendPoints, 10);
    EXPECT_FALSE(payDraw(account, gacha(kFriend), 0));
}

TEST_F(GachaRules, EveryTenthDrawIsFreeAndSomeCanBeHadOnce)
{
    Account account = newPlayer();
    for (int i = 0; i < 9; ++i)
        ASSERT_TRUE(draw(account, kStar));
    EXPECT_EQ(priceOf(account, gacha(kStar)).quantity, 0);
    const int64_t before = account.player.diamonds();
    ASSERT_TRUE(draw(account, kStar));
    EXPECT_EQ(account.player.diamonds(), before);
    EXPECT_EQ(priceOf(account, gacha(kStar)).quantity, 5);

    EXPECT_TRUE(draw(account, kBeginners));
    EXPECT_FALSE(draw(account, kBeginners));
}

TEST_F(GachaRules, TheBoxGetsEmptierAndIsFilledWithOthers)
{
    Account account = newPlayer();
    const GachaBox full = loadBox(account);
    EXPECT_EQ(full.size(), 30);
    for (int i = 0; i < 30; ++i)
        takeFromBox(account, *chancesOf(account, gacha(kBox)).draw());
    EXPECT_EQ(loadBox(account).left(), 0);
    EXPECT_EQ(chancesOf(account, gacha(kBox)).draw(), nullptr);
    EXPECT_NE(whyNotDrawn(account, gacha(kBox)), "");
    refillBox(account);
    EXPECT_EQ(loadBox(account).left(), 30);
    EXPECT_NE(loadBox(account).entries.front().unit, full.entries.front().unit);
}

TEST_F(GachaRules, ADrawEndsOnlyWhenSomethingChanges)
{
    Account account = newPlayer();
    const auto unitsOf = [&](const Gacha& gacha) {
        std::map<int, double> percents;
        for (const Chances chances = chancesOf(account, gacha); const Chances::Chance& chance : chances.all())
            percents[chance.unit->number] += chances.percentOf(chance);
        return percents;
    };
    const int64_t monday = (Calendar::endOfWeek() - Calendar::now()) * 1000;
    constexpr int64_t kWeek = Calendar::kWeek * 1000, kMinute = 60 * 1000;
    for (const ValueMediator line : tables.get("gachas").getValue("gachas"))
        for (int64_t week = 0; week < 4; ++week) { // one of them has the fair
            const int64_t id = line.getValue("id").asInteger();
            Clock::setOffset(monday + week * kWeek - kMinute);
            const std::optional<Gacha> before = findGacha(tables, id);
            if (!before) continue;
            setDraws(account, *before, 1);
            const std::map<int, double> units = unitsOf(*before);
            Clock::setOffset(monday + week * kWeek + kMinute);
            const std::optional<Gacha> after = findGacha(tables, id);
            const bool isTheSame = after && countDraws(account, *after) == 1 && unitsOf(*after) == units;
            EXPECT_EQ(before->end == Gacha::kNever, isTheSame) << before->name;
        }
    Clock::setOffset(0);
}

/// Who stands on a poster is all that players see of some draws before they pay.
TEST_F(GachaRules, OnItsPosterStandsWhoMayCome)
{
    struct Case {
        const char* poster;
        int64_t gacha;
        int leastRarity = UnitKind::kN;
    };
    const Case kCases[] = {{"gasha_title_base.png", kStar},
                           {"gasha_frame_beginners_1.png", kBeginners},
                           {"gasha_frame_beginners_2.png", kBeginners},
                           {"gasha_frame_beginners_3.png", kBeginners},
                           {"gasha_frame_select_top.png", 151},
                           {"gasha_frame_select_compensation_top.png", 152},
                           {"gasha_bnr_fr_2.png", kFriend},
                           {"ticket_gasha_bnr_1.png", 171},
                           {"gasha_frame_ceelo.png", 131, UnitKind::kSR}}; // that three of a kind win
    gorvanBase::Data::yajlJson::Parser groups;
    groups.parse(gorvanBase::IO::File::read("content/art/pictures/gacha.json").value());
    const auto heroesOf = [&](const char* poster) {
        for (const std::string& group : groups.getRoot().getKeys())
            if (const ValueMediator picture =
                    groups.getRoot().getMember(group).getValue("pictures").getMember(poster))
                return picture.getValue("heroes");
        return ValueMediator();
    };
    Account account = newPlayer();
    for (const Case& one : kCases) {
        setDraws(account, gacha(one.gacha), 1); // the first is the guide's choice
        const Chances chances = chancesOf(account, gacha(one.gacha));
        EXPECT_GT(heroesOf(one.poster).getLength(), 0U) << one.poster;
        for (const ValueMediator hero : heroesOf(one.poster)) {
            const int number = whole(hero.getValue("unit"));
            EXPECT_TRUE(std::ranges::any_of(chances.all(),
                                            [&](const Chances::Chance& chance) {
                                                return chance.unit->number == number &&
                                                       chance.unit->rarity >= one.leastRarity;
                                            }))
                << one.poster << " " << number;
        }
    }
}

class GachaTop : public QuestServerTest {};

TEST_F(GachaTop, OffersWhatThePlayerCanDraw)
{
    command("set diamonds 7");
    const Reply top = client.get("/gashas");
    EXPECT_TRUE(top["gasha_payment/101/workable"].asBoolean());
    EXPECT_FALSE(top["gasha_payment_pack/102/workable"].asBoolean());
    EXPECT_EQ(top["gasha_payment_pack/102/non_workable_message"].asString(), "ダイヤが足りません。");
    EXPECT_EQ(top["gasha_tickets"].getLength(), 2U);
    EXPECT_GT(client.get("/gashas/101/confirm")["transaction_id"].asInteger(), 0);
    EXPECT_EQ(client.get("/gashas/102/confirm")["errors/code"].asInteger(), 11005);
    EXPECT_EQ(client.get("/gashas/999/confirm")["errors/code"].asInteger(), 11005);
}

// A second draw under a key that has one place, or a misspelt key, would never be seen.
TEST_F(GachaTop, OffersEveryDrawOfTheTable)
{
    std::string offered = copyOf(client.get("/gashas").json.getRoot()).serialize().value();
    setNow("2026-01-14T12:00:00"); // in the week of the star fair
    client.logIn(kInstallation);
    offered += copyOf(client.get("/gashas").json.getRoot()).serialize().value();
    const Tables tables(kTables);
    for (const ValueMediator line : tables.get("gachas").getValue("gachas"))
        EXPECT_THAT(offered, testing::ContainsRegex("\"id\":" + line.getValue("id").asNumber() + "[,}]"));
}

// Each draw of a round has its own promise, and the rates tell of the next one.
TEST_F(GachaTop, TheFairKeepsWhatEachOfItsPacksPromises)
{
    EXPECT_EQ(client.get("/gashas/104/confirm")["errors/code"].asInteger(), 11005) << "it's not the week";
    setNow("2026-01-14T12:00:00");
    client.logIn(kInstallation);
    command("set capacity 300");
    struct Case {
        int64_t price;
        const char* rates; ///< the list of what the last unit may be
        size_t units;
        const char* mark;
    };
    const Case kRound[] = {{25, "first_time_sr_ssr/ssr_unit", 7, "invoked_discount"},
                           {50, "first_time_sr_ssr/ssr_unit", 7, ""},
                           {50, "ssr_confirm/ssr_unit", 7, "can_draw_number_count_bonus"},
                           {50, "eye_catch/ssr_unit", 4, "can_draw_number_count_bonus"},
                           {0, "first_time_sr_ssr/ssr_unit", 7, ""},
                           {25, "first_time_sr_ssr/ssr_unit", 7, "invoked_discount"}};
    for (const Case& one : kRound) {
        command("set diamonds 50");
        const Reply top = client.get("/gashas");
        const ValueMediator pack = top["gasha_payment_pack/104"];
        EXPECT_EQ(pack.getValue("price").asInteger(), one.price);
        for (const char* mark : {"invoked_discount", "can_draw_number_count_bonus"})
            EXPECT_EQ(pack.getValue(mark).asBoolean(), std::string(mark) == one.mark) << mark;
        EXPECT_EQ(client.get("/gashas/104/draw_probability")[one.rates].getLength(), one.units) << one.rates;
        const Reply drawn = client.post(
            "/gashas/104/execution",
            {{"transaction_id", client.get("/gashas/104/confirm")["transaction_id"].asInteger()}});
        if (std::string(one.mark) == "can_draw_number_count_bonus")
            EXPECT_EQ(drawn["user_get_cards"].getValue(9).getValue("rarity").asInteger(), 400);
        command("has diamonds " + std::to_string(50 - one.price));
    }
}

TEST_F(GachaTop, ADrawEndsWithItsCampaignOrWithTheUnitsOfItsDay)
{
    setNow("2026-01-06T12:00:00"); // a Tuesday
    replaceTable("campaigns", R"({"calendar": {"flash": {"every": 100000, "days": 2, "day": )" +
                                  std::to_string(Calendar::today()) + "}}}");
    replaceTable("gachas", R"({"gachas": [
        {"id": 1, "listed": "gasha_free", "price": "friend_points 50", "picks_up": true},
        {"id": 2, "listed": "gasha_free_pack", "price": "friend_points 50", "campaign": "flash"},
        {"id": 3, "listed": "gasha_narrow_payment", "price": "bought_diamonds 5", "of_today": true}]})");
    replaceTable("exchange_places", "{}");
    GameServerTest::start();
    client = Client(*server);
    client.logIn(kInstallation);
    const Reply top = client.get("/gashas");
    EXPECT_EQ(top["gasha_free/end_at"].asString(), "1/12 04:00");
    EXPECT_EQ(top["gasha_free_pack/end_at"].asString(), "1/08 04:00");
    EXPECT_EQ(top["gasha_narrow_payment/end_at"].asString(), "1/07 04:00");
    EXPECT_TRUE(top["gasha_narrow_payment/magnifying_glass_view_flag"].asBoolean()) << "it's the last day";
}

TEST_F(GachaTop, SomeEndADayBeforeTheirExchange)
{
    command("set bought_diamonds 50");
    const char kWeekly[] = "gasha_payment_pack_with_bonus_limited_times";
    Reply top = client.get("/gashas");
    EXPECT_FALSE(top["cee_lo/has_term_finished"].asBoolean());
    EXPECT_FALSE(top[kWeekly].getValue(0).getValue("has_gasha_term_finished").asBoolean());
    EXPECT_TRUE(client.get("/ceelos/131/confirm")["transaction_id"]);
    setNow("2026-01-11T12:00:00");
    client.logIn(kInstallation);
    top = client.get("/gashas");
    EXPECT_TRUE(top["cee_lo/has_term_finished"].asBoolean());
    EXPECT_TRUE(top[kWeekly].getValue(0).getValue("has_gasha_term_finished").asBoolean());
    EXPECT_EQ(client.get("/ceelos/131/confirm")["errors/code"].asInteger(), 11005);
}

} // namespace
} // namespace server
