#pragma once

#include "engine/scene/layer.h"
#include "framework/core/util/Listeners.h"

#include <array>

namespace gorvanBase::ui {

/// What both families of scroll views do: a view of fixed size onto a larger container, which one finger
/// moves. After a flick the container slides on, losing speed frame by frame; when it was pulled beyond an
/// end it's eased back.
///
/// The scroll offset counts from the container's lower left part, at 0, to its upper right part, at the
/// largest offset; the container's position is its origin minus the offset. While an animated move runs, the
/// offset can't be changed.
class ScrollBase : public engine::Layer {
public:
    static constexpr float DEFAULT_SLIDE_COFFICIENT = 0.6f;      ///< of the flick becomes the slide's speed
    static constexpr float DEFAULT_SLIDE_FLICTION = 0.5f;        ///< points that the speed loses a frame
    static constexpr float DEFAULT_SWIPE_THRESHOLD_VALUE = 3.0f; ///< a slower flick doesn't slide
    static constexpr float SLIDE_VALUE_MORE_SLOW = 5.0f;         ///< below this speed friction halves
    static constexpr float DEFAULT_BOUNCE_ANIMATE_TIME = 0.3f;   ///< of bounces and animated moves
    static constexpr float PREV_POINT_STORE_INTERVAL = 1.0f / 30;
    static constexpr size_t TOUCH_LOG_SIZE = 10;
    static constexpr int INVALID_TOUCH_ID = -1;

    /// Bits: which parts of the offset may change.
    enum Direction : unsigned { kFixed = 0, kVertical = 1, kHorizontal = 2, kFree = 3 };
    /// What is seen first.
    enum class BuildMode { TopLeft, TopRight, BottomLeft, BottomRight };

    engine::Node* getContainer() const { return container_; }
    /// At least as large as the view.
    void setContainerSize(engine::Size size);

    unsigned getDirection() const { return direction_; }
    void setDirection(unsigned direction) { direction_ = direction; }
    void setBuildMode(BuildMode mode) { buildMode_ = mode; }
    void setSlideCoefficient(float coefficient) { slideCoefficient_ = coefficient; }
    void setSlideFriction(float friction) { slideFriction_ = friction; }
    /// A flick slower than that doesn't slide.
    void setSwipeThreshold(float points) { swipeThreshold_ = points; }
    /// How suddenly bounces and animated moves begin.
    void setEaseOutRate(float rate) { easeOutRate_ = rate; }
    /// Without bouncing the offset runs freely beyond the ends.
    void setBounceEnabled(bool enabled) { bounceEnabled_ = enabled; }
    bool isBounceEnabled() const { return bounceEnabled_; }
    /// When it isn't allowed, the container stops at its ends while the finger goes on.
    void setOverScrollAllowed(bool allowed) { overScrollAllowed_ = allowed; }

    /// Takes the container's present position as its origin and shows the part that the build mode names.
    void buildScrollView();

    /// Moves the container to an offset, at once or eased. False when it can't be moved now.
    bool updateContainerPosition(engine::Size offset, bool animated);
    void updateOffset() { updateContainerPosition(offset_, false); }

    engine::Size getMinOffsetSize() const { return {}; }
    engine::Size getMaxOffsetSize() const;
    float getScrollOffsetX() const { return offset_.width; }
    float getScrollOffsetY() const { return offset_.height; }
    /// What lies above the largest offset becomes it; there's no lower limit.
    void setScrollOffsetX(float x);
    void setScrollOffsetY(float y);
    /// The offset as part of the largest one; 1 when the whole content is seen.
    float getScrollPerX() const;
    float getScrollPerY() const;
    void setScrollPerX(float part);
    void setScrollPerY(float part);

    /// At an end or beyond it, along the scroll axis; never without bouncing. The very top counts too.
    bool isOverScroll() const;
    virtual bool isSliding() const { return slideSpeed_ != 0; }
    bool isMoving() const { return moving_; } ///< an animated move runs
    bool isSwiping() const { return touching_; }
    /// The last finger landed while the content slid, and only meant to stop it.
    bool wasStoppedByFinger() const { return stoppedByFinger_; }
    bool isOperating() const { return isSliding() || touching_ || moving_; }

    /// Takes the finger away from the view; it goes on deaf until another one lands.
    void raiseForceCancelledEvent();
    /// Lets go of the finger and ends all movement now: a slide where it is, a move or a bounce at its end.
    void standStill();
    /// Ends only a move or a bounce.
    void endMove();

    void onShown() override;
    void update(float seconds) override;

    // One finger
    bool touchBegan(engine::Touch* touch) override;
    void touchMoved(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;
    void touchCancelled(engine::Touch* touch) override;
    bool followsPull(engine::Touch* touch, engine::Point way) override;
    // Chooses the finger: a new one takes the place of the old.
    void touchesBegan(const engine::Touches& touches) override;
    void touchesMoved(const engine::Touches& touches) override;
    void touchesEnded(const engine::Touches& touches) override;
    void touchesCancelled(const engine::Touches& touches) override;

protected:
    enum class Event {
        DidScroll,
        TouchBegan,
        TouchMoved,
        TouchCancelled,
        TouchEnded,
        TouchForceCancelled,
        SlideBegan,
        SlideEnded
    };
    enum class Answer {
        Yes,
        No,       ///< the content stays, but the move is reported
        NotAMove, ///< as if the finger hadn't moved
    };

    /// A flick goes on with the average speed of that many periods of 1/30 s, up to `TOUCH_LOG_SIZE`.
    ScrollBase(float easeOutRate, size_t flickPeriods)
        : easeOutRate_(easeOutRate), flickPeriods_(flickPeriods)
    {
    }
    virtual bool initWithSize(engine::Size viewSize, engine::Size contentSize);

    // Where the families differ
    virtual void tell(Event event, engine::Touch* touch = nullptr) = 0;
    virtual Answer askWillMove(engine::Touch* touch) = 0;
    virtual bool canMoveContainer(bool animated) const = 0;

    void executeSlideAction(engine::Point flick);
    void executeBounceAction(bool notify);
    void endSlide();
    void finishSlide();
    void finishBounce();
    /// Changes the axes that the direction allows.
    void setOffsetSize(float width, float height);
    bool isBouncing() const { return bouncing_; }

private:
    void startSampling();
    void sampleFinger();
    engine::Point calcSlideOffset(engine::Point end) const;
    void stopSlide();
    void catchBounce();
    void letGo(Event event, engine::Touch* touch);
    void moveContainer(engine::Size offset, void (ScrollBase::*finished)());
    engine::Point target(engine::Size offset) const;
    engine::Size limited(engine::Size offset) const;
    engine::Touch* tracked(const engine::Touches& touches) const;

    engine::Ref<engine::Node> container_;
    engine::Point origin_;
    engine::Size offset_;
    unsigned direction_ = kVertical;
    BuildMode buildMode_ = BuildMode::TopLeft;
    float slideCoefficient_ = DEFAULT_SLIDE_COFFICIENT;
    float slideFriction_ = DEFAULT_SLIDE_FLICTION;
    float swipeThreshold_ = DEFAULT_SWIPE_THRESHOLD_VALUE;
    float easeOutRate_;
    float slideSpeed_ = 0; ///< points a frame along the scroll axis
    bool bounceEnabled_ = true;
    bool overScrollAllowed_ = true;
    bool bouncing_ = false;
    bool moving_ = false;
    bool touching_ = false;
    bool stoppedByFinger_ = false;
    engine::Point lastTouch_;
    std::array<engine::Point, TOUCH_LOG_SIZE> touchLog_; ///< a ring; one entry every 1/30 s
    size_t logged_ = 0;                                  ///< entries since the finger landed
    size_t flickPeriods_;
    int trackedId_ = INVALID_TOUCH_ID;
};

/// The listeners of a family of scroll views. Every operation may be left out.
template <class View>
class ScrollEventListener {
public:
    virtual ~ScrollEventListener() = default;

    /// False keeps the content from following the finger.
    virtual bool scrollViewTouchWillMove(engine::Touch* touch) { return true; }
    virtual void scrollViewDidScroll(View* view) {}
    virtual void scrollViewTouchBegan(engine::Touch* touch) {}
    virtual void scrollViewTouchMoved(engine::Touch* touch) {}
    virtual void scrollViewTouchCancelled(engine::Touch* touch) {}
    virtual void scrollViewTouchEnded(engine::Touch* touch) {}
    virtual void scrollViewTouchForceCancelled() {}
    virtual void scrollViewSlideBegan(View* view) {}
    /// After a bounce it comes twice.
    virtual void scrollViewSlideEnded(View* view) {}
};

/// A scroll view that tells listeners of its own family.
template <class View, class Listener>
class ScrollViewOf : public ScrollBase {
public:
    void registerEventHandler(Listener* listener) { listeners_.add(listener); }
    void unregisterEventHandler(Listener* listener) { listeners_.remove(listener); }

protected:
    using ScrollBase::ScrollBase;

    void tell(Event event, engine::Touch* touch) override
    {
        View* view = static_cast<View*>(this);
        listeners_.each([&](Listener& listener) {
            switch (event) {
            case Event::DidScroll: return listener.scrollViewDidScroll(view);
            case Event::TouchBegan: return listener.scrollViewTouchBegan(touch);
            case Event::TouchMoved: return listener.scrollViewTouchMoved(touch);
            case Event::TouchCancelled: return listener.scrollViewTouchCancelled(touch);
            case Event::TouchEnded: return listener.scrollViewTouchEnded(touch);
            case Event::TouchForceCancelled: return listener.scrollViewTouchForceCancelled();
            case Event::SlideBegan: return listener.scrollViewSlideBegan(view);
            case Event::SlideEnded: return listener.scrollViewSlideEnded(view);
            }
        });
    }

    util::Listeners<Listener> listeners_;
};

} // namespace gorvanBase::ui
