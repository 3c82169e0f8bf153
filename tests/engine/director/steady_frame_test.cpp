/*
 * Lets a hundred sprites move, turn, blink and change their drawing order for two seconds, and
 * checks that the second of these asks for no memory and that one draw call is enough.
 */
#include "engine/sprite/sprite.h"

#include "tests/engine/stage.h"
#include "tests/support/Allocations.h"
#include "tests/support/Headless.h"

namespace engine {
namespace {

/// Changes its place in the drawing order in every frame, as units on the field do.
class Walker : public Sprite {
public:
    using Sprite::Sprite;
    void update(float) override { setZ(-static_cast<int>(position().y)); }
    void blinkSometimes() { setVisible(!isVisible()); }
};

class SteadyFrameTest : public StageTest {
protected:
    Headless screen{32, 48};
};

TEST_F(SteadyFrameTest, AsksForNoMemory)
{
    // Four bytes a pixel make 2 * 2 * 4 = 16. All walkers share this one texture, on which the
    // single draw call depends.
    const Ref<Texture> coin = Texture::create(Image(2, 2, Bytes(16, 200)));
    const Ref<Node> field = node();
    for (int i = 0; i < 100; ++i) {
        const Ref<Walker> walker = make<Walker>(Frame(coin));
        walker->setPosition(static_cast<float>(i * 3), static_cast<float>(i * 4));
        field->addChild(walker);
        const Ref<Action> round = sequence({moveBy(0.1f, {0, 20}), call([] {}), moveBy(0.1f, {0, -20})});
        walker->run(forever(together({round, eased(rotateBy(0.2f, 90), easeOut(2)), shake(0.2f, 2)})));
        walker->startUpdate();
        walker->every<&Walker::blinkSometimes>(0.1f);
    }
    // A round of the actions lasts 0.2 s or 12 frames, so about five rounds and ten blinks have
    // gone by before the counting starts.
    frames(60);
    const size_t before = allocations();
    ASSERT_GT(before, 0u) << "nothing is counted";
    frames(60);
    EXPECT_EQ(allocations() - before, 0u);
    EXPECT_EQ(Renderer::get().drawCalls(), 1);
}

} // namespace
} // namespace engine
