#include "units/growth/BalloonList.h"

#include "engine/input/back_key.h"
#include "engine/ui/menu.h"
#include "tests/engine/hand.h"
#include "tests/engine/stage.h"
#include "tests/game/ui/PlayerFiles.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace {

constexpr int kColumns = 4, kSettled = 90; // frames

class Balloons : public StageTest {
protected:
    Balloons()
    {
        scene->addChild(host);
        host->setTouchable(true);
        const Ref<UnitTableLayer> table = UnitTableLayer::create(host, UnitTableFilter::kUnits);
        table->setDirectCallbackMode(true);
        host->addChild(table);
        list = table;
        std::vector<UserCardInfo> units;
        for (int64_t id = 1; id <= 10 * kColumns; ++id)
            units.push_back({.userCardId = id});
        list->setUnits(units);
        const Ref<BalloonList> made =
            BalloonList::create(list, BalloonList::kGrid, [this](const UserCardInfo& unit) {
                wanted.push_back(unit.userCardId);
                balloons->show(Node::create(), kMessage);
            });
        host->addChild(made, BalloonList::kZ);
        balloons = made;
        frames(1);
    }
    void tap(int64_t unit)
    {
        Hand::tap(placeOf(unit) + Point{30, 30});
        frames(kSettled);
    }
    Point placeOf(int64_t unit) const { return list->coinOf(unit)->toWorld({}); }

    static constexpr float kMessage = 20;
    PlayerFiles files;
    Ref<Layer> host = Layer::create();
    UnitTableLayer* list = nullptr;
    BalloonList* balloons = nullptr;
    std::vector<int64_t> wanted;
};

} // namespace

TEST_F(Balloons, TheRowsMakeRoomForABalloonAndComeBack)
{
    const Point above = placeOf(2), row = placeOf(6), below = placeOf(10);
    tap(6);
    const float moved = 173 - kMessage - row.y;
    EXPECT_NEAR(placeOf(6).y, row.y + moved, 0.1);
    EXPECT_NEAR(placeOf(10).y, below.y + moved, 0.1);
    EXPECT_NEAR(placeOf(2).y, above.y + moved + 200, 0.1);
    EXPECT_NEAR(balloons->tailX(), row.x + 20, 0.1);

    tap(6);
    EXPECT_FALSE(balloons->balloon());
    EXPECT_NEAR(placeOf(2).y, above.y, 0.1);
    EXPECT_NEAR(placeOf(6).y, row.y, 0.1);
    EXPECT_THAT(wanted, ElementsAre(6)) << "a second tap asks for nothing";
}

TEST_F(Balloons, AnotherUnitOfTheRowTakesTheBalloonOver)
{
    tap(6);
    const Point row = placeOf(6);
    tap(7);
    EXPECT_THAT(wanted, ElementsAre(6, 7));
    EXPECT_TRUE(balloons->balloon());
    EXPECT_EQ(placeOf(6).y, row.y);
}

TEST_F(Balloons, WhatLiesBesideTheRowClosesTheBalloon)
{
    const auto closesWith = [this](const std::function<void()>& action) {
        tap(6);
        EXPECT_TRUE(balloons->balloon());
        action();
        frames(kSettled);
        return !balloons->balloon();
    };
    const Ref<MenuItem> item = MenuItem::create(ColorLayer::create(kWhite, 255, {60, 40}), nullptr);
    item->setPosition(160, 20);
    int pressed = 0;
    item->onTap([&] { ++pressed; });
    const Ref<Menu> bar = Menu::create({item});
    bar->setPosition(0, 0);
    bar->setTouchPriority(-128);
    host->addChild(bar);
    EXPECT_TRUE(closesWith([] { Hand::tap({160, 20}); })) << "the bars";
    EXPECT_EQ(pressed, 0) << "a button there";
    EXPECT_TRUE(closesWith([this] { Hand::tap(placeOf(10) + Point{30, 30}); })) << "a unit of another row";
    EXPECT_TRUE(closesWith([] { pressBackKey(); }));
    EXPECT_THAT(wanted, ElementsAre(6, 6, 6));
}

TEST_F(Balloons, TapsRestWhileTheRowsMove)
{
    Hand::tap(placeOf(6) + Point{30, 30});
    while (!balloons->balloon())
        frames(1);
    Hand::tap(placeOf(7) + Point{30, 30});
    frames(kSettled);
    EXPECT_THAT(wanted, ElementsAre(6));
}
