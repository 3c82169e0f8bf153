#include "units/sprite/UnitCoinMenu.h"

using namespace engine;

Ref<UnitCoinMenu> UnitCoinMenu::create(const std::vector<Ref<MenuItem>>& coins)
{
    Ref<UnitCoinMenu> menu = make<UnitCoinMenu>();
    menu->setPosition(0, 0);
    int z = 0;
    for (const Ref<MenuItem>& coin : coins)
        menu->addChild(coin, z++);
    return menu;
}

bool UnitCoinMenu::touchBegan(Touch* touch)
{
    if (!MenuSpriteButtonKemo::touchBegan(touch)) return false;
    after<&UnitCoinMenu::tellOfLongPress>(kLongPressSeconds);
    return true;
}

void UnitCoinMenu::touchMoved(Touch* touch)
{
    MenuSpriteButtonKemo::touchMoved(touch);
    if (!isPressed()) stop<&UnitCoinMenu::tellOfLongPress>();
}

void UnitCoinMenu::touchEnded(Touch* touch)
{
    stop<&UnitCoinMenu::tellOfLongPress>();
    MenuSpriteButtonKemo::touchEnded(touch);
}

void UnitCoinMenu::touchCancelled(Touch* touch)
{
    stop<&UnitCoinMenu::tellOfLongPress>();
    MenuSpriteButtonKemo::touchCancelled(touch);
}

void UnitCoinMenu::tellOfLongPress()
{
    if (isPressed()) held_(selectedItem());
}
