#include "events/rewards/AllotGrid.h"

#include "engine/ui/menu.h"
#include "tests/engine/stage.h"
#include "tests/game/ui/Pictures.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace {

class TestGrid : public AllotGrid {
public:
    explicit TestGrid(size_t things) : counts(things), payable(things) {}

    std::vector<int> counts;
    std::vector<bool> payable;

private:
    Ref<Node> createCell(size_t index) override
    {
        Ref<Node> cell = Node::create();
        cell->setTag(static_cast<int>(index));
        return cell;
    }
    void countChanged(size_t index, int32_t count) override { counts.at(index) = count; }
    void budgetChanged(Node& cell, bool isPayable) override
    {
        payable.at(static_cast<size_t>(cell.tag())) = isPayable;
    }
};

class Allotting : public StageTest {
protected:
    Allotting()
    {
        paintPictures({"cpn_btn_plus_on.png", "cpn_btn_plus_off.png", "cpn_btn_minus_on.png",
                       "cpn_btn_minus_off.png", "cpn_frame_quantity.png", "cpn_rewardlist_glow.png"});
    }
    void show(const std::vector<AllotGrid::Thing>& things, int64_t left)
    {
        grid = make<TestGrid>(things.size());
        scene->addChild(grid);
        grid->show(things, left, {.place = {0, 0, 320, 300}});
        frames(1);
    }
    /// As often as the button allows it, up to so many times. False when it didn't.
    bool add(size_t thing, int times)
    {
        std::vector<MenuItem*> buttons; // box, minus and plus of each thing
        visit(grid.get(), [&](Node* node) {
            if (auto* button = as<MenuItem>(node)) buttons.push_back(button);
        });
        MenuItem* plus = buttons.at(thing * 3 + 2);
        for (; times > 0 && plus->isEnabled(); --times)
            plus->activate();
        return times == 0;
    }

    Ref<TestGrid> grid;
};

TEST_F(Allotting, NobodySpendsMoreThanThereIsOrTakesMoreThanIsLeft)
{
    show({{.price = 100, .most = 3}, {.price = 60, .most = 9}, {.price = 0, .most = 2}}, 250);
    EXPECT_TRUE(add(0, 2));
    EXPECT_FALSE(add(0, 1));
    EXPECT_FALSE(add(1, 1));
    EXPECT_THAT(grid->payable, ElementsAre(false, false, true));
    EXPECT_FALSE(add(2, 3)) << "what is free has its limit, too";
    EXPECT_THAT(grid->counts, ElementsAre(2, 0, 2));
}

TEST_F(Allotting, WhatWasTakenBeforeCountsAsPaid)
{
    show({{.price = 100, .most = 9, .count = 2}}, 100);
    EXPECT_FALSE(add(0, 2));
    EXPECT_THAT(grid->counts, ElementsAre(3));
}

} // namespace
