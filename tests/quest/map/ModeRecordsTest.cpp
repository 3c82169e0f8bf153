#include "quest/map/StageMapSoulPokerInfo.h"
#include "quest/map/StageMapTimeAttackInfo.h"

#include <gtest/gtest.h>

TEST(SoulPoker, RanksAndTurns)
{
    StageMapSoulPokerInfo info;
    EXPECT_FALSE(info.updateRank()) << "no rates";
    info.successRates = {100, 100, 100, 100};
    for (const int rank : {1, 2, 3, 2, 3}) {
        EXPECT_TRUE(info.updateRank());
        EXPECT_EQ(info.rank, rank);
    }
    info.successRates[3] = -1;
    EXPECT_FALSE(info.updateRank());
    EXPECT_EQ(info.rank, 3);

    info.updateWaitCount();
    info.updateWaitCount();
    EXPECT_EQ(info.getRestWaitCount(), 1);
    EXPECT_FALSE(info.isForceRepopTiming());
    info.updateWaitCount();
    EXPECT_EQ(info.getRestWaitCount(), 0);
    EXPECT_TRUE(info.isForceRepopTiming());
}

TEST(TimeAttack, TheFasterTimeIsTheBest)
{
    const auto isBest = [](int32_t best, int32_t now) {
        return StageMapTimeAttackInfo{.bestTime = best, .newTime = now}.isBestScore();
    };
    EXPECT_TRUE(isBest(0, 1));
    EXPECT_FALSE(isBest(0, 0));
    EXPECT_TRUE(isBest(100, 99));
    EXPECT_FALSE(isBest(100, 100));
}
