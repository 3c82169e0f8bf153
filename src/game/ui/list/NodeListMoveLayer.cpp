#include "game/ui/list/NodeListMoveLayer.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace {

/// Parts of the way to a neighbour.
constexpr float kTap = 0.03f;       // a finger that moves less is a tap
constexpr float kFarEnough = 0.35f; // to go on alone
constexpr float kRest = 0.00001f;

Point onCurve(Point from, Point control, Point to, float part)
{
    const float rest = 1 - part;
    return from * (rest * rest) + control * (2 * rest * part) + to * (part * part);
}

} // namespace

Ref<NodeListMoveLayer> NodeListMoveLayer::create(Size size)
{
    Ref<NodeListMoveLayer> layer = create();
    layer->setContentSize(size);
    return layer;
}

void NodeListMoveLayer::addItem(const MoveInfo& place, const Ref<Node>& node)
{
    node->setPosition(place.base);
    node->setScale(place.scale);
    addChild(node);
    nodes_.push_back(node);
    places_.push_back(place);
}

void NodeListMoveLayer::buildItem()
{
    if (nodes_.empty()) return;
    setTouchMode(TouchMode::Single);
    setTouchable(true);
    updatePosition();
}

// Moving ----------------------------------------------------------------------------------------------------

void NodeListMoveLayer::glide(int direction)
{
    if (nodes_.size() < 2) return;
    isBusy_ = true;
    direction_ = direction;
    startUpdate();
}

void NodeListMoveLayer::current()
{
    if (progress_ != 0) glide(progress_ > 0 ? -1 : 1);
}

void NodeListMoveLayer::update(float)
{
    const float step = speed_ / 60;
    const float moved = progress_ + step * float(direction_);
    const bool returns = progress_ * float(direction_) < 0;
    progress_ = returns && std::abs(moved) <= step ? 0 : std::clamp(moved, -1.0f, 1.0f);
    updatePosition();
}

void NodeListMoveLayer::updatePosition()
{
    placeNodes();
    const int before = index_;
    const int count = int(nodes_.size());
    if (std::abs(progress_) >= 1) {
        index_ = (index_ + (progress_ < 0 ? 1 : count - 1)) % count;
        progress_ = 0;
    }
    if (std::abs(progress_) < kRest) {
        isBusy_ = false;
        stopUpdate();
    }
    if (index_ != before) {
        listeners_.each([&](NodeListMoveLayerEventListener& listener) {
            listener.nodeListMoveLayerIndexChanged(*this, before, index_);
        });
    }
    sortNodes();
}

void NodeListMoveLayer::placeNodes()
{
    const float part = std::min(std::abs(progress_), 1.0f);
    const size_t count = nodes_.size();
    for (size_t i = 0; i < count; ++i) {
        const MoveInfo& place = places_[(count + i - size_t(index_)) % count];
        const Way& way = progress_ > 0 ? place.forward : place.backward;
        nodes_[i]->setPosition(onCurve(place.base, way.control, way.end, part));
        nodes_[i]->setScale(between(place.scale, way.scale, part));
    }
}

void NodeListMoveLayer::sortNodes()
{
    std::vector<Node*> sorted;
    for (const Ref<Node>& node : nodes_)
        sorted.push_back(node);
    std::ranges::stable_sort(sorted, std::greater(), &Node::scaleX);
    int z = int(sorted.size());
    for (Node* node : sorted)
        node->setZ(z--);
    listeners_.each([&](NodeListMoveLayerEventListener& listener) {
        listener.nodeListMoveLayerItemsSorted(*this, sorted);
    });
}

// Fingers ---------------------------------------------------------------------------------------------------

void NodeListMoveLayer::tell(Event event, Touch* touch)
{
    const NodeListMoveLayerEventArgs args{touch, nodes_[size_t(index_)].get(), index_};
    listeners_.each([&](NodeListMoveLayerEventListener& listener) { (listener.*event)(*this, args); });
}

bool NodeListMoveLayer::touchBegan(Touch* touch)
{
    if (nodes_.empty() || isTouched_ || !Rect(toWorld({}), contentSize()).contains(touch->location()))
        return false;
    stopUpdate();
    tell(&NodeListMoveLayerEventListener::nodeListMoveLayerTouchBegan, touch);
    isBusy_ = isTouched_ = true;
    return true;
}

void NodeListMoveLayer::touchMoved(Touch* touch)
{
    if (nodes_.size() < 2) return;
    progress_ -= touch->delta().x / contentSize().width;
    if (std::abs(progress_) >= kTap) updatePosition();
    tell(&NodeListMoveLayerEventListener::nodeListMoveLayerTouchMoved, touch);
}

void NodeListMoveLayer::touchEnded(Touch* touch)
{
    isBusy_ = isTouched_ = false;
    tell(&NodeListMoveLayerEventListener::nodeListMoveLayerTouchEnded, touch);
    if (std::abs(progress_) >= kFarEnough) return progress_ > 0 ? next() : prev();
    if (std::abs(progress_) > kTap) return current();
    progress_ = 0;
    updatePosition();
    tell(&NodeListMoveLayerEventListener::nodeListMoveLayerTouchSelected, touch);
}

void NodeListMoveLayer::touchCancelled(Touch* touch)
{
    isBusy_ = isTouched_ = false;
    tell(&NodeListMoveLayerEventListener::nodeListMoveLayerTouchCancelled, touch);
    current();
}
