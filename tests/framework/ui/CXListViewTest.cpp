#include "framework/ui/CXGridListView.h"
#include "framework/ui/CXLineListView.h"
#include "tests/engine/hand.h"
#include "tests/engine/stage.h"

#include <gmock/gmock.h>

using namespace engine;
using namespace gorvanApp::ui;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

Ref<Node> box(Size size)
{
    Ref<Node> node = Node::create();
    node->setContentSize(size);
    return node;
}

struct Ear : CXListViewEventListener {
    std::vector<std::string> heard;
    bool ignores = false;
    bool agrees = true;
    std::function<void(CXListView*, CXListViewItem*)> onSelect = [](auto...) {};

    void itemTouchBegan(CXListView*, CXListViewEventArgs* args) override
    {
        hear("began", args);
        args->ignore = ignores;
    }
    bool itemTouchWillMove(CXListView*, CXListViewEventArgs*) override { return agrees; }
    void itemTouchMoved(CXListView*, CXListViewEventArgs* args) override { hear("moved", args); }
    void itemTouchEnded(CXListView*, CXListViewEventArgs* args) override { hear("ended", args); }
    void itemTouchSelected(CXListView* list, CXListViewEventArgs* args) override
    {
        hear("selected", args);
        onSelect(list, args->item);
    }
    void hear(const std::string& what, CXListViewEventArgs* args)
    {
        heard.push_back(what + " " + std::to_string(args->item->getIndex()));
    }
    std::vector<std::string> take() { return std::exchange(heard, {}); }
};

/// Counts what it hears itself.
class OwnItem : public CXListViewItem {
public:
    int selected = 0, added = 0, removed = 0;
    void itemTouchSelected(CXListView*, CXListViewItemEventArgs*) override { ++selected; }
    void itemAdded(CXListView*) override { ++added; }
    void itemRemoved(CXListView*) override { ++removed; }
};

/// A column of 100 x 200 in the corner of the screen.
class CXListViewTest : public StageTest {
protected:
    CXListViewTest()
    {
        scene->addChild(list);
        list->registerEventListener(&ear);
    }
    void add(int count)
    {
        for (int i = 0; i < count; ++i)
            list->addItem(box({100, 40}));
    }
    float top(size_t index) const { return list->getItem(index)->getNode()->toWorld({0, 40}).y; }

    Ref<CXVerticalListView> list = CXVerticalListView::create({100, 200});
    Ear ear;
};

} // namespace

TEST_F(CXListViewTest, ItemsStandBelowOneAnotherFromTheTop)
{
    list->setMargins({.top = 10, .left = 5, .bottom = 20});
    list->setVerticalInterval(3);
    add(2);
    list->addItem(box({60, 500}));
    EXPECT_EQ(list->getItem(0)->getBoundingBox(), Rect(5, -50, 100, 40));
    EXPECT_EQ(list->getItem(1)->getBoundingBox(), Rect(5, -93, 100, 40));
    EXPECT_EQ(list->getItem(2)->getBoundingBox(), Rect(5, -596, 60, 500));
    EXPECT_EQ(list->getScrollView()->getContainer()->contentSize().height, 616);
    EXPECT_EQ(top(0), 190);
    EXPECT_FALSE(list->addItem(Ref<CXListViewItem>(list->getItem(0))));
}

TEST_F(CXListViewTest, WhatIsSeenStaysWhenItemsComeAndGo)
{
    add(10);
    list->getScrollView()->setScrollOffsetY(100); // 100 points below the top
    EXPECT_EQ(top(0), 300);
    add(5);
    EXPECT_EQ(top(0), 300);
    EXPECT_TRUE(list->removeItem(14));
    EXPECT_EQ(top(0), 300);
    EXPECT_FALSE(list->removeItem(14));
}

TEST_F(CXListViewTest, ItemsThatComeWhileTheListBouncesDoNotMoveIt)
{
    add(10);
    Hand::drag({50, 150}, {50, 100}, 5); // beyond the top
    Hand::up({50, 100});
    frames(2);
    add(5);
    frames(40);
    EXPECT_EQ(top(0), 200);
}

TEST_F(CXListViewTest, OnlyItemsNearTheViewAreOnTheDisplay)
{
    const Ref<OwnItem> first = make<OwnItem>();
    first->setNode(box({100, 40}));
    list->addItem(first);
    add(50);
    EXPECT_EQ(first->added, 1);
    EXPECT_EQ(list->getListItemContainer()->children().size(), 11u) << "one list height more on each side";
    list->showItem(30, false);
    EXPECT_EQ(top(30), 200);
    EXPECT_EQ(first->removed, 1);
    EXPECT_FALSE(first->getNode()->parent());
    list->showItem(0, true);
    frames(25);
    EXPECT_EQ(first->added, 2);
    EXPECT_TRUE(first->getNode()->parent());
}

TEST_F(CXListViewTest, ItemsAddedBeforeTheListIsShownAreThereAtOnce)
{
    const Ref<CXVerticalListView> early = CXVerticalListView::create({100, 200});
    early->addItem(box({100, 40}));
    scene->addChild(early);
    EXPECT_EQ(early->getListItemContainer()->children().size(), 1u);
}

TEST_F(CXListViewTest, AnItemMayBeRemovedByItsOwnTap)
{
    const Ref<OwnItem> own = make<OwnItem>();
    own->setNode(box({100, 40}));
    list->addItem(own);
    add(3);
    ear.onSelect = [](CXListView* list, CXListViewItem* item) { EXPECT_TRUE(list->removeItem(item)); };
    Hand::tap({50, 190});
    EXPECT_THAT(ear.take(), ElementsAre("began 0", "ended 0", "selected 0"));
    EXPECT_EQ(own->selected, 0) << "it was gone before its turn";
    EXPECT_EQ(list->getItems().size(), 3u);
    frames(3);
    Hand::tap({50, 190});
    EXPECT_THAT(ear.take(), ElementsAre("began 1", "ended 1", "selected 1"));
}

TEST_F(CXListViewTest, AListenerMayIgnoreTheRestOfATouchOrHoldTheList)
{
    Ear second;
    list->registerEventListener(&second);
    add(20);
    ear.ignores = true;
    Hand::drag({50, 100}, {50, 105}, 1);
    Hand::up({50, 105});
    EXPECT_THAT(ear.take(), ElementsAre("began 2"));
    EXPECT_THAT(second.take(), ElementsAre("began 2", "moved 2", "ended 2", "selected 2"));

    frames(30);
    list->getScrollView()->setScrollPerY(1);
    second.agrees = false;
    Hand::drag({50, 100}, {50, 140}, 4);
    EXPECT_EQ(top(0), 200);
    Hand::up({50, 140});
}

TEST_F(CXListViewTest, AListThatStandsAtItsEndIsTappedAtOnceAfterAFlick)
{
    add(20);
    list->getScrollView()->setOverScrollAllowed(false);
    list->getScrollView()->setScrollOffsetY(540); // 60 points below the top
    Hand::drag({50, 180}, {50, 140}, 5);
    Hand::up({50, 140});
    frames(5);
    ASSERT_EQ(top(0), 200);
    ear.take();
    Hand::tap({50, 190});
    EXPECT_THAT(ear.take(), ElementsAre("began 0", "ended 0", "selected 0"));
}

TEST_F(CXListViewTest, GridsKeepTheirRowsAfterARemoval)
{
    const auto grid = CXVerticalMultiColumnView::create({100, 200}, 3);
    scene->addChild(grid);
    for (int i = 0; i < 7; ++i)
        grid->addItem(box({30, 20}));
    const auto corner = [&](size_t index) { return grid->getItem(index)->getBoundingBox().corner(); };
    EXPECT_EQ(corner(2), (Point{60, -20}));
    EXPECT_EQ(corner(3), (Point{0, -40}));
    EXPECT_EQ(corner(6), (Point{0, -60}));
    grid->removeItem(1);
    EXPECT_EQ(corner(2), (Point{60, -20}));
    EXPECT_EQ(corner(5), (Point{60, -40}));

    const auto rows = CXHorizontalMultiRowView::create({100, 200}, 2);
    for (int i = 0; i < 3; ++i)
        rows->addItem(box({30, 20}));
    EXPECT_EQ(rows->getItem(1)->getBoundingBox().corner(), (Point{0, -40}));
    EXPECT_EQ(rows->getItem(2)->getBoundingBox().corner(), (Point{30, -20}));
}

TEST_F(CXListViewTest, ALoopingListHasNoEnd)
{
    for (int pages : {2, 3, 5}) {
        const auto ring = CXHorizontalListView::create({100, 50}, true);
        scene->addChild(ring);
        for (int i = 0; i < pages; ++i)
            ring->addItem(box({100, 50}));
        for (float offset : {0.f, -30.f, 70.f, 1234.f, -5678.f}) {
            ring->getScrollView()->updateContainerPosition({offset, 0}, false);
            frames(1);
            for (float x = 1; x < 100; x += 14)
                EXPECT_TRUE(ring->getTouchedItem({x, 10})) << pages << " pages at " << offset << ", x " << x;
        }
        ring->remove();
    }
}

TEST_F(CXListViewTest, ClearingEmptiesTheDisplayToo)
{
    add(5);
    list->clearListItem();
    EXPECT_TRUE(list->getListItemContainer()->children().empty());
    Hand::tap({50, 190});
    EXPECT_THAT(ear.take(), IsEmpty());
    add(1);
    EXPECT_EQ(top(0), 200);
}

TEST_F(CXListViewTest, AShorterListLeavesNoGapBelow)
{
    add(10);
    list->getScrollView()->setScrollOffsetY(0);
    list->removeItem(9);
    EXPECT_EQ(top(8), 40);
    list->clearListItem();
    add(3);
    EXPECT_EQ(top(0), 200);
}
