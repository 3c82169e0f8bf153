#include "units/filter/UnitSortMenuLayer.h"

#include "game/core/records/PersonalDatabase.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "tests/engine/hand.h"
#include "tests/engine/stage.h"
#include "tests/game/ui/Pictures.h"
#include "tests/game/ui/PlayerFiles.h"
#include "units/filter/UnitCustomFilterDetailLayer.h"

using namespace engine;
using Filter = UnitTableFilter;

namespace {

class SortMenu : public StageTest {
protected:
    void open(Filter::Context list, int sortType = 0)
    {
        Filter::getInstance()->initUnitFilter(list);
        menu = UnitSortMenuLayer::create();
        menu->setSelectedSortType(sortType);
        menu->showSortMenu([this](Node* button) { tapped = button->tag(); }, list);
        menu->showFilterButton({});
        scene->addChild(menu);
        frames(1);
    }
    std::vector<ToggleItem*> boxes() const
    {
        std::vector<ToggleItem*> all;
        engine::visit(menu, [&](Node* node) {
            if (auto* box = as<ToggleItem>(node)) all.push_back(box);
        });
        return all;
    }
    ToggleItem* box(int tag) const
    {
        for (ToggleItem* box : boxes())
            if (box->tag() == tag) return box;
        return nullptr;
    }
    static constexpr int filterBox(int bit) { return 100 + bit; }

    PlayerFiles files;
    Ref<UnitSortMenuLayer> menu;
    int tapped = 0;
};

} // namespace

TEST_F(SortMenu, EachListOffersWhatItCanBeSortedAndFilteredBy)
{
    const struct {
        Filter::Context list;
        size_t boxes; // filters and orders
        float height;
        bool scrolls;
    } cases[] = {
        {Filter::kUnits, 40 + 15, 395, true},
        {Filter::kSale, 39 + 15, 395, true},
        {Filter::kLimitBreak, 8, 110, false},
        {Filter::kBreakSkills, 15, 200, false},
        {Filter::kAutoSale, 2, 220, false},
        {Filter::kSupporters, 2 + 3, 260, false},
        {Filter::kLinkUnits, 2, 100, false},
        {Filter::kVariableSlot, 4 + 15, 280, false},
        {Filter::kGoldSupporters, 4 + 2 + 3, 350, false},
        {Filter::kSilverSupporters, 3 + 2 + 3, 350, false},
        {Filter::kAssistSlot, 9 + 15, 350, false},
    };
    for (const auto& c : cases) {
        open(c.list);
        EXPECT_EQ(boxes().size(), c.boxes) << c.list;
        EXPECT_EQ(menu->getMenuHeight(), c.height) << c.list;
        EXPECT_EQ(menu->isScrolling(), c.scrolls) << c.list;
    }
}

TEST_F(SortMenu, WhatIsTickedCountsWhenTheListAppliesIt)
{
    open(Filter::kUnits);
    box(filterBox(Filter::kRed))->activate();
    EXPECT_FALSE(Filter::getInstance()->isActiveFilter());
    EXPECT_TRUE(menu->applyUnitFilter(false));
    EXPECT_FALSE(menu->applyUnitFilter(false));
    EXPECT_EQ(PersonalDatabase::getInstance()->userAction().unitFilterType, Filter::flag(Filter::kRed));

    open(Filter::kSale); // shares the filter
    EXPECT_EQ(box(filterBox(Filter::kRed))->index(), 1);
}

TEST_F(SortMenu, TheOrderIsToldAtOnce)
{
    open(Filter::kUnits, 7);
    EXPECT_EQ(box(7)->index(), 1);
    box(2)->activate();
    EXPECT_EQ(tapped, 2);
    menu->unSelectSort(7);
    EXPECT_EQ(box(7)->index(), 0);

    open(Filter::kAutoSale); // tells of its filters
    box(filterBox(Filter::kGoldFrog))->activate();
    EXPECT_EQ(tapped, filterBox(Filter::kGoldFrog));
}

TEST_F(SortMenu, WithTheDialOnThePlayersOwnFiltersAreArranged)
{
    CustomFilterConfig config;
    // A sign that a newer game has stored can't be shown, but counts.
    config.filters = {{.tag = 99}, {.tag = 1, .sortType = 11}, {.tag = 2, .sortType = 12}};
    PersonalDatabase::getInstance()->updateCustomFilterConfig(config);
    const Ref<BottomNavibarLayer> bar = BottomNavibarLayer::create();
    menu = UnitSortMenuLayer::create();
    menu->offerCustomFilters(bar);
    menu->showSortMenu({}, Filter::kUnits);
    menu->showFilterButton({});
    scene->addChild(menu);
    const auto slots = [this] {
        std::vector<int> tags;
        engine::visit(menu, [&](Node* node) {
            if (as<MenuItem>(node) && node->tag() >= 0) tags.push_back(node->tag());
        });
        return tags;
    };
    EXPECT_EQ(slots(), (std::vector<int>{1, 2, 3, 4, 5, 6, 7, 8, 9, 10}));
    EXPECT_FALSE(menu->getCloseRefreshFlag());
}

TEST_F(SortMenu, WhoDragsThePagePressesNothing)
{
    paintPictures({"box.png"}, 60, 60);
    const Ref<ToggleItem> box =
        ToggleItem::create({MenuItem::create("box.png"), MenuItem::create("box.png")});
    box->setPosition(100, 300);
    const Ref<UnitCustomFilterScrollView> page = UnitCustomFilterScrollView::create({320, 200}, {320, 400});
    page->addMenu({box}, {});
    scene->addChild(page);
    frames(1);
    const Point finger{100, 100}; // the page shows its upper half
    for (const auto& [way, ticked] : {std::pair(7.0f, 1), {8.0f, 1}, {-30.0f, 1}}) {
        Hand::down(finger);
        Hand::move(finger + Point{0, way});
        Hand::up(finger + Point{0, way});
        frames(60);
        EXPECT_EQ(box->index(), ticked) << way;
        page->setScrollPerY(1);
    }
}

TEST_F(SortMenu, TheSummaryOfAFilterGrowsWithIt)
{
    const auto height = [](const CustomFilterConfigData& filter) {
        return UnitCustomFilterDetailLayer::create(&filter)->contentSize().height;
    };
    EXPECT_EQ(height({}), 50);
    EXPECT_EQ(height({.filterTypes = {9, 10, 11, 12, 13}}), 70);
    EXPECT_EQ(height({.filterTypes = {9, 10, 11, 12, 13, 14, 15}, .sortType = 9}), 160);
}
