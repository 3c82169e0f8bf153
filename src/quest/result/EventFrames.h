#pragma once

#include "battle/store/DungeonData.h"
#include "battle/store/QuestExits.h"
#include "engine/scene/node.h"

/// What a quest has added to the running events: a panel for each that it has added anything to.
namespace EventFrames {

/// They hang from the top of the screen, one below the other, and fade in after `wait` seconds.
engine::Ref<engine::Node> create(const DungeonData& session, const QuestExits& exits, float wait);

} // namespace EventFrames
