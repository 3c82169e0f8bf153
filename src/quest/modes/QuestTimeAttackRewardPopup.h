#pragma once

#include "engine/scene/node.h"
#include "quest/map/StageMapTimeAttackInfo.h"

/// What a time attack gives for which time: once for the best time, and again for each run.
namespace QuestTimeAttackRewardPopup {

void show(engine::Node* screen, const StageMapTimeAttackInfo& record);

} // namespace QuestTimeAttackRewardPopup
