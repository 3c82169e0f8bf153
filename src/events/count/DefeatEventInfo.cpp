#include "events/count/DefeatEventInfo.h"

#include "game/core/json/FieldReader.h"
#include "game/core/records/GameStruct.h"

#include <algorithm>

namespace {

void readReward(JSON::Value json, DefeatEventRewardInfo& reward)
{
    const JSON::FieldReader read(json);
    read("id", reward.id);
    read("reward_type", reward.rewardType);
    read("text", reward.text);
    read("defeat_count", reward.defeatCount);
    read("loop_defeat_count_cycle", reward.loopDefeatCountCycle);
    read("receive_status", reward.receiveStatus);
    GiftUtil::readGift(read, reward.gift);
    if (reward.isUnit()) GameStruct::createUserCardInfo(json.getValue("card_info"), reward.cardInfo);
}

} // namespace

void readDefeatEvent(JSON::Value answer, tDefeatEventInfo& event, std::vector<DefeatEventRewardInfo>& rewards)
{
    const JSON::FieldReader read(answer);
    read("defeat_count_event_id", event.defeatCountEventId);
    read("total_defeat_count", event.totalDefeatCount);
    read("user_defeat_count", event.userDefeatCount);
    read("start_at", event.startAt);
    read("end_at", event.endAt);
    read("reward_expire_at", event.rewardExpireAt);
    read("character_names", event.characterNames);
    read("stage_names", event.stageNames);
    read("defeat_count_event_rewards", rewards, readReward);
}

std::vector<size_t> orderOfRewards(const std::vector<DefeatEventRewardInfo>& rewards, int32_t rewardType)
{
    std::vector<size_t> order;
    for (size_t i = 0; i < rewards.size(); ++i)
        if (rewards[i].rewardType == rewardType) order.push_back(i);
    std::ranges::stable_partition(
        order, [&](size_t i) { return rewards[i].receiveStatus != DefeatEventRewardInfo::kReceived; });
    return order;
}
