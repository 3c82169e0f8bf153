#pragma once

#include "game/core/json/JSON.h"

#include <cstdint>
#include <string>
#include <vector>

/// A friend who has come closer through the help of the player's unit, or whom the player has come closer.
struct SupportBonusInfo {
    int64_t userId = 0;
    std::string name;
    int32_t fromFellowRank = 0;
    int32_t toFellowRank = 0;
    int32_t fromPreFellowRank = 0; ///< the ranks before
    int32_t toPreFellowRank = 0;
    int32_t fellowBadgeId = 0;

    bool hasRisen() const { return fromPreFellowRank < fromFellowRank || toPreFellowRank < toFellowRank; }
};

struct FriendBonusReawrdInfo {
    std::string contentType;
    std::string name;
    int32_t quantity = 0;
    // Only units have these.
    int32_t number = 0;
    int32_t rarity = 0;
    int32_t mainElement = 0;
    bool onlySupport = false;

    /// "ヒバナ SR x1"
    std::string text() const;
};

/// What the player's unit has earned by helping friends since the last visit.
struct SupportBonus {
    int32_t supportCount = 0;
    int32_t favorableFellowSupportCount = 0;
    int32_t supportPoint = 0;
    int32_t gashaExecCount = 0; ///< draws that the points are good for
    int32_t nextRank = 0;
    bool hasFellows = false;               ///< also when none of them has risen
    std::vector<SupportBonusInfo> fellows; ///< those that have risen
    std::vector<FriendBonusReawrdInfo> rewards;
    std::vector<FriendBonusReawrdInfo> nextRewards;

    static SupportBonus read(JSON::Value json);
};
