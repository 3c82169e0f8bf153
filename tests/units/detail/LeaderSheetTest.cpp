#include "units/detail/LeaderSheet.h"

#include <gtest/gtest.h>

TEST(LeaderSheet, TheSpecialSlotsAbilityIsTheLastRowAlsoAfterEmptySlots)
{
    const UserCardInfo unit;
    const std::vector<int32_t> abilities = {1, 2, 3};
    const std::vector<bool> specialSlots = {false, false, false, true};
    const LeaderSheet sheet{.unit = unit, .abilities = abilities, .specialSlots = specialSlots};
    EXPECT_FALSE(sheet.isSpecialRow(1));
    EXPECT_TRUE(sheet.isSpecialRow(2));
}
