/*
 * Checks which layers are asked when the back key is pressed. Layers listen on a shared scene and
 * count their calls, and their answer tells whether they have used the key; the one that entered
 * last is asked first.
 */
#include "tests/engine/hand.h"
#include "tests/engine/stage.h"

using namespace engine;

namespace {

class Listener : public Layer {
public:
    int calls = 0;
    std::function<bool()> answer = [] { return true; };
    bool backKey() override
    {
        ++calls;
        return answer();
    }
};

class BackKeyTest : public StageTest {
protected:
    Ref<Listener> listener()
    {
        const Ref<Listener> layer = make<Listener>();
        layer->setHearsBackKey(true);
        scene->addChild(layer);
        return layer;
    }
    void press()
    {
        Input::get().backKey();
        frames(1);
    }
};

} // namespace

TEST_F(BackKeyTest, OnlyTheDialogAnswersAlsoWhenItRestoresTheLayersBelow)
{
    const Ref<Listener> screen = listener(), dialog = listener();
    screen->setHearsBackKey(false);
    // The screen listens again while the key is still being passed on, and the false answer would
    // let it go further. Still the screen must hear nothing until the next press, or one press
    // would close two things.
    dialog->answer = [&] {
        screen->setHearsBackKey(true);
        dialog->remove();
        return false; // even when it forgets to say that it has used the key
    };
    press();
    EXPECT_EQ(dialog->calls, 1);
    EXPECT_EQ(screen->calls, 0);
    press();
    EXPECT_EQ(dialog->calls, 1);
    EXPECT_EQ(screen->calls, 1);
}

TEST_F(BackKeyTest, GoesOnUntilOneHasUsedIt)
{
    const Ref<Listener> bottom = listener(), middle = listener(), top = listener();
    // The middle layer keeps the usual answer, true, so the bottom one isn't reached.
    top->answer = [] { return false; };
    press();
    EXPECT_EQ(top->calls, 1);
    EXPECT_EQ(middle->calls, 1);
    EXPECT_EQ(bottom->calls, 0);
}
