#include "units/list/UnitTableLayer.h"

#include "engine/input/back_key.h"
#include "game/core/records/PersonalDatabase.h"
#include "tests/engine/hand.h"
#include "tests/engine/stage.h"
#include "tests/game/ui/PlayerFiles.h"
#include "tests/units/Shown.h"
#include "units/list/UnitCoinMarks.h"
#include "units/list/UnitTableLayerPopup.h"
#include "units/list/UnitTableRowModes.h"
#include "units/list/UnitTableSort.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;
using Ids = std::vector<int64_t>;

namespace {

constexpr Point kFirst{45, 352}, kSecond{121, 352}, kThird{197, 352}; // cells of the grid
constexpr int kFlash = 20, kLongPress = 32;         // frames

class UnitTable : public StageTest {
protected:
    UnitTable()
    {
        scene->addChild(host);
        host->setTouchable(true);
        makeList();
    }
    void makeList(const Ref<UnitTableMode>& mode = UnitTableNormalMode::create())
    {
        host->removeChild(kListTag);
        Ref<UnitTableLayer> made = UnitTableLayer::create(host, UnitTableFilter::kUnits);
        list = made;
        list->setTableMode(mode);
        list->setDirectCallbackMode(true);
        list->setUnitTapCallback([this](const UserCardInfo& unit) { tapped.push_back(unit.userCardId); });
        list->setUnitLongTouchCallback([this](const UserCardInfo& unit) { held.push_back(unit.userCardId); });
        host->addChild(list, 0, kListTag);
    }
    void tap(Point cell)
    {
        Hand::tap(cell);
        frames(kFlash);
    }
    Ids tapsOf(Point cell)
    {
        tapped.clear();
        tap(cell);
        return tapped;
    }

    static constexpr int kListTag = 1;
    PlayerFiles files;
    Ref<Layer> host = Layer::create();
    UnitTableLayer* list = nullptr;
    Ids tapped, held;
    const std::vector<UserCardInfo> units = {{.userCardId = 70, .level = 3, .cost = 10, .rarity = 300},
                                             {.userCardId = 80, .level = 2, .cost = 12, .rarity = 300},
                                             {.userCardId = 90, .level = 1, .cost = 14, .rarity = 300}};
};

} // namespace

TEST_F(UnitTable, ATapIsToldOnceAfterTheFlashAndTheScreenWaits)
{
    list->setUnits(units);
    frames(1);
    Hand::tap(kSecond);
    EXPECT_FALSE(host->isTouchable());
    EXPECT_THAT(tapped, IsEmpty());
    Hand::tap(kFirst);
    frames(kFlash);
    EXPECT_THAT(tapped, ElementsAre(80));
    EXPECT_TRUE(host->isTouchable());
}

TEST_F(UnitTable, TheTappedUnitIsToldEvenWhenTheListIsSortedMeanwhile)
{
    list->setUnits(units);
    frames(1);
    Hand::tap(kFirst);
    list->sortBy(UnitTableSort::kOldestId);
    list->setUnits({units[2]});
    frames(kFlash);
    EXPECT_THAT(tapped, ElementsAre(70));
    EXPECT_TRUE(host->isTouchable());
}

TEST_F(UnitTable, WhatCannotBeChosenCannotBeTapped)
{
    list->setUnits(units);
    frames(1);
    list->addGrayOutCardID(70);
    EXPECT_THAT(tapsOf(kFirst), IsEmpty());
    EXPECT_THAT(tapsOf(kSecond), ElementsAre(80));
    list->eraseGrayOutCardID(70);
    EXPECT_THAT(tapsOf(kFirst), ElementsAre(70));
    list->addGrayOutCardID(80);
    list->setSelectedMark(80);
    EXPECT_THAT(tapsOf(kSecond), ElementsAre(80)) << "who is chosen can be let go";
    list->removeSelectedMark(80);
    EXPECT_THAT(tapsOf(kSecond), IsEmpty());
    list->eraseGrayOutCardID(80);

    list->setValidUserCardId(80);
    EXPECT_THAT(tapsOf(kFirst), IsEmpty());
    EXPECT_THAT(tapsOf(kSecond), ElementsAre(80));
    bool isBusy = true;
    list->setBusyCallback([&] { return isBusy; });
    EXPECT_THAT(tapsOf(kSecond), IsEmpty());
}

TEST_F(UnitTable, CoinsOfUnitsThatAreGoneDoNothing)
{
    list->setUnits(std::vector<UserCardInfo>(100, units[0]));
    frames(1);
    list->setUnits({});
    list->setDeckLabel(70);
    list->setScrollViewPerY(0);
    list->getScrollView()->updateOffset();
    frames(1);
    EXPECT_THAT(tapsOf(kFirst), IsEmpty());
}

TEST_F(UnitTable, RowsThatComeIntoSightWhileOthersMakeRoomMoveLikeThem)
{
    constexpr float kRoom = 200;
    std::vector<UserCardInfo> many;
    for (int64_t id = 1; id <= 40; ++id)
        many.push_back({.userCardId = id});
    list->setUnits(many);
    frames(1);
    const Node* coin = list->coinOf(1);
    list->setScrollViewPerY(0);
    frames(1);

    list->makeRoomAbove(40, kRoom);
    list->setCutAnimation(false);
    list->setScrollViewPerY(1);
    frames(2);
    EXPECT_LT(coin->position().y, kRoom);
    frames(30);
    EXPECT_EQ(coin->position().y, kRoom);
}

TEST_F(UnitTable, FingersOnTheBarsDontReachTheUnitsBelowThem)
{
    constexpr float kScreen = 480, kRowOntoTheEdge = 40;
    list->setUnits(std::vector<UserCardInfo>(40, units[0]));
    auto* view = list->getScrollView();
    view->updateContainerPosition({0, view->getMaxOffsetSize().height - kRowOntoTheEdge}, false);
    frames(1);
    struct Case {
        float fromTop;
        bool counts;
    };
    for (const Case& one : {Case{359, true}, Case{361, false}}) {
        const bool isTapped = !tapsOf({kFirst.x, kScreen - one.fromTop}).empty();
        EXPECT_EQ(isTapped, one.counts) << one.fromTop;
    }
}

TEST_F(UnitTable, ALongPressIsNoTap)
{
    list->setUnits(units);
    frames(1);
    Hand::down(kFirst);
    frames(kLongPress);
    EXPECT_THAT(held, ElementsAre(70));
    Hand::up(kFirst);
    frames(kFlash);
    EXPECT_THAT(tapped, IsEmpty());
}

TEST_F(UnitTable, TheLeaveCellComesFirstAndOnlyOnce)
{
    int left = 0;
    list->setLeaveButton(count(left));
    list->setUnits(units);
    frames(1);
    EXPECT_THAT(tapsOf(kSecond), ElementsAre(70));
    EXPECT_TRUE(list->coinOf(70));
    Hand::down(kFirst);
    frames(kLongPress);
    Hand::up(kFirst);
    tap(kFirst);
    EXPECT_THAT(held, IsEmpty());
    EXPECT_EQ(left, 1);
}

TEST_F(UnitTable, UnitsCanBeMovedToTheFrontBeforeAndAfterTheSort)
{
    list->setUnits(units);
    frames(1);
    list->moveToFront({90, 5, 80});
    EXPECT_THAT(tapsOf(kFirst), ElementsAre(90));
    list->setChangedSortTypeCallback([this] { list->moveToFront({80}); });
    list->sortBy(UnitTableSort::kLevel);
    frames(24); // or it would be a double tap
    EXPECT_THAT(tapsOf(kFirst), ElementsAre(80));
    EXPECT_THAT(tapsOf(kSecond), ElementsAre(70));
}

TEST_F(UnitTable, ACoinShowsItsMostImportantLabel)
{
    const Pictures pictures({"unit_listicon_new.png", "unit_listicon_deck.png", "unit_listicon_equiped.png",
                             "unit_favorite_set_icon.png"});
    list->setUnits(units);
    frames(1);
    const auto shown = [&] { return pictures.in(Ref<Node>(list->coinOf(70))); };
    list->setDeckLabel(70);
    EXPECT_EQ(shown(), "unit_listicon_deck.png ");
    list->setSupportLabel(70);
    EXPECT_EQ(shown(), "unit_listicon_equiped.png ");
    list->setNewLabel(70);
    EXPECT_EQ(shown(), "unit_listicon_new.png ");
    list->sortBy(UnitTableSort::kLevel);
    frames(1);
    EXPECT_EQ(shown(), "unit_listicon_new.png ") << "also on a new coin";
}

TEST_F(UnitTable, OnlySoManyCanBeSelected)
{
    list->setUnits(units);
    for (int64_t id : {70, 80, 90})
        list->toggleSelectedMark(id, 2);
    EXPECT_THAT(list->marks().selected, ElementsAre(70, 80));
    list->toggleSelectedMark(70, 2);
    list->toggleSelectedMark(90, 2);
    EXPECT_THAT(list->marks().selected, ElementsAre(80, 90));
}

TEST_F(UnitTable, AFilterWithoutAnOrderLeavesTheListItsOwn)
{
    Ref<UnitTableLayer> sale = UnitTableLayer::create(host, UnitTableFilter::kSale);
    const CustomFilterConfigData byLevel{.sortType = UnitTableSort::kLevel}, all;
    sale->touchCustomFilterButton(nullptr, &byLevel);
    EXPECT_EQ(sale->currentSortType(), UnitTableSort::kLevel);
    sale->touchCustomFilterButton(nullptr, &all);
    EXPECT_EQ(sale->currentSortType(), UnitTableSort::kUnitSell);
}

TEST_F(UnitTable, AListThatIsUncoveredFiltersAsBefore)
{
    const auto* filter = UnitTableFilter::getInstance();
    PersonalDatabase::getInstance()->update(&UserAction::unitFilterType,
                                            UnitTableFilter::flag(UnitTableFilter::kRed));
    makeList();
    director.push(Scene::create());
    frames(1);
    const Ref<UnitTableLayer> above = UnitTableLayer::create(host, UnitTableFilter::kLimitBreak);
    EXPECT_FALSE(filter->isActiveFilter());
    director.pop();
    frames(1);
    EXPECT_TRUE(filter->isFilter(UnitTableFilter::flag(UnitTableFilter::kRed)));
}

// The popup
// ----------------------------------------------------------------------------------------------------

TEST_F(UnitTable, ThePopupKeepsTheScreenLockedUntilItGoes)
{
    constexpr Point kSelect{160, 233}, kInfo{160, 193};
    constexpr int kOpening = 20;
    paintPictures({"unit_btn_status_0001.png", "unit_btn_status_0002.png", "unit_btn_status_0003.png"});
    list->setDirectCallbackMode(false);
    list->setUnits(units);
    frames(1);
    tap(kFirst);
    ASSERT_TRUE(list->getPopup());
    frames(kOpening);
    EXPECT_FALSE(host->isTouchable());
    tap(kInfo);
    EXPECT_THAT(held, ElementsAre(70));
    tap(kSelect);
    tap(kSelect);
    EXPECT_THAT(tapped, ElementsAre(70));
    EXPECT_FALSE(host->isTouchable());
    pressBackKey();
    EXPECT_FALSE(list->getPopup());
    EXPECT_TRUE(host->isTouchable());

    list->setPopupBtnEnable(false);
    tap(kFirst);
    frames(kOpening);
    tap(kInfo);
    EXPECT_THAT(held, ElementsAre(70)) << "in lessons only the first button works";
}

/// The dial turns on for a moment after the finger has left it, and then the list is sorted.
TEST_F(UnitTable, AListThatIsSortedWhileATapIsAnsweredTakesNoSecondOne)
{
    list->setDirectCallbackMode(false);
    list->setUnits(units);
    frames(1);
    for (const int framesUntilSorted : {5, 2 * kFlash}) {
        Hand::tap(kFirst);
        frames(framesUntilSorted);
        list->sortBy(UnitTableSort::kOldestId);
        Hand::tap(kSecond);
        list->openSortMenuButton();
        EXPECT_FALSE(list->whetherItIsDisplayed());
        frames(2 * kFlash);
        EXPECT_TRUE(list->getPopup());
        pressBackKey();
        EXPECT_FALSE(list->getPopup()) << framesUntilSorted;
        EXPECT_TRUE(host->isTouchable()) << framesUntilSorted;
    }
}

TEST_F(UnitTable, ThePopupGoesWithItsList)
{
    list->setDirectCallbackMode(false);
    list->setUnits(units);
    frames(1);
    tap(kFirst);
    ASSERT_FALSE(host->isTouchable());
    host->removeChild(kListTag);
    frames(2);
    EXPECT_TRUE(host->isTouchable());
}

// Modes
// ----------------------------------------------------------------------------------------------------

TEST_F(UnitTable, AWholeTeamIsPickedInOneGo)
{
    UserDeckInfo team;
    team.members[0].card = units[0];
    team.members[2].card = units[1];
    const Ref<UnitTableDeckUnitBulkEditMode> mode = UnitTableDeckUnitBulkEditMode::create(team);
    makeList(mode);
    list->setUnits(units);
    frames(1);
    EXPECT_EQ(mode->totalCost(), 22);
    const auto isMarked = [this](int64_t id) {
        return list->coinOf(id)->child(UnitCoinMarks::kMemberTag) != nullptr;
    };
    paintPictures({"unit_team_select.png", "unit_team_select_leader.png"});

    for (const UserCardInfo& unit : units)
        list->addGrayOutCardID(unit.userCardId);
    EXPECT_THAT(tapsOf(kFirst), ElementsAre(70)) << "a grey member can still leave";
    EXPECT_THAT(tapsOf(kThird), IsEmpty());
    mode->updateSelectedMark(units[0]);
    EXPECT_THAT(mode->members(), ElementsAre(0, 0, 80, 0));
    mode->updateSelectedMark(units[2]);
    EXPECT_THAT(mode->members(), ElementsAre(90, 0, 80, 0)) << "the next one is the leader";
    EXPECT_EQ(mode->totalCost(), 26);
    EXPECT_TRUE(isMarked(90));
    EXPECT_FALSE(isMarked(70));

    for (int64_t id : {1, 2, 3})
        mode->updateSelectedMark({.userCardId = id, .cost = 1});
    EXPECT_THAT(mode->members(), ElementsAre(90, 1, 80, 2)) << "a fifth one finds no place";
    EXPECT_EQ(mode->totalCost(), 28);
}

TEST_F(UnitTable, ACostThatIsTooHighIsRedOnlyWhereItMatters)
{
    constexpr int kCostTag = 1000003;
    const Ref<UnitTableAbilityImitateMode> mode = UnitTableAbilityImitateMode::create();
    makeList(mode);
    std::vector<UserCardInfo> rows = units;
    for (UserCardInfo& unit : rows)
        unit.supportSkill = {
            .skillId = 4001001, .enabled = true, .cost = 12, .name = "a", .description = "b"};
    rows[1].rarity = 100;
    rows[2].supportSkill.enabled = false;
    list->setUnits(rows);
    frames(1);
    const auto isRed = [this](int64_t id) { return list->coinOf(id)->child(kCostTag)->isVisible(); };

    mode->setGrayOutMoreAbilityCost(12);
    EXPECT_FALSE(isRed(70));
    mode->setGrayOutMoreAbilityCost(10);
    EXPECT_TRUE(isRed(70));
    EXPECT_FALSE(isRed(80)) << "abilities of the lowest rarity fit everywhere";
    list->setSelectedMark(70);
    EXPECT_FALSE(isRed(70));
    EXPECT_THAT(mode->getActiveAbilityUserCardIds(), ElementsAre(70));
    list->removeSelectedMark(70);
    EXPECT_TRUE(isRed(70));

    constexpr Point kThirdRow{160, 480 - 102 - 2 * 90 - 35};
    EXPECT_THAT(tapsOf(kThirdRow), IsEmpty()) << "its ability isn't open yet";
}

TEST_F(UnitTable, ARowTellsWhichSlotItsUnitIsIn)
{
    const Ref<UnitTableAbilityCollectSelectMode> mode = UnitTableAbilityCollectSelectMode::create();
    makeList(mode);
    std::vector<UserCardInfo> rows = units;
    for (UserCardInfo& unit : rows)
        unit.supportSkill = {.skillId = 4001001, .enabled = true, .cost = 1, .name = "a", .description = "b"};
    list->setUnits(rows);
    frames(1);
    const auto says = [this](int64_t id, const char* text) {
        return textsIn(Ref<Node>(list->coinOf(id))).find(text) != std::string::npos;
    };
    mode->setSlots({0, 80, -1, 90}, false);
    EXPECT_FALSE(says(70, "装備中"));
    EXPECT_TRUE(says(80, "スロット2"));
    EXPECT_TRUE(says(90, "SPスロット"));
    mode->setSlots({0, 0, 0, 90}, true);
    EXPECT_FALSE(says(80, "装備中"));
    EXPECT_TRUE(says(90, "Aスロット"));
}
