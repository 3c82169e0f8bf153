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

    /// Holds the paint: the round marks in one child, the bars between them in another.
    enum Tag { kCirclesTag = 0, kBarsTag = 1 };
    engine::Node& layer() const { return *layer_; }
    /// Its tag is its number, from 1.
    void mDrawCircle(engine::Point point, float scale);
    /// Joins two marks, unless the unit has jumped between them.
    void mDrawSquare(engine::Point point, engine::Point previous, float scale);

    std::vector<engine::Point> points; ///< painted since the unit was picked
    float radiusFactor = 0;
    float fillRate = 0;
    bool isDrawn = false; ///< since the last launch

private:
    engine::Node& marks(Tag tag);

    [[maybe_unused]] Battle& battle_;
    engine::Ref<engine::Node> layer_ = engine::Node::create();
};

} // namespace Zyn
