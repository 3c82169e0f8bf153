#pragma once

#include "framework/ui/ScrollBase.h"

class GXScrollView;

class GXScrollEventListener : public gorvanBase::ui::ScrollEventListener<GXScrollView> {};

/// The older scroll view, below GXListView and GXPager. A flick goes on with the speed of its last moment.
class GXScrollView : public gorvanBase::ui::ScrollViewOf<GXScrollView, GXScrollEventListener> {
public:
    static constexpr float DEFAULT_BOUNCE_EASEOUT_COFFICIENT = 3.0f;

    static engine::Ref<GXScrollView> create(engine::Size viewSize) { return create(viewSize, viewSize); }
    static engine::Ref<GXScrollView> create(engine::Size viewSize, engine::Size contentSize);
    GXScrollView() : ScrollViewOf(DEFAULT_BOUNCE_EASEOUT_COFFICIENT, kFlickPeriods) {}

    /// While it's busy, the end of a touch is ignored.
    void setBusy(bool busy) { busy_ = busy; }
    void touchesEnded(const engine::Touches& touches) override;
    /// A finger that lands beside the view stops a slide, too.
    bool touchBegan(engine::Touch* touch) override;

protected:
    Answer askWillMove(engine::Touch* touch) override;
    bool canMoveContainer(bool) const override { return !isMoving(); }

private:
    /// A single one may have begun just before the finger is lifted, and then a flick wouldn't count.
    static constexpr size_t kFlickPeriods = 2;

    bool busy_ = false;
};
