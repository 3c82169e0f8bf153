#include "home/bonus/SupportBonus.h"

#include "game/core/json/FieldReader.h"
#include "game/core/util/UtilFunc.h"

namespace {

void readFellow(JSON::Value json, SupportBonusInfo& fellow)
{
    const JSON::FieldReader read(json);
    read("user_id", fellow.userId);
    read("name", fellow.name);
    read("from_fellow_rank", fellow.fromFellowRank);
    read("to_fellow_rank", fellow.toFellowRank);
    read("from_pre_fellow_rank", fellow.fromPreFellowRank);
    read("to_pre_fellow_rank", fellow.toPreFellowRank);
    read("fellow_badge_id", fellow.fellowBadgeId);
}

void createFriendBonusRewardInfo(JSON::Value json, FriendBonusReawrdInfo& reward)
{
    const JSON::FieldReader read(json);
    read("reward_type", reward.contentType);
    read("name", reward.name);
    read("quantity", reward.quantity);
    if (reward.contentType != "Card") return;
    read("number", reward.number);
    read("rarity", reward.rarity);
    read("main_element", reward.mainElement);
    read("only_support", reward.onlySupport);
}

} // namespace

std::string FriendBonusReawrdInfo::text() const
{
    const std::string rank = contentType == "Card" ? " " + UtilFunc::createRarityString(rarity) : "";
    return name + rank + " x" + std::to_string(quantity);
}

SupportBonus SupportBonus::read(JSON::Value json)
{
    SupportBonus bonus;
    const JSON::FieldReader read(json);
    read("support_count", bonus.supportCount);
    read("favorable_fellow_support_count", bonus.favorableFellowSupportCount);
    read("support_point", bonus.supportPoint);
    read("gasha_exec_count", bonus.gashaExecCount);
    read("next_rank", bonus.nextRank);
    read("fellows", bonus.fellows, readFellow);
    bonus.hasFellows = !bonus.fellows.empty();
    std::erase_if(bonus.fellows, [](const SupportBonusInfo& fellow) { return !fellow.hasRisen(); });
    read("rewards", bonus.rewards, createFriendBonusRewardInfo);
    read("next_rewards", bonus.nextRewards, createFriendBonusRewardInfo);
    return bonus;
}
