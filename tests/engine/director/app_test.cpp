/*
 * Checks that the director reports going to the background and coming back, in that order, to an
 * App that merely exists and was never handed to it.
 */
#include "engine/director/app.h"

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

} // namespace
} // namespace engine
