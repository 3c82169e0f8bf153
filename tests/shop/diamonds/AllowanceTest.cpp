#include "shop/diamonds/GoodsInfo.h"

#include <gtest/gtest.h>

TEST(Allowance, KeepsWhatAYoungPlayerMayStillBuyThisMonth)
{
    const std::vector<GoodsInfo> goods = {
        {.id = 1, .price = 120}, {.id = 2, .price = 600}, {.id = 3, .price = 1800}};
    const struct {
        Allowance allowance;
        size_t kept;
    } cases[] = {
        {{1, 1'000'000}, 3}, // adults buy what they like
        {{2, 18'200}, 3},    {{2, 18'201}, 2}, {{2, 19'900}, 0},
        {{3, 4'400}, 2},     {{3, 4'401}, 1},  {{3, 6'000}, 0}, // bought before the birthday was told, say
        {{0, 0}, 0},                                            // who hasn't told it buys nothing
    };
    for (const auto& one : cases)
        EXPECT_EQ(one.allowance.affordable(goods).size(), one.kept)
            << one.allowance.ageRange << " has spent " << one.allowance.monthlyPayment;
}
