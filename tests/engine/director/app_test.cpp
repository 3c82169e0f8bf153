#include "engine/director/app.h"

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
    std::string book;
};

TEST_F(StageTest, TheAppHearsOfTheBackground)
{
    Game game;
    director.enterBackground();
    director.enterForeground();
    EXPECT_EQ(game.book, "sleeps wakes ");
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
