#include "game/ui/button/MenuSpriteButtonKemo.h"

#include "game/core/input/TouchUtil.h"
#include "game/core/sound/SoundManager.h"

using namespace engine;

Ref<MenuSpriteButtonKemo> MenuSpriteButtonKemo::create(const std::vector<Ref<MenuItem>>& items)
{
    Ref<MenuSpriteButtonKemo> menu = make<MenuSpriteButtonKemo>();
    menu->setPosition(0, 0);
    for (const Ref<MenuItem>& item : items)
        if (item) menu->addChild(item);
    return menu;
}

bool MenuSpriteButtonKemo::touchBegan(Touch* touch)
{
    if (!TouchUtil::checkTouchData(touch) || !isFree(touch)) return false;
    MenuItem* item = itemAt(touch->location());
    if (!item) return false;
    // The second half of a double tap is for this menu, too, not for what lies below it. It just does
    // nothing.
    if (MenuItemSpriteButton::isAnyAnswering()) return true;
    wasPushed_ = true;
    track(touch, item);
    return true;
}

void MenuSpriteButtonKemo::touchEnded(Touch* touch)
{
    // This finger may have landed before another one tapped a button. A tab, which answers at once, would
    // change the page under it.
    if (MenuItemSpriteButton::isAnyAnswering()) return touchCancelled(touch);
    // It may have gone under the finger.
    const MenuItem* item = isEnabled() ? itemAt(touch->location()) : nullptr;
    if (!isSilent_ && item && item->isSelected()) SoundManager::getAudio()->playSE(SOUND_SE::kDecide);
    Menu::touchEnded(touch);
}
