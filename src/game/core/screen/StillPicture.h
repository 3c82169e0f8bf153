#pragma once

#include "engine/scene/scene.h"

/// Lets a screen go on showing the one that is left, as long as it has nothing to show of its own: the display
/// would flash black.
void showStillPicture(engine::Node* screen, const engine::Ref<engine::Scene>& left);
