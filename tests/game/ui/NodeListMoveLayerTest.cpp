#include "game/ui/list/NodeListMoveLayer.h"

#include "tests/engine/hand.h"
#include "tests/engine/stage.h"

using namespace engine;

namespace {

/// Three nodes go around in a triangle; the one below is large and in front.
class NodeRing : public StageTest, public NodeListMoveLayerEventListener {
protected:
    void build(int count)
    {
        const Point corners[] = {{160, 100}, {260, 300}, {60, 300}};
        for (int i = 0; i < count; ++i) {
            const auto way = [&](int to) {
                return NodeListMoveLayer::Way{corners[to], (corners[i] + corners[to]) / 2,
                                              to == 0 ? 2.0f : 1.0f};
            };
            nodes.push_back(Node::create());
            ring->addItem({corners[i], i == 0 ? 2.0f : 1.0f, way((i + 1) % 3), way((i + 2) % 3)},
                          nodes.back());
        }
        ring->registerEventHandler(this);
        ring->buildItem();
        scene->addChild(ring);
        frames(1);
    }
    /// By a part of the screen's width; a step of 1 % a frame.
    void swipe(float part)
    {
        const Point from{160, 240}, to{160 + 320 * part, 240};
        Hand::drag(from, to, 20);
        Hand::up(to);
    }
    void nodeListMoveLayerIndexChanged(NodeListMoveLayer&, int oldIndex, int newIndex) override
    {
        events += std::to_string(oldIndex) + ">" + std::to_string(newIndex) + " ";
    }
    void nodeListMoveLayerTouchSelected(NodeListMoveLayer&, const NodeListMoveLayerEventArgs& args) override
    {
        events += "tap" + std::to_string(args.index) + " ";
    }
    void nodeListMoveLayerItemsSorted(NodeListMoveLayer&, const std::vector<Node*>& sorted) override
    {
        front = sorted.front();
    }

    Ref<NodeListMoveLayer> ring = NodeListMoveLayer::create();
    std::vector<Ref<Node>> nodes;
    std::string events;
    Node* front = nullptr;
};

} // namespace

TEST_F(NodeRing, ASwipeTurnsItWhenItGoesFarEnough)
{
    build(3);
    struct Case {
        const char* name;
        float part;
        const char* events;
        int front;
    };
    const Case kCases[] = {
        {"a tap", 0.02f, "tap0 ", 0}, {"too short", -0.2f, "", 0},       {"to the left", -0.4f, "0>2 ", 2},
        {"and on", -0.4f, "2>1 ", 1}, {"to the right", 0.4f, "1>2 ", 2},
    };
    for (const Case& c : kCases) {
        events.clear();
        swipe(c.part);
        frames(70);
        EXPECT_EQ(events, c.events) << c.name;
        EXPECT_EQ(front, nodes[size_t(c.front)].get()) << c.name;
        EXPECT_EQ(front->position(), Point(160, 100)) << c.name;
        EXPECT_EQ(front->z(), 3) << c.name;
        EXPECT_FALSE(ring->isBusy()) << c.name;
    }
    events.clear();
    ring->prev();
    frames(30);
    EXPECT_TRUE(ring->isBusy());
    EXPECT_NEAR(nodes[2]->position().y, 200, 10) << "half of the way";
    frames(40);
    EXPECT_EQ(events, "2>0 ");
}

TEST_F(NodeRing, ASingleNodeStays)
{
    build(1);
    swipe(-0.5f);
    ring->next();
    frames(70);
    EXPECT_EQ(events, "tap0 ");
    EXPECT_EQ(nodes[0]->position(), Point(160, 100));
}
