#pragma once

#include "engine/base/geometry.h"

namespace engine {

/// How the design area lies in the window: scaled to fit, centred, with black around it.
class View {
public:
    static constexpr Size kDesign{320, 480};
    /// Where its middle is; most things are placed from there.
    static constexpr Point kCentre{160, 240};

    /// Strips of the window, in pixels, that the design area keeps out of: a notch, rounded corners.
    struct Insets {
        float left = 0;
        float bottom = 0;
        float right = 0;
        float top = 0;
    };

    /// The window's own.
    static View& get();

    /// The host reports the window's size in pixels, also after each change.
    void setWindow(Size pixels) { window_ = {std::max(1.0f, pixels.width), std::max(1.0f, pixels.height)}; }
    void setInsets(const Insets& insets) { insets_ = insets; }
    Size window() const { return window_; }
    const Insets& insets() const { return insets_; }

    /// The design area in window pixels, counted from the lower left as the graphics card does.
    Rect viewport() const;
    float pixelsPerPoint() const;

    /// Between design points and window pixels, which count from the top left as window systems do.
    Point toWindow(Point point) const;
    Point toPoint(Point pixel) const;

private:
    Size window_ = kDesign;
    Insets insets_;
};

} // namespace engine
