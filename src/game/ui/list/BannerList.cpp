#include "game/ui/list/BannerList.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace {

constexpr float kTapReach = 10; // how far a finger may go and still choose

} // namespace

bool BannerList::init()
{
    setTouchMode(TouchMode::Single);
    setTouchable(true);
    return Layer::init();
}

void BannerList::addItem(const Ref<Node>& item)
{
    addChild(item);
    items_.push_back(item);
    relocateItems();
}

void BannerList::registerEventHandler(BannerListLayerEventListener* listener)
{
    if (std::ranges::find(listeners_, listener) == listeners_.end()) listeners_.push_back(listener);
}

// The row
// ----------------------------------------------------------------------------------------------------

void BannerList::setIndex(int index)
{
    const int count = itemCount();
    if (count > 0) index_ = ((index % count) + count) % count;
}

float BannerList::slope() const
{
    return std::sin(line_.tilt * static_cast<float>(M_PI) / 180);
}

float BannerList::getItemInterval() const
{
    if (items_.empty()) return 0;
    return line_.gap + items_.front()->contentSize().width * items_.front()->scaleX();
}

float BannerList::getOffsetOfIndex(int index) const
{
    const int count = itemCount();
    if (count == 0) return 0;
    return static_cast<float>(((index % count) + count) % count) * -getItemInterval();
}

float BannerList::getRegulatedOffset(float offset) const
{
    return items_.empty() ? 0 : std::fmod(offset, lengthOfRound());
}

void BannerList::relocateItems()
{
    if (items_.empty()) return;
    offset_ = getRegulatedOffset(offset_);
    const float round = lengthOfRound();
    float place = offset_;
    for (Node* item : items_) {
        // At most half a round to either side of the base.
        float away = place;
        while (away > round / 2)
            away -= round;
        while (away < -round / 2)
            away += round;
        item->setPosition(line_.base + Point{away, away * slope()});
        place += getItemInterval();
    }
}

void BannerList::next()
{
    if (moving_ || touching_ || items_.empty()) return;
    setIndex(index_ + 1);
    const float offset = getOffsetOfIndex(index_);
    slideTo(offset > offset_ ? offset - lengthOfRound() : offset);
}

void BannerList::prev()
{
    if (moving_ || touching_ || items_.empty()) return;
    setIndex(index_ - 1);
    const float offset = getOffsetOfIndex(index_);
    slideTo(offset < offset_ ? offset + lengthOfRound() : offset);
}

void BannerList::relocate()
{
    if (moving_ || touching_ || items_.empty()) return;
    slideTo(getOffsetOfIndex(index_));
}

void BannerList::rotateTo(int index)
{
    if (index == index_ || items_.empty()) return;
    setIndex(index);
    offset_ = getOffsetOfIndex(index_);
    relocateItems();
}

void BannerList::slideTo(float offset)
{
    target_ = offset;
    moving_ = true;
    every<&BannerList::moveUpdate>(0);
}

void BannerList::moveUpdate()
{
    const float left = target_ - offset_;
    if (std::abs(left) > line_.speed) {
        offset_ += std::copysign(line_.speed, left);
        return relocateItems();
    }
    stop<&BannerList::moveUpdate>();
    offset_ = getOffsetOfIndex(index_);
    moving_ = false;
    relocateItems();
    moved_(this);
}

// Fingers
// ----------------------------------------------------------------------------------------------------

/// Its own box, hung by the anchor. The items have their places in the list's space all the same.
Rect BannerList::touchArea() const
{
    const Point place = parent() ? parent()->toWorld(position()) : position();
    const Size size = contentSize();
    return {place - Point{size.width * anchor().x, size.height * anchor().y}, size};
}

/// The area climbs with the row.
bool BannerList::isOnRow(Point finger) const
{
    const float away = toLocal(finger).x - line_.base.x;
    return touchArea().contains(finger - Point{0, away * slope()});
}

BannerListEventArgs BannerList::current(Touch* touch) const
{
    return {touch, item(index_), index_};
}

BannerListEventArgs BannerList::under(Touch* touch) const
{
    BannerListEventArgs args = current(touch);
    const Point place = toLocal(touch->location());
    for (int i = 0; i < itemCount(); ++i)
        if (item(i)->bounds().contains(place)) args = {touch, item(i), i};
    return args;
}

void BannerList::tell(Handler handler, const BannerListEventArgs& args)
{
    for (BannerListLayerEventListener* listener : std::vector(listeners_))
        (listener->*handler)(this, args);
}

bool BannerList::touchBegan(Touch* touch)
{
    if (moving_ || touching_ || items_.empty() || !isOnRow(touch->location())) return false;
    touching_ = true;
    dragged_ = 0;
    tell(&BannerListLayerEventListener::bannerListTouchBegan, under(touch));
    return true;
}

void BannerList::touchMoved(Touch* touch)
{
    const float interval = getItemInterval();
    offset_ += touch->delta().x;
    dragged_ += touch->delta().x;
    if (std::abs(dragged_) > interval) {
        setIndex(index_ + (dragged_ > 0 ? -1 : 1));
        offset_ = getOffsetOfIndex(index_);
        dragged_ = 0;
    }
    relocateItems();
}

void BannerList::touchEnded(Touch* touch)
{
    touching_ = false;
    tell(&BannerListLayerEventListener::bannerListTouchEnded, current(touch));
    const Point way = touch->location() - touch->start();
    if (std::abs(way.x) <= kTapReach && std::abs(way.y) <= kTapReach)
        tell(&BannerListLayerEventListener::bannerListTouchSelected, under(touch));
}

void BannerList::touchCancelled(Touch* touch)
{
    touching_ = false;
    tell(&BannerListLayerEventListener::bannerListTouchCancelled, current(touch));
}
