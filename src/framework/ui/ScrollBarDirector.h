#pragma once

#include "engine/sprite/sprite.h"
#include "framework/ui/GXScrollBar.h"

#include <array>

/// Builds the scroll bar of popups, and shows it only while the content moves. Its owner registers it with
/// the scroll view.
class ScrollBarDirector : public GXScrollEventListener {
public:
    ScrollBarDirector() = default;
    ~ScrollBarDirector() override;
    ScrollBarDirector(const ScrollBarDirector&) = delete;

    /// Makes the bar and puts it into the view.
    void setupScrollBar(GXScrollView* view);
    /// Makes the bar for its owner to place. It's seen for a moment.
    engine::Ref<GXScrollBar> makeScrollBar(GXScrollView* view);

    void scrollViewDidScroll(GXScrollView*) override { scrolled_ = true; }
    void scrollViewTouchBegan(engine::Touch*) override;
    void scrollViewTouchMoved(engine::Touch*) override;
    void scrollViewTouchEnded(engine::Touch*) override;
    void scrollViewTouchCancelled(engine::Touch* touch) override { scrollViewTouchEnded(touch); }
    void scrollViewSlideBegan(GXScrollView*) override;
    void scrollViewSlideEnded(GXScrollView*) override;

private:
    void fade(int opacity, float seconds);
    void fadeOut();

    engine::Weak<GXScrollView> view_;
    std::array<engine::Ref<engine::Sprite>, 3> pieces_; ///< top, middle, bottom
    bool scrolled_ = false;
    bool shownOnMove_ = false;
    bool sliding_ = false;
};
