#include "events/count/StageClearCountInfo.h"

#include "game/core/json/FieldReader.h"

namespace {

void readReward(JSON::Value json, StageClearCountRewardInfo& reward)
{
    const JSON::FieldReader read(json);
    read("id", reward.id);
    read("reward_type", reward.rewardType);
    read("clear_count", reward.clearCount);
    read("loop_clear_count", reward.loopClearCount);
    read("max_loop_clear_count", reward.maxLoopClearCount);
    read("received_count", reward.receivedCount);
    read("text", reward.text);
    GiftUtil::readGift(read, reward.gift);
}

} // namespace

void readStageClearCount(JSON::Value answer, tStageClearCountInfo& event,
                         std::vector<StageClearCountRewardInfo>& rewards)
{
    const JSON::FieldReader read(answer);
    read("clear_count_event_id", event.clearCountEventId);
    read("total_clear_count", event.totalClearCount);
    read("user_clear_count", event.userClearCount);
    read("event_start_at", event.eventStartAt);
    read("event_end_at", event.eventEndAt);
    read("reward_expire_at", event.rewardExpireAt);
    read("stage_clear_count_rewards", rewards, readReward);
}

int64_t StageClearCountRewardInfo::loops(int64_t count) const
{
    return loopClearCount > 0 && count >= clearCount ? (count - clearCount) / loopClearCount + 1 : 0;
}

/// Who hasn't won anything has no part in what all have earned.
bool StageClearCountRewardInfo::isReached(const tStageClearCountInfo& event) const
{
    switch (rewardType) {
    case kTotal: return event.userClearCount != 0 && event.totalClearCount >= clearCount;
    case kUser: return event.userClearCount >= clearCount;
    case kTotalLoop: return event.userClearCount != 0 && loops(event.totalClearCount) > receivedCount;
    default: return false;
    }
}

StageClearCountRewardInfo::State StageClearCountRewardInfo::state(const tStageClearCountInfo& event) const
{
    if (receivedCount > 0 && (rewardType != kTotalLoop || event.totalClearCount > maxLoopClearCount))
        return State::Finished;
    return isReached(event) ? State::Receivable : State::NotYet;
}

void StageClearCountRewardInfo::noteReceipt(const tStageClearCountInfo& event)
{
    receivedCount = rewardType == kTotalLoop ? loops(event.totalClearCount) : receivedCount + 1;
}
