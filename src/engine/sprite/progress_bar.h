#pragma once

#include "engine/sprite/sprite.h"

namespace engine {

/// A picture of which as much is seen as the percentage says. At first it grows from the left.
class ProgressBar : public Sprite {
public:
    /// Empty when there's no such picture.
    static Ref<ProgressBar> create(const std::string& picture);
    static Ref<ProgressBar> create(const Frame& frame) { return make<ProgressBar>(frame); }
    using Sprite::Sprite;

    /// From 0 to 100; what lies beyond is cut off.
    float percent() const { return percent_; }
    void setPercent(float percent) { percent_ = std::clamp(percent, 0.0f, 100.0f); }

    /// Where it grows from: (0, 0) is the lower left, (1, 1) the upper right.
    void setMidpoint(Point midpoint) { midpoint_ = midpoint; }
    Point midpoint() const { return midpoint_; }
    /// How much of each direction the percentage rules: (1, 0) is a bar that changes its width only.
    void setRate(Point rate) { rate_ = rate; }
    Point rate() const { return rate_; }

protected:
    void draw(Renderer& renderer) override;

private:
    float percent_ = 0;
    Point midpoint_{0, 0};
    Point rate_{1, 0};
};

} // namespace engine
