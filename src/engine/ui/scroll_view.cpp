/*
 * Moves a container behind a clipping view, by touch, from code, and by itself after a lift. A
 * touch that begins on the view stops the motion under way; its moves shift the container and
 * leave the last step in speed_, which glide hands to update once the finger is gone. update then
 * slows the container frame by frame, or starts a spring-back action and ends itself. So both the
 * update and the action tagged kMoveTag can move the container, and touchBegan and setOffset stop
 * the two of them.
 */
#include "engine/ui/scroll_view.h"

#include "engine/action/actions.h"
#include "engine/director/director.h"
#include "engine/ui/reach.h"

#include <algorithm>

namespace engine {

namespace {

constexpr float kSpeedKept = 0.95f; // a frame
constexpr float kSlowest = 0.1f;    // points a frame
constexpr uint64_t kRestFrames = 3; // a finger that rested this long before it was lifted doesn't fling
constexpr float kSpringSeconds = 0.3f;
constexpr int kMoveTag = 0x5c7011; // of the container's own moves; the game's actions go on beside them

} // namespace

Ref<ScrollView> ScrollView::create(Size viewSize, const Ref<Node>& container)
{
    Ref<ScrollView> view = make<ScrollView>();
    view->setContentSize(viewSize);
    view->setContainer(container);
    return view;
}

ScrollView::ScrollView()
{
    setClips(true);
    setTouchMode(TouchMode::Single);
    setSwallowsTouches(false);
    setTouchable(true);
}

void ScrollView::setContainer(const Ref<Node>& container)
{
    if (container_) removeChild(container_);
    container_ = container ? container : Node::create();
    // With the lower left corner as anchor, the container's position is the offset itself.
    container_->setAnchor(0, 0);
    addChild(container_);
}

Point ScrollView::farthestOffset() const
{
    // A view 100 high gives -200 for content of 300, but 0 for content of 60, which has nowhere to
    // go. The min also serves inside, as clamp needs a lower bound that isn't above the upper one.
    const Rect content = container_->bounds();
    return {std::min(0.0f, contentSize().width - content.width),
            std::min(0.0f, contentSize().height - content.height)};
}

Point ScrollView::inside(Point offset) const
{
    const Point farthest = farthestOffset();
    return {std::clamp(offset.x, farthest.x, 0.0f), std::clamp(offset.y, farthest.y, 0.0f)};
}

Point ScrollView::along(Point delta) const
{
    const bool horizontal = direction_ == Direction::Horizontal || direction_ == Direction::Both;
    const bool vertical = direction_ == Direction::Vertical || direction_ == Direction::Both;
    return {horizontal ? delta.x : 0, vertical ? delta.y : 0};
}

void ScrollView::setOffset(Point offset, float seconds)
{
    stopUpdate();
    container_->stopAction(kMoveTag);
    if (seconds > 0)
        container_->run(engine::moveTo(seconds, offset), kMoveTag);
    else
        moveTo(offset);
}

void ScrollView::moveTo(Point offset)
{
    container_->setPosition(bounces_ ? offset : inside(offset));
}

bool ScrollView::touchBegan(Touch* touch)
{
    if ((touch_ && touch_->isDown()) || !isUnder(*this, touch->start())) return false;
    if (!isReachable(*this, touch->start())) return false;
    touch_ = touch;
    speed_ = {};
    stopUpdate();
    container_->stopAction(kMoveTag);
    return true;
}

void ScrollView::touchMoved(Touch* touch)
{
    if (touch_ != touch) return;
    speed_ = along(toLocal(touch->location()) - toLocal(touch->previous()));
    movedFrame_ = Director::get().frame();
    moveTo(offset() + speed_);
}

void ScrollView::touchEnded(Touch* touch)
{
    if (touch_ != touch) return;
    // Last moved in frame 100 and lifted in 103, the content still flings; lifted in 104, it
    // starts from speed zero.
    const bool rested = Director::get().frame() > movedFrame_ + kRestFrames;
    glide(rested ? Point() : speed_);
}

void ScrollView::touchCancelled(Touch* touch)
{
    if (touch_ == touch) glide({});
}

bool ScrollView::followsPull(Touch*, Point way)
{
    const Point pull = along(way), room = farthestOffset();
    return pull.x * room.x != 0 || pull.y * room.y != 0;
}

void ScrollView::glide(Point speed)
{
    touch_ = nullptr;
    speed_ = speed;
    startUpdate();
}

void ScrollView::update(float)
{
    const Point next = offset() + speed_;
    const Point allowed = inside(next);
    speed_ = speed_ * kSpeedKept;
    // Also reached at speed zero, so content let go beyond an end is drawn back.
    if (next != allowed && bounces_) {
        stopUpdate();
        container_->run(eased(engine::moveTo(kSpringSeconds, allowed), easeOut(2)), kMoveTag);
        return;
    }
    // The axis that met its end stops, while the other glides on.
    if (next.x != allowed.x) speed_.x = 0;
    if (next.y != allowed.y) speed_.y = 0;
    container_->setPosition(allowed);
    if (speed_.length() < kSlowest) stopUpdate();
}

} // namespace engine
