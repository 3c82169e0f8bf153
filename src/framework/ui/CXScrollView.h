#pragma once

#include "framework/ui/ScrollBase.h"

namespace gorvanApp::ui {

class CXScrollView;

class CXScrollEventListener : public gorvanBase::ui::ScrollEventListener<CXScrollView> {};

/// The newer scroll view, below the CX lists and pagers, and used by itself for free areas. A flick goes on
/// with the average speed of the finger's last third of a second.
class CXScrollView : public gorvanBase::ui::ScrollViewOf<CXScrollView, CXScrollEventListener> {
public:
    static constexpr float DEFAULT_BOUNCE_EASEOUT_COFFICIENT = 1.5f;

    static engine::Ref<CXScrollView> create(engine::Size viewSize) { return create(viewSize, viewSize); }
    static engine::Ref<CXScrollView> create(engine::Size viewSize, engine::Size contentSize);
    CXScrollView() : ScrollViewOf(DEFAULT_BOUNCE_EASEOUT_COFFICIENT, TOUCH_LOG_SIZE) {}

    bool isSliding() const override { return ScrollViewOf::isSliding() || isBouncing(); }

protected:
    Answer askWillMove(engine::Touch* touch) override;
    bool canMoveContainer(bool animated) const override { return animated || !(isMoving() || isBouncing()); }
};

} // namespace gorvanApp::ui
