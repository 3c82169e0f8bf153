/*
 * Puts up the ground of a title bar at once and the title, a line of explanation and a help button
 * when they are asked for. The title hangs on the ground, the line on a strip of its own, and the
 * button on the layer, so each can be replaced without the others.
 */
#include "game/ui/bar/NavibarLayer.h"

#include "engine/director/view.h"
#include "engine/sprite/sprite.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/TouchInterceptLayer.h"

using namespace engine;

namespace {
constexpr float kHeaderHeight = 37; // of the global header above it
constexpr float kSubtextTop = 65;
constexpr float kTitleWidth = 240;
constexpr float kSubtextWidth = 300;
} // namespace

bool NavibarLayer::init()
{
    showHeader();
    return Layer::init();
}

void NavibarLayer::showHeader()
{
    Ref<Sprite> ground = Sprite::createOrEmpty("cmn_bg_head.png");
    ground->setAnchor(0, 1);
    // The anchor is at the top, so the bar's upper edge meets the lower edge of the header.
    ground->setPosition(0, View::kDesign.height - kHeaderHeight);
    TouchInterceptLayer::cover(ground);
    addChild(ground, 0, kGroundTag);
}

void NavibarLayer::showTitle(const std::string& text, float size)
{
    const FontDefinition looks{.font = "TT_TelopMin-H",
                               .size = size,
                               .shadow =
                                   FontDefinition::Shadow{.offset = {1.3f, -1.3f}, .opacity = 1, .blur = 2}};
    Ref<KemoLabelTTF> title = KemoLabelTTF::create(text, looks);
    title->shortenWidth(kTitleWidth);
    title->setPosition(View::kCentre.x, getSize().height / 2 - 2);
    // The ground is there since init, so it's used without a check; getSize relies on it too.
    Node* ground = child(kGroundTag);
    ground->removeChild(kTitleTag);
    ground->addChild(title, 1, kTitleTag);
}

void NavibarLayer::showSubtext(const std::string& text, Colour colour)
{
    Node* bar = child(kSubtextTag);
    if (!bar) { // a new one would take the taps of the buttons that reach down onto it
        const Ref<Sprite> strip = Sprite::createOrEmpty("cmn_bg_subtxt.png");
        strip->setAnchor(0.5f, 1);
        strip->setPosition(View::kCentre.x, View::kDesign.height - kSubtextTop);
        TouchInterceptLayer::cover(strip);
        addChild(strip, 2, kSubtextTag);
        bar = strip;
    }
    // The title's tag is used a second time here, but below the strip, so the title on the ground
    // isn't touched.
    bar->removeChild(kTitleTag);
    Ref<KemoLabelTTF> label = KemoLabelTTF::create(text, {.size = 12, .colour = colour});
    label->shortenWidth(kSubtextWidth);
    label->setPosition(bar->contentSize().width / 2, bar->contentSize().height / 2);
    bar->addChild(label, 0, kTitleTag);
}

void NavibarLayer::showHelpButton(const Callback& tapped, int tag)
{
    removeChild(kHelpTag);
    Ref<MenuItem> button = MenuItem::create("zov_gasha_btn_help.png");
    button->setAnchor(0, 1);
    button->setPosition(32, 413);
    // The caller's tag goes to the button, while kHelpTag goes to the menu around it. So the
    // removal above finds the old menu whatever tag was given.
    button->setTag(tag);
    button->onTap(tapped);
    addChild(MenuSpriteButtonKemo::create({button}), 3, kHelpTag);
}
