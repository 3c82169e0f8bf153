// The menus in which the smaller lists of units are sorted and filtered.

#include "game/ui/dialog/CommonPopupLayer.h"
#include "tests/play/gallery/Exhibits.h"
#include "units/filter/UnitSortMenuLayer.h"

using namespace engine;
using Filter = UnitTableFilter;

namespace {

Exhibit menu(const char* name, Filter::Context list)
{
    return {name, [list](Node* hall) {
                Filter::getInstance()->initUnitFilter(list);
                Ref<UnitSortMenuLayer> menu = UnitSortMenuLayer::create();
                menu->setSelectedSortType(7);
                menu->showSortMenu({}, list);
                if (!menu->isLinkMenu()) menu->showFilterButton({});
                Ref<CommonPopupLayer> popup = CommonPopupLayer::create();
                popup->setTitleImage(menu->isLinkMenu() ? Filter::kSortTitleImage1
                                                        : Filter::kFilterTitleImage1);
                popup->setLayer(menu, menu->getMenuHeight(), UnitSortMenuLayer::kPlaceInPopup);
                popup->showPopup(hall);
            }};
}

} // namespace

std::vector<Exhibit> filterExhibits()
{
    return {
        menu("sort limit", Filter::kLimitBreak),        menu("sort breaks", Filter::kBreakSkills),
        menu("sort support", Filter::kSupporters),      menu("sort link", Filter::kLinkUnits),
        menu("sort variable", Filter::kVariableSlot),   menu("sort gold", Filter::kGoldSupporters),
        menu("sort silver", Filter::kSilverSupporters), menu("sort assist", Filter::kAssistSlot),
    };
}
