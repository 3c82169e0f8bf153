#include "framework/ui/CXScrollView.h"

#include <algorithm>

namespace gorvanApp::ui {

using engine::Point;

engine::Ref<CXScrollView> CXScrollView::create(engine::Size viewSize, engine::Size contentSize)
{
    engine::Ref<CXScrollView> view = engine::make<CXScrollView>();
    return view->initWithSize(viewSize, contentSize) ? view : nullptr;
}

/// All are asked, and all hear of the move, also when the content stays.
CXScrollView::Answer CXScrollView::askWillMove(engine::Touch* touch)
{
    bool agreed = true;
    listeners_.each([&](auto& listener) { agreed &= listener.scrollViewTouchWillMove(touch); });
    return agreed ? Answer::Yes : Answer::No;
}

void CXScrollView::startSampling(Point at)
{
    logged_ = 0;
    sample(at);
}

void CXScrollView::sample(Point at)
{
    touchLog_[logged_++ % TOUCH_LOG_SIZE] = at;
}

Point CXScrollView::calcSlideOffset(Point end) const
{
    if (logged_ == 0) return {};
    // From the oldest entry to the end it's as many periods as there are entries.
    const size_t count = std::min(logged_, TOUCH_LOG_SIZE);
    const Point oldest = touchLog_[(logged_ - count) % TOUCH_LOG_SIZE];
    return (oldest - end) / static_cast<float>(count);
}

} // namespace gorvanApp::ui
