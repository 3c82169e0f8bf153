#include "framework/ui/ScrollBase.h"

#include "engine/action/actions.h"
#include "engine/ui/reach.h"

#include <algorithm>
#include <cmath>

namespace gorvanBase::ui {

using engine::Point;
using engine::Size;
using engine::Touch;
using engine::Touches;

namespace {

constexpr int kMoveTag = 0x5c7011; // of the container's own move; the game may run others on it

float ratio(float offset, float largest)
{
    return largest > 0 ? offset / largest : 1;
}

} // namespace

bool ScrollBase::initWithSize(Size viewSize, Size contentSize)
{
    setContentSize(viewSize);
    setClips(true);
    container_ = engine::Node::create();
    setContainerSize(contentSize);
    addChild(container_);
    setTouchMode(engine::TouchMode::AllTouches);
    setTouchable(true);
    return true;
}

void ScrollBase::setContainerSize(Size size)
{
    const Size view = contentSize();
    container_->setContentSize({std::max(size.width, view.width), std::max(size.height, view.height)});
}

void ScrollBase::buildScrollView()
{
    origin_ = container_->position();
    const Size largest = getMaxOffsetSize();
    const bool top = buildMode_ == BuildMode::TopLeft || buildMode_ == BuildMode::TopRight;
    const bool right = buildMode_ == BuildMode::TopRight || buildMode_ == BuildMode::BottomRight;
    offset_ = {right ? largest.width : 0, top ? largest.height : 0};
    updateOffset();
}

// The offset
// ----------------------------------------------------------------------------------------------------

Size ScrollBase::getMaxOffsetSize() const
{
    const Size content = container_->contentSize();
    return {content.width - contentSize().width, content.height - contentSize().height};
}

void ScrollBase::setOffsetSize(float width, float height)
{
    if (moving_) return;
    if (direction_ & kHorizontal) offset_.width = width;
    if (direction_ & kVertical) offset_.height = height;
}

void ScrollBase::setScrollOffsetX(float x)
{
    updateContainerPosition({std::min(x, getMaxOffsetSize().width), offset_.height}, false);
}

void ScrollBase::setScrollOffsetY(float y)
{
    updateContainerPosition({offset_.width, std::min(y, getMaxOffsetSize().height)}, false);
}

float ScrollBase::getScrollPerX() const
{
    return ratio(offset_.width, getMaxOffsetSize().width);
}

float ScrollBase::getScrollPerY() const
{
    return ratio(offset_.height, getMaxOffsetSize().height);
}

void ScrollBase::setScrollPerX(float part)
{
    setOffsetSize(std::clamp(part, 0.0f, 1.0f) * getMaxOffsetSize().width, offset_.height);
    updateOffset();
}

void ScrollBase::setScrollPerY(float part)
{
    setOffsetSize(offset_.width, std::clamp(part, 0.0f, 1.0f) * getMaxOffsetSize().height);
    updateOffset();
}

bool ScrollBase::isOverScroll() const
{
    if (!bounceEnabled_ || (direction_ != kVertical && direction_ != kHorizontal)) return false;
    const float part = direction_ == kVertical ? getScrollPerY() : getScrollPerX();
    return part < 0 || part >= 1;
}

Size ScrollBase::limited(Size offset) const
{
    const Size largest = getMaxOffsetSize();
    return {std::clamp(offset.width, 0.0f, largest.width), std::clamp(offset.height, 0.0f, largest.height)};
}

Point ScrollBase::target(Size offset) const
{
    return origin_ - Point{offset.width, offset.height};
}

bool ScrollBase::updateContainerPosition(Size offset, bool animated)
{
    if (!canMoveContainer(animated)) return false;
    if (animated) catchBounce(); // whoever touched it would stop the move for good
    const Size shown = overScrollAllowed_ ? offset : limited(offset);
    offset_ = offset;
    if (animated) {
        moving_ = true;
        slideSpeed_ = 0;
        moveContainer(shown, &ScrollBase::finishSlide);
        tell(Event::SlideBegan);
    } else {
        container_->setPosition(target(shown));
        tell(Event::DidScroll);
    }
    return true;
}

void ScrollBase::moveContainer(Size offset, void (ScrollBase::*finished)())
{
    using namespace engine;
    startUpdate(); // tells the listeners of each step
    container_->stopAction(kMoveTag);
    container_->run(
        sequence({eased(moveTo(DEFAULT_BOUNCE_ANIMATE_TIME, target(offset)), easeOut(easeOutRate_)),
                  call(bind(this, finished))}),
        kMoveTag);
}

// The finger
// ----------------------------------------------------------------------------------------------------

bool ScrollBase::touchBegan(Touch* touch)
{
    const Point start = touch->start(), at = touch->location(); // a pull may have left the view by now
    if (touching_ || !engine::isUnder(*this, start) || !engine::isReachable(*this, start)) return false;
    const bool wasSliding = slideSpeed_ != 0;
    // Where the container stops at its ends, only the offset goes on beyond them.
    stoppedByFinger_ = wasSliding && (overScrollAllowed_ || !isOverScroll());
    if (wasSliding || bouncing_) {
        stopSlide();
        catchBounce();
        tell(Event::SlideEnded);
    }
    updateOffset();
    touching_ = true;
    lastTouch_ = at;
    startSampling();
    tell(Event::TouchBegan, touch);
    if (touching_) every<&ScrollBase::sampleFinger>(PREV_POINT_STORE_INTERVAL);
    return true;
}

void ScrollBase::touchMoved(Touch* touch)
{
    const Answer answer = askWillMove(touch);
    lastTouch_ = touch->location();
    if (answer != Answer::Yes) startSampling(); // where the content didn't follow is no flick
    if (answer == Answer::NotAMove) return;
    if (answer == Answer::Yes) {
        const Point back = touch->previous() - touch->location();
        setOffsetSize(offset_.width + back.x, offset_.height + back.y);
        updateOffset();
    }
    tell(Event::TouchMoved, touch);
}

void ScrollBase::touchEnded(Touch* touch)
{
    if (isOverScroll())
        executeBounceAction(true);
    else
        executeSlideAction(calcSlideOffset(touch->location()));
    letGo(Event::TouchEnded, touch);
}

void ScrollBase::touchCancelled(Touch* touch)
{
    if (isOverScroll()) executeBounceAction(true);
    letGo(Event::TouchCancelled, touch);
}

bool ScrollBase::followsPull(Touch* touch, Point way)
{
    const Size room = getMaxOffsetSize();
    const bool goesThere = way.y != 0 ? (direction_ & kVertical) && room.height > 0
                                      : (direction_ & kHorizontal) && room.width > 0;
    return goesThere && askWillMove(touch) == Answer::Yes;
}

void ScrollBase::raiseForceCancelledEvent()
{
    trackedId_ = INVALID_TOUCH_ID;
    if (!touching_) return;
    if (isOverScroll()) executeBounceAction(true);
    letGo(Event::TouchForceCancelled, nullptr);
}

void ScrollBase::standStill()
{
    raiseForceCancelledEvent();
    endSlide();
    endMove();
}

void ScrollBase::endMove()
{
    if (moving_) {
        container_->stopAction(kMoveTag);
        finishSlide();
    }
    if (bouncing_) {
        container_->stopAction(kMoveTag);
        stop<&ScrollBase::finishBounce>();
        finishBounce();
    }
}

void ScrollBase::letGo(Event event, Touch* touch)
{
    stop<&ScrollBase::sampleFinger>();
    tell(event, touch);
    touching_ = false;
}

void ScrollBase::onShown()
{
    raiseForceCancelledEvent();
}

Touch* ScrollBase::tracked(const Touches& touches) const
{
    const auto found = std::ranges::find(touches, trackedId_, &Touch::id);
    return found == touches.end() ? nullptr : *found;
}

void ScrollBase::touchesBegan(const Touches& touches)
{
    if (trackedId_ != INVALID_TOUCH_ID) raiseForceCancelledEvent();
    if (touchBegan(touches.front())) trackedId_ = touches.front()->id();
}

void ScrollBase::touchesMoved(const Touches& touches)
{
    if (Touch* touch = tracked(touches)) touchMoved(touch);
}

void ScrollBase::touchesEnded(const Touches& touches)
{
    Touch* touch = tracked(touches);
    if (!touch) return;
    trackedId_ = INVALID_TOUCH_ID;
    touchEnded(touch);
}

void ScrollBase::touchesCancelled(const Touches& touches)
{
    Touch* touch = tracked(touches);
    if (!touch) return;
    trackedId_ = INVALID_TOUCH_ID;
    touchCancelled(touch);
}

void ScrollBase::startSampling()
{
    logged_ = 0;
    sampleFinger();
}

void ScrollBase::sampleFinger()
{
    touchLog_[logged_++ % TOUCH_LOG_SIZE] = lastTouch_;
}

/// How the offset would go on by itself when the finger is lifted at `end`, in points per 1/30 s.
Point ScrollBase::calcSlideOffset(Point end) const
{
    // From the oldest entry to the end it's as many periods as there are entries.
    const size_t count = std::min(logged_, flickPeriods_);
    const Point oldest = touchLog_[(logged_ - count) % TOUCH_LOG_SIZE];
    return (oldest - end) / static_cast<float>(count);
}

// Going on without the finger
// ----------------------------------------------------------------------------------------------------

void ScrollBase::stopSlide()
{
    slideSpeed_ = 0;
    stopUpdate();
}

/// What has slid beyond an end comes back.
void ScrollBase::endSlide()
{
    if (slideSpeed_ == 0) return;
    stopSlide();
    bounceEnabled_ ? executeBounceAction(false) : tell(Event::SlideEnded);
}

/// A finger holds the content where it has it, also on its way back from beyond an end.
void ScrollBase::catchBounce()
{
    if (!bouncing_) return;
    bouncing_ = false;
    stop<&ScrollBase::finishBounce>();
    container_->stopAction(kMoveTag);
    const Point shown = origin_ - container_->position();
    offset_ = {shown.x, shown.y};
}

void ScrollBase::executeSlideAction(Point flick)
{
    if (moving_) return;
    stopUpdate();
    if (direction_ == kFixed) return;
    if (direction_ != kFree) {
        const float along = direction_ == kVertical ? flick.y : flick.x;
        if (std::abs(along) <= swipeThreshold_) return;
        slideSpeed_ = along * slideCoefficient_;
    }
    tell(Event::SlideBegan);
    updateOffset();
    startUpdate();
}

void ScrollBase::update(float)
{
    if (bouncing_ || moving_) return tell(Event::DidScroll);

    const float friction =
        std::abs(slideSpeed_) < SLIDE_VALUE_MORE_SLOW ? slideFriction_ / 2 : slideFriction_;
    slideSpeed_ += slideSpeed_ > 0 ? -friction : friction;
    const bool over = isOverScroll();
    if (std::abs(slideSpeed_) <= 2 * slideFriction_) {
        stopSlide();
        if (over) {
            updateOffset();
            return executeBounceAction(false);
        }
        tell(Event::SlideEnded);
    }
    if (over) {
        // Half a view beyond an end is far enough.
        const Size largest = getMaxOffsetSize(), view = contentSize();
        const bool vertical = direction_ == kVertical;
        const float beyond =
            vertical ? std::max(-offset_.height, offset_.height - largest.height) - view.height / 2
                     : std::max(-offset_.width, offset_.width - largest.width) - view.width / 2;
        if (beyond > 0) {
            stopSlide();
            updateOffset();
            return executeBounceAction(false);
        }
    }
    setOffsetSize(offset_.width + slideSpeed_, offset_.height + slideSpeed_);
    updateOffset();
}

void ScrollBase::executeBounceAction(bool notify)
{
    if (!bounceEnabled_) return;
    moving_ = false; // the bounce takes the place of a move
    const Size end = limited(offset_);
    moveContainer(end, &ScrollBase::finishBounce);
    setOffsetSize(end.width, end.height);
    bouncing_ = true;
    after<&ScrollBase::finishBounce>(DEFAULT_BOUNCE_ANIMATE_TIME);
    if (notify) tell(Event::SlideBegan);
}

void ScrollBase::finishSlide()
{
    moving_ = false;
    stopUpdate();
    updateOffset();
    tell(Event::SlideEnded);
}

void ScrollBase::finishBounce()
{
    bouncing_ = false;
    updateOffset();
    tell(Event::SlideEnded);
    if (!moving_) stopUpdate();
}

} // namespace gorvanBase::ui
