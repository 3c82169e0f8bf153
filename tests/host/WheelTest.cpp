/*
 * Checks that turning the mouse wheel pulls the scroll view under the mouse, and nothing else. The
 * fixture puts a list of 100 by 100 above a Ground that counts the touches reaching it. turn()
 * hands a pull to the wheel once, then advances it and the stage frame by frame, so the tests see
 * the list after it has come to rest.
 */
#include "host/Wheel.h"

#include "engine/ui/menu.h"
#include "engine/ui/scroll_view.h"
#include "framework/ui/CXScrollView.h"
#include "tests/engine/hand.h"
#include "tests/engine/stage.h"

using namespace engine;

namespace {

/// Counts the fingers that land on it.
class Ground : public Layer {
public:
    Ground() { setTouchable(true); }
    void touchesBegan(const Touches&) override { ++landed; }
    int landed = 0;
};

class WheelTest : public StageTest {
protected:
    WheelTest()
    {
        list->container()->setContentSize({100, 500});
        // The content is 400 higher than the view, so offsets run from -400 to 0; the list starts
        // at one end.
        list->setOffset({0, -400});
        scene->addChild(ground);
        scene->addChild(list);
        frames(1);
    }
    void turn(Point at, Point pull)
    {
        wheel.turn(at, pull);
        for (int frame = 0; frame < 60; ++frame) {
            wheel.advance();
            frames(1);
        }
    }

    Ref<Ground> ground = make<Ground>();
    Ref<ScrollView> list = ScrollView::create({100, 100});
    host::Wheel wheel;
};

} // namespace

TEST_F(WheelTest, PullsTheListUnderTheMouseWithoutSwing)
{
    turn({50, 50}, {0, 60});
    EXPECT_NEAR(list->offset().y, -340, 1);
    EXPECT_FALSE(list->isDragging());
    turn({50, 50}, {0, -30});
    EXPECT_NEAR(list->offset().y, -370, 1);
}

TEST_F(WheelTest, LeavesAListThatRemembersALongWayAtRestToo)
{
    const auto view = gorvanApp::ui::CXScrollView::create({100, 100}, {100, 1000});
    view->buildScrollView();
    view->setScrollOffsetY(500);
    scene->addChild(view);
    frames(1);
    turn({50, 50}, {0, 60});
    // This offset runs the other way: a pull of 60 takes it from 500 down to 440.
    EXPECT_NEAR(view->getScrollOffsetY(), 440, 1);
}

TEST_F(WheelTest, TapsNoButtonHoweverLittleItTurns)
{
    int taps = 0;
    const Ref<Node> picture = Node::create();
    picture->setContentSize({100, 100});
    const Ref<MenuItem> button = MenuItem::create(picture);
    button->onTap(count(taps));
    const Ref<Menu> menu = Menu::create({button});
    // At offset -400, a height of 450 in the content lies at 50 in the view, right under the
    // mouse.
    menu->setPosition(50, 450);
    list->container()->addChild(menu);
    for (const Point pull : {Point{0, 3}, Point{0, -9}, Point{30, 0}}) // as from a touchpad
        turn({50, 50}, pull);
    EXPECT_EQ(taps, 0);
}

TEST_F(WheelTest, PullsTheListOfASceneThatAClickHasJustBrought)
{
    Hand::tap({50, 50});
    list->remove();
    director.replace(scene = Scene::create());
    scene->addChild(list);
    frames(1);
    // Sixty pulls of 2 make 120. More than 40 of them must have arrived by the end, though the
    // wheel never pauses.
    for (int frame = 0; frame < 60; ++frame) { // without a rest
        wheel.turn({50, 50}, {0, 2});
        wheel.advance();
        frames(1);
    }
    EXPECT_GT(list->offset().y, -360);
}

TEST_F(WheelTest, TouchesNothingWhereNoListCanBePulled)
{
    // This point lies outside the list, where there is just the ground.
    turn({200, 300}, {0, 60});
    list->setTouchable(false); // as below a dialog
    turn({50, 50}, {0, 60});
    EXPECT_EQ(ground->landed, 0);
    EXPECT_EQ(list->offset().y, -400);
}
