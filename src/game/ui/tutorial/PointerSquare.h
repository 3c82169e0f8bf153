#pragma once

#include "engine/scene/node.h"

/// A pulsing frame over what the player is to touch. It's placed at the middle of that.
class PointerSquare : public engine::Node {
public:
    static engine::Ref<PointerSquare> create(float scaleX, float scaleY);
};
