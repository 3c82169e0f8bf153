#include "gacha/offers/GashaOffers.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;

GashaOffers offersOf(const char* json)
{
    const std::optional<JSON::Parser> answer = JSON::parse(json);
    return GashaOffers(answer->getRoot());
}

TEST(GashaOffers, WithoutUnitsADrawIsNotOffered)
{
    const GashaOffers offers =
        offersOf(R"({"gasha_free": {"id": 1}, "gasha_free_pack": {"id": 3, "quantity": 10},
        "cee_lo": {"id": 2}, "time_attack_point": null, "recommend_cards": {"123": ["", "x"]},
        "platinum_ring": {"button_image": ""}})");
    EXPECT_FALSE(offers.friendSingle);
    EXPECT_FALSE(offers.friendMulti) << "ten are drawn only where one is";
    EXPECT_TRUE(offers.ceeLo) << "nobody knows what a throw will bring";
    EXPECT_FALSE(offers.narrow);
    EXPECT_EQ(offers.timeAttackPoint, GashaOffers::kNoTimeAttack);
    EXPECT_EQ(offers.platinumRingImage, "gsa_bnr_ring_1000.png");
    EXPECT_THAT(offers.recommendations.at(123), ElementsAre("x"));
}

TEST(GashaOffers, PairsStandInTheOrderOfTheirPriority)
{
    const GashaOffers offers = offersOf(R"({
        "gasha_payment": {"a": {"id": 1, "quantity": 1, "priority": 3}, "b": {"id": 2, "quantity": 1, "priority": 1},
                          "c": {"id": 3, "quantity": 0, "priority": 0}},
        "gasha_payment_pack": {"a": {"id": 11, "quantity": 10, "priority": 3}, "b": {"id": 12, "quantity": 10, "priority": 3}},
        "gasha_box": {"id": 4, "quantity": 1, "priority": 2}})");
    std::vector<std::pair<int, int>> ids;
    for (const PaymentGashaInfoPair& pair : offers.createPrioritizedGashaInfoList())
        ids.emplace_back(pair.single->id, pair.pack ? pair.pack->id : 0);
    EXPECT_THAT(ids, ElementsAre(std::pair(2, 0), std::pair(4, 0), std::pair(1, 11)));
}

TEST(GashaOffers, TwoDrawsForTheSameTicketsShareARowTheManyFirst)
{
    const GashaOffers offers = offersOf(R"({"gasha_tickets": [
        {"id": 1, "quantity": 1, "series": 1, "ticket_count": 5},
        {"id": 2, "quantity": 10, "series": 1, "ticket_count": 5, "plural": true},
        {"id": 6, "quantity": 5, "series": 1, "ticket_count": 5, "plural": true},
        {"id": 3, "quantity": 1, "series": 2, "ticket_count": 1},
        {"id": 4, "quantity": 10, "series": 2, "ticket_count": 1, "plural": true},
        {"id": 5, "quantity": 10, "series": 3, "ticket_count": 2, "plural": true}]})");
    std::vector<std::vector<int>> rows;
    for (const GashaOffers::TicketRow& row : offers.tickets) {
        rows.emplace_back();
        for (const auto& ticket : row)
            rows.back().push_back(ticket->id);
    }
    EXPECT_THAT(rows, ElementsAre(ElementsAre(2, 1), ElementsAre(6), ElementsAre(3), ElementsAre(5)));
}

} // namespace
