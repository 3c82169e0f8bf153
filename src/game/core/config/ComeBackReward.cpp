/*
 * Turns one JSON object into a reward, field by field, and takes a content_id of 0 as the sign
 * that there is none.
 */
#include "game/core/config/ComeBackReward.h"

std::optional<tComeBackRewardInfo> ComeBackReward::createComeBackRewardInfo(JSON::Value json)
{
    const int32_t contentId = JSON::getInteger32(json, "content_id");
    if (contentId == 0) return std::nullopt;
    return tComeBackRewardInfo{
        .contentId = contentId,
        .contentType = JSON::getString(json, "content_type"),
        .text = JSON::getString(json, "text"),
        .number = JSON::getInteger32(json, "number"),
        .rarity = JSON::getInteger32(json, "rarity"),
        .onlySupport = JSON::getBool(json, "only_support"),
        .rewardGrantOn = JSON::getString(json, "reward_grant_on"),
    };
}
