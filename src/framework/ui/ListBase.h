#pragma once

#include "framework/ui/ScrollBase.h"

namespace gorvanBase::ui {

/// Free room around the items of a list, in points.
struct Margins {
    float top = 0;
    float left = 0;
    float bottom = 0;
    float right = 0;
};

/// What all lists do: they hold a scroll view, and tell a tap on an item, or a long press, from a finger that
/// only passes on its way to scrolling. Which items there are, and who hears of them, is up to each kind of
/// list.
class ListBase : public engine::Layer {
public:
    /// Two selections within this time are one.
    static constexpr float DEFAULT_WAITTIME_NEXTITEM_SELECTED = 1.0f / 30;
    /// How far a finger may end from where it began, in x and in y, and still select.
    static constexpr float DEFAULT_ITEMSELECT_ALLOW_MOVE_LENGTH = 10;
    static constexpr float LONGTOUCH_ALLOW_MOVE_LENGTH = 10;

    /// After how many seconds a resting finger is a long touch; 0 or below switches it off.
    void setLongTouchInterval(float seconds) { longTouchInterval_ = seconds; }
    float getLongTouchInterval() const { return longTouchInterval_; }

    virtual bool isMoving() const { return scroll_ && scroll_->isMoving(); }   ///< an animated move runs
    virtual bool isSwiping() const { return scroll_ && scroll_->isSwiping(); } ///< a finger holds the list
    virtual bool isSliding() const { return scroll_ && scroll_->isSliding(); }
    virtual bool isOperating() const { return isMoving() || isSwiping() || isSliding(); }

protected:
    enum class ItemEvent { Began, Moved, Cancelled, Ended, Selected, LongTouched };

    explicit ListBase(float longTouchInterval) : longTouchInterval_(longTouchInterval) {}

    // The touched item: found when a finger lands, known until the next one does, or until the end of the
    // touch.
    virtual bool findTouchedItem(engine::Point finger) = 0;
    virtual bool hasTouchedItem() const = 0;
    virtual void forgetTouchedItem() = 0;
    /// `touch` is null for a long touch and for a forced cancel.
    virtual void tellOfItem(ItemEvent event, engine::Touch* touch) = 0;

    void fingerBegan(engine::Touch* touch);
    void fingerMoved(engine::Touch* touch);
    void fingerEnded(engine::Touch* touch);
    void fingerCancelled(engine::Touch* touch);
    engine::Point touchStart() const { return touchStart_; }

    void stageEntered(bool uncovered) override;
    virtual void longTouchedCalback();
    virtual void resetCanRaiseEventForItemSelected() { canSelect_ = true; }

    engine::Ref<ScrollBase> scroll_;

private:
    bool isWithin(engine::Touch* touch, float allowance) const;

    float longTouchInterval_;
    engine::Point touchStart_;
    bool stillATap_ = true;
    bool canSelect_ = true;
};

/// A list that stands on one of the two families of scroll views.
template <class View, class Listener>
class ListOf : public ListBase, public Listener {
public:
    View* getScrollView() const { return static_cast<View*>(scroll_.get()); }

    void scrollViewTouchBegan(engine::Touch* touch) override { fingerBegan(touch); }
    void scrollViewTouchMoved(engine::Touch* touch) override { fingerMoved(touch); }
    void scrollViewTouchEnded(engine::Touch* touch) override { fingerEnded(touch); }
    void scrollViewTouchCancelled(engine::Touch* touch) override { fingerCancelled(touch); }
    void scrollViewTouchForceCancelled() override { fingerCancelled(nullptr); }

protected:
    using ListBase::ListBase;
};

/// The listeners of a list's items. One that sets `ignore` in the arguments of an event isn't told how that
/// touch goes on.
template <class Listener>
class ItemListeners {
public:
    void add(Listener* listener)
    {
        if (listener && std::ranges::find(list_, listener, &Entry::listener) == list_.end())
            list_.push_back({listener});
    }

    /// Each gets the arguments with `ignore` off; what it makes of it holds for the rest of the touch.
    template <class Args, class F>
    void tell(Args& args, bool alsoIgnoring, F call)
    {
        for (size_t i = 0; i < list_.size(); ++i) { // by index: somebody may register meanwhile
            if (list_[i].ignores && !alsoIgnoring) continue;
            args.ignore = false;
            call(*list_[i].listener);
            list_[i].ignores = args.ignore;
        }
    }
    template <class F>
    void each(F call)
    {
        for (size_t i = 0; i < list_.size(); ++i)
            call(*list_[i].listener);
    }

private:
    struct Entry {
        Listener* listener;
        bool ignores = false;
    };
    std::vector<Entry> list_;
};

} // namespace gorvanBase::ui
