#pragma once

#include "framework/ui/CXScrollView.h"

#include <optional>

namespace gorvanApp::ui {

/// Shows where a scroll view stands, can be dragged to scroll it, and can fade out while nothing moves. It
/// must not outlive the view's events: it's a child of the view's owner.
class CXScrollBar : public engine::Layer, public CXScrollEventListener {
public:
    static constexpr int INVALID_TOUCH_ID = -1;

    /// `bar` is what's seen, and is moved along the view's edge. Null without one.
    static engine::Ref<CXScrollBar> create(CXScrollView* view, const engine::Ref<engine::Node>& bar);

    void setTopMargin(float margin);
    void setBottomMargin(float margin);
    /// The length of the track; at start the view's, less the margins.
    void setScrollValue(float length);
    /// Where the track begins, above the bottom margin.
    void setMinPosition(float position);
    float getScrollValue() const;
    float getMinPosition() const { return minPosition_ + bottomMargin_; }
    float getMaxPosition() const { return getMinPosition() + getScrollValue() - topMargin_; }
    void setPointX(float x) { setPosition(x, position().y); }
    void setPointY(float y) { setPosition(position().x, y); }

    /// Shows the bar, and lets it fade out when the view has stood still for `fadeDelay` seconds.
    void enableAutoFadeOut(float fadeDuration, float fadeDelay = 0);
    void disableAutoFadeOut();
    void initBarNodeAlpha();

    /// Lets the bar be dragged. `widthFactor` makes it easier to hit across the scroll axis.
    void enableBarTouch(float widthFactor = 1);
    void disableBarTouch() { takesTouches_ = false; }

    void update(float seconds) override;

    void scrollViewDidScroll(CXScrollView* view) override;
    bool scrollViewTouchWillMove(engine::Touch*) override { return !dragging_; }
    void scrollViewTouchBegan(engine::Touch*) override;

    bool touchBegan(engine::Touch* touch) override;
    void touchMoved(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;
    void touchCancelled(engine::Touch* touch) override;
    void touchesBegan(const engine::Touches& touches) override;
    void touchesMoved(const engine::Touches& touches) override;
    void touchesEnded(const engine::Touches& touches) override;
    void touchesCancelled(const engine::Touches& touches) override;

private:
    bool isVertical() const { return view_->getDirection() == CXScrollView::kVertical; }
    void place();
    void fadeOutAtRest();
    engine::Touch* tracked(const engine::Touches& touches) const;

    engine::Weak<CXScrollView> view_;
    engine::Ref<engine::Node> bar_;
    float topMargin_ = 0;
    float bottomMargin_ = 0;
    std::optional<float> trackLength_;
    float minPosition_ = 0;
    bool takesTouches_ = false;
    float widthFactor_ = 1;
    bool dragging_ = false;
    int trackedId_ = INVALID_TOUCH_ID;
    bool autoFade_ = false;
    bool fadePending_ = false;
    float fadeDuration_ = 0;
    float fadeDelay_ = 1;
};

} // namespace gorvanApp::ui
