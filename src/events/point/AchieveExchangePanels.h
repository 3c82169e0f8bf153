#pragma once

#include "engine/scene/node.h"
#include "events/rewards/PointEventData.h"

/// Of the event in which a unit is built: two panels that lead to what the player has achieved, with the next
/// goal and a badge, and to the exchange, with its recommended reward.
engine::Ref<engine::Node> createAchieveExchangePanels();

/// The total at which a reward comes next.
int64_t GetNextPoint(const tRewardInfo& reward, int64_t total);
/// How many rewards of the player's own wait to be received.
int64_t getReceivableCount(const PointEventData& data);
/// Which of them the player works towards; null when there is none.
const tRewardInfo* findNextAchievement(const PointEventData& data);
