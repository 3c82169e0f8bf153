#include "quest/stages/FountainFrogs.h"

#include <gtest/gtest.h>

TEST(FountainFrogs, TellWhenTheNextOneComes)
{
    MapInfo::Event event;
    event.effectNumbers = {1, 4};
    event.elapsedTime = 30'000;
    EXPECT_EQ(FountainFrogs::timeText(event), "あと 00:40:00");
    event.elapsedTime += 2'401;
    EXPECT_LT(FountainFrogs::secondsLeft(event), 0);
    EXPECT_EQ(FountainFrogs::timeText(event), "あと 00:00:00");
    event.elapsedTime = FountainFrogs::kNoTime;
    EXPECT_EQ(FountainFrogs::timeText(event), "ー");
}

TEST(FountainFrogs, EatUntilTheyHaveGrown)
{
    MapInfo::Event event;
    event.effectNumbers = {1, 4, 3};
    EXPECT_EQ(FountainFrogs::countGrowing(event), 2);
    EXPECT_EQ(FountainFrogs::sumOfSizes(event), 8);
}
