#pragma once

#include "engine/scene/node.h"

/// Triangles that point at the edges of what the player is to touch. It's placed at the middle of that.
class PointerTriangle : public engine::Node {
public:
    enum kType {
        kTop = 0,
        kBottom = 1,
        kLeft = 2,
        kRight = 3,
        kTopAndBottom = 4,
        kLeftAndRight = 5,
        kAllSides = 6,
    };

    /// `size` is that of the thing pointed at.
    static engine::Ref<PointerTriangle> create(int type, engine::Size size);

private:
    void addPointer(engine::Point place, float rotation);
};
