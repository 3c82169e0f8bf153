#pragma once

#include "framework/ui/ScrollBase.h"

#include <array>

namespace gorvanApp::ui {

class CXScrollView;

class CXScrollEventListener : public gorvanBase::ui::ScrollEventListener<CXScrollView> {};

/// The newer scroll view, below the CX lists and pagers, and used by itself for free areas. A flick goes on
/// with the average speed of the finger's last third of a second.
class CXScrollView : public gorvanBase::ui::ScrollViewOf<CXScrollView, CXScrollEventListener> {
public:
    static constexpr float DEFAULT_BOUNCE_EASEOUT_COFFICIENT = 1.5f;
    static constexpr size_t TOUCH_LOG_SIZE = 10;

    static engine::Ref<CXScrollView> create(engine::Size viewSize) { return create(viewSize, viewSize); }
    static engine::Ref<CXScrollView> create(engine::Size viewSize, engine::Size contentSize);
    CXScrollView() : ScrollViewOf(DEFAULT_BOUNCE_EASEOUT_COFFICIENT) {}

    bool isSliding() const override { return ScrollViewOf::isSliding() || isBouncing(); }

protected:
    Answer askWillMove(engine::Touch* touch) override;
    bool canMoveContainer(bool animated) const override { return animated || !(isMoving() || isBouncing()); }
    void startSampling(engine::Point at) override;
    void sample(engine::Point at) override;
    engine::Point calcSlideOffset(engine::Point end) const override;

private:
    std::array<engine::Point, TOUCH_LOG_SIZE> touchLog_; ///< a ring; one entry every 1/30 s
    size_t logged_ = 0;                                  ///< entries since the finger landed
};

} // namespace gorvanApp::ui
