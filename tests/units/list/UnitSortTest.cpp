#include "tests/game/ui/PlayerFiles.h"
#include "units/list/UnitTableSort.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::ElementsAreArray;
using Sort = UnitTableSort;
using Filter = UnitTableFilter;

namespace {

enum Element { kWhite = 1, kBlack = 2, kRed = 5, kMaterial = 6, kSilver = 8 };

std::vector<int64_t> sorted(std::vector<UserCardInfo> units, int type, bool isFiltered = false)
{
    Sort::sort(units, type, isFiltered);
    std::vector<int64_t> ids;
    for (const UserCardInfo& unit : units)
        ids.push_back(unit.userCardId);
    return ids;
}

} // namespace

TEST(UnitSort, EachOrderComparesItsKeysAndThenTheCommonOnes)
{
    const std::vector<UserCardInfo> units = {
        {.userCardId = 1, .level = 9, .maxLevel = 40, .rarity = 300, .mainElementNumber = kSilver},
        {.userCardId = 2, .level = 5, .maxLevel = 5, .rarity = 300, .mainElementNumber = kWhite},
        {.userCardId = 3,
         .level = 1,
         .maxLevel = 40,
         .rarity = 400,
         .mainElementNumber = kMaterial,
         .character = {.isFrog = true}},
        {.userCardId = 4, .level = 9, .maxLevel = 40, .rarity = 200, .mainElementNumber = kWhite},
        {.userCardId = 5, .level = 9, .maxLevel = 40, .rarity = 200, .mainElementNumber = kWhite},
    };
    struct Case {
        int type;
        std::vector<int64_t> expected;
    };
    const Case cases[] = {
        {Sort::kCommon, {2, 5, 4, 1, 3}},
        {Sort::kLevel, {5, 4, 1, 2, 3}},
        {Sort::kRarity, {3, 2, 1, 5, 4}},
        {Sort::kCompMaterial, {3, 5, 4, 2, 1}},
        {Sort::kOldestId, {1, 2, 3, 4, 5}},
        {Sort::kUnitLimit, {2, 5, 4, 1, 3}},
        {Sort::kUnitSell, {5, 4, 2, 1, 3}},
        {Sort::kUnsorted, {1, 2, 3, 4, 5}},
        {99, {1, 2, 3, 4, 5}},
    };
    for (const Case& one : cases)
        EXPECT_THAT(sorted(units, one.type), ElementsAreArray(one.expected)) << one.type;
}

TEST(UnitSort, SumsOfLargeNumbersCount)
{
    constexpr int64_t kHuge = 3'000'000'000;
    EXPECT_THAT(sorted({{.userCardId = 1, .hitPoint = 1, .attack = kHuge},
                        {.userCardId = 2, .hitPoint = kHuge, .attack = kHuge},
                        {.userCardId = 3, .hitPoint = 2, .attack = 2}},
                       Sort::kTotal),
                ElementsAre(2, 1, 3));
}

TEST(UnitSort, ThoseThatPassTheFilterComeFirst)
{
    const std::vector<UserCardInfo> units = {{.userCardId = 1, .level = 9},
                                             {.userCardId = 2, .level = 1, .passesFilter = true},
                                             {.userCardId = 3, .level = 5, .passesFilter = true}};
    EXPECT_THAT(sorted(units, Sort::kLevel, true), ElementsAre(3, 2, 1));
    EXPECT_THAT(sorted(units, Sort::kUnsorted, true), ElementsAre(3, 2, 1)) << "each group in common order";
    EXPECT_THAT(sorted(units, Sort::kLevel), ElementsAre(1, 3, 2));
}

TEST(UnitSort, SomeListsRememberTheirOrderAndOthersAlwaysOpenAlike)
{
    struct Case {
        Sort::Context context;
        int atFirst, afterHitPoints;
    };
    const Case cases[] = {
        {Filter::kUnits, Sort::kCommon, Sort::kHitPoint},
        {Filter::kLimitBreak, Sort::kUnitLimit, Sort::kUnitLimit},
        {Filter::kFusionMaterials, Sort::kCompMaterial, Sort::kHitPoint},
        {Filter::kBreakSkills, Sort::kUnitAntiSkill, Sort::kUnitAntiSkill},
        {Filter::kSale, Sort::kUnitSell, Sort::kHitPoint},
        {Filter::kAssistSlot, Sort::kCommon, Sort::kHitPoint},
    };
    const PlayerFiles files;
    for (const Case& one : cases) {
        EXPECT_EQ(Sort::getSortType(one.context), one.atFirst);
        Sort::setSortType(one.context, Sort::kHitPoint);
        EXPECT_EQ(Sort::getSortType(one.context), one.afterHitPoints);
    }
    EXPECT_EQ(Sort::getSortType(Filter::kBulkSelection), Sort::kHitPoint) << "shares the unit list's";
    EXPECT_EQ(Sort::clampSortType(Filter::kSale, 27), Sort::kUnitSell);
}
