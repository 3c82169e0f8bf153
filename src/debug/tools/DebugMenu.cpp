/*
 * Stacks text items downwards from the menu's position and turns touches into answers that the
 * screen polls. The touch handlers let KemoScrollMenu choose the item first, then keep the start
 * time of the touch and a flag for a finished tap. getSelectedItemTag uses up that flag, while the
 * long-tap methods go by the start time, where 0 means that no press is being timed.
 */
#include "debug/tools/DebugMenu.h"

#include "engine/text/label.h"
#include "framework/core/time/Clock.h"

using namespace engine;
namespace Clock = gorvanBase::Clock;

Ref<DebugMenu> DebugMenu::create(kBasePos base, Point place)
{
    Ref<DebugMenu> menu = make<DebugMenu>(base);
    menu->setPosition(place);
    return menu;
}

void DebugMenu::setLine(float fontSize, float gap)
{
    lineHeight_ = fontSize;
    lineGap_ = gap;
}

float DebugMenu::getHeight() const
{
    return static_cast<float>(children().size()) * (lineHeight_ + lineGap_);
}

void DebugMenu::setItem(int tag, const std::string& text, bool enabled, Colour colour)
{
    const Ref<Label> label = Label::create(text, "TT_NewCezanne-M", lineHeight_);
    const Ref<MenuItem> item = MenuItem::create(label);
    // The item isn't a child yet, so getHeight counts only those above it: with lines of 22 and no
    // gap, the third one begins at -44. Half the label's height then leads to its centre.
    item->setPosition(0, -getHeight() - label->contentSize().height / 2);
    item->setColour(colour);
    item->setEnabled(enabled);
    align(*item);
    addChild(item, 0, tag);
}

void DebugMenu::align(MenuItem& item) const
{
    const float half = item.contentSize().width / 2;
    const float x = base_ == kLeft ? half : base_ == kRight ? -half : 0;
    item.setPosition(x, item.position().y);
}

MenuItem* DebugMenu::getMenuItem(int tag) const
{
    return child<MenuItem>(tag);
}

void DebugMenu::changeItemLabel(int tag, const std::string& text)
{
    MenuItem* item = getMenuItem(tag);
    if (!item) return;
    auto* label = as<Label>(item->normalPicture());
    label->setText(text);
    // align reads the item's width, so the new size has to be set before it.
    item->setContentSize(label->contentSize());
    align(*item);
}

void DebugMenu::setItemColor(int tag, Colour colour)
{
    if (MenuItem* item = getMenuItem(tag)) item->setColour(colour);
}

void DebugMenu::setItemFunc(int tag, const Callback& tapped)
{
    if (MenuItem* item = getMenuItem(tag)) item->onTap(tapped);
}

int DebugMenu::getSelectedItemTag()
{
    // The flag is cleared even when no item is selected, so a tap is told at most once.
    return std::exchange(isSelected_, false) && selectedItem() ? selectedItem()->tag() : kNoTag;
}

int DebugMenu::getLongTapItemTag() const
{
    // The selection can outlast the touch, as touchEnded still reads it; touchStart_ tells whether
    // the press goes on.
    return touchStart_ != 0 && selectedItem() ? selectedItem()->tag() : kNoTag;
}

int64_t DebugMenu::getTapTime() const
{
    return touchStart_ == 0 ? 0 : Clock::steadyMilliseconds() - touchStart_;
}

bool DebugMenu::checkKeyRepat(int64_t milliseconds)
{
    const int64_t now = Clock::steadyMilliseconds();
    // One time serves the whole menu. With 100, a true at 1000 is followed by false at 1100 and
    // true at 1101.
    if (now - lastRepeat_ <= milliseconds) return false;
    lastRepeat_ = now;
    return true;
}

bool DebugMenu::touchBegan(Touch* touch)
{
    if (!KemoScrollMenu::touchBegan(touch)) return false;
    touchStart_ = Clock::steadyMilliseconds();
    return true;
}

void DebugMenu::touchMoved(Touch* touch)
{
    const MenuItem* before = selectedItem();
    KemoScrollMenu::touchMoved(touch);
    // Sliding to another item ends the timing until the next touchBegan.
    if (selectedItem() != before) touchStart_ = 0;
}

void DebugMenu::touchEnded(Touch* touch)
{
    KemoScrollMenu::touchEnded(touch);
    touchStart_ = 0;
    if (isMoved() || !selectedItem()) return;
    isSelected_ = true;
    const float middle = selectedItem()->contentSize().width / 2;
    tapPosition_ = selectedItem()->toLocal(touch->location()).x <= middle ? 0 : 1;
}

void DebugMenu::touchCancelled(Touch* touch)
{
    KemoScrollMenu::touchCancelled(touch);
    touchStart_ = 0;
}
