#pragma once

#include "game/core/records/RewardInfo.h"

#include <cstdint>
#include <vector>

/// What a quest gives whoever is fast enough.
struct TimeAttackRewardInfo {
    int32_t time = 0; ///< in milliseconds
    std::vector<RewardInfo> rewards;
};

/// A quest against the clock. Times are milliseconds.
struct StageMapTimeAttackInfo {
    int32_t bestTime = 0; ///< 0: none yet
    int32_t newTime = 0;  ///< of the latest run
    std::vector<TimeAttackRewardInfo> timeRewards;
    std::vector<TimeAttackRewardInfo> bestTimeRewards;
    std::vector<TimeAttackRewardInfo> missionRewards;

    bool isBestScore() const { return newTime > 0 && (bestTime == 0 || newTime < bestTime); }
};
