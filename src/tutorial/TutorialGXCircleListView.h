#pragma once

#include "engine/scene/layer.h"

#include <vector>

class GXSSPlayerKemo;
class TutorialGXCircleListView;

struct TutorialGXCircleListViewEventArgs {
    engine::Touch* touch;
    engine::Node* item; ///< the one at the front, as it stands when the event is sent
    int index;
};

class TutorialGXCircleListViewEventListener {
public:
    using Args = TutorialGXCircleListViewEventArgs;

    virtual ~TutorialGXCircleListViewEventListener() = default;
    /// All items have a new place. They come in the order of their height, the front one first.
    virtual void reorderdZOrder(TutorialGXCircleListView&, const std::vector<engine::Node*>& sorted) {}
    virtual void topItemIndexChanged(TutorialGXCircleListView&, int before, int now) {}
    virtual void circleViewTouchBegan(TutorialGXCircleListView&, const Args&) {}
    virtual void circleViewTouchCancelled(TutorialGXCircleListView&, const Args&) {}
    virtual void circleViewTouchMoved(TutorialGXCircleListView&, const Args&) {}
    virtual void circleViewTouchEnded(TutorialGXCircleListView&, const Args&) {}
    virtual void circleViewTouchSelected(TutorialGXCircleListView&, const Args&) {}
};

/// A carousel, seen from slightly above: the item at the foot of the ellipse stands in front, in a glow of
/// its own. A finger turns it, and when it lets go one item snaps to the front.
class TutorialGXCircleListView : public engine::Layer {
public:
    static engine::Ref<TutorialGXCircleListView> create(engine::Size size, float radius, float scaleX,
                                                        float scaleY);
    TutorialGXCircleListView(float radius, float scaleX, float scaleY);

    /// Seen only after `buildItem`.
    void addItem(const engine::Ref<engine::Node>& item);
    void buildItem();
    void registerEventHandler(TutorialGXCircleListViewEventListener* listener);

    /// Turns that item to the front. False when there is none.
    bool setIndex(int index);
    int index() const { return mIndex; }
    int itemCount() const { return static_cast<int>(mItems.size()); }

    /// The middle of the ellipse.
    engine::Point getOrigin() const;
    /// How far the items stand above and below it.
    float height() const { return mRadius * mScaleY; }

    void setOffsetDegree(float degrees);
    float offsetDegree() const { return mOffsetDegree; }

    void update(float seconds) override;
    bool touchBegan(engine::Touch* touch) override;
    void touchMoved(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;
    void touchCancelled(engine::Touch* touch) override;

private:
    using Listener = TutorialGXCircleListViewEventListener;
    using Event = void (Listener::*)(TutorialGXCircleListView&, const Listener::Args&);

    void setAllItemPosition();
    float getDegreeOfItemIndex(int index) const;
    void showAura();
    Listener::Args argsOf(engine::Touch* touch) const;
    void tell(Event event, const Listener::Args& args);

    const float mRadius, mScaleX, mScaleY;
    std::vector<engine::Ref<engine::Node>> mItems;
    std::vector<Listener*> mListeners;
    GXSSPlayerKemo* mAura = nullptr; // child
    int mIndex = 0;                  // at the front, or on its way there
    float mOffsetDegree = 0;
    float mSnapStartDegree = 0, mSnapDistance = 0, mSnapProgress = 0;
};
