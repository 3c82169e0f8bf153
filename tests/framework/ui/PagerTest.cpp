#include "framework/ui/CXPager.h"
#include "framework/ui/GXCircleListView.h"
#include "framework/ui/GXPager.h"
#include "tests/engine/hand.h"
#include "tests/engine/stage.h"

#include <gmock/gmock.h>

using namespace engine;
using namespace gorvanApp::ui;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

namespace {

using Turns = std::vector<std::pair<size_t, size_t>>;

struct CXEar : CXPagerEventListener {
    Turns turns;
    void pageIndexChanged(CXPager*, size_t from, size_t to) override { turns.emplace_back(from, to); }
};
struct GXEar : GXPagerEventListener {
    Turns turns;
    void pageIndexChanged(GXPager*, size_t from, size_t to) override { turns.emplace_back(from, to); }
};

Ref<Node> page(Size size)
{
    Ref<Node> node = Node::create();
    node->setContentSize(size);
    return node;
}

/// A drag to the side that takes so many frames, and the time to settle.
void swipe(float way, int steps)
{
    Hand::drag({160, 50}, {160 + way, 50}, steps);
    Hand::up({160 + way, 50});
    for (int i = 0; i < 30; ++i)
        Director::get().step();
}

class CXPagerTest : public StageTest {
protected:
    Ref<CXHorizontalPager> pager(int pages, bool loop)
    {
        Ref<CXHorizontalPager> pager = CXHorizontalPager::create({320, 100}, loop);
        scene->addChild(pager);
        for (int i = 0; i < pages; ++i)
            pager->addItem(page({320, 100}));
        pager->registerEventListener(&ear);
        return pager;
    }
    CXEar ear;
};

class GXPagerTest : public StageTest {
protected:
    Ref<GXPager> pager(int pages, bool loop, float width = 203)
    {
        Ref<GXPager> pager = GXPager::create({60, 100}, {width, 100});
        pager->setLoop(loop);
        for (int i = 0; i < pages; ++i)
            pager->addItem(page({width, 100}));
        pager->buildListView();
        pager->setPageIndex(0, false);
        pager->registerPagerEventHandler(&ear);
        scene->addChild(pager);
        return pager;
    }
    static float left(GXPager* pager, size_t index) { return pager->getItemAtIndex(index)->toWorld({}).x; }
    GXEar ear;
};

} // namespace

TEST_F(CXPagerTest, ADragOfNearlyAThirdOrAFlickTurnsThePage)
{
    const auto pages = pager(3, false);
    struct Case {
        float way;
        int frames;
        int turns;
    };
    for (const Case& c :
         {Case{-90, 30, 0}, Case{-100, 30, 1}, Case{-9, 3, 0}, Case{-10, 3, 1}, Case{90, 30, 0}}) {
        pages->setIndex(0, false);
        swipe(c.way, c.frames);
        EXPECT_EQ(pages->getIndex(), c.turns) << c.way << " points in " << c.frames << " frames";
        EXPECT_EQ(pages->getListView()->getItem(c.turns)->getNode()->toWorld({}).x, 0) << "settles on a page";
    }
}

TEST_F(CXPagerTest, TheFirstPageSnapsBackUnlessThePagesLoop)
{
    const auto pages = pager(3, false);
    swipe(150, 30);
    EXPECT_THAT(ear.turns, IsEmpty());

    pages->remove();
    const auto ring = pager(3, true);
    swipe(150, 30);
    EXPECT_EQ(ring->getIndex(), 2);
    EXPECT_EQ(ring->getListView()->getItem(2)->getNode()->toWorld({}).x, 0);
    swipe(-150, 30);
    swipe(-150, 30);
    EXPECT_THAT(ear.turns, ElementsAre(Pair(0, 2), Pair(2, 0), Pair(0, 1)));
}

TEST_F(CXPagerTest, NewPagesLeaveThePresentOneInPlace)
{
    const auto pages = pager(3, false);
    pages->setIndex(1, false);
    pages->addItem(page({320, 100}));
    EXPECT_EQ(pages->getListView()->getItem(1)->getNode()->toWorld({}).x, 0);
    EXPECT_FALSE(pages->setIndex(4, false));
    EXPECT_FALSE(pages->setIndex(-1, false));
    EXPECT_THAT(ear.turns, ElementsAre(Pair(0, 1)));
}

TEST_F(CXPagerTest, ALockedPagerSnapsBack)
{
    const auto pages = pager(3, false);
    Hand::drag({160, 50}, {60, 50}, 20);
    pages->getListView()->getScrollView()->setTouchable(false);
    frames(30);
    EXPECT_EQ(pages->getListView()->getItem(0)->getNode()->toWorld({}).x, 0);
}

TEST_F(GXPagerTest, ADragOfMoreThanAThirdTurnsThePage)
{
    const auto pages = pager(3, false);
    swipe(-67, 30);
    EXPECT_EQ(pages->getPageIndex(), 0u);
    swipe(-68, 30);
    EXPECT_EQ(pages->getPageIndex(), 1u);
    EXPECT_FLOAT_EQ(left(pages, 1), 60);
    EXPECT_THAT(ear.turns, ElementsAre(Pair(0, 1)));
}

TEST_F(GXPagerTest, FlicksThatFollowEachOtherAtOnceTurnAPageEach)
{
    for (const bool loops : {false, true}) {
        const auto pages = pager(5, loops);
        for (int flick = 0; flick < 3; ++flick) {
            Hand::drag({240, 50}, {120, 50}, 5);
            Hand::up({120, 50});
            frames(3);
        }
        frames(20);
        EXPECT_EQ(pages->getPageIndex(), 3u);
        EXPECT_FLOAT_EQ(left(pages, 3), 60);
        pages->remove();
    }
}

TEST_F(GXPagerTest, APagerThatWillNotMoveKeepsItsPage)
{
    pager(3, false)->setWillMove(false);
    swipe(-150, 30);
    EXPECT_THAT(ear.turns, IsEmpty());
}

TEST_F(GXPagerTest, APageThatIsSetWhenAFingerLiftsStays)
{
    struct : GXPagerEventListener {
        void itemTouchEnded(GXListView* list, GXListViewEventArgs*) override
        {
            static_cast<GXPager*>(list)->setPageIndex(2, false);
        }
    } chooser;
    const auto pages = pager(3, false);
    pages->registerPagerEventHandler(&chooser);
    Hand::tap({160, 50});
    frames(30);
    EXPECT_EQ(pages->getPageIndex(), 2u);
    EXPECT_THAT(ear.turns, ElementsAre(Pair(0, 2)));
}

TEST_F(GXPagerTest, ARingGoesTheShortWayRound)
{
    const auto ring = pager(5, true);
    ring->setPageIndex(4, false);
    ring->setPageIndex(0, true);
    frames(5);
    EXPECT_LT(left(ring, 4), 60) << "the old page leaves to the left";
    EXPECT_FLOAT_EQ(left(ring, 0) - left(ring, 4), 203);
    EXPECT_FALSE(ring->setPageIndex(2, true)) << "still moving";
    frames(20);
    EXPECT_FLOAT_EQ(left(ring, 0), 60);

    for (int i = 0; i < 6; ++i)
        swipe(100, 10);
    EXPECT_EQ(ring->getPageIndex(), 4u);
    EXPECT_FLOAT_EQ(left(ring, 4), 60);
    ring->resetLoopPagerIndex();
    EXPECT_FLOAT_EQ(left(ring, 4), 60);
}

TEST_F(GXPagerTest, PagesMayLieOneAboveTheOther)
{
    for (const bool loops : {false, true}) {
        const Ref<GXPager> pages = GXPager::create({0, 300}, {320, 100});
        pages->setListMode(GXListView::kVerticalList);
        pages->setLoop(loops);
        for (int i = 0; i < 3; ++i)
            pages->addItem(page({320, 100}));
        pages->buildListView();
        scene->addChild(pages);
        const auto pull = [&](float way) {
            Hand::drag({160, 250}, {160, 250 + way}, 10);
            Hand::up({160, 250 + way});
            frames(30);
            EXPECT_EQ(pages->getItemAtIndex(pages->getPageIndex())->toWorld({}), (Point{0, 200}));
            return pages->getPageIndex();
        };
        EXPECT_EQ(pull(30), 0u);
        EXPECT_EQ(pull(40), 1u);
        EXPECT_EQ(pull(40), 2u);
        EXPECT_EQ(pull(40), loops ? 0u : 2u);
        EXPECT_EQ(pull(-40), loops ? 2u : 1u);
        pages->remove();
    }
}

TEST_F(GXPagerTest, TwoPagesNeverLoop)
{
    const auto pages = pager(2, true);
    swipe(100, 10);
    EXPECT_EQ(pages->getPageIndex(), 0u);
}

TEST_F(GXPagerTest, ACancelledTouchIsForgottenWhole)
{
    const auto pages = pager(3, false);
    Hand::drag({160, 50}, {60, 50}, 10);
    pages->getScrollView()->raiseForceCancelledEvent();
    Hand::up({60, 50});
    frames(30);
    EXPECT_EQ(pages->getPageIndex(), 0u);
    EXPECT_FLOAT_EQ(left(pages, 0), 60);
}

TEST_F(GXPagerTest, ACircleTurnsTheChosenItemToTheFront)
{
    struct Ear : GXCircleListViewEventListener {
        Turns turns;
        int selected = 0;
        void topItemIndexChanged(GXCircleListView*, size_t from, size_t to) override
        {
            turns.emplace_back(from, to);
        }
        void circleViewTouchSelected(GXCircleListView*, GXCircleListViewEventArgs*) override { ++selected; }
    } ear;
    const auto circle = GXCircleListView::create({200, 200}, 60, 1, 0.5f);
    circle->setPosition(160, 240);
    std::vector<Ref<Node>> items;
    for (int i = 0; i < 6; ++i) {
        items.push_back(Node::create());
        circle->addItem(items.back());
    }
    circle->registerEventHandler(&ear);
    circle->buildItem();
    scene->addChild(circle);
    EXPECT_NEAR(items[0]->position().y, -30, 0.01f);
    EXPECT_EQ(items[0]->z(), 6);

    EXPECT_TRUE(circle->setIndex(3));
    frames(29);
    EXPECT_GT(items[3]->position().y, -30);
    frames(1);
    EXPECT_NEAR(items[3]->position().y, -30, 0.01f);
    EXPECT_EQ(items[3]->z(), 6);
    EXPECT_FALSE(circle->setIndex(6));

    Hand::drag({160, 240}, {115, 240}, 5);
    Hand::up({115, 240});
    frames(30);
    Hand::tap({90, 170});
    Hand::down({90, 170}, 0);
    Hand::down({200, 170}, 1);
    Hand::up({90, 170}, 0); // which hasn't moved, wherever the other one landed
    EXPECT_THAT(ear.turns, ElementsAre(Pair(0, 3), Pair(3, 4)));
    EXPECT_EQ(ear.selected, 2);
    Hand::up({200, 170}, 1);
}
