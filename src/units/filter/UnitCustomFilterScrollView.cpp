#include "units/filter/UnitCustomFilterScrollView.h"

#include "game/ui/layer/put.h"

#include <cmath>

using namespace engine;

namespace {
constexpr float kDrag = 8; // points up or down
}

Ref<UnitCustomFilterScrollView> UnitCustomFilterScrollView::create(Size view, Size content)
{
    Ref<UnitCustomFilterScrollView> page = make<UnitCustomFilterScrollView>();
    page->initWithSize(view, content);
    page->setOverScrollAllowed(false);
    page->buildScrollView();
    return page;
}

MenuSpriteButtonKemo* UnitCustomFilterScrollView::addMenu(const Items& items, Point place)
{
    Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create(items);
    menu->setPosition(place);
    menu->setSwallowsTouches(false); // the page follows the same finger
    getContainer()->addChild(menu);
    return menu;
}

float UnitCustomFilterScrollView::addSection(const std::string& title, Point place, const Items& items,
                                             float rowHeight, float gap)
{
    put(getContainer(), title, place, Anchor::kLowerLeft);
    const float firstRow = place.y - gap - rowHeight / 2;
    addMenu(items, {0, firstRow});
    return firstRow;
}

void UnitCustomFilterScrollView::touchMoved(Touch* touch)
{
    if (std::abs(touch->location().y - touch->start().y) >= kDrag)
        engine::visit(getContainer(), [](Node* node) {
            if (Menu* menu = as<Menu>(node)) menu->release();
        });
    CXScrollView::touchMoved(touch);
}
