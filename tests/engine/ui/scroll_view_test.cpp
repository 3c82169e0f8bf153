#include "engine/ui/scroll_view.h"
#include "tests/engine/hand.h"
#include "tests/engine/stage.h"

using namespace engine;

namespace {

class ScrollViewTest : public StageTest {
protected:
    ScrollViewTest()
    {
        view->container()->setContentSize({100, 500});
        view->setDirection(ScrollView::Direction::Vertical);
        view->setOffset({0, -400});
        scene->addChild(view);
    }
    void expectOffset(float y) { EXPECT_NEAR(view->offset().y, y, 0.01f); }

    Ref<ScrollView> view = ScrollView::create({100, 100});
};

} // namespace

TEST_F(ScrollViewTest, FollowsTheFingerInItsDirection)
{
    Hand::drag({50, 20}, {80, 60}, 4);
    EXPECT_TRUE(view->isDragging());
    expectOffset(-360);
    EXPECT_EQ(view->offset().x, 0);
    frames(5);
    Hand::up({80, 60});
    frames(5);
    expectOffset(-360);
    EXPECT_FALSE(view->isDragging());
}

TEST_F(ScrollViewTest, GlidesOnWithFallingSpeed)
{
    Hand::drag({50, 20}, {50, 60}, 4); // 10 points a frame
    Hand::up({50, 60});
    expectOffset(-360);
    frames(1);
    expectOffset(-350);
    frames(1);
    expectOffset(-340.5f);
    frames(300);
    EXPECT_NEAR(view->offset().y, -360 + 10 / 0.05f, 3);
}

TEST_F(ScrollViewTest, SpringsBackFromBeyondItsEndsUnlessItDoesNotBounce)
{
    Hand::drag({50, 60}, {50, 20}, 2);
    expectOffset(-440);
    Hand::up({50, 20});
    frames(21);
    expectOffset(-400);

    view->setBounces(false);
    Hand::drag({50, 60}, {50, 20}, 2);
    expectOffset(-400);
    Hand::up({50, 20});
}

TEST_F(ScrollViewTest, MovesToAPlaceInTime)
{
    view->setOffset({0, -100}, 0.5f);
    frames(15);
    EXPECT_GT(view->offset().y, -400);
    EXPECT_LT(view->offset().y, -100);
    frames(16);
    expectOffset(-100);
}
