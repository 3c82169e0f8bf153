/*
 * Checks how the director changes scenes, what rests while a scene is covered, when posted
 * functions run and how the view fits a window. Changes asked for during a frame are gathered and
 * carried out at its end. Each Screen writes its init, enter, exit and destruction into a shared
 * book as i, +, - and x with its name, so one string shows the order of a whole change. news()
 * empties the book, so each check covers only what came since the last one.
 */
#include "engine/director/view.h"

#include "tests/engine/hand.h"
#include "tests/engine/stage.h"

#include <thread>

namespace engine {
namespace {

/// A screen that writes down its life.
class Screen : public Scene {
public:
    Screen(std::string name, std::string& book) : name_(std::move(name)), book_(book) {}
    ~Screen() override { book_ += "x" + name_; }
    bool init() override
    {
        book_ += "i" + name_;
        return Scene::init();
    }
    void onEnter() override { book_ += "+" + name_; }
    void onExit() override { book_ += "-" + name_; }

private:
    std::string name_;
    std::string& book_;
};

class DirectorTest : public StageTest {
protected:
    Ref<Screen> screen(const std::string& name) { return make<Screen>(name, book); }
    /// What was written since the last look.
    std::string news() { return std::exchange(book, ""); }

    std::string book;
};

/// Does something when it's touched.
class Trigger : public Layer {
public:
    explicit Trigger(std::function<void()> touched) : touched_(std::move(touched))
    {
        setTouchMode(TouchMode::Single);
        setTouchable(true);
    }
    bool touchBegan(Touch*) override
    {
        // Runs in the middle of the touch, so a test can look at the director before the change of
        // scene is carried out.
        touched_();
        return true;
    }

private:
    const std::function<void()> touched_;
};

TEST_F(DirectorTest, TheOldSceneStandsUntilItsSuccessorIsBuilt)
{
    director.replaceAll(screen("A"));
    frames(1);
    EXPECT_EQ(news(), "iA+A");

    Scene* old = director.running();
    old->addChild(make<Trigger>([&] {
        director.replace(screen("B"));
        // The successor is already built, as iB shows, but the old scene stays on the stage until
        // the touch has been dealt with.
        EXPECT_EQ(director.running(), old);
        EXPECT_NE(director.next(), old);
        EXPECT_EQ(news(), "iB");
    }));
    Hand::down({10, 10});
    EXPECT_EQ(news(), "-A+BxA");
    EXPECT_EQ(director.running(), director.next());
}

TEST_F(DirectorTest, SeveralChangesInOneFrameAddUp)
{
    director.replace(screen("A"));
    director.push(screen("B"));
    frames(1);
    // Only the scene on top at the end of the frame enters. A is built and covered in the same
    // frame, so its + comes only after the pop.
    EXPECT_EQ(news(), "iAiB+B") << "A hasn't been on the stage yet";
    director.pop();
    frames(1);
    EXPECT_EQ(news(), "-B+AxB");
    director.pop();
    frames(1);
    EXPECT_EQ(news(), "") << "the last scene can't be popped";

    // Pushed and popped within a frame, C never enters, and the scene below gets neither - nor +.
    director.push(screen("C"));
    director.pop();
    frames(1);
    EXPECT_EQ(news(), "iCxC") << "nothing was covered";
}

TEST_F(DirectorTest, ReplaceAllNeedsARunningScene)
{
    director.push(screen("A"));
    frames(1);
    director.replaceAll(screen("B"));
    frames(1);
    EXPECT_EQ(news(), "iA+AiB-A+BxA");
    director.end();
    frames(1);
    EXPECT_EQ(news(), "-BxB");
    EXPECT_TRUE(director.hasEnded());
    // After the end no scene is running that could be replaced, so C is built and dropped without
    // entering.
    director.replaceAll(screen("C"));
    frames(1);
    EXPECT_EQ(news(), "iCxC");
}

class Alarm : public Node {
public:
    void ring() { isRinging = true; }
    bool isRinging = false;
};

TEST_F(DirectorTest, ACoveredSceneStandsStill)
{
    const Ref<Screen> below = screen("A");
    director.replace(below);
    frames(1);
    const Ref<Node> ball = Node::create();
    below->addChild(ball);
    ball->run(moveTo(1, {60, 0}));
    const Ref<Alarm> early = make<Alarm>();
    below->addChild(early);
    early->after<&Alarm::ring>(20 / 60.0f);
    int calls = 0;
    frames(10);
    EXPECT_NEAR(ball->position().x, 9, 1e-4) << "begun at the end of the first frame";

    news();
    director.push(screen("B"));
    frames(1); // still moves once: the stage changes at the end
    EXPECT_EQ(news(), "iB-A+B");
    // Run while the scene is covered, so none of its 0.5 s may pass before the pop.
    ball->run(sequence({delay(0.5f), call(count(calls))}));
    const Ref<Node> popup = Node::create(); // built upon while covered
    below->addChild(popup);
    popup->run(moveTo(1, {60, 0}));
    const Ref<Alarm> alarm = make<Alarm>();
    below->addChild(alarm);
    alarm->after<&Alarm::ring>(5 / 60.0f);
    frames(60);
    EXPECT_NEAR(ball->position().x, 10, 1e-4);
    EXPECT_EQ(popup->position().x, 0);

    EXPECT_EQ(news(), "");
    director.pop();
    frames(1);
    EXPECT_EQ(news(), "-B+AxB");
    // The pop took effect at the end of the frame before, so these are the first 4 frames that
    // count. The alarm's fifth comes next, when the ball has gone from 10 to 15 and the popup from
    // 0 to 5.
    frames(4);
    EXPECT_FALSE(alarm->isRinging);
    frames(1);
    EXPECT_TRUE(alarm->isRinging);
    EXPECT_NEAR(ball->position().x, 15, 1e-4);
    EXPECT_NEAR(popup->position().x, 5, 1e-4);
    frames(3);
    EXPECT_FALSE(early->isRinging);
    frames(1);
    EXPECT_TRUE(early->isRinging) << "after 11 frames before and 9 behind the cover";
    frames(20);
    EXPECT_EQ(calls, 0);
    // 5 + 4 + 20 = 29 frames have passed since the scene came back; the 30th fills the 0.5 s.
    frames(1);
    EXPECT_EQ(calls, 1);
}

TEST_F(DirectorTest, PostedFunctionsComeInOrderAndTheirOwnAFrameLater)
{
    std::string order;
    // Posted from another thread. Joining it first makes sure that a is queued before b.
    std::thread([&] { director.post([&] { order += "a"; }); }).join();
    director.post([&] {
        order += "b";
        // Has to wait for the next frame, or a function that posts itself again would keep the
        // frame from ending.
        director.post([&] { order += "c"; });
    });
    frames(1);
    EXPECT_EQ(order, "ab");
    frames(1);
    EXPECT_EQ(order, "abc");
}

TEST_F(DirectorTest, LayersKeepTheirOrderWhileCovered)
{
    const Ref<Layer> early = Layer::create(), late = Layer::create();
    scene->addChild(early, 5);
    scene->addChild(late, 1);
    const uint64_t before = early->stageOrder();
    // The stage order follows when a layer came, not its z: early has the higher z but the lower
    // number.
    EXPECT_LT(before, late->stageOrder());
    director.push(Scene::create());
    frames(1);
    // Taken off and added again while the scene is covered, which must not disturb the number of
    // the other layer.
    late->remove(false);
    scene->addChild(late);
    director.pop();
    frames(1);
    EXPECT_EQ(early->stageOrder(), before);

    // On the running stage, leaving and coming back counts as a new arrival, so early now stands
    // behind late.
    early->remove(false);
    scene->addChild(early);
    EXPECT_GT(early->stageOrder(), late->stageOrder());
}

struct WindowCase {
    const char* name;
    Size window;
    Rect viewport;
};
// What the window has too much of is split evenly: (1000 - 640) / 2 = 180 at the sides, (1200 -
// 960) / 2 = 120 above and below.
const WindowCase kWindows[] = {
    {"exact", {640, 960}, {0, 0, 640, 960}},
    {"too wide", {1000, 960}, {180, 0, 640, 960}},
    {"too high", {640, 1200}, {0, 120, 640, 960}},
};

TEST(View, FitsTheDesignAreaIntoTheWindow)
{
    for (const WindowCase& c : kWindows) {
        SCOPED_TRACE(c.name);
        View view;
        view.setWindow(c.window);
        EXPECT_EQ(view.viewport(), c.viewport);
        // Window coordinates count down from the top, the viewport counts up from the bottom. In
        // the window that is too high, the top left corner is at 1200 - (120 + 960) = 120.
        const Point topLeft = view.toWindow({0, 480});
        EXPECT_EQ(topLeft, (Point{c.viewport.x, c.window.height - c.viewport.top()}));
        EXPECT_EQ(view.toPoint(topLeft), (Point{0, 480}));
    }
}

} // namespace
} // namespace engine
