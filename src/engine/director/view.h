#pragma once

#include "engine/base/geometry.h"

namespace engine {

/// How the design area lies in the window: scaled to fit, centred, with black around it.
class View {
public:
    static constexpr Size kDesign{320, 480};
    /// Where its middle is; most things are placed from there.
    static constexpr Point kCentre{160, 240};

    /// The window's own.
    static View& get();

    /// The host reports the window's size in pixels, also after each change.
    void setWindow(Size pixels) { window_ = {std::max(1.0f, pixels.width), std::max(1.0f, pixels.height)}; }
    Size window() const { return window_; }

    /// The design area in window pixels, counted from the lower left as the graphics card does.
    Rect viewport() const;
    float pixelsPerPoint() const;

    /// Between design points and window pixels, which count from the top left as window systems do.
    Point toWindow(Point point) const;
    Point toPoint(Point pixel) const;

private:
    Size window_ = kDesign;
};

} // namespace engine
