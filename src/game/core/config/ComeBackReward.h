#pragma once

#include "game/core/json/JSON.h"

#include <cstdint>
#include <optional>
#include <string>

/// What a player gets who comes back after a long time.
struct tComeBackRewardInfo {
    int32_t contentId = 0;
    std::string contentType;
    std::string text;
    int32_t number = 0;
    int32_t rarity = 0;
    bool onlySupport = false;
    std::string rewardGrantOn;
};

namespace ComeBackReward {

/// Nothing when the server's answer names no content.
std::optional<tComeBackRewardInfo> createComeBackRewardInfo(JSON::Value json);

} // namespace ComeBackReward
