#pragma once

#include "engine/base/callback.h"
#include "engine/sprite/sprite.h"
#include "framework/ui/CXVirtualListView.h"
#include "framework/ui/GXInteractionControl.h"
#include "game/core/records/PlayerConfigs.h"
#include "game/core/records/UserCardInfo.h"
#include "units/filter/UnitTableFilter.h"
#include "units/list/UnitTableMode.h"

#include <functional>
#include <map>
#include <set>
#include <vector>

class BottomNavibarLayer;
class CommonPopupLayer;
class UnitSortMenuLayer;
class UnitTableLayerPopup;

/// The list in which every screen shows the player's units. It sorts and filters them, labels them, and tells
/// its screen which one was tapped; how they look is up to its `UnitTableMode`.
///
///     Ref<UnitTableLayer> list = UnitTableLayer::create(this, context);
///     list->setUnitTapCallback([this](const UserCardInfo& unit) { choose(unit); });
///     list->setUnits(units);
///     list->setLabelNewUnits(cache.latestIds());
///     list->sortByStoredSortType();
///     addChild(list);
///     list->showSortButton(foot, UnitTableLayer::kNoDial);
///
/// A unit's coin (or row) is made when it first comes into sight, and kept until the next sort. Labels and
/// marks may be given at any time; what is grey must be said before the sort. A screen that has little beside
/// its list derives from `UnitListScreen`.
class UnitTableLayer : public engine::Layer, private gorvanApp::ui::CXVirtualListViewEventListener {
public:
    /// Which list it is: each has its own stored order and filter, and its own sort menu.
    using Context = UnitTableFilter::Context;
    using Ids = std::set<int64_t>;
    /// The unit is a copy: it outlasts whatever the call does to the list.
    using UnitCall = std::function<void(const UserCardInfo& unit)>;

    /// Taps count between these distances from the top of the screen; beyond them lie the bars.
    static constexpr float kUnitTouchLimitHeightTop = 70;
    static constexpr float kUnitTouchLimitHeightBottom = 360;
    static bool isBetweenBars(engine::Point finger);

    /// It must become a descendant of `host`, which it locks while a tap is answered.
    static engine::Ref<UnitTableLayer> create(engine::Layer* host, Context context)
    {
        return engine::make<UnitTableLayer>(host, context);
    }
    UnitTableLayer(engine::Layer* host, Context context);
    ~UnitTableLayer() override;

    /// To be said before it has units; a new list has a `UnitTableNormalMode`.
    void setTableMode(const engine::Ref<UnitTableMode>& mode);
    UnitTableMode* getTableMode() const { return mode_; }

    // --- The units

    /// Shows them in this order, and none is grey.
    void setUnits(std::vector<UserCardInfo> units);
    /// In the order in which they are shown.
    const std::vector<UserCardInfo>& units() const { return units_; }
    /// Null for a unit that isn't listed.
    const UserCardInfo* findUnit(int64_t userCardId) const;
    /// These come first, in this order. Ids that aren't listed are skipped.
    void moveToFront(const std::vector<int64_t>& userCardIds);
    /// Makes all coins anew and begins at the top. Without units it does nothing.
    void showUnits();

    /// Null until the unit has been in sight.
    engine::Node* coinOf(int64_t userCardId) const;
    /// For all that have been in sight. `index` is the unit's in `units`.
    void forEachCoin(const std::function<void(engine::Node& coin, size_t index)>& visit) const;
    /// Moves the rows above the unit's up by so much, or back with 0. The next sort does that, too.
    void makeRoomAbove(int64_t userCardId, float height);
    /// With false, what moves a coin goes on when it comes into sight again.
    void setCutAnimation(bool cuts) { cutsAnimation_ = cuts; }

    /// Null without units. Each sort makes a new one.
    gorvanApp::ui::CXScrollView* getScrollView() const;
    void setTouchEnableListView() { setListTouchable(true); }
    void setTouchDisableListView() { setListTouchable(false); }
    /// 1 is the top; 0 without units.
    float getScrollViewPerY() const;
    void setScrollViewPerY(float part);
    /// Until the unit's row is the first one.
    void scrollToUnit(int64_t userCardId);

    // --- Labels and marks

    /// Who has which. A coin shows one of the first three: new goes before support, support before team.
    struct Marks {
        Ids fresh, support, deck;
        Ids favorite, selected;
    };
    const Marks& marks() const { return marks_; }

    void setNewLabel(int64_t userCardId) { mark(marks_.fresh, {userCardId}); }
    void setLabelNewUnits(const Ids& userCardIds) { mark(marks_.fresh, userCardIds); }
    void setSupportLabel(int64_t userCardId) { mark(marks_.support, {userCardId}); }
    void setDeckLabel(int64_t userCardId) { mark(marks_.deck, {userCardId}); }
    void setLabelDeckUnits(const Ids& userCardIds) { mark(marks_.deck, userCardIds); }
    /// Marks the player's favourites as they are now; who is none any more loses the mark.
    void setFavoriteUnits(bool alsoGrayOut);
    void setSelectedMark(int64_t userCardId) { mark(marks_.selected, {userCardId}); }
    void removeSelectedMark(int64_t userCardId);
    void removeAllSelectedMark();
    /// Selects the unit unless `limit` are selected already, or lets it go.
    void toggleSelectedMark(int64_t userCardId, size_t limit);
    /// For a mode whose own marks have changed: of these units, or of all.
    void refreshMarks(const Ids& userCardIds);
    void refreshMarks();

    // --- Grey units, which can't be tapped unless they are chosen already. A coin turns grey with its next
    // marks.

    void addGrayOutCardID(int64_t userCardId) { grayIds_.insert(userCardId); }
    void eraseGrayOutCardID(int64_t userCardId) { grayIds_.erase(userCardId); }
    /// It was greyed, or doesn't pass the filter.
    bool isGrayOutCard(const UserCardInfo& unit) const;
    /// Its kind has fought in the requiem tower.
    static bool isGrayOutCardWithNumber(int32_t number);

    /// Grey units that cost more than a team has left say so.
    void setShowCostOver(bool shows) { showsCostOver_ = shows; }
    void setRemainderCostCapacity(int32_t cost) { remainderCost_ = cost; }
    bool isCostOver(const UserCardInfo& unit) const { return showsCostOver_ && unit.cost > remainderCost_; }

    // --- Taps: UnitTableLayer_touches.cpp. A tap flashes the coin and opens the unit's popup.

    /// The popup's first button; in direct mode the tap itself.
    void setUnitTapCallback(UnitCall tapped) { tapped_ = std::move(tapped); }
    /// A tap was accepted, and nothing has happened yet.
    void setUnitTapCallbackBegin(UnitCall began) { tapBegan_ = std::move(began); }
    /// A long press, and the popup's second button.
    void setUnitLongTouchCallback(UnitCall held) { held_ = std::move(held); }
    /// A first cell that stands for nobody. After a tap on it the list takes no more touches.
    void setLeaveButton(const engine::Callback& left) { left_ = left; }
    /// So much higher than other panels does one stand over the last row.
    void setPanelRaise(float raise) { panelRaise_ = raise; }
    /// While it says yes, taps are dropped.
    void setBusyCallback(std::function<bool()> isBusy) { isBusy_ = std::move(isBusy); }
    void setDirectCallbackMode(bool isDirect) { isDirect_ = isDirect; }
    /// Without the flash a tap is answered at once; during it the host takes no touches.
    void setTouchEffectEnable(bool flashes) { flashes_ = flashes; }
    /// For lessons: only this unit can be tapped. 0 allows all.
    void setValidUserCardId(int64_t userCardId) { validId_ = userCardId; }

    // The popup stays after its first two buttons, and the host below it locked, until it's removed.

    void setPopupParent(engine::Node* parent) { popupParent_ = parent; }
    void setPopupZOrder(int z) { popupZ_ = z; }
    void setPopupTtag(int tag) { popupTag_ = tag; }
    /// For lessons: with false only the first button works.
    void setPopupBtnEnable(bool enable) { popupButtonsEnabled_ = enable; }
    void setUnitTableLayerPopedUpCallback(const engine::Callback& opened) { popupOpened_ = opened; }
    /// Null while there's none.
    UnitTableLayerPopup* getPopup() const;
    void hidePopup();
    void removeTableLayerPopup();

    // --- Order and filter: UnitTableLayer_sorting.cpp. The types are those of `UnitTableSort`.

    /// The lists with a dial. Each keeps its own choice on the device, under this number.
    enum Dial {
        kUnitListDial = 0,
        kTeamDial = 2,
        kNoDial = 3,
        kSaleDial = 5,
        kFusionDial = 7,
        kFusionMaterialsDial = 8,
        kSlotLevelDial = 11
    };

    /// Those that pass the filter come first.
    void sortBy(int sortType);
    void sortByStoredSortType();
    void sortWithSortTypeStore(int sortType);
    /// Of the last sort.
    int currentSortType() const { return sortType_; }
    /// After each sort, before the coins are made: the place for `moveToFront` and `showSortButton`.
    void setChangedSortTypeCallback(const engine::Callback& sorted) { sorted_ = sorted; }

    /// Puts the button that names the order and opens the sort menu on the bar, and beside it the dial of the
    /// player's own filters, if this list has one.
    void showSortButton(BottomNavibarLayer* bar, Dial dial);
    engine::Ref<engine::Sprite> createUnitSortTypeOptionButtonImage() const;
    /// What the dial calls.
    void touchCustomFilterButton(engine::Node* icon, const CustomFilterConfigData* filter);

    /// Does nothing without units, and while the menu or a unit's popup is open.
    void openSortMenuButton();
    void closeSortMenu();
    /// Whether the sort menu is open.
    bool whetherItIsDisplayed() const;
    /// What the menu offers beside the orders. `showSortButton` sets the second when there's a dial.
    void setHasFilter(bool has) { hasFilter_ = has; }
    void setHasCustomFilter(bool has) { hasCustomFilter_ = has; }
    /// The menu's filter is about to be applied.
    void setFilterButtonCallback(const engine::Callback& filtering) { filtering_ = filtering; }
    void setSortMenuPopupCloseCallback(const engine::Callback& closed) { sortMenuClosed_ = closed; }

    void update(float seconds) override;

protected:
    bool init() override;
    void onEnter() override;

private:
    using List = gorvanApp::ui::CXVirtualListView;
    using Event = gorvanApp::ui::CXVirtualListViewEventArgs;
    static constexpr int kFlashTag = 1; ///< of the action that waits for it

    size_t leadingCells() const { return left_ ? 1 : 0; }
    bool isLeaveCell(size_t cell) const { return cell < leadingCells(); }
    /// Null for the leave cell, and where the list still shows a unit that is gone.
    const UserCardInfo* unitAt(size_t cell) const;
    void requestedShowItem(List* list, size_t cell, engine::Node* holder) override;
    engine::Ref<engine::Node> createCoin(const UserCardInfo& unit);
    void mark(Ids& marked, const Ids& userCardIds);
    void showMarks(engine::Node& coin, const UserCardInfo& unit) const;
    float raiseOf(size_t cell) const { return cell < raisedCells_ ? raise_ : 0; }
    void clearListView();
    void setListTouchable(bool touchable);

    void itemTouchBegan(List* list, Event* event) override;
    void itemLongTouched(List* list, Event* event) override;
    void itemTouchSelected(List* list, Event* event) override;
    void tapLeaveCell();
    void tapUnit(UserCardInfo unit, engine::Node* coin);
    /// A coin flashes, or the popup is open. Who sorts the list then, as the dial may, brings up coins and a
    /// sort button that nobody has locked.
    bool isAnswering() const { return isRunning(kFlashTag) || getPopup(); }
    void answerTap(const UserCardInfo& unit);
    void showPopup(const UserCardInfo& unit);

    void touchSortButton(engine::Node* button);
    void schedulerTouchSortButton();
    void filterCallBack();
    void schedulerFilterCallBack();
    void closeCallBack(engine::Node* popup);
    void applyUnitCustomFilter(const std::vector<int32_t>& filterTypes);
    const char* sortMenuTitle() const;

    engine::Weak<engine::Layer> host_;
    const Context context_;
    engine::Ref<UnitTableMode> mode_;
    std::vector<UserCardInfo> units_;
    List* list_ = nullptr;                              // child
    std::map<size_t, engine::Ref<engine::Node>> coins_; ///< by cell
    bool cutsAnimation_ = true;
    size_t raisedCells_ = 0; ///< the first ones, by `raise_`
    float raise_ = 0;

    Marks marks_;
    Ids grayIds_;
    bool showsCostOver_ = false;
    int32_t remainderCost_ = 0;

    UnitCall tapped_, tapBegan_, held_;
    engine::Callback left_;
    std::function<bool()> isBusy_;
    bool isDirect_ = false;
    bool flashes_ = true;
    float panelRaise_ = 0;
    int64_t validId_ = 0;
    bool touchCanTap_ = false; ///< the finger landed between the bars, and hasn't rested long
    gorvanBase::InteractionControl flashLock_;

    engine::Weak<UnitTableLayerPopup> popup_;
    engine::Weak<engine::Node> popupParent_;
    int popupZ_ = 999;
    int popupTag_ = 999;
    bool popupButtonsEnabled_ = true;
    engine::Callback popupOpened_;

    int sortType_ = 0;
    engine::Callback sorted_, filtering_, sortMenuClosed_;
    engine::Weak<BottomNavibarLayer> bar_; ///< that has the sort button
    bool hasFilter_ = true;
    bool hasCustomFilter_ = false;
    engine::Weak<CommonPopupLayer> sortPopup_;
    engine::Weak<UnitSortMenuLayer> sortMenu_;
    int pickedSortType_ = 0;
    bool isSortBusy_ = false; ///< a button of the menu was pressed and is about to take effect
};
