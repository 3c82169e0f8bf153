#pragma once

#include "engine/base/callback.h"
#include "engine/sprite/sprite.h"
#include "quest/map/StageMapInfo.h"

/// The small panel in the corner of a stage's quests: the treasure, and around it each quest's drop target
/// with the quest's number. A target that has dropped just now stays covered: its popup reveals it.
namespace QuestDropPanel {

/// Lessons, lotteries, ticket stages and most modes collect nothing.
bool isShownFor(const StageMapSpotInfo& spot);
engine::Ref<engine::Sprite> create(const StageMapSpotInfo& spot, const engine::Callback& tapped);

/// Where quest `number` of `count` stands on the panel.
engine::Point mGetDropItemPosition(int number, int count);

} // namespace QuestDropPanel
