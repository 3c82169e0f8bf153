#include "events/point/AchieveExchangePanels.h"

#include <gtest/gtest.h>

namespace {

constexpr int kNotYet = tRewardInfo::kNotAchieved, kWaiting = tRewardInfo::kReceivable,
              kReceived = tRewardInfo::kReceived;

tRewardInfo reward(int64_t point, int status, int64_t loop = 0, int type = tRewardInfo::kPersonal)
{
    tRewardInfo made;
    made.rewardType = type;
    made.point = point;
    made.loopPoint = loop;
    made.receiveStatus = status;
    return made;
}

TEST(NextAchievement, IsTheFirstThatIsNotReached)
{
    const struct {
        const char* name;
        std::vector<tRewardInfo> rewards;
        int64_t next, waiting; ///< at 2200 points; -1 for none
    } kCases[] = {
        {"nothing to achieve", {reward(500, kNotYet, 0, tRewardInfo::kExchange)}, -1, 0},
        {"one to come", {reward(100, kReceived), reward(2000, kWaiting), reward(3000, kNotYet)}, 3000, 1},
        {"all reached, one comes again", {reward(1000, kWaiting, 500), reward(2000, kWaiting)}, 2500, 4},
        {"all received", {reward(100, kReceived), reward(200, kReceived)}, 100, 0},
    };
    for (const auto& c : kCases) {
        PointEventData data;
        data.rewards = c.rewards;
        data.event.totalEventPoint = 2200;
        const tRewardInfo* next = findNextAchievement(data);
        EXPECT_EQ(next ? GetNextPoint(*next, 2200) : -1, c.next) << c.name;
        EXPECT_EQ(getReceivableCount(data), c.waiting) << c.name;
    }
}

} // namespace
