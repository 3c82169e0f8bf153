#pragma once

#include "engine/base/geometry.h"

#include <optional>

namespace host {

/// The mouse's wheel, as a finger that pulls the list under the mouse. Where there's no list it does nothing:
/// it mustn't fling a unit.
class Wheel {
public:
    /// Pulls on by so many points from a place of the design area.
    void turn(engine::Point at, engine::Point pull);
    /// Once a frame: the finger comes nearer to where it's to go, rests, and is lifted.
    void advance();

private:
    std::optional<engine::Point> finger_; ///< while it's down
    engine::Point start_;
    engine::Point left_;
    int restingFrames_ = 0;
};

} // namespace host
