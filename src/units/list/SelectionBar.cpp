/*
 * Draws the bar that belongs to a list of units: a panel, lines of caption and value, and a
 * button. Lines and button are kept as children under fixed tags, so showing one again replaces
 * the former.
 */
#include "units/list/SelectionBar.h"

#include "engine/director/view.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/ui/bar/BarPriority.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

using namespace engine;

bool SelectionBar::isCustomFilterOn()
{
    return PersonalDatabase::getInstance()->getCustomFilterConfig().active;
}

SelectionBar::SelectionBar(const Looks& looks) : isNarrow_(looks.isNarrow)
{
    // The strip is optional and uses the top of the wide form even when the bar is narrow; the
    // panel follows the actual form.
    if (looks.strip)
        put(this, BottomNavibarLayer::createGround(looks.strip), {View::kCentre.x, top(false)}, Anchor::kTop);
    panel_ = put(this, pick(looks.widePanel, "cmn_bg_selectbox_customfilter.png"),
                 {pick(View::kCentre.x, looks.narrowMiddle), top(isNarrow_)}, Anchor::kTop);
    setTouchMode(TouchMode::Single);
    setTouchable(true);
}

bool SelectionBar::touchBegan(Touch* touch)
{
    // The touch is turned into the bar's own coordinates, in which the panel's bounds are given.
    // Touches outside the panel are not taken.
    return panel_->bounds().contains(toLocal(touch->location()));
}

Node* SelectionBar::showLine(int line, Point place, const std::string& caption, const std::string& value,
                             Colour valueColour, float captionRoom)
{
    const int tag = kFirstLineTag + line;
    removeChild(tag);
    Ref<Node> texts = Node::create();
    // With a captionRoom of 40 and a place at x 100, the caption begins at 60 and the value at
    // 100. With 0, the caption ends at 100, where the value begins.
    put(texts, KemoLabelTTF::create(caption, {.size = 12, .colour = kCaptionColour}),
        place - Point{captionRoom, 0}, captionRoom > 0 ? Anchor::kLeft : Anchor::kRight);
    Node* shown =
        put(texts, KemoLabelTTF::create(value, {.size = 12, .colour = valueColour}), place, Anchor::kLeft);
    addChild(texts, 1, tag);
    return shown;
}

void SelectionBar::showButton(const std::string& picture, Point place, bool isEnabled)
{
    removeChild(kButtonTag);
    Ref<MenuItemSpriteButton> button = MenuItemSpriteButton::create(picture, ok_);
    button->setPosition(place);
    button->setEnabled(isEnabled);
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create({button});
    menu->setTouchPriority(BarPriority::kFootButtons); // it may reach down onto the line of advice
    addChild(menu, 2, kButtonTag);
}
