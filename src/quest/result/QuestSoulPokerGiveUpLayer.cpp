#include "quest/result/QuestSoulPokerGiveUpLayer.h"

#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/PopupFrame.h"
#include "game/ui/layer/put.h"

using namespace engine;

QuestSoulPokerGiveUpLayer::QuestSoulPokerGiveUpLayer(const Callback& left)
{
    addChild(PopupFrame::create({.top = 334, .height = 192}));
    put(this, "zyn_lose_txt02.png", {160, 332}, Anchor::kFoot);
    Sprite* frame = put(this, "soulpoker_dealer_frame.png", {160, 310}, Anchor::kTop);
    put(frame, "soulpoker_dealer_lose.png", middleOf(frame));

    const Ref<MenuItemSpriteButton> exit = MenuItemSpriteButton::create("zyn_lose_nocontinuebtn.png", left);
    exit->setPosition(160, 40);
    addChild(MenuSpriteButtonKemo::create({exit}));
}
