#include "game/ui/list/BannerList.h"
#include "tests/engine/hand.h"
#include "tests/engine/stage.h"

using namespace engine;

namespace {

constexpr Size kItem{90, 40};
constexpr float kInterval = 100;

/// Three items around the middle of the screen.
class BannerListTest : public StageTest, public BannerListLayerEventListener {
protected:
    BannerListTest()
    {
        list->setLine({.base = {50, 20}, .tilt = 30, .gap = 10, .speed = 30});
        list->setContentSize({100, 40});
        list->setPosition(110, 220);
        list->setAnchor(0, 0);
        for (int i = 0; i < 3; ++i) {
            Ref<Node> item = Node::create();
            item->setContentSize(kItem);
            item->setAnchor(0.5f, 0.5f);
            list->addItem(item);
        }
        list->registerEventHandler(this);
        list->registerEventHandler(this);
        list->setMoveCallBack(count(stops));
        scene->addChild(list);
        frames(1);
    }

    void bannerListTouchBegan(BannerList*, const BannerListEventArgs&) override { told += "b"; }
    void bannerListTouchCancelled(BannerList*, const BannerListEventArgs&) override { told += "c"; }
    void bannerListTouchEnded(BannerList*, const BannerListEventArgs&) override { told += "e"; }
    void bannerListTouchSelected(BannerList*, const BannerListEventArgs& args) override
    {
        told += "s" + std::to_string(args.index);
    }

    float x(int item) const { return list->item(item)->position().x; }

    Ref<BannerList> list = BannerList::create();
    std::string told;
    int stops = 0;
};

} // namespace

TEST_F(BannerListTest, ItemsLieAroundTheCurrentOneOnAClimbingLine)
{
    EXPECT_FLOAT_EQ(x(0), 50);
    EXPECT_FLOAT_EQ(x(1), 50 + kInterval);
    EXPECT_FLOAT_EQ(x(2), 50 - kInterval);
    EXPECT_NEAR(list->item(1)->position().y, 20 + kInterval / 2, 0.01f);
}

TEST_F(BannerListTest, TheRowGoesOnLeftwardFromTheLastToTheFirst)
{
    list->rotateTo(2);
    EXPECT_EQ(stops, 0);
    list->next();
    EXPECT_EQ(list->getIndex(), 0);
    float before = x(0);
    while (stops == 0) {
        frames(1);
        EXPECT_LE(x(0), before);
        before = x(0);
    }
    EXPECT_FLOAT_EQ(x(0), 50);
    list->prev();
    list->next(); // not while it moves
    frames(10);
    EXPECT_EQ(list->getIndex(), 2);
    EXPECT_FLOAT_EQ(x(2), 50);
}

TEST_F(BannerListTest, ADragTakesOneItemAtATimeAndTheOwnerBringsItToRest)
{
    Hand::drag({160, 240}, {295, 240}, 9);
    EXPECT_EQ(list->getIndex(), 2);
    Hand::up({295, 240});
    EXPECT_EQ(told, "be");
    list->relocate();
    frames(20);
    EXPECT_EQ(stops, 1);
    EXPECT_FLOAT_EQ(x(2), 50);
}

TEST_F(BannerListTest, ATapChoosesWhatLiesUnderTheFinger)
{
    Hand::tap({160, 240});
    EXPECT_EQ(told, "bes0");
    Hand::tap({20, 240}); // beside the list
    EXPECT_EQ(told, "bes0");
    Hand::tap({200, 222}); // below the row, which climbs
    EXPECT_EQ(told, "bes0");
    Hand::tap({200, 272});
    EXPECT_EQ(told, "bes0bes0");
}

TEST_F(BannerListTest, AFingerThatIsTakenAwayFreesTheRow)
{
    Hand::down({160, 240});
    list->setTouchable(false);
    frames(1);
    EXPECT_EQ(told, "bc");
    list->next();
    EXPECT_EQ(list->getIndex(), 1);
}

TEST_F(BannerListTest, WithoutItemsNothingHappens)
{
    Ref<BannerList> empty = BannerList::create();
    empty->next();
    empty->prev();
    empty->relocate();
    empty->rotateTo(3);
    empty->setIndex(2);
    EXPECT_EQ(empty->getIndex(), 0);
    EXPECT_EQ(empty->getItemInterval(), 0);
}
