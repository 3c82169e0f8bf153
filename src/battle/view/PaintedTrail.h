#pragma once

#include "engine/scene/node.h"

#include <vector>

namespace Zyn {

class Battle;

/// The paint that some units leave on the floor, and how much of the floor it covers.
class PaintedTrail {
public:
    explicit PaintedTrail(Battle& battle) : battle_(battle) {}

    /// At set-up; a resumed battle gets its paint back.
    void mInitBackgroundEffectLayer();
    /// Paints where the actor is.
    void mUpdateMoveBackgroundEffect();
    /// Bakes the marks into one picture once there are many.
    void mRenderMoveBackgroundEffect();
    /// At the end of an action that has painted.
    void measure();
    /// From 0 to 1.
    float mGetMoveBackgroundEffectFillRaito();
    void mRemoveMoveBackgroundEffect();

    std::vector<engine::Point> points; ///< painted since the unit was picked
    float radiusFactor = 0;
    float fillRate = 0;
    bool isDrawn = false; ///< since the last launch

private:
    [[maybe_unused]] Battle& battle_;
};

} // namespace Zyn
