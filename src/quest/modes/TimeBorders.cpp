/*
 * Compares a time with a list of borders, and relies on their order: the last is the hardest.
 */
#include "quest/modes/TimeBorders.h"

#include <algorithm>

bool TimeBorders::hasReachedAll(const Borders& borders, int time)
{
    return !borders.empty() && isReached(borders.back(), time);
}

std::vector<RewardInfo> TimeBorders::rewardsToShow(const StageMapTimeAttackInfo& record)
{
    const Borders& borders = record.bestTimeRewards;
    // With borders of 300, 200 and 100, a best time of 250 finds 200, and exactly 200 finds 100,
    // since an equal time counts as reached.
    const auto next = std::ranges::find_if(borders, [&](const TimeAttackRewardInfo& border) {
        return record.bestTime == 0 || border.time < record.bestTime;
    });
    if (next != borders.end() && !next->rewards.empty()) return next->rewards;
    if (borders.empty() || borders.back().time < record.bestTime) return {};
    return borders.back().rewards;
}
