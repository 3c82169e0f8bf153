#pragma once

#include "engine/sprite/sprite.h"

namespace engine {

/// A picture of which as much is seen as the percentage says. It grows from the left.
class ProgressBar : public Sprite {
public:
    /// Empty when there's no such picture.
    static Ref<ProgressBar> create(const std::string& picture);
    static Ref<ProgressBar> create(const Frame& frame) { return make<ProgressBar>(frame); }
    using Sprite::Sprite;

    /// From 0 to 100; what lies beyond is cut off.
    float percent() const { return percent_; }
    void setPercent(float percent) { percent_ = std::clamp(percent, 0.0f, 100.0f); }

protected:
    void draw(Renderer& renderer) override;

private:
    float percent_ = 0;
};

} // namespace engine
