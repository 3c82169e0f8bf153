#pragma once

#include "engine/scene/layer.h"

#include <bitset>
#include <vector>

namespace Zyn {

class Battle;

/// The paint that some units leave on the floor, and how much of the floor it covers.
///
/// That share is counted at a grid of ten by ten points. Each mark notes the points that it covers, so the
/// count needs no pixels and is the same on every device.
class PaintedTrail {
public:
    explicit PaintedTrail(Battle& battle) : battle_(battle) {}

    /// At set-up; a resumed battle gets its paint back.
    void mInitBackgroundEffectLayer();
    /// Paints where the actor is.
    void mUpdateMoveBackgroundEffect();
    /// A round mark, joined to the one before it. At scale 1 it is as large as a coin's picture.
    void mDrawMoveBackgroundEffect(engine::Point point, float scale);
    /// Bakes the marks into one picture once there are many.
    void mRenderMoveBackgroundEffect();
    /// At the end of an action that has painted.
    void measure() { fillRate = mCalcSpriteFillRate(); }
    /// From 0 to 1: as it was last measured, unless this move is the first that paints.
    float mGetMoveBackgroundEffectFillRaito();
    void mRemoveMoveBackgroundEffect();

    /// Holds the paint: the round marks in one child, the bars between them in another, and the baked
    /// picture. It is black itself, and a skill makes it opaque.
    enum Tag { kCirclesTag = 0, kBarsTag = 1, kBakedTag = 2 };
    engine::Node& layer() const { return *layer_; }
    /// Its tag is its number, from 1.
    void mDrawCircle(engine::Point point, float scale);
    /// Joins two marks, unless the unit has jumped between them.
    void mDrawSquare(engine::Point point, engine::Point previous, float scale);

    std::vector<engine::Point> points; ///< painted since the last save point
    float radiusFactor = 0;
    float fillRate = 0;
    bool isDrawn = false; ///< since the last launch

private:
    static constexpr int kGrid = 10;

    engine::Node& marks(Tag tag);
    template <class Test>
    void noteCovered(const Test& covers);
    void mSaveMoveBackgroundEffect();
    /// Also bakes.
    float mCalcSpriteFillRate();
    bool hasPainter() const;

    Battle& battle_;
    engine::Ref<engine::Node> layer_ = engine::ColorLayer::create();
    std::bitset<kGrid * kGrid> covered_;
};

} // namespace Zyn
