#include "events/count/DefeatEventInfo.h"
#include "events/count/StageClearCountInfo.h"

#include <gtest/gtest.h>

namespace {

using Reward = StageClearCountRewardInfo;

TEST(StageClearCount, ARewardIsDueOnceOrAgainAndAgain)
{
    const Reward once{.rewardType = Reward::kTotal, .clearCount = 100};
    const Reward own{.rewardType = Reward::kUser, .clearCount = 3};
    const Reward loop{
        .rewardType = Reward::kTotalLoop, .clearCount = 100, .loopClearCount = 50, .maxLoopClearCount = 1000};
    const Reward endless{.rewardType = Reward::kTotalLoop, .clearCount = 100};
    const struct {
        const char* name;
        Reward reward;
        int64_t total;
        int32_t own, received;
        Reward::State state;
    } kCases[] = {
        {"all are there", once, 100, 1, 0, Reward::State::Receivable},
        {"no part in it", once, 100, 0, 0, Reward::State::NotYet},
        {"received", once, 0, 0, 1, Reward::State::Finished},
        {"billions are there", once, 3'000'000'000, 1, 0, Reward::State::Receivable},
        {"one short", own, 999, 2, 0, Reward::State::NotYet},
        {"the player is there", own, 0, 3, 0, Reward::State::Receivable},
        {"the first of a loop", loop, 100, 1, 0, Reward::State::Receivable},
        {"up to date", loop, 230, 1, 3, Reward::State::NotYet},
        {"the next", loop, 250, 1, 3, Reward::State::Receivable},
        {"at the end", loop, 1001, 1, 3, Reward::State::Finished},
        {"a loop without steps", endless, 500, 1, 0, Reward::State::NotYet},
        {"another type", {.rewardType = 4}, 500, 1, 0, Reward::State::NotYet},
    };
    for (const auto& c : kCases) {
        Reward reward = c.reward;
        reward.receivedCount = c.received;
        EXPECT_EQ(reward.state({.totalClearCount = c.total, .userClearCount = c.own}), c.state) << c.name;
    }
}

TEST(StageClearCount, ALoopIsReceivedAsOftenAsItWasDue)
{
    Reward loop{
        .rewardType = Reward::kTotalLoop, .clearCount = 100, .loopClearCount = 50, .maxLoopClearCount = 1000};
    for (const auto& [total, received] : {std::pair{230, 3}, {230, 3}, {330, 5}}) {
        loop.noteReceipt({.totalClearCount = total, .userClearCount = 1});
        EXPECT_EQ(loop.receivedCount, received) << total;
    }
}

TEST(DefeatEvent, ReceivedRewardsComeLast)
{
    const auto reward = [](int32_t type, int32_t status) {
        return DefeatEventRewardInfo{.rewardType = type, .receiveStatus = status};
    };
    const std::vector<DefeatEventRewardInfo> rewards = {reward(2, 2), reward(2, 1), reward(1, 1),
                                                        reward(2, 2), reward(2, 0), reward(3, 1)};
    EXPECT_EQ(orderOfRewards(rewards, DefeatEventRewardInfo::kUser), (std::vector<size_t>{1, 4, 0, 3}));
    EXPECT_EQ(orderOfRewards(rewards, DefeatEventRewardInfo::kTotal), std::vector<size_t>{2});
}

} // namespace
