#pragma once

#include "engine/base/geometry.h"

#include <array>

namespace gorvanThirdParty::SpriteStudio::ss5 {

/// How a part is turned, scaled and moved in three dimensions. It's seen from straight ahead, so depth moves
/// nothing.
struct Pose {
    std::array<std::array<float, 3>, 3> rows{{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}}};
    engine::Point place;

    Pose operator*(const Pose& inner) const;
    /// As the plane of the screen sees it.
    engine::Transform flat() const
    {
        return {rows[0][0], rows[1][0], rows[0][1], rows[1][1], place.x, place.y};
    }

    static Pose moved(engine::Point place);
    static Pose scaled(float x, float y);
    /// About x, then y, then z; degrees, counter-clockwise.
    static Pose turned(float x, float y, float z);
};

} // namespace gorvanThirdParty::SpriteStudio::ss5
