#include "framework/ui/GXListView.h"

#include "engine/ui/menu.h"
#include "tests/engine/hand.h"
#include "tests/engine/stage.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct Ear : GXListViewEventListener {
    std::vector<std::string> heard;
    bool ignores = false;

    void itemTouchBegan(GXListView*, GXListViewEventArgs* args) override
    {
        hear("began", args);
        args->ignore = ignores;
    }
    void itemTouchCancelled(GXListView*, GXListViewEventArgs* args) override { hear("cancelled", args); }
    void itemTouchEnded(GXListView*, GXListViewEventArgs* args) override { hear("ended", args); }
    void itemTouchSelected(GXListView*, GXListViewEventArgs* args) override { hear("selected", args); }
    void itemLongTouched(GXListView*, GXListViewEventArgs* args) override { hear("long", args); }

    void hear(const std::string& what, GXListViewEventArgs* args)
    {
        heard.push_back(what + " " + std::to_string(args->index));
    }
    std::vector<std::string> take() { return std::exchange(heard, {}); }
};

/// A list of 300 x 200 whose upper left corner lies at (10, 210), with items of 80 x 50.
class GXListViewTest : public StageTest {
protected:
    void add(size_t count)
    {
        for (size_t i = 0; i < count; ++i) {
            Ref<Node> item = Node::create();
            item->setContentSize({80, 50});
            item->setAnchor(0.5f, 0.5f);
            list->addItem(item);
        }
    }
    void build(size_t count)
    {
        add(count);
        list->registerEventHandler(&ear);
        list->buildListView();
        scene->addChild(list);
    }
    Rect box(size_t index) const { return list->getItemAtIndex(index)->bounds(); }

    Ref<GXListView> list = GXListView::create({10, 210}, {300, 200});
    Ear ear;
};

} // namespace

TEST_F(GXListViewTest, LaysItsItemsOutInColumnsFromTheTopLeft)
{
    list->setMaxColumn(3);
    list->setMargin(10, 20, 30, 0);
    list->setItemIntervalV(5);
    list->setItemIntervalH(7);
    build(10);
    EXPECT_EQ(list->position(), (Point{10, 10}));
    EXPECT_EQ(list->getScrollView()->getContainer()->contentSize().height, 10 + 4 * 50 + 3 * 5 + 30);
    EXPECT_EQ(box(0), Rect(20, 195, 80, 50));
    EXPECT_EQ(box(2), Rect(194, 195, 80, 50));
    EXPECT_EQ(box(9), Rect(20, 30, 80, 50));
    EXPECT_EQ(list->getScrollPerY(), 1);
    EXPECT_FALSE(list->setMaxColumn(1)) << "the layout is fixed once it's built";
    EXPECT_EQ(list->getMaxColumn(), 3u);
}

TEST_F(GXListViewTest, ItemsMayHaveTheirOwnHeights)
{
    list->setAllowVariableSizeItem(true);
    list->setItemIntervalV(4);
    add(3);
    list->getItemAtIndex(1)->setContentSize({80, 300});
    list->getItemAtIndex(2)->setScale(0.5f);
    build(0);
    EXPECT_EQ(box(0), Rect(0, 333, 80, 50));
    EXPECT_EQ(box(1), Rect(0, 29, 80, 300));
    EXPECT_EQ(box(2), Rect(0, 0, 40, 25));
}

TEST_F(GXListViewTest, AnEmptyListScrollsNothingAndHitsNothing)
{
    build(0);
    EXPECT_EQ(list->getScrollView()->getContainer()->contentSize(), (Size{300, 200}));
    Hand::tap({20, 200});
    EXPECT_THAT(ear.take(), IsEmpty());
}

TEST_F(GXListViewTest, AFingerThatEndsWithinTenPointsSelects)
{
    build(10);
    struct Case {
        Point way;
        bool selects;
    };
    for (const Case& c :
         {Case{{10, 0}, true}, Case{{10.5f, 0}, false}, Case{{0, -10}, true}, Case{{0, 11}, false}}) {
        list->setScrollPerY(1);
        frames(30);
        Hand::down({30, 190});
        Hand::up(Point{30, 190} + c.way);
        std::vector<std::string> expected{"began 0", "ended 0"};
        if (c.selects) expected.push_back("selected 0");
        EXPECT_EQ(ear.take(), expected) << c.way.x << ", " << c.way.y;
    }
}

TEST_F(GXListViewTest, TwoSelectionsAtOnceAreOne)
{
    build(10);
    Hand::frame([](Input& in) {
        for (int i = 0; i < 2; ++i) {
            in.touchBegan(0, {30, 190});
            in.touchEnded(0, {30, 190});
        }
    });
    EXPECT_THAT(ear.take(), ElementsAre("began 0", "ended 0", "selected 0", "began 0", "ended 0"));
    frames(3);
    Hand::tap({30, 190});
    EXPECT_THAT(ear.take(), ElementsAre("began 0", "ended 0", "selected 0"));
}

TEST_F(GXListViewTest, ARestingFingerIsALongTouch)
{
    list->setLongTouchInterval(1);
    build(10);
    Hand::down({30, 190});
    frames(58);
    EXPECT_THAT(ear.take(), ElementsAre("began 0"));
    frames(2);
    EXPECT_THAT(ear.take(), ElementsAre("long 0"));
    Hand::up({30, 190});
    EXPECT_THAT(ear.take(), ElementsAre("ended 0", "selected 0"));

    Hand::drag({30, 190}, {41, 190}, 1);
    frames(70);
    EXPECT_THAT(ear.take(), ElementsAre("began 0"));
}

TEST_F(GXListViewTest, WhoPullsItByAButtonChoosesNothing)
{
    list->setLongTouchInterval(0.5f);
    build(20);
    int taps = 0;
    const Ref<Node> picture = Node::create();
    picture->setContentSize({40, 40});
    const Ref<MenuItem> button = MenuItem::create(picture);
    button->onTap(count(taps));
    const Ref<Menu> menu = Menu::create({button});
    menu->setPosition(40, 25);
    list->getItemAtIndex(0)->addChild(menu);

    Hand::drag({50, 185}, {50, 205}, 4);
    frames(40); // rests for long enough to be a long touch
    Hand::move({50, 285});
    EXPECT_LT(list->getScrollPerY(), 0.95f);
    Hand::move({50, 185});
    Hand::up({50, 185});
    EXPECT_EQ(taps, 0);
    EXPECT_THAT(ear.take(), IsEmpty());

    Hand::tap({50, 185});
    EXPECT_EQ(taps, 1);
}

TEST_F(GXListViewTest, AFingerThatStopsItsSlideChoosesNothing)
{
    build(40);
    Hand::drag({30, 100}, {30, 190}, 4);
    Hand::up({30, 190});
    ASSERT_TRUE(list->isSliding());
    ear.take();
    Hand::tap({30, 100});
    EXPECT_FALSE(list->isSliding());
    EXPECT_THAT(ear.take(), IsEmpty());

    Hand::tap({30, 100});
    EXPECT_EQ(ear.take().size(), 3u) << "began, ended, selected";
}

TEST_F(GXListViewTest, AListenerMayIgnoreTheRestOfATouch)
{
    Ear second;
    ear.ignores = true;
    build(10);
    list->registerEventHandler(&second);
    Hand::tap({30, 190});
    EXPECT_THAT(ear.take(), ElementsAre("began 0"));
    EXPECT_THAT(second.take(), ElementsAre("began 0", "ended 0", "selected 0"));
}

TEST_F(GXListViewTest, BuildingAgainKeepsTheShareThatWasScrolled)
{
    build(20);
    list->setScrollPerY(0.5f);
    add(20);
    list->buildListView();
    EXPECT_EQ(list->getScrollPerY(), 0.5f);
    EXPECT_EQ(list->getItemAtIndex(39)->parent(), list->getScrollView()->getContainer());
}

TEST_F(GXListViewTest, ItemsFarFromTheViewAreHidden)
{
    build(40); // 2,000 points high
    EXPECT_TRUE(list->getItemAtIndex(0)->isVisible());
    EXPECT_FALSE(list->getItemAtIndex(20)->isVisible());
    list->setShowItem(20, true);
    frames(25);
    EXPECT_TRUE(list->getItemAtIndex(20)->isVisible());
    EXPECT_FALSE(list->getItemAtIndex(0)->isVisible());
    EXPECT_EQ(list->getItemAtIndex(20)->toWorld({}), (Point{10, 10})) << "at the view's lower left";
    EXPECT_FALSE(list->setShowItem(40, false));

    list->setVisibleOutsideViewArea(true);
    list->getItemAtIndex(0)->setVisible(true);
    list->setScrollPerY(0);
    EXPECT_TRUE(list->getItemAtIndex(0)->isVisible());
}

TEST_F(GXListViewTest, AnItemMuchHigherThanTheViewIsSeenFromItsTopToItsEnd)
{
    Ref<Node> text = Node::create();
    text->setContentSize({300, 2000});
    list->addItem(text);
    build(0);
    for (const float part : {1.0f, 0.5f, 0.0f}) {
        list->setScrollPerY(part);
        EXPECT_TRUE(text->isVisible()) << part;
    }
}

TEST_F(GXListViewTest, ItStaysWhereItIsWhenItMayNotMove)
{
    build(40);
    list->setWillMove(false);
    Hand::drag({30, 100}, {30, 180}, 4);
    EXPECT_EQ(list->getScrollPerY(), 1);
}
