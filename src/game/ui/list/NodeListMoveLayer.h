#pragma once

#include "engine/scene/layer.h"
#include "framework/core/util/Listeners.h"

#include <vector>

class NodeListMoveLayer;

struct NodeListMoveLayerEventArgs {
    engine::Touch* touch;
    engine::Node* node; ///< the one in front
    int index;
};

class NodeListMoveLayerEventListener {
public:
    virtual ~NodeListMoveLayerEventListener() = default;
    /// Largest first.
    virtual void nodeListMoveLayerItemsSorted(NodeListMoveLayer& layer,
                                              const std::vector<engine::Node*>& nodes)
    {
    }
    virtual void nodeListMoveLayerIndexChanged(NodeListMoveLayer& layer, int oldIndex, int newIndex) {}
    virtual void nodeListMoveLayerTouchBegan(NodeListMoveLayer& layer, const NodeListMoveLayerEventArgs& args)
    {
    }
    virtual void nodeListMoveLayerTouchCancelled(NodeListMoveLayer& layer,
                                                 const NodeListMoveLayerEventArgs& args)
    {
    }
    virtual void nodeListMoveLayerTouchMoved(NodeListMoveLayer& layer, const NodeListMoveLayerEventArgs& args)
    {
    }
    virtual void nodeListMoveLayerTouchEnded(NodeListMoveLayer& layer, const NodeListMoveLayerEventArgs& args)
    {
    }
    /// A tap.
    virtual void nodeListMoveLayerTouchSelected(NodeListMoveLayer& layer,
                                                const NodeListMoveLayerEventArgs& args)
    {
    }
};

/// A ring of nodes that a swipe turns. Each place in the ring has a curve to either neighbour, so the nodes
/// can go around each other; the larger ones are in front.
class NodeListMoveLayer : public engine::Layer {
public:
    /// Where a curve ends, and the point that it bends towards.
    struct Way {
        engine::Point end, control;
        float scale = 1;
    };
    /// One place. A node goes forward when the finger moves to the left.
    struct MoveInfo {
        engine::Point base;
        float scale = 1;
        Way forward, backward;
    };

    /// As large as the screen, or as the area that shall take swipes.
    static engine::Ref<NodeListMoveLayer> create() { return engine::make<NodeListMoveLayer>(); }
    static engine::Ref<NodeListMoveLayer> create(engine::Size size);

    /// Adds the next place and the node that rests there at first.
    void addItem(const MoveInfo& place, const engine::Ref<engine::Node>& node);
    /// After the last item.
    void buildItem();
    /// Listeners aren't owned.
    void registerEventHandler(NodeListMoveLayerEventListener* listener) { listeners_.add(listener); }

    // Glide to a neighbour, or back. With a single node they do nothing.
    void next() { glide(1); }
    void prev() { glide(-1); }
    void current();

    /// Whether a finger or a glide moves the nodes.
    bool isBusy() const { return isBusy_; }

    bool touchBegan(engine::Touch* touch) override;
    void touchMoved(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;
    void touchCancelled(engine::Touch* touch) override;
    void update(float seconds) override;

private:
    using Event = void (NodeListMoveLayerEventListener::*)(NodeListMoveLayer&,
                                                           const NodeListMoveLayerEventArgs&);

    void glide(int direction);
    void updatePosition();
    void placeNodes();
    void sortNodes();
    void tell(Event event, engine::Touch* touch);

    std::vector<engine::Ref<engine::Node>> nodes_;
    std::vector<MoveInfo> places_;
    gorvanBase::util::Listeners<NodeListMoveLayerEventListener> listeners_;
    int index_ = 0;      // of the node in the first place
    float progress_ = 0; // along the curves: 1 forward, -1 backward
    int direction_ = 0;  // of the glide
    float speed_ = 1; // in curves a second
    bool isBusy_ = false;
    bool isTouched_ = false;
};
