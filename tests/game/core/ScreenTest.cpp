#include "engine/director/director.h"
#include "game/core/screen/RedirectScene.h"
#include "game/core/screen/ScreenRegister.h"

#include <gtest/gtest.h>

using engine::Director;
using gorvanBase::GXScene;
using gorvanBase::GXSceneBaseScene;

namespace {

struct Home : GXScene<Home> {
    void initScene() override { log += "home+ "; }
    void termScene() override { log += "home- "; }
    static inline std::string log;
};
struct Shop : GXScene<Shop> {
    void initScene() override { Home::log += "shop+ "; }
    void termScene() override { Home::log += "shop- "; }
};
const RegisteredScreen<Home> home("MyPageScene");
const RegisteredScreen<Shop> shop("ShopScene");

class Screens : public testing::Test {
protected:
    Screens()
    {
        Home::log.clear();
        Director::get().setDraws(false);
        if (Director::get().running())
            Director::get().replaceAll(Home::scene());
        else
            Director::get().push(Home::scene());
        Director::get().step();
        Home::log.clear();
    }
};

TEST_F(Screens, AreLeftBeforeTheNextIsBuilt)
{
    Home::replaceScene<Shop>();
    Director::get().step();
    EXPECT_EQ(Home::log, "home- shop+ ");
    EXPECT_EQ(Home::thisInstance(), nullptr);
    EXPECT_TRUE(Shop::thisInstance()->isSceneLive());
}

TEST_F(Screens, LeadHomeWhenNothingLiesBelow)
{
    Home::topScene<Shop>();
    Director::get().step();
    Shop::popScene();
    Director::get().step();
    EXPECT_EQ(Shop::thisInstance(), nullptr);
    ASSERT_TRUE(Home::thisInstance());
    EXPECT_TRUE(Home::thisInstance()->isSceneLive());
}

TEST_F(Screens, LiveAgainWhenTheyAreUncovered)
{
    Home* home = Home::thisInstance();
    Home::pushScene<Shop>();
    Director::get().step();
    EXPECT_FALSE(home->isSceneLive());
    Shop::popScene();
    Director::get().step();
    EXPECT_TRUE(home->isSceneLive());
    EXPECT_EQ(Home::thisInstance(), home);
    EXPECT_EQ(Shop::thisInstance(), nullptr);
}

TEST_F(Screens, LiveOnWhenNothingLiesBelow)
{
    Home::popScene();
    Director::get().step();
    EXPECT_TRUE(Home::thisInstance()->isSceneLive());
}

TEST_F(Screens, OfOneClassHandOverWhenTheNewerGoes)
{
    Home* below = Home::thisInstance();
    Home::pushScene<Home>();
    Director::get().step();
    EXPECT_NE(Home::thisInstance(), below);
    Home::popScene();
    Director::get().step();
    EXPECT_EQ(Home::thisInstance(), below);
}

TEST_F(Screens, ThatNobodyBuiltLeaveTheOldOneInPlace)
{
    Home* home = Home::thisInstance();
    EXPECT_FALSE(ScreenRegister::open("NoSuchScene"));
    Director::get().step();
    EXPECT_TRUE(home->isSceneLive());
    EXPECT_EQ(GXSceneBaseScene::runningLayer(), home);
}

TEST_F(Screens, AreReachedByNumber)
{
    RedirectScene::go(Redirect::Shop);
    for (int frame = 0; frame < 4; ++frame)
        Director::get().step();
    EXPECT_EQ(GXSceneBaseScene::runningLayer(), Shop::thisInstance());
}

TEST_F(Screens, ThatHaveNoNumberLeadToTheTitle)
{
    for (const int number : {18, 0, -1, 40}) {
        RedirectScene::go(number);
        for (int frame = 0; frame < 4; ++frame)
            Director::get().step();
        EXPECT_EQ(RedirectScene::thisInstance(), nullptr) << number << " holds the player for ever";
    }
}

} // namespace
