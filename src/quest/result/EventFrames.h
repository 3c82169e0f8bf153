#pragma once

#include "battle/store/DungeonData.h"
#include "battle/store/QuestExits.h"
#include "engine/scene/node.h"

#include <vector>

/// What a quest has added to the running events: a panel for each that it has added anything to.
namespace EventFrames {

/// They hang from the top of the screen, one below the other, and fade in after `wait` seconds. Those that
/// would cover the line that leads on are a page of their own.
std::vector<engine::Ref<engine::Node>> createPages(const DungeonData& session, const QuestExits& exits,
                                                   float wait);

} // namespace EventFrames
