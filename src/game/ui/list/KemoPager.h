#pragma once

#include "framework/ui/CXPager.h"

/// Pages side by side that can be held still while a finger is on them.
class KemoPager : public gorvanApp::ui::CXHorizontalPager {
public:
    static engine::Ref<KemoPager> create(engine::Size size, bool loop = false)
    {
        return engine::make<KemoPager>(size, loop);
    }
    using CXHorizontalPager::CXHorizontalPager;

    /// Whether a finger may move the pages.
    void setScrollViewTouchWillMove(bool moves) { moves_ = moves; }
    bool scrollViewTouchWillMove(engine::Touch*) override { return moves_; }

private:
    bool moves_ = true;
};
