/*
 * Checks that a double loses its fraction towards zero and stops at the range of the target type:
 * 3e9 fits 64 bits but gives INT32_MAX as an int, and NaN gives 0.
 */
#include "framework/core/util/toInteger.h"

#include <cmath>
#include <gtest/gtest.h>

TEST(ToInteger, CutsTheFractionAndStopsAtTheEnds)
{
    struct Case {
        double number;
        int64_t wide;
        int narrow;
    };
    const Case kCases[] = {
        {2.9, 2, 2},
        {-2.9, -2, -2},
        {3e9, 3'000'000'000, INT32_MAX},
        {-3e9, -3'000'000'000, INT32_MIN},
        {1e30, INT64_MAX, INT32_MAX},
        {-INFINITY, INT64_MIN, INT32_MIN},
        {NAN, 0, 0},
    };
    for (const Case& c : kCases) {
        EXPECT_EQ(toInteger(c.number), c.wide) << c.number;
        EXPECT_EQ(toInteger<int>(c.number), c.narrow) << c.number;
    }
}
