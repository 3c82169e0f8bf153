/*
 * Plays random games with the scene tree, the director and the input to see whether the engine's
 * bookkeeping survives changes made from inside its own callbacks. Each frame gets a budget of
 * deeds; nodes and layers call `maybe` from their callbacks, which spends a deed in `doSomething`,
 * which may set off further callbacks. After each frame `expectOrder` compares the stage state of
 * the nodes still alive with the tree, and looks at the registered touch layers. The random
 * numbers are seeded, and the seed is shown when something fails.
 */
#include "engine/director/view.h"
#include "engine/input/touch_router.h"
#include "engine/ui/menu.h"
#include "tests/engine/hand.h"
#include "tests/engine/stage.h"

#include <random>

namespace engine {
namespace {

/// Screens whose parts come, go and touch one another at random, in every callback that a node has.
class Chaos : public StageTest {
protected:
    // The wild nodes are made without arguments and find the test through this pointer.
    Chaos() { chaos = this; }
    /// Then all is calm, and nothing posted outlives the test.
    void TearDown() override
    {
        // With no deeds left, the last frame lets posted calls run without starting anything new.
        deedsLeft = 0;
        frames(1);
        StageTest::TearDown();
    }

    // From 0 to `most` - 1, so `chance(1)` is 0 every time and `maybe(1)` acts whenever a deed is
    // left.
    int chance(int most) { return static_cast<int>(random() % static_cast<unsigned>(most)); }
    /// One time in so many, something happens, which may make other things happen.
    void maybe(int rarity)
    {
        if (deedsLeft == 0 || chance(rarity) != 0) return;
        // Counted before the deed, since the deed may come back here through a callback. This
        // bounds how deep the calls can nest.
        --deedsLeft;
        doSomething();
    }
    void playAFrame();
    void expectOrder() const;

    std::minstd_rand random;
    // Weak, so that the list keeps nobody alive and the engine alone decides who goes.
    std::vector<Weak<Node>> nodes;

private:
    void doSomething();
    Ref<Node> someone();
    Ref<Node> newcomer();
    static Chaos* chaos;

    template <class Base>
    struct Wild : Base {
        void onEnter() override { chaos->maybe(15); }
        void onShown() override { chaos->maybe(15); }
        void onExit() override { chaos->maybe(10); }
        // Rarer than the others, as updates come again and again for each running node.
        void update(float) override { chaos->maybe(100); }
    };
    struct WildLayer : Wild<Layer> {
        WildLayer()
        {
            setTouchMode(chaos->chance(2) ? TouchMode::Single : TouchMode::AllTouches);
            setTouchable(true);
        }
        bool touchBegan(Touch*) override { return answer(); }
        void touchMoved(Touch*) override { answer(); }
        void touchEnded(Touch*) override { answer(); }
        void touchCancelled(Touch*) override { answer(); }
        void touchesBegan(const Touches&) override { answer(); }
        void touchesEnded(const Touches&) override { answer(); }
        bool answer()
        {
            chaos->maybe(4);
            // The layer may have been removed by the deed above; from here on nothing of its own
            // is used.
            return chaos->chance(2);
        }
    };

    int deedsLeft = 0;
};

Chaos* Chaos::chaos = nullptr;

Ref<Node> Chaos::someone()
{
    // Null if there is nobody or the chosen one is gone. The `Ref` keeps the node alive while
    // things are done to it.
    return nodes.empty() ? nullptr : Ref<Node>(nodes[random() % nodes.size()].get());
}

Ref<Node> Chaos::newcomer()
{
    Ref<Node> node = make<Wild<Node>>();
    if (chance(2)) node = make<WildLayer>();
    if (chance(4) == 0) {
        const Ref<MenuItem> item = make<Wild<MenuItem>>();
        // As large as the screen, so that touches can hit it.
        item->setContentSize(View::kDesign);
        item->onTap([this] { maybe(1); });
        node = Menu::create({item});
        nodes.emplace_back(item);
    }
    node->startUpdate();
    nodes.emplace_back(node);
    return node;
}

void Chaos::doSomething()
{
    const Ref<Node> node = someone();
    // Three in twelve deeds go to the director, the rest to the chosen node.
    switch (chance(12)) {
    case 0: {
        const Ref<Scene> next = make<Wild<Scene>>();
        nodes.emplace_back(next);
        return chance(2) ? director.push(next) : director.replace(next);
    }
    case 1: return director.pop();
    case 2: return director.post([this] { maybe(1); });
    default: break;
    }
    if (!node) return;
    switch (chance(8)) {
    case 0: return node->remove(chance(2));
    case 1: return node->removeAllChildren();
    case 2: return node->setVisible(chance(4));
    case 3: return node->stopActions();
    case 4: node->run(sequence({delay(0.05f), call([this] { maybe(1); }), removeSelf()})); return;
    // The default takes 3 of 8 cases, which keeps the tree supplied; z runs from -1 to 1.
    default: return node->addChild(newcomer(), chance(3) - 1);
    }
}

void Chaos::playAFrame()
{
    deedsLeft = 60;
    maybe(1);
    for (int events = 0; events < 3; ++events) {
        // Events follow no proper order: a finger may move or end without having begun.
        const int finger = chance(4);
        const Point at(static_cast<float>(chance(320)), static_cast<float>(chance(480)));
        switch (chance(4)) {
        case 0: Input::get().touchBegan(finger, at); break;
        case 1: Input::get().touchMoved(finger, at); break;
        case 2: Input::get().touchEnded(finger, at); break;
        default: Input::get().backKey();
        }
    }
    frames(1);
    // `expectOrder` follows each pointer without a check, so the dead must be gone first.
    std::erase_if(nodes, [](const Weak<Node>& node) { return !node; });
}

/// On the stage is who stands in the running scene, and nobody else hears of touches.
void Chaos::expectOrder() const
{
    for (const Weak<Node>& node : nodes) {
        const Node* top = node;
        while (top->parent())
            top = top->parent();
        // An `ASSERT` only leaves this function; the loop in the test stops by `HasFatalFailure`.
        ASSERT_EQ(node->isOnStage(), top == director.running());
    }
    for (const Layer* layer : TouchRouter::get().layers())
        ASSERT_TRUE(layer->refs() > 0 && layer->isOnStage());
}

TEST_F(Chaos, LeavesTheStageInOrder)
{
    for (unsigned seed = 1; seed <= 200; ++seed) {
        SCOPED_TRACE(seed);
        // Only the numbers start anew. The stage carries over from the seed before, so a failure
        // may depend on earlier seeds too.
        random.seed(seed);
        for (int frame = 0; frame < 300 && !HasFatalFailure(); ++frame) {
            playAFrame();
            expectOrder();
        }
    }
}

} // namespace
} // namespace engine
