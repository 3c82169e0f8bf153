#pragma once

#include "engine/scene/node.h"
#include "game/core/records/RewardInfo.h"

#include <vector>

/// How the modes' pages name what can be won.
namespace RewardTexts {

/// For the first clear: one below the other, from that upper left corner on.
void addColumn(engine::Node* panel, const std::vector<RewardInfo>& rewards, engine::Point corner);
/// For the next border: around that height.
void addAround(engine::Node* panel, const std::vector<RewardInfo>& rewards, engine::Point left);

} // namespace RewardTexts
