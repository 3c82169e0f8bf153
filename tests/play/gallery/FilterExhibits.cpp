// The menus in which the smaller lists of units are sorted and filtered.

#include "game/ui/dialog/CommonPopupLayer.h"
#include "tests/play/gallery/Exhibits.h"
#include "units/filter/UnitSortMenuLayer.h"

using namespace engine;
using Filter = UnitTableFilter;

namespace {

// The order here is the order in which the menus appear.
constexpr Filter::Context kLists[] = {
    Filter::kLimitBreak,   Filter::kBreakSkills,    Filter::kSupporters,       Filter::kLinkUnits,
    Filter::kVariableSlot, Filter::kGoldSupporters, Filter::kSilverSupporters, Filter::kAssistSlot};

/// Each menu makes room for the next.
void showMenu(Node* hall, size_t which)
{
    // Ends the chain: after the last list, at index 7, which is 8.
    if (which == std::size(kLists)) return;
    // The shared filter is set up for this list before the menu is created, and the menu is then
    // told the same list.
    Filter::getInstance()->initUnitFilter(kLists[which]);
    Ref<UnitSortMenuLayer> menu = UnitSortMenuLayer::create();
    menu->setSelectedSortType(7);
    menu->showSortMenu({}, kLists[which]);
    // A link menu gets no filter button, and so a title for sorting below.
    if (!menu->isLinkMenu()) menu->showFilterButton({});
    Ref<CommonPopupLayer> popup = CommonPopupLayer::create();
    popup->setTitleImage(menu->isLinkMenu() ? Filter::kSortTitleImage1 : Filter::kFilterTitleImage1);
    popup->setLayer(menu, menu->getMenuHeight(), UnitSortMenuLayer::kPlaceInPopup);
    // Closing one popup opens the next, in the same hall.
    popup->setCloseButtonCallback(bind(hall, [hall, which] { showMenu(hall, which + 1); }));
    popup->showPopup(hall);
}

} // namespace

std::vector<Exhibit> filterExhibits()
{
    return {{"sorting", [](Node* hall) { showMenu(hall, 0); }}};
}
