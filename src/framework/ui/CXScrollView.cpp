#include "framework/ui/CXScrollView.h"

namespace gorvanApp::ui {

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

} // namespace gorvanApp::ui
