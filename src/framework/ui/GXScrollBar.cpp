#include "framework/ui/GXScrollBar.h"

#include <algorithm>

engine::Ref<GXScrollBar> GXScrollBar::create(GXScrollView* view)
{
    engine::Ref<GXScrollBar> bar = engine::make<GXScrollBar>();
    const engine::Size size = view->contentSize();
    bar->setPosition(size.width, size.height * view->getScrollPerY());
    view->registerEventHandler(bar);
    return bar;
}

void GXScrollBar::scrollViewDidScroll(GXScrollView* view)
{
    const engine::Size size = view->contentSize();
    if (view->getDirection() == GXScrollView::kVertical) {
        const float part = std::clamp(view->getScrollPerY(), 0.0f, 1.0f);
        setPointY(bottomMargin_ + (size.height - bottomMargin_ - topMargin_) * part);
    } else if (view->getDirection() == GXScrollView::kHorizontal) {
        setPointX(std::clamp(view->getScrollPerX(), 0.0f, 1.0f) * size.width);
    }
}
