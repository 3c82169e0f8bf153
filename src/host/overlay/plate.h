#pragma once

#include "engine/scene/node.h"

namespace host {

/// A round plate with an edge, for texts of the system. The shell brings no pictures.
engine::Ref<engine::Node> plate(engine::Size size, engine::Colour ground, engine::Colour edge,
                                int opacity = 255);

} // namespace host
