#include "engine/ui/scroll_view.h"

#include "engine/ui/menu.h"
#include "engine/ui/slider.h"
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

namespace {

/// Pages side by side. The one that is seen holds a list, and that a button and a slider.
class ScrollViewsWithButtons : public StageTest {
protected:
    ScrollViewsWithButtons()
    {
        pages->setDirection(ScrollView::Direction::Horizontal);
        pages->container()->setContentSize({600, 200});
        pages->container()->addChild(list);
        list->setDirection(ScrollView::Direction::Vertical);
        list->container()->setContentSize({200, 600});
        const Ref<Menu> menu = Menu::create({button});
        menu->setPosition(0, 0);
        list->container()->addChild(menu);
        list->container()->addChild(slider);
        scene->addChild(pages);

        button->setPosition(kButton);
        button->onTap(count(taps));
        slider->setPosition(kSlider);
        slider->setValue(0.3f);
    }
    static Ref<Sprite> picture(Size size)
    {
        const Ref<Sprite> picture = Sprite::create();
        picture->setTextureRect({{}, size});
        return picture;
    }

    static constexpr Point kButton{100, 150}, kSlider{100, 50};
    const Ref<ScrollView> pages = ScrollView::create({200, 200}), list = ScrollView::create({200, 200});
    const Ref<MenuItem> button = MenuItem::create(picture({60, 60}));
    const Ref<Slider> slider = Slider::create(picture({100, 20}), picture({100, 20}), picture({20, 20}));
    int taps = 0;
};

} // namespace

TEST_F(ScrollViewsWithButtons, AreMovedByAFingerThatGoesTheirWayFromAButton)
{
    enum Who { kTapped, kList, kPages, kSliderItself };
    const struct {
        const char* name;
        Point from, way;
        Who moves;
        std::function<void()> before = [] {};
    } cases[] = {
        {"a trembling tap", kButton, {10, -10}, kTapped},
        {"up", kButton, {0, 24}, kList},
        {"up, and farther to the side", kButton, {16, 24}, kList},
        {"to the side", kButton, {-24, 6}, kPages},
        {"the slider's own way, with a drift", kSlider, {36, 16}, kSliderItself},
        {"across the slider", kSlider, {16, 36}, kList},
        {"a list without more to show",
         kButton,
         {0, 24},
         kTapped,
         [&] {
             list->container()->setContentSize({200, 200});
         }},
        {"a locked list", kButton, {0, 24}, kTapped, [&] { list->setTouchable(false); }},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        taps = 0;
        list->setTouchable(true);
        list->container()->setContentSize({200, 600});
        list->setOffset({0, 0});
        pages->setOffset({0, 0});
        slider->setValue(0.3f);
        c.before();
        Hand::drag(c.from, c.from + c.way, 4);
        EXPECT_EQ(list->offset().y > 10, c.moves == kList);
        EXPECT_EQ(pages->offset().x < -10, c.moves == kPages);
        frames(5);
        EXPECT_EQ(slider->value() != 0.3f, c.moves == kSliderItself);
        EXPECT_FALSE(c.moves != kTapped && button->isSelected());
        Hand::up(c.from + c.way);
        EXPECT_EQ(taps, c.moves == kTapped);
        frames(5);
    }
}
