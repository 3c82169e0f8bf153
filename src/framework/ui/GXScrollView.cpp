#include "framework/ui/GXScrollView.h"

engine::Ref<GXScrollView> GXScrollView::create(engine::Size viewSize, engine::Size contentSize)
{
    engine::Ref<GXScrollView> view = engine::make<GXScrollView>();
    return view->initWithSize(viewSize, contentSize) ? view : nullptr;
}

void GXScrollView::touchesEnded(const engine::Touches& touches)
{
    if (!busy_) ScrollViewOf::touchesEnded(touches);
}

bool GXScrollView::touchBegan(engine::Touch* touch)
{
    if (ScrollViewOf::touchBegan(touch)) return true;
    endSlide();
    return false;
}

/// The first who objects ends the matter.
GXScrollView::Answer GXScrollView::askWillMove(engine::Touch* touch)
{
    const bool agreed =
        listeners_.all([&](auto& listener) { return listener.scrollViewTouchWillMove(touch); });
    return agreed ? Answer::Yes : Answer::NotAMove;
}
