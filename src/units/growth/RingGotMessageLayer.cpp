/*
 * Shows how many rings were gained in a popup that offers closing or going to the exchange. `open`
 * takes the screen's input, fills the layer, adds it and starts the popup animation, whose end
 * enables the buttons. The close button and the back key both lead to `close`.
 */
#include "units/growth/RingGotMessageLayer.h"

#include "engine/director/view.h"
#include "game/core/sound/SoundManager.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/PopupFrame.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

using namespace engine;

void RingGotMessageLayer::open(Node* screen, int32_t rings, const std::string& message,
                               const Buttons& buttons)
{
    constexpr int kZ = 11;
    // No layer is made here and no input taken, so the caller's `close` has to work without
    // either.
    if (rings < 1) return buttons.close();
    const auto layer = make<RingGotMessageLayer>(buttons.close);
    layer->takeInput(screen);
    // The grey background and the frame go in first, so that the texts and then the buttons lie
    // above them.
    layer->show(rings, message);
    layer->addButtons(buttons.exchange);
    screen->addChild(layer, kZ);
    UIAnimation::popup(layer, call(bind(layer.get(), &RingGotMessageLayer::enableButtons)));
    SoundManager::getAudio()->playJIN(SOUND_JIN::kLimitRingGet);
}

void RingGotMessageLayer::show(int32_t rings, const std::string& message)
{
    constexpr Point kCentre = View::kCentre;
    UIAnimation::backGroundGrayOut(this);
    addChild(PopupFrame::create({.top = 380, .height = 270}));
    // A long message is narrowed to 280 to stay within the frame.
    put(this, KemoLabelTTF::create(message, {.size = 14}), kCentre + Point{0, -25})->shortenWidth(280);
    put(this, "unit_parts_getrings.png", kCentre + Point{0, 80});
    put(this, KemoLabelTTF::create(std::to_string(rings), {.font = "Formal436BT-Regular", .size = 24}),
        kCentre + Point{32, 33});
}

void RingGotMessageLayer::addButtons(const Callback& exchange)
{
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    const auto add = [&](const char* picture, float y, const Callback& tapped) {
        put(menu, MenuItemSpriteButton::create(picture, tapped), {View::kCentre.x, y});
    };
    add(PopupFrame::kCloseButtonImage, 90, bind(this, &RingGotMessageLayer::close));
    add("cmn_btn_exchange.png", 155, exchange);
    menu->setEnabled(false); // who still taps through what came before doesn't mean them
    addChild(menu, 0, kMenuTag);
}

void RingGotMessageLayer::enableButtons()
{
    // Found again by its tag, so `addButtons` must have run before the popup animation ends.
    child<Menu>(kMenuTag)->setEnabled(true);
}

bool RingGotMessageLayer::backKey()
{
    close();
    return true;
}

void RingGotMessageLayer::close()
{
    // Touches and the back key are handed back before the layer goes, so that the screen below can
    // be used again.
    giveTouchesBack();
    giveBackKeyBack();
    remove();
    closed_();
}
