/*
 * Keeps a bar in step with a scroll view, and scrolls the view when the bar is dragged. Scroll
 * events place this layer along the track; a drag goes the other way and only sets the view's
 * scroll share. Fading is driven by update(), which runs until the bar has faded and is started
 * again by the next touch. The view is held weakly, so it's checked before use in the handlers
 * that run later.
 */
#include "framework/ui/CXScrollBar.h"

#include "engine/action/actions.h"

#include <algorithm>

namespace gorvanApp::ui {

using engine::Touch;
using engine::Touches;

engine::Ref<CXScrollBar> CXScrollBar::create(CXScrollView* view, const engine::Ref<engine::Node>& bar)
{
    if (!view || !bar) return nullptr;
    engine::Ref<CXScrollBar> made = engine::make<CXScrollBar>();
    made->view_ = view;
    made->bar_ = bar;
    made->addChild(bar);
    made->setTouchable(true);
    view->registerEventHandler(made);
    // The place across the scroll axis is set only here, from the direction the view has now: the
    // right edge for a vertical view, the bottom for a horizontal one.
    if (made->isVertical())
        made->setPointX(view->contentSize().width);
    else
        made->setPointY(0);
    made->place();
    return made;
}

// Along the track
// ----------------------------------------------------------------------------------------------------

void CXScrollBar::setTopMargin(float margin)
{
    topMargin_ = margin;
    place();
}

void CXScrollBar::setBottomMargin(float margin)
{
    bottomMargin_ = margin;
    place();
}

void CXScrollBar::setScrollValue(float length)
{
    // A length given here wins over the view's size, even 0, and the margins no longer shorten it.
    trackLength_ = length;
    place();
}

void CXScrollBar::setMinPosition(float position)
{
    minPosition_ = position;
    place();
}

float CXScrollBar::getScrollValue() const
{
    if (trackLength_) return *trackLength_;
    const unsigned direction = view_ ? view_->getDirection() : CXScrollView::kFixed;
    // A vertical view 400 high with margins of 10 and 20 leaves a track of 370.
    const float margins = topMargin_ + bottomMargin_;
    if (direction == CXScrollView::kVertical) return view_->contentSize().height - margins;
    if (direction == CXScrollView::kHorizontal) return view_->contentSize().width - margins;
    return 0;
}

void CXScrollBar::place()
{
    if (view_) scrollViewDidScroll(view_);
}

void CXScrollBar::scrollViewDidScroll(CXScrollView* view)
{
    // The share is clamped so that the bar stays on its track when the view goes past its ends.
    // With a track of 370 that begins at 20, a share of 0.5 gives 205.
    const auto at = [this](float part) {
        return getMinPosition() + getScrollValue() * std::clamp(part, 0.0f, 1.0f);
    };
    if (view->getDirection() == CXScrollView::kVertical)
        setPointY(at(view->getScrollPerY()));
    else if (view->getDirection() == CXScrollView::kHorizontal)
        setPointX(at(view->getScrollPerX()));
}

// Fading
// ----------------------------------------------------------------------------------------------------

void CXScrollBar::enableAutoFadeOut(float fadeDuration, float fadeDelay)
{
    autoFade_ = true;
    fadeDuration_ = fadeDuration;
    fadeDelay_ = fadeDelay;
    initBarNodeAlpha();
}

void CXScrollBar::disableAutoFadeOut()
{
    autoFade_ = false;
    stopUpdate();
}

void CXScrollBar::initBarNodeAlpha()
{
    if (bar_->hasOpacity()) {
        // A fade still running would go on lowering the opacity set here.
        bar_->stopActions();
        bar_->setOpacity(255);
    }
    // The fade stops the updates when it begins, so they must be started again for the next one.
    startUpdate();
}

void CXScrollBar::update(float)
{
    // fadePending_ lets only one delayed call wait at a time; otherwise each update at rest would
    // add another.
    if (!autoFade_ || fadePending_ || !view_ || view_->isOperating()) return;
    fadePending_ = true;
    after<&CXScrollBar::fadeOutAtRest>(fadeDelay_);
}

void CXScrollBar::fadeOutAtRest()
{
    // Cleared before the check, so that a later update can try again if the view or the bar is
    // moving by now.
    fadePending_ = false;
    if (!view_ || view_->isOperating() || dragging_) return;
    bar_->run(engine::fadeTo(fadeDuration_, 0));
    stopUpdate();
}

void CXScrollBar::scrollViewTouchBegan(Touch*)
{
    if (autoFade_) initBarNodeAlpha();
}

// Dragging
// ----------------------------------------------------------------------------------------------------

void CXScrollBar::enableBarTouch(float widthFactor)
{
    takesTouches_ = true;
    widthFactor_ = widthFactor;
}

bool CXScrollBar::touchBegan(Touch* touch)
{
    if (!takesTouches_ || !view_) return true;
    engine::Rect box = bar_->bounds();
    const engine::Point middle = box.centre();
    // A reference into box, so widening it changes the box itself. The middle is taken first, to
    // grow evenly to both sides: x 100 and width 10 with a factor of 3 become x 90 and width 30.
    float& across = isVertical() ? box.width : box.height;
    across *= widthFactor_;
    if (isVertical())
        box.x = middle.x - across / 2;
    else
        box.y = middle.y - across / 2;
    // While this is true, scrollViewTouchWillMove() refuses the view's own move, so the finger
    // doesn't scroll it twice.
    dragging_ = box.contains(toLocal(touch->location()));
    if (dragging_ && autoFade_) initBarNodeAlpha();
    return true;
}

void CXScrollBar::touchMoved(Touch* touch)
{
    const float length = getScrollValue();
    // A track without length can't be turned into a share, as the division below shows.
    if (!dragging_ || !view_ || length <= 0) return;
    // The reverse of the reckoning in scrollViewDidScroll(), which is also what moves the bar.
    // From 205 a delta of 37 gives (242 - 20) / 370, a share of 0.6.
    const engine::Point to = position() + touch->delta();
    if (isVertical())
        view_->setScrollPerY((to.y - getMinPosition()) / length);
    else
        view_->setScrollPerX((to.x - getMinPosition()) / length);
}

void CXScrollBar::touchEnded(Touch*)
{
    dragging_ = false;
    startUpdate();
}

void CXScrollBar::touchCancelled(Touch*)
{
    dragging_ = false;
}

Touch* CXScrollBar::tracked(const Touches& touches) const
{
    const auto found = std::ranges::find(touches, trackedId_, &Touch::id);
    return found == touches.end() ? nullptr : *found;
}

void CXScrollBar::touchesBegan(const Touches& touches)
{
    // The first touch of the newest batch takes over from one tracked before. The batch must not
    // be empty.
    trackedId_ = touches.front()->id();
    touchBegan(touches.front());
}

void CXScrollBar::touchesMoved(const Touches& touches)
{
    if (Touch* touch = tracked(touches)) touchMoved(touch);
}

void CXScrollBar::touchesEnded(const Touches& touches)
{
    Touch* touch = tracked(touches);
    if (!touch) return;
    // From here on, other fingers that move or lift find no tracked touch and are passed over.
    trackedId_ = INVALID_TOUCH_ID;
    touchEnded(touch);
}

void CXScrollBar::touchesCancelled(const Touches& touches)
{
    Touch* touch = tracked(touches);
    if (!touch) return;
    trackedId_ = INVALID_TOUCH_ID;
    touchCancelled(touch);
}

} // namespace gorvanApp::ui
