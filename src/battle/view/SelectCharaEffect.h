#pragma once

#include "framework/animation/GXSSPlayerKemo.h"

#include <array>

namespace Zyn {

/// The ripples around a coin that is being pulled. A longer pull makes more of them, and faster ones.
class SelectCharaEffect {
public:
    void init(engine::Node& parent, int z, int rippleNumber);
    void setVisible(bool visible) { layer_->setVisible(visible); }
    void setEffectSpeed(float pullLength);
    /// In every frame of aiming. A unit with its skill switched on has ripples of another colour.
    void update(engine::Point point, bool withSkill);

private:
    static constexpr int kMostRipples = 20;
    using Ripples = std::array<GXSSPlayerKemo*, kMostRipples>; // children of the layer

    void set(engine::Point point, Ripples& ripples);
    void checkPlayEnd(Ripples& ripples);

    engine::Ref<engine::Node> layer_ = engine::Node::create();
    Ripples plain_{}, withSkill_{};
    int frame_ = 0;
    int activeCount_ = 10;
    float speed_ = 0.8f;
};

} // namespace Zyn
