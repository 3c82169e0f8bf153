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
        BulkSale::of({unit(1, kGoldFrog, 300), unit(2, kGoldFrog, 100), unit(3, kFox, 100),
                      unit(4, kFox, 200), unit(5, kFox, 199), unit(6, kGoldFrog, 100), unit(7, kFox, 100)},
                     [](const UserCardInfo& unit) { return unit.userCardId >= 6; });
    EXPECT_THAT(sale.goldFrogs.userCardIds, ElementsAre(1, 2));
    EXPECT_THAT(sale.plainUnits.userCardIds, ElementsAre(3, 5));

    UnitSale both = sale.plainUnits;
    both.add(sale.goldFrogs);
    EXPECT_EQ(both.count(), 4u);
    EXPECT_EQ(both.money, 400);
    EXPECT_EQ(both.rings, 4);
    EXPECT_EQ(both.highestRarity, 300);
}
