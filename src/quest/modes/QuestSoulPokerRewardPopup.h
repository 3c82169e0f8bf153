#pragma once

#include "engine/scene/node.h"
#include "quest/map/StageMapSoulPokerInfo.h"

/// What a soul poker gives for how many chips: once for the best score, and again for each run. During a
/// battle its menu shows it, too.
namespace QuestSoulPokerRewardPopup {

void show(engine::Node* screen, const StageMapSoulPokerInfo& poker);

/// What the page announces: the next border of the best score, or else the last. None on the last border.
std::vector<RewardInfo> rewardsToShow(const StageMapSoulPokerInfo& poker);

} // namespace QuestSoulPokerRewardPopup
