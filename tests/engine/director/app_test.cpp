#include "engine/director/app.h"

#include "engine/input/input.h"
#include "engine/text/fonts.h"

#include "tests/engine/stage.h"
#include "tests/support/Headless.h"

namespace engine {
namespace {

class Game : public App {
public:
    bool launched() override { return true; }
    void wentToBackground() override { book += "sleeps "; }
    void cameToForeground() override { book += "wakes "; }
    void contextRestored() override { book += "restores "; }
    std::string book;
};

/// A finger on it, and its own comings and goings.
class Sensor : public Layer {
public:
    Sensor()
    {
        setTouchMode(TouchMode::Single);
        setTouchable(true);
    }
    bool touchBegan(Touch*) override { return true; }
    void touchCancelled(Touch*) override { ++cancels; }
    void onEnter() override { ++entries; }
    int cancels = 0;
    int entries = 0;
};

TEST_F(StageTest, TheBackgroundTakesFingersOffTheGlass)
{
    Game game;
    const Ref<Sensor> sensor = make<Sensor>();
    scene->addChild(sensor);
    Input::get().touchBegan(0, {10, 10});
    frames(1);
    director.enterBackground();
    EXPECT_EQ(sensor->cancels, 1);
    director.enterForeground();
    frames(2);
    EXPECT_EQ(sensor->cancels, 1);
    EXPECT_EQ(game.book, "sleeps wakes ");
}

TEST_F(StageTest, ALostContextComesBackWithoutANewScreen)
{
    Game game;
    Headless screen(32, 48);
    director.contextCreated();
    const Ref<Sensor> sensor = make<Sensor>();
    scene->addChild(sensor);
    scene->addChild(ColorLayer::create({200, 100, 50}));
    frames(1);
    const Image before = Renderer::get().readFrame();
    game.book.clear();

    screen.loseContext();
    director.contextCreated();
    frames(1);
    const Image after = Renderer::get().readFrame();
    EXPECT_EQ(game.book, "restores ");
    EXPECT_EQ(sensor->entries, 1);
    ASSERT_EQ(before.byteCount(), after.byteCount());
    EXPECT_TRUE(std::equal(before.pixels(), before.pixels() + before.byteCount(), after.pixels()));
    EXPECT_EQ(after.pixels()[0], 200);
}

TEST_F(StageTest, StatisticsAppearInTheLowerLeftCorner)
{
    Headless screen(320, 480);
    ASSERT_TRUE(Fonts::add("plain", "/usr/share/fonts/opentype/mplus/Mplus1-Bold.otf"));
    director.setShowsStatistics(true);
    frames(31);
    const Image picture = Headless::keep(Renderer::get().readFrame(), "statistics");
    director.setShowsStatistics(false);
    int lit = 0;
    for (int y = 440; y < 480; ++y) {
        for (int x = 0; x < 100; ++x)
            lit += picture.pixels()[(y * 320 + x) * 4] > 200;
    }
    EXPECT_GT(lit, 50);
}

} // namespace
} // namespace engine
