#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/dialog/CommonPopupLayer.h"
#include "units/filter/UnitSortData.h"
#include "units/filter/UnitSortMenuLayer.h"
#include "units/list/UnitTableLayer.h"
#include "units/list/UnitTableSort.h"
#include "units/sprite/UnitSpriteCreater.h"

#include <algorithm>

using namespace engine;

void UnitTableLayer::sortByStoredSortType()
{
    sortBy(UnitTableSort::getSortType(context_));
}

void UnitTableLayer::sortWithSortTypeStore(int sortType)
{
    UnitTableSort::setSortType(context_, sortType);
    sortBy(sortType);
}

void UnitTableLayer::sortBy(int sortType)
{
    auto* filter = UnitTableFilter::getInstance();
    filter->executeFilter(units_);
    UnitTableSort::sort(units_, sortType, filter->isActiveFilter());
    sortType_ = sortType;
    clearListView();
    sorted_(this);
    if (!list_) showUnits(); // the dial may have sorted them once more
}

// The bar below the list
// ----------------------------------------------------------------------------------------------------

Ref<Sprite> UnitTableLayer::createUnitSortTypeOptionButtonImage() const
{
    return UnitSpriteCreater::createSortTypeOptionButtonImage(
        sortType_, UnitTableFilter::getInstance()->isActiveFilter());
}

void UnitTableLayer::showSortButton(BottomNavibarLayer* bar, Dial dial)
{
    bar_ = bar;
    hasCustomFilter_ = BottomNavibarLayer::hasDial(dial);
    bar->showOptionButton(createUnitSortTypeOptionButtonImage(),
                          bind(this, &UnitTableLayer::openSortMenuButton),
                          {bind(this, &UnitTableLayer::touchCustomFilterButton), dial});
}

void UnitTableLayer::touchCustomFilterButton(Node*, const CustomFilterConfigData* filter)
{
    if (!filter) return;
    applyUnitCustomFilter(filter->filterTypes);
    sortWithSortTypeStore(UnitTableSort::clampSortType(context_, filter->sortType));
}

/// The player's own filters are the same for all lists, and so they are stored as the common one.
void UnitTableLayer::applyUnitCustomFilter(const std::vector<int32_t>& filterTypes)
{
    auto* filter = UnitTableFilter::getInstance();
    for (const FilterIconValue& entry : UnitSortData::GetFilterArrayToFilter(UnitFlag::kForUnits)) {
        const uint64_t flag = UnitTableFilter::flag(entry.value);
        if (std::ranges::count(filterTypes, entry.type) > 0)
            filter->onFilterFlag(flag);
        else
            filter->offFilterFlag(flag);
    }
    filter->saveFilterType(UnitTableFilter::kUnits);
}

// The sort menu
// ----------------------------------------------------------------------------------------------------

void UnitTableLayer::openSortMenuButton()
{
    if (units_.empty() || whetherItIsDisplayed() || isAnswering()) return;
    Ref<UnitSortMenuLayer> menu = UnitSortMenuLayer::create();
    menu->setSelectedSortType(UnitTableSort::getSortType(context_));
    if (hasCustomFilter_) menu->offerCustomFilters(bar_);
    menu->showSortMenu(bind(this, &UnitTableLayer::touchSortButton), context_);
    if (hasFilter_) menu->showFilterButton(bind(this, &UnitTableLayer::filterCallBack));
    sortMenu_ = menu.get();

    Ref<CommonPopupLayer> popup = CommonPopupLayer::create();
    popup->setTitleImage(sortMenuTitle());
    popup->setCloseButtonCallback(bind(this, &UnitTableLayer::closeCallBack));
    popup->setLayer(menu, menu->getMenuHeight(), UnitSortMenuLayer::kPlaceInPopup);
    popup->showPopup(host_);
    sortPopup_ = popup.get();
}

const char* UnitTableLayer::sortMenuTitle() const
{
    if (hasFilter_)
        return sortMenu_->isScrolling() ? UnitTableFilter::kFrameImage : UnitTableFilter::kFilterTitleImage1;
    return sortMenu_->isLinkMenu() ? UnitTableFilter::kSortTitleImage1 : UnitTableFilter::kSortTitleImage2;
}

bool UnitTableLayer::whetherItIsDisplayed() const
{
    return sortPopup_ != nullptr;
}

// A pressed button takes effect a moment later, so that the player sees it pressed.
constexpr float kMoment = 0.01f;

void UnitTableLayer::touchSortButton(Node* button)
{
    if (!whetherItIsDisplayed() || std::exchange(isSortBusy_, true)) return;
    pickedSortType_ = button->tag();
    if (pickedSortType_ != sortMenu_->selectedSortType())
        sortMenu_->unSelectSort(sortMenu_->selectedSortType());
    after<&UnitTableLayer::schedulerTouchSortButton>(kMoment);
}

/// Who presses the chosen order again goes back to the list's own.
void UnitTableLayer::schedulerTouchSortButton()
{
    if (!sortMenu_) return;
    const bool isSame = pickedSortType_ == sortMenu_->selectedSortType();
    sortMenu_->applyUnitFilter(false);
    sortWithSortTypeStore(isSame ? UnitTableSort::clampSortType(context_, 0) : pickedSortType_);
    closeSortMenu();
}

void UnitTableLayer::filterCallBack()
{
    if (!whetherItIsDisplayed() || std::exchange(isSortBusy_, true)) return;
    after<&UnitTableLayer::schedulerFilterCallBack>(kMoment);
}

void UnitTableLayer::schedulerFilterCallBack()
{
    if (!sortMenu_) return;
    filtering_(this);
    if (sortMenu_->applyUnitFilter(true)) sortByStoredSortType();
    closeSortMenu();
}

/// The popup's own button has closed it. One that the list itself has closed may still be on its way out when
/// the next one is open.
void UnitTableLayer::closeCallBack(Node* popup)
{
    if (popup != sortPopup_) return;
    if (sortMenu_ && sortMenu_->getCloseRefreshFlag())
        schedulerFilterCallBack();
    else
        closeSortMenu();
}

void UnitTableLayer::closeSortMenu()
{
    if (CommonPopupLayer* popup = std::exchange(sortPopup_, nullptr)) popup->scaleClose();
    isSortBusy_ = false;
    sortMenuClosed_(this);
}
