#include "units/box/UnitSale.h"

#include "tests/support/MemoryAssets.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

constexpr int32_t kGoldFrog = 46, kFox = 2;

UserCardInfo unit(int64_t id, int32_t number, int32_t rarity)
{
    UserCardInfo card;
    card.userCardId = id;
    card.number = number;
    card.rarity = rarity;
    card.disposalMoney = 100;
    card.disposalRing = 1;
    return card;
}

} // namespace

TEST(BulkSale, TakesAllGoldFrogsAndNobodyElseWhoIsRareOrGrey)
{
    const MemoryAssets assets{{{"unit_frog_info.json", R"({"gold_frog_numbers": [46]})"}}};
    const BulkSale sale =
        BulkSale::of({unit(5, kGoldFrog, 100), unit(4, kGoldFrog, 300), unit(1, kFox, 100),
                      unit(2, kFox, 200), unit(3, kFox, 199), unit(6, kGoldFrog, 100), unit(7, kFox, 100)},
                     [](const UserCardInfo& unit) { return unit.userCardId >= 6; });
    EXPECT_THAT(sale.goldFrogs.userCardIds, ElementsAre(4, 5));
    EXPECT_THAT(sale.plainUnits.userCardIds, ElementsAre(1, 3));

    UnitSale both = sale.goldFrogs;
    both.add(sale.plainUnits);
    EXPECT_THAT(both.userCardIds, ElementsAre(4, 5, 1, 3));
    EXPECT_EQ(both.money, 400);
    EXPECT_EQ(both.rings, 4);
    EXPECT_EQ(both.highestRarity, 300);
}
