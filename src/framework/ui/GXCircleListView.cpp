#include "framework/ui/GXCircleListView.h"

#include <cmath>

using engine::Node;
using engine::Point;
using engine::radians;
using engine::Ref;
using engine::Touch;

namespace {

constexpr float kFront = 270;        // degrees; the lowest point of the circle
constexpr float kStepDegrees = 3;    // of a quarter sine, a frame
constexpr float kTapAllowance = 10;  // points
constexpr float kTurnDivisor = 1.5f; // of the radius: how far a finger must go to turn to the next item

} // namespace

Ref<GXCircleListView> GXCircleListView::create(engine::Size size, float radius, float scaleX, float scaleY)
{
    return engine::make<GXCircleListView>(size, radius, scaleX, scaleY);
}

GXCircleListView::GXCircleListView(engine::Size size, float radius, float scaleX, float scaleY)
    : radius_(radius), scaleX_(scaleX), scaleY_(scaleY)
{
    setContentSize(size);
}

void GXCircleListView::addItem(const Ref<Node>& item)
{
    if (item) items_.push_back(item);
}

void GXCircleListView::buildItem()
{
    setTouchMode(engine::TouchMode::Single);
    setTouchable(true);
    removeAllChildren();
    for (size_t i = 0; i < items_.size(); ++i)
        addChild(items_[i], static_cast<int>(i));
    setAllItemPosition();
}

// The circle
// ----------------------------------------------------------------------------------------------------

float GXCircleListView::getDegreeOfItemInterval() const
{
    return items_.empty() ? 0 : 360.0f / static_cast<float>(items_.size());
}

float GXCircleListView::getDegreeOfItemIndex(size_t index) const
{
    return static_cast<float>(index) * getDegreeOfItemInterval();
}

float GXCircleListView::getDistanceDegree(float from, float to)
{
    const float way = to - from;
    return std::abs(way) <= 180 ? way : way > 0 ? way - 360 : way + 360;
}

Point GXCircleListView::getOrigin() const
{
    const engine::Size size = contentSize();
    return {size.width * (0.5f - anchor().x), size.height * (0.5f - anchor().y)};
}

void GXCircleListView::setOffsetDegree(float degrees)
{
    offset_ = std::fmod(degrees, 360.0f);
    if (offset_ < 0) offset_ += 360;
}

void GXCircleListView::setAllItemPosition()
{
    const Point origin = getOrigin();
    for (size_t i = 0; i < items_.size(); ++i) {
        const float angle = radians(kFront + getDegreeOfItemIndex(i) + offset_);
        items_[i]->setPosition(
            origin + Point{std::cos(angle) * radius_ * scaleX_, std::sin(angle) * radius_ * scaleY_});
    }
    std::vector<Node*> order(items_.begin(), items_.end());
    std::ranges::stable_sort(order, {}, [](const Node* item) { return item->position().y; });
    for (size_t i = 0; i < order.size(); ++i)
        order[i]->setZ(static_cast<int>(order.size() - i));
    listeners_.each([&](Listener& listener) { listener.reorderdZOrder(this, order); });
}

bool GXCircleListView::setIndex(size_t index)
{
    if (index >= items_.size()) return false;
    turnStart_ = offset_;
    turnAmount_ = getDistanceDegree(offset_, 360 - getDegreeOfItemIndex(index));
    turnProgress_ = 0;
    startUpdate();
    const size_t old = std::exchange(index_, index);
    if (old != index) {
        listeners_.each([&](Listener& listener) { listener.topItemIndexChanged(this, old, index); });
    }
    return true;
}

void GXCircleListView::update(float)
{
    turnProgress_ += kStepDegrees;
    if (turnProgress_ < 90) {
        setOffsetDegree(turnStart_ + std::sin(radians(turnProgress_)) * turnAmount_);
    } else {
        setOffsetDegree(-getDegreeOfItemIndex(index_));
        stopUpdate();
    }
    setAllItemPosition();
}

// The finger
// ----------------------------------------------------------------------------------------------------

void GXCircleListView::tell(void (Listener::*event)(GXCircleListView*, GXCircleListViewEventArgs*),
                            Touch* touch)
{
    GXCircleListViewEventArgs args{touch, items_[index_], index_};
    listeners_.each([&](Listener& listener) { (listener.*event)(this, &args); });
}

bool GXCircleListView::touchBegan(Touch* touch)
{
    const Point corner{-anchor().x * contentSize().width, -anchor().y * contentSize().height};
    const engine::Rect area{corner, contentSize()};
    if (items_.empty() || !area.contains(toLocal(touch->location()))) return false;
    tell(&Listener::circleViewTouchBegan, touch);
    return true;
}

void GXCircleListView::touchMoved(Touch* touch)
{
    if (items_.size() < 2) return;
    stopUpdate(); // the finger takes over from a turn
    setOffsetDegree(offset_ + touch->delta().x / static_cast<float>(items_.size()));
    setAllItemPosition();
    tell(&Listener::circleViewTouchMoved, touch);
}

void GXCircleListView::touchEnded(Touch* touch)
{
    const Point way = touch->location() - touch->start();
    const bool tapped = std::abs(way.x) <= kTapAllowance && std::abs(way.y) <= kTapAllowance;
    size_t next = index_;
    if (!tapped && std::abs(way.x) > radius_ / kTurnDivisor)
        next = (index_ + (way.x < 0 ? 1 : items_.size() - 1)) % items_.size();
    setIndex(next);
    tell(&Listener::circleViewTouchEnded, touch);
    if (tapped) tell(&Listener::circleViewTouchSelected, touch);
}

void GXCircleListView::touchCancelled(Touch* touch)
{
    setIndex(index_);
    tell(&Listener::circleViewTouchCancelled, touch);
}
