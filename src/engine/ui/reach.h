#pragma once

#include "engine/scene/node.h"

namespace engine {

/// Whether a finger at this place of the world lies on the node's content box.
bool isUnder(const Node& node, Point finger);

/// Whether the player can see the node's surroundings at this place: neither the node nor an ancestor is
/// hidden, and no ancestor that clips cuts the place off. So a button that was scrolled out of its list isn't
/// hit.
bool isReachable(const Node& node, Point finger);

} // namespace engine
