#include "framework/ui/ListBase.h"

#include <cmath>

namespace gorvanBase::ui {

using engine::Point;
using engine::Touch;

void ListBase::stageEntered(bool uncovered)
{
    Layer::stageEntered(uncovered);
    canSelect_ = true; // its timer ended when the list was taken away
}

bool ListBase::isWithin(Touch* touch, float allowance) const
{
    const Point way = touch->location() - touchStart_;
    return std::abs(way.x) <= allowance && std::abs(way.y) <= allowance;
}

void ListBase::fingerBegan(Touch* touch)
{
    touchStart_ = touch->start();
    if (touch->isPull() || scroll_->wasStoppedByFinger()) return forgetTouchedItem();
    stillATap_ = true;
    if (findTouchedItem(touchStart_)) tellOfItem(ItemEvent::Began, touch);
    if (longTouchInterval_ > 0) after<&ListBase::longTouchedCalback>(longTouchInterval_);
}

void ListBase::fingerMoved(Touch* touch)
{
    if (!hasTouchedItem()) return;
    stillATap_ = stillATap_ && isWithin(touch, LONGTOUCH_ALLOW_MOVE_LENGTH);
    tellOfItem(ItemEvent::Moved, touch);
}

void ListBase::longTouchedCalback()
{
    if (hasTouchedItem() && stillATap_) tellOfItem(ItemEvent::LongTouched, nullptr);
}

void ListBase::fingerEnded(Touch* touch)
{
    stop<&ListBase::longTouchedCalback>();
    if (hasTouchedItem()) tellOfItem(ItemEvent::Ended, touch);
    if (hasTouchedItem() && canSelect_ && isWithin(touch, DEFAULT_ITEMSELECT_ALLOW_MOVE_LENGTH)) {
        tellOfItem(ItemEvent::Selected, touch);
        canSelect_ = false;
        after<&ListBase::resetCanRaiseEventForItemSelected>(DEFAULT_WAITTIME_NEXTITEM_SELECTED);
    }
    forgetTouchedItem();
}

void ListBase::fingerCancelled(Touch* touch)
{
    stop<&ListBase::longTouchedCalback>();
    if (hasTouchedItem()) tellOfItem(ItemEvent::Cancelled, touch);
}

} // namespace gorvanBase::ui
