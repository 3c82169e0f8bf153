#pragma once

#include "engine/scene/scene.h"

/// Lets a screen go on showing the one that is left, as long as it has nothing to show of its own: the
/// display would flash black. Gives the picture, which may go then; null when there is none.
engine::Node* showStillPicture(engine::Node* screen, const engine::Ref<engine::Scene>& left);
