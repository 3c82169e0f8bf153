#include "tutorial/TutorialGXCircleListView.h"

#include "tests/engine/hand.h"
#include "tests/engine/stage.h"

using namespace engine;

namespace {

class CircleList : public StageTest, protected TutorialGXCircleListViewEventListener {
protected:
    CircleList() { build(5); }

    void build(int items)
    {
        list = TutorialGXCircleListView::create({320, 480}, 100, 1, 0.9f);
        list->registerEventHandler(this);
        list->registerEventHandler(this); // counts once
        for (int i = 0; i < items; ++i) {
            Ref<Node> item = Node::create();
            item->setTag(i);
            list->addItem(item);
        }
        list->buildItem();
        scene->addChild(list);
    }
    void drag(Point from, Point to)
    {
        Hand::drag(from, to, 1);
        Hand::up(to);
        frames(40);
    }
    void circleViewTouchSelected(TutorialGXCircleListView&, const Args&) override { ++selected; }
    void reorderdZOrder(TutorialGXCircleListView&, const std::vector<Node*>& sorted) override
    {
        if (!sorted.empty()) front = sorted.front()->tag();
    }

    Ref<TutorialGXCircleListView> list;
    int selected = 0, front = -1;
};

TEST_F(CircleList, ADragOfTwoThirdsOfTheRadiusTurnsToTheNextItem)
{
    struct Case {
        float from, to;
        int front, selected;
    };
    // One after the other
    const Case kCases[] = {{200, 192, 0, 1}, {200, 150, 0, 1}, {200, 130, 1, 1},
                           {100, 170, 0, 1}, {100, 170, 4, 1}, {200, 130, 0, 1}};
    for (const Case& c : kCases) {
        drag({c.from, 200}, {c.to, 200});
        EXPECT_EQ(front, c.front) << c.from << " to " << c.to;
        EXPECT_EQ(list->index(), c.front);
        EXPECT_EQ(selected, c.selected);
    }
}

TEST_F(CircleList, EachFingerCountsFromWhereItLanded)
{
    Hand::down({100, 200}, 0);
    Hand::down({250, 200}, 1);
    Hand::up({100, 200}, 0);
    Hand::up({250, 200}, 1);
    EXPECT_EQ(list->index(), 0);
}

TEST_F(CircleList, TheFrontItemStandsBeforeTheGlowAndAllOthersBehindIt)
{
    constexpr int kGlow = 4;
    for (Node* item : list->children())
        if (item->tag() >= 0) EXPECT_EQ(item->z() > kGlow, item->tag() == 0) << item->tag();
    EXPECT_EQ(list->child(0)->position(), Point(160, 150));
}

TEST_F(CircleList, GoesTheShorterWayRound)
{
    EXPECT_FALSE(list->setIndex(5));
    list->setIndex(4);
    frames(1);
    EXPECT_LT(list->offsetDegree(), 72);
    frames(40);
    EXPECT_FLOAT_EQ(list->offsetDegree(), 72);
    for (const auto& [given, kept] : {std::pair(-30.0f, 330.0f), {725.0f, 5.0f}}) {
        list->setOffsetDegree(given);
        EXPECT_FLOAT_EQ(list->offsetDegree(), kept);
    }
}

TEST_F(CircleList, FewItemsAreNoTrouble)
{
    for (int items : {0, 1, 3}) {
        list->remove();
        build(items);
        drag({200, 200}, {120, 200});
        drag({200, 200}, {200, 200});
        EXPECT_EQ(list->index(), items == 3 ? 1 : 0);
    }
}

} // namespace
