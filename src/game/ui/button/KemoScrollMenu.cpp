#include "game/ui/button/KemoScrollMenu.h"

#include <cmath>

using namespace engine;

namespace {
constexpr float kStillATap = 10; // points on either axis
}

Ref<KemoScrollMenu> KemoScrollMenu::create(const std::vector<Ref<MenuItem>>& items)
{
    Ref<KemoScrollMenu> menu = make<KemoScrollMenu>();
    for (const Ref<MenuItem>& item : items)
        if (item) menu->addChild(item);
    return menu;
}

bool KemoScrollMenu::init()
{
    setPosition(0, 0);
    setTouchPriority(kPriority);
    setSwallowsTouches(false);
    return Menu::init();
}

bool KemoScrollMenu::touchBegan(Touch* touch)
{
    if (!touchRect_.empty() && !touchRect_.contains(touch->location())) return false;
    if (!MenuSpriteButtonKemo::touchBegan(touch)) return false;
    moved_ = false;
    return true;
}

void KemoScrollMenu::touchMoved(Touch* touch)
{
    const Point way = touch->location() - touch->start();
    if (std::abs(way.x) <= kStillATap && std::abs(way.y) <= kStillATap) return Menu::touchMoved(touch);
    moved_ = true;
    touchCancelled(touch);
}
