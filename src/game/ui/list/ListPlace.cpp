#include "game/ui/list/ListPlace.h"

#include <algorithm>

float ListPlace::distanceFromTop(const GXListView* list)
{
    if (!list) return 0;
    const GXScrollView* view = list->getScrollView();
    return view->getMaxOffsetSize().height - view->getScrollOffsetY();
}

void ListPlace::restore(GXListView* list, float distanceFromTop)
{
    GXScrollView* view = list->getScrollView();
    const float most = view->getMaxOffsetSize().height;
    view->setScrollOffsetY(most - std::clamp(distanceFromTop, 0.0f, most));
}
