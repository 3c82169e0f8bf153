#pragma once

#include "engine/scene/layer.h"
#include "framework/core/util/Listeners.h"

#include <vector>

class GXCircleListView;

/// What a finger did to a carousel, and which item stood in front.
struct GXCircleListViewEventArgs {
    engine::Touch* touch;
    engine::Node* item;
    size_t index;
};

/// Hears what happens to a carousel. Every operation may be left out.
class GXCircleListViewEventListener {
public:
    virtual ~GXCircleListViewEventListener() = default;

    /// The items from the front one to the one farthest back.
    virtual void reorderdZOrder(GXCircleListView* view, const std::vector<engine::Node*>& items) {}
    virtual void topItemIndexChanged(GXCircleListView* view, size_t oldIndex, size_t newIndex) {}
    virtual void circleViewTouchBegan(GXCircleListView* view, GXCircleListViewEventArgs* args) {}
    virtual void circleViewTouchCancelled(GXCircleListView* view, GXCircleListViewEventArgs* args) {}
    virtual void circleViewTouchMoved(GXCircleListView* view, GXCircleListViewEventArgs* args) {}
    virtual void circleViewTouchEnded(GXCircleListView* view, GXCircleListViewEventArgs* args) {}
    virtual void circleViewTouchSelected(GXCircleListView* view, GXCircleListViewEventArgs* args) {}
};

/// A carousel: nodes on an ellipse, turned with the finger. The lowest one stands in front, and the chosen
/// one is eased there.
class GXCircleListView : public engine::Layer {
public:
    /// The scales make the circle an ellipse.
    static engine::Ref<GXCircleListView> create(engine::Size size, float radius, float scaleX, float scaleY);
    GXCircleListView(engine::Size size, float radius, float scaleX, float scaleY);

    void addItem(const engine::Ref<engine::Node>& item);
    void buildItem();
    void registerEventHandler(GXCircleListViewEventListener* listener) { listeners_.add(listener); }

    size_t getIndex() const { return index_; }
    /// Brings an item to the front in half a second. False when there's no such item.
    bool setIndex(size_t index);
    /// Turns the whole circle, in degrees.
    void setOffsetDegree(float degrees);
    float getDegreeOfItemInterval() const;
    float getDegreeOfItemIndex(size_t index) const;
    /// The short way from one angle to another, with its sign.
    static float getDistanceDegree(float from, float to);
    engine::Point getOrigin() const;
    void setAllItemPosition();

    void update(float seconds) override;

    bool touchBegan(engine::Touch* touch) override;
    void touchMoved(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;
    void touchCancelled(engine::Touch* touch) override;

private:
    using Listener = GXCircleListViewEventListener;
    void tell(void (Listener::*event)(GXCircleListView*, GXCircleListViewEventArgs*), engine::Touch* touch);

    gorvanBase::util::Listeners<Listener> listeners_;
    std::vector<engine::Ref<engine::Node>> items_;
    float radius_, scaleX_, scaleY_;
    float offset_ = 0;
    size_t index_ = 0;
    // A turn: from where, how far, and how much of a quarter sine is done
    float turnStart_ = 0;
    float turnAmount_ = 0;
    float turnProgress_ = 90;
};
