#include "game/ui/bar/BottomNavibarLayer.h"

#include "engine/base/log.h"
#include "engine/director/view.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "framework/core/log/Log.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/sound/SoundManager.h"
#include "game/core/text/fill.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/bar/BarPriority.h"
#include "game/ui/bar/OptionTouchEnableLayer.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/TouchInterceptLayer.h"
#include "game/ui/layer/put.h"

#include <cmath>

using namespace engine;

namespace {

constexpr float kButtonHeight = 60; // of the buttons' lower edges: right above the footer

/// From the right edge of the screen.
Point calcOptionButtonPosition(const Sprite& picture)
{
    return {View::kDesign.width - std::floor(picture.contentSize().width), kButtonHeight};
}

} // namespace

Size BottomNavibarLayer::getSize()
{
    Ref<Sprite> ground = Sprite::createOrEmpty(MARQUEE_BG_IMAGE);
    return ground->contentSize();
}

int BottomNavibarLayer::roomBelowRows(float listFoot)
{
    constexpr float kGap = 10;
    return static_cast<int>(getSize().height + kGap - listFoot);
}

Ref<Sprite> BottomNavibarLayer::createGround(const std::string& picture)
{
    Ref<Sprite> ground = Sprite::createOrEmpty(picture);
    TouchInterceptLayer::cover(ground);
    return ground;
}

void BottomNavibarLayer::showBackGround()
{
    removeBackGround();
    put(this, createGround(MARQUEE_BG_IMAGE), {0, 0}, Anchor::kLowerLeft, 1, kGroundTag);
}

void BottomNavibarLayer::setEnabled(int tag, bool enable)
{
    if (Menu* menu = child<Menu>(tag)) menu->setEnabled(enable);
}

void BottomNavibarLayer::setTouchEnabledMenu(bool enable)
{
    for (int tag : {kBackTag, kOptionTag})
        if (Layer* menu = child<Layer>(tag)) menu->setTouchable(enable);
}

// The way back
// -----------------------------------------------------------------------------------------------

void BottomNavibarLayer::showBackButton(const Callback& tapped, int tag)
{
    removeChild(kBackTag);
    backButton_ = MenuItemSpriteButton::create(BACK_BUTTON_IMAGE, tapped);
    backButton_->setIsRapid(true);
    backButton_->setTag(tag);
    backButton_->setAnchor(0, 0);
    backButton_->setPosition(0, kButtonHeight);
    backButton_->setPurpose("back");
    Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create({backButton_});
    menu->setTouchPriority(BarPriority::kFootButtons);
    addChild(menu, 4, kBackTag);
    back_ = tapped;
    setHearsBackKey(true);
}

/// The key does what the button does, and only when that could be tapped.
bool BottomNavibarLayer::backKey()
{
    GX_independence_log(kLogTrace, "BottomNavibarLayer", "keyBackClicked");
    const Menu* menu = child<Menu>(kBackTag);
    if (!back_ || (menu && !(menu->isTouchable() && menu->isEnabled()))) return false;
    back_(backButton_);
    return true;
}

// The option
// -------------------------------------------------------------------------------------------------

Ref<MenuSpriteButtonKemo> BottomNavibarLayer::makeOptionMenu(const Ref<Sprite>& picture,
                                                             const Callback& tapped, int tag)
{
    removeOptionButton();
    Ref<MenuItemSpriteButton> button = MenuItemSpriteButton::create(picture, tapped);
    button->setIsRapid(true);
    button->setTag(tag);
    button->setAnchor(0, 0);
    button->setPosition(calcOptionButtonPosition(*picture));
    optionButton_ = button;
    const Size size = button->contentSize();
    optionArea_ = Rect(button->position() - Point{0, size.height / 2}, {size.width, size.height * 1.5f});
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create({button});
    menu->setTouchPriority(BarPriority::kFootButtons);
    return menu;
}

void BottomNavibarLayer::showOptionButton(const std::string& picture, const Callback& tapped, int tag)
{
    addChild(makeOptionMenu(Sprite::createOrEmpty(picture), tapped, tag), 5, kOptionTag);
    removeCustomFilterLayer();
}

void BottomNavibarLayer::changeOptionPicture(const std::string& picture)
{
    if (optionButton_) optionButton_->mSetImage(Sprite::createOrEmpty(picture));
}

void BottomNavibarLayer::showOptionButton(const Ref<Sprite>& picture, const Callback& tapped,
                                          const Filtered& filtered)
{
    Ref<OptionTouchEnableLayer> catcher = OptionTouchEnableLayer::create();
    catcher->addChild(makeOptionMenu(picture, tapped, kNoTag));
    catcher->setTouchRange(optionArea_);
    addChild(catcher, 5, kOptionTag);
    filtered_ = filtered;
    if (hasDial(filtered.sceneTag)) showCustomFilterLayer();
}

// The dial
// ---------------------------------------------------------------------------------------------------

void BottomNavibarLayer::refreshCustomFilterLayer()
{
    removeCustomFilterLayer(); // so that the list gets the filter that is now at the mark
    showCustomFilterLayer();
}

void BottomNavibarLayer::showCustomFilterLayer()
{
    const bool wasOpen = getCustomFilterLayer();
    removeCustomFilterLayer();
    if (!filtered_.chosen || !child(kOptionTag)) return;
    if (!PersonalDatabase::getInstance()->getCustomFilterConfig().active) return;
    Ref<CustomFilterLayer> dial = CustomFilterLayer::create(filtered_.sceneTag, filtered_.chosen);
    dial->setPosition(Point{optionArea_.x, kButtonHeight} + Point{30, 25});
    // As much of it as isn't behind the bar
    const Rect wide(optionArea_.corner() - Point{55, 0}, {optionArea_.width + 55, optionArea_.height + 75});
    dial->setTouchArea(wide, optionArea_);
    addChild(dial, 0, kDialTag);
    playOpenEffect(*dial);
    if (!wasOpen) restoreFilter(*dial);
}

void BottomNavibarLayer::playOpenEffect(CustomFilterLayer& dial)
{
    switch (std::exchange(openEffect_, OpenEffect::None)) {
    case OpenEffect::SwitchedOn: return dial.shine();
    case OpenEffect::SwitchedOff: return SoundManager::getAudio()->playSE(SOUND_SE::kDecide);
    case OpenEffect::None: return;
    }
}

/// The list comes with the filter that the player has left it with, or has just put together.
void BottomNavibarLayer::restoreFilter(CustomFilterLayer& dial)
{
    const int index = std::exchange(iconIndex_, kStoredFilter);
    if (index != kStoredFilter) dial.switchOn(index == kLastFilter ? dial.lastSlot() : index);
    dial.applyCustomFilter();
}

// The line of advice
// -----------------------------------------------------------------------------------------

void BottomNavibarLayer::showMarquee(const std::string& group, const std::string& name)
{
    const auto texts = LiteralReader::createWithFileName(fill("navigation_text_%s.json", {group}));
    const std::string text = texts.getString(name);
    if (text.empty() && !name.empty()) log("No such advice: " + group + "/" + name);
    showMarqueeText(text);
}

void BottomNavibarLayer::showMarqueeText(const std::string& text)
{
    constexpr FontDefinition kLine{.font = "TT_NewCezanne-B",
                                   .size = 11,
                                   .align = Align::Left,
                                   .shadow =
                                       FontDefinition::Shadow{.offset = {3, -2}, .opacity = 1, .blur = 1}};
    constexpr Point kGroove{54, 72}; // the lower left of the bar's place for it
    constexpr float kLineHeight = 16;

    removeMarquee();
    if (text.empty()) return;

    const Ref<Node> bar = Node::create(); // no row behind it takes a tap
    bar->setContentSize(getSize());
    TouchInterceptLayer::create()->sneakInView(bar, BarPriority::kFootLine);
    addChild(bar, 2, kMarqueeTag);

    const float width = marqueeAreaWidth();
    Ref<Node> area = Node::create();
    area->setContentSize({width, kLineHeight});
    area->setPosition(kGroove);
    area->setClips(true);
    Ref<KemoLabelTTF> line = KemoLabelTTF::create(text, kLine);
    line->setAnchor(0, 0);
    area->addChild(line);
    bar->addChild(area);
    UIAnimation::scrollMarqueeUnitInfoSkill(line, width);
}

float BottomNavibarLayer::marqueeAreaWidth() const
{
    return child(kOptionTag) ? optionArea_.x - 56 : 258;
}

void BottomNavibarLayer::downMarquee()
{
    const float top = getSize().height - 17;
    removeBackGround();
    put(this, createGround("cmn_bg_btnoverlay.png"), {0, top}, Anchor::kUpperLeft, 1,
        kGroundTag); // without room for a line
}
