#pragma once

#include "quest/map/StageMapTimeAttackInfo.h"

#include <vector>

/// Which times of a time attack the player has beaten. Its borders grow ever shorter; a time of 0 is none.
namespace TimeBorders {

using Borders = std::vector<TimeAttackRewardInfo>;

constexpr bool isReached(const TimeAttackRewardInfo& border, int time)
{
    return time > 0 && border.time >= time;
}
bool hasReachedAll(const Borders& borders, int time);

/// What the next border for the best time gives, or else the last one.
std::vector<RewardInfo> rewardsToShow(const StageMapTimeAttackInfo& record);

} // namespace TimeBorders
