#pragma once

#include "framework/ui/GXScrollView.h"

/// Shows where a scroll view stands, by its own place beside it. What it looks like is up to its children. It
/// must not outlive the view's events: it's a child of the view, or of the same screen.
class GXScrollBar : public engine::Layer, public GXScrollEventListener {
public:
    static engine::Ref<GXScrollBar> create(GXScrollView* view);

    /// Room that the bar leaves free when the view scrolls vertically.
    void setTopMargin(float margin) { topMargin_ = margin; }
    void setBottomMargin(float margin) { bottomMargin_ = margin; }
    void setPointX(float x) { setPosition(x, position().y); }
    void setPointY(float y) { setPosition(position().x, y); }

    void scrollViewDidScroll(GXScrollView* view) override;

private:
    float topMargin_ = 0;
    float bottomMargin_ = 0;
};
