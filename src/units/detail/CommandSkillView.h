#pragma once

#include "engine/sprite/sprite.h"
#include "game/core/records/UserCardInfo.h"

/// A unit's command skill, as the detail and the popup of a team show it.
namespace CommandSkillView {

/// Icon, reading, name and what it does, around the node's position.
engine::Ref<engine::Node> createTexts(const UserCardInfo& unit);
/// The plate with its level, experience and cost.
engine::Ref<engine::Sprite> createGauge(const UserCardInfo& unit);

} // namespace CommandSkillView
