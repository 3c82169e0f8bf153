#pragma once

#include "engine/scene/layer.h"
#include "game/core/records/PlayerConfigs.h"
#include "units/filter/UnitCustomFilterIconCreater.h"
#include "units/filter/UnitCustomFilterScrollView.h"
#include "units/filter/UnitTableFilter.h"

#include <vector>

class BottomNavibarLayer;

/// The menu in which the player chooses a list's order and filter: the content of a framed popup.
///
///     Ref<UnitSortMenuLayer> menu = UnitSortMenuLayer::create();
///     menu->setSelectedSortType(sortType);
///     menu->offerCustomFilters(foot);                                  // only for lists with the dial
///     menu->showSortMenu(bind(this, &List::touchSortButton), context); // void touchSortButton(Node* button)
///     menu->showFilterButton(bind(this, &List::filterCallBack));
///     popup->setLayer(menu, menu->getMenuHeight(), UnitSortMenuLayer::kPlaceInPopup);
///
/// It never sorts or filters a list. A sort button tells the list, with the order as its tag; what is ticked
/// goes into `UnitTableFilter` when the list calls `applyUnitFilter`. With the dial switched on the player
/// arranges the filters of their own here instead.
class UnitSortMenuLayer : public engine::Layer {
public:
    using eUnitSortMenuType = UnitTableFilter::Context;
    using Items = UnitCustomFilterScrollView::Items;

    static constexpr engine::Point kPlaceInPopup{35, 90};
    static constexpr float getDefaultHeight() { return 395; }

    static engine::Ref<UnitSortMenuLayer> create() { return engine::make<UnitSortMenuLayer>(); }
    ~UnitSortMenuLayer() override;

    // To be said before it's shown

    /// The list's order, whose button is lit; 0 for none.
    void setSelectedSortType(int sortType) { sortType_ = sortType; }
    int selectedSortType() const { return sortType_; }
    /// Lets the player switch the dial on that bar on and off, and put filters of their own on it. When the
    /// menu goes away, the dial shows what has changed.
    void offerCustomFilters(BottomNavibarLayer* bar);

    /// Fills the menu. `tapped` hears of each sort button; in the menu of the automatic sale, which has none,
    /// of each filter.
    void showSortMenu(const engine::Callback& tapped, eUnitSortMenuType context);
    /// Adds the button that applies the filter.
    void showFilterButton(const engine::Callback& tapped);

    // Of the menu as it is shown
    float getMenuHeight() const;
    bool isScrolling() const { return page_; }
    bool isLinkMenu() const { return context_ == UnitTableFilter::kLinkUnits; }
    void unSelectSort(int sortType);

    /// Takes up what is ticked, and stores it for the list. Gives whether the filter has changed, or
    /// `changed`.
    bool applyUnitFilter(bool changed);
    /// The player's own filters have changed: the list should be filtered anew when the menu is closed.
    bool getCloseRefreshFlag() const { return refreshesDial_; }

private:
    static constexpr int kFirstFilterTag = 100; ///< and the bit

    void rebuild();
    void showCommonSortMenu();
    void showScrollMenu();
    Items createFilterBoxes(uint32_t groups, const ButtonRows& rows);
    Items createSortBoxes(uint32_t groups, const ButtonRows& rows);

    // The player's own filters: UnitSortMenuLayer_custom.cpp
    bool isCustomFilterOn() const;
    void showCustomFilterSwitchButton();
    void setCustomFilterOn(bool on);
    void showCustomFilterMenu();
    Items setupActiveCustomFilterButtons();
    void showCustomFilterButtons();
    void callbackCustomActiveButtonSelected(engine::Node* slot);
    void callbackCustomFilterOrderButton();
    void showCustomFilterSelectIconPopup(int index);
    void callbackCustomFilterIconAdd(int index);
    void callbackCustomFilterDeleteButton();
    void callbackDeleteCustomFilterConfirm();
    void saveCustomFilters(const CustomFilterConfig& config);

    UnitCustomFilterIconCreater buttons_;
    int sortType_ = 0;
    eUnitSortMenuType context_ = UnitTableFilter::kUnits;
    engine::Callback tapped_, filtered_;

    // Rebuilt with the menu
    std::vector<UnitCustomFilterIconCreater::Box> filterBoxes_, sortBoxes_;
    UnitCustomFilterScrollView* page_ = nullptr; ///< child; null when everything fits without scrolling
    float foot_ = 0;                             ///< where the page's last part begins

    engine::Weak<BottomNavibarLayer> bar_;
    bool offersCustomFilters_ = false;
    bool refreshesDial_ = false;
    bool isReordering_ = false;
    int selectedFilter_ = -1; ///< of the player's own
};
