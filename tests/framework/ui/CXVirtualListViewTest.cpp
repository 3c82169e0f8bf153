#include "framework/ui/CXVirtualListView.h"
#include "tests/engine/hand.h"
#include "tests/engine/stage.h"
#include "tests/support/Allocations.h"

#include <gmock/gmock.h>

#include <set>

using namespace engine;
using namespace gorvanApp::ui;
using testing::ElementsAre;

namespace {

struct Owner : CXVirtualListViewEventListener {
    std::vector<size_t> requested;
    std::vector<std::string> heard;

    void requestedShowItem(CXVirtualListView*, size_t index, Node* node) override
    {
        requested.push_back(index);
        EXPECT_EQ(node->tag(), static_cast<int>(index));
    }
    void itemTouchBegan(CXVirtualListView*, CXVirtualListViewEventArgs* args) override
    {
        hear("began", args);
    }
    void itemTouchCancelled(CXVirtualListView*, CXVirtualListViewEventArgs* args) override
    {
        hear("cancelled", args);
    }
    void itemTouchEnded(CXVirtualListView*, CXVirtualListViewEventArgs* args) override
    {
        hear("ended", args);
    }
    void itemTouchSelected(CXVirtualListView*, CXVirtualListViewEventArgs* args) override
    {
        hear("selected", args);
    }
    void itemLongTouched(CXVirtualListView*, CXVirtualListViewEventArgs* args) override
    {
        hear("long", args);
    }
    void hear(const std::string& what, CXVirtualListViewEventArgs* args)
    {
        heard.push_back(what + " " + std::to_string(args->index));
    }
};

/// Four columns of slots of 50 x 50 in a view of 200 x 200.
class CXVirtualListViewTest : public StageTest {
protected:
    void make(size_t count, float interval = 0)
    {
        CXVirtualListViewLayoutParam layout;
        layout.itemCount = count;
        layout.itemSize = {50, 50};
        layout.columns = 4;
        layout.verticalInterval = interval;
        layout.margins.top = 10;
        list = CXVirtualListView::create({200, 200}, 40, layout, &owner);
        scene->addChild(list);
        list->start();
    }
    std::vector<size_t> take()
    {
        std::ranges::sort(owner.requested);
        return std::exchange(owner.requested, {});
    }

    Ref<CXVirtualListView> list;
    Owner owner;
};

} // namespace

TEST_F(CXVirtualListViewTest, AsksForEachSlotOnceWhenItComesIntoView)
{
    make(100);
    EXPECT_EQ(take().size(), 16u);
    const float top = list->getScrollView()->getScrollOffsetY();
    for (float down = 0; down < 300; down += 7)
        list->getScrollView()->setScrollOffsetY(top - down);
    const std::vector<size_t> asked = take();
    EXPECT_EQ(asked.front(), 16u);
    EXPECT_EQ(std::set(asked.begin(), asked.end()).size(), asked.size());

    list->getScrollView()->setScrollOffsetY(0);
    EXPECT_EQ(take().back(), 99u);
    list->getScrollView()->setScrollOffsetY(top);
    EXPECT_THAT(take(), testing::Contains(0u));
}

TEST_F(CXVirtualListViewTest, ASlotThatOnlyTouchesTheEdgeCounts)
{
    make(100);
    const float top = list->getScrollView()->getScrollOffsetY();
    take();
    list->getScrollView()->setScrollOffsetY(top -
                                            10); // the fifth row's upper edge is now the view's lower one
    EXPECT_THAT(take(), ElementsAre(16, 17, 18, 19));
}

TEST_F(CXVirtualListViewTest, ShowsASlotAtTheTop)
{
    make(100);
    EXPECT_EQ(list->showItem(50, false), 0);
    EXPECT_EQ(list->getTouchedItemIndex({101, 199}), 50);
    EXPECT_EQ(list->showItem(99, false), 150) << "the last of the four rows in view";
    list->showItem(0, true);
    frames(25);
    EXPECT_EQ(list->getTouchedItemIndex({1, 199}), 0);
    list->showItem(100, false);
    EXPECT_EQ(list->getTouchedItemIndex({1, 199}), 0);
    EXPECT_EQ(list->getTouchedItemIndex({300, 100}), CXVirtualListView::INVALID_ITEM_INDEX);

    list->remove();
    make(4);
    list->showItem(3, false);
    EXPECT_EQ(list->getScrollView()->getScrollOffsetY(), 0) << "the whole content is seen";
}

TEST_F(CXVirtualListViewTest, ScrollingMakesNoNodesAndAsksForNoMemory)
{
    make(10'000);
    owner.requested.reserve(20'000);
    const auto scroll = [&](float place) {
        list->getScrollView()->setScrollOffsetY(place);
        frames(1);
    };
    scroll(0);
    const size_t before = allocations();
    for (float place = 0; place < 100'000; place += 170)
        scroll(place);
    EXPECT_EQ(allocations(), before);
    EXPECT_GT(owner.requested.size(), 7'000u);
    EXPECT_EQ(list->getListItemContainer()->children()[0]->children().size(), 40u);
}

TEST_F(CXVirtualListViewTest, NoSlotsMeanNoGaps)
{
    make(0, 500);
    EXPECT_EQ(list->getListItemContainer()->contentSize(), (Size{200, 200}));
    Hand::tap({50, 100});
    EXPECT_TRUE(owner.heard.empty());
}

TEST_F(CXVirtualListViewTest, ARestingFingerIsALongTouchAndStillSelects)
{
    make(100);
    Hand::down({60, 180});
    frames(62);
    Hand::up({60, 180});
    EXPECT_THAT(owner.heard, ElementsAre("began 1", "long 1", "ended 1", "selected 1"));
}
