/*
 * The menu shows check boxes for filters and orders, laid out by a table of small fixed menus or,
 * for other contexts, on a scrolling page. showSortMenu stores the context and callback, then
 * rebuild clears the layer and builds it anew. Boxes take their ticks from the shared
 * UnitTableFilter and carry their values as tags; applyUnitFilter later reads the tags to write
 * the ticks back. The button that applies the filter is added last, because on the scrolling page
 * its place depends on the finished layout.
 */
#include "units/filter/UnitSortMenuLayer.h"

#include "engine/director/director.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/layer/put.h"

#include <algorithm>

using namespace engine;
using Filter = UnitTableFilter;

namespace {

constexpr Size kScrollViewSize{310, 340};
constexpr Point kScrollViewPos{-20, -55};
constexpr Point kDefaultFilterInitPos{30, 0}, kFirstSort{35, 0}; // on the page
constexpr float kFilterGap = 4, kSortGap = 8;
constexpr float kTitleLeft = 35;
constexpr Point kSortTitlePos{125, 165};
constexpr Colour kGray{128, 128, 128};

/// Some buttons of a small menu. Without a step they stand as close as their size allows.
struct Block {
    // With no groups the block makes no buttons, as no entry has a bit in common with 0.
    uint32_t groups = 0;
    Point first{};
    Size step{};
    size_t columns = 5;
};

/// A menu that fits without scrolling.
struct SmallMenu {
    int context;
    float height;
    Point filterButton;
    Block filters, moreFilters{};
    Block sorts{};
    float raisesTitle = 0; ///< of the orders
};

// With a single column the width of the step doesn't matter; the orders stand 44 apart.
constexpr Block sortColumn(uint32_t groups, float top)
{
    return {groups, {126, top}, {0, 44}, 1};
}

// The gold and silver menus share this second block: two boxes in one row, at 92 and 148.
constexpr Block kReleasedAndEquipped{UnitFlag::kForSupporters, {92, 220}, {56, 0}};
constexpr SmallMenu kSmallMenus[] = {
    {Filter::kLimitBreak, 110, {240, 120}, {UnitFlag::kForLimitBreak, {10, 175}}},
    {Filter::kBreakSkills, 200, {240, 60}, {UnitFlag::kForBreakSkills, {10, 220}}},
    {Filter::kAutoSale, 220, {120, 125}, {UnitFlag::kForAutoSale, {170, 225}, {-88, 0}}},
    {.context = Filter::kSupporters,
     .height = 260,
     .filterButton = {240, 225},
     .filters = {UnitFlag::kForSupporters, {92, 235}, {68, 0}},
     .sorts = sortColumn(UnitFlag::kSortSupporters, 132),
     .raisesTitle = 10},
    {.context = Filter::kLinkUnits,
     .height = 100,
     .filterButton = {},
     .filters = {},
     .sorts = sortColumn(UnitFlag::kSortLinkUnits, 170)},
    {.context = Filter::kVariableSlot,
     .height = 280,
     .filterButton = {245, 240},
     .filters = {UnitFlag::kForVariableSlot, {10, 240}, {58, 0}},
     .sorts = {UnitFlag::kSortUnits, {15, 140}},
     .raisesTitle = 20},
    {.context = Filter::kGoldSupporters,
     .height = 350,
     .filterButton = {230, 200},
     .filters = {UnitFlag::kForGoldSupporters, {36, 280}, {56, 0}},
     .moreFilters = kReleasedAndEquipped,
     .sorts = sortColumn(UnitFlag::kSortSupporters, 102),
     .raisesTitle = -20},
    {.context = Filter::kSilverSupporters,
     .height = 350,
     .filterButton = {230, 200},
     .filters = {UnitFlag::kForSilverSupporters, {66, 280}, {56, 0}},
     .moreFilters = kReleasedAndEquipped,
     .sorts = sortColumn(UnitFlag::kSortSupporters, 102),
     .raisesTitle = -20},
    {.context = Filter::kAssistSlot,
     .height = 350,
     .filterButton = {245, 222},
     .filters = {UnitFlag::kForAssistSlot, {10, 280}, {58, 58}},
     .sorts = {UnitFlag::kSortUnits, {15, 120}}},
};

/// Null for a context that has the common menu.
const SmallMenu* smallMenu(int context)
{
    // Contexts missing from the table, such as kSale, get null and with it the scrolling page and
    // the default height.
    const auto found = std::ranges::find(kSmallMenus, context, &SmallMenu::context);
    return found == std::end(kSmallMenus) ? nullptr : found;
}

ButtonRows rowsOf(const Block& block, ButtonRows close)
{
    // Only a step of zero in both directions falls back to the close rows; {56, 0} is a step of
    // its own, for a single row.
    return block.step == Size() ? close : ButtonRows{block.first, block.step, block.columns};
}

/// With a place left in the last row, where the button that applies the filter stands.
float heightOf(const ButtonRows& rows, const UnitSortMenuLayer::Items& items)
{
    // The division rounds down before one is added. In five columns 9 items take 2 rows, but 10
    // take 3, so a full last row is followed by an empty one.
    return rows.step.height * static_cast<float>(items.size() / rows.columns + 1);
}

void append(UnitSortMenuLayer::Items& items, const UnitSortMenuLayer::Items& more)
{
    items.insert(items.end(), more.begin(), more.end());
}

} // namespace

/// The bar gets its dial after this frame: until then the list is still being told of the menu's end.
UnitSortMenuLayer::~UnitSortMenuLayer()
{
    if (!refreshesDial_) return;
    // The task takes a copy of bar_ and not this, since the menu no longer exists when it runs.
    Director::get().post([bar = bar_] {
        if (bar) bar->refreshCustomFilterLayer();
    });
}

void UnitSortMenuLayer::showSortMenu(const Callback& tapped, eUnitSortMenuType context)
{
    // Both are set before rebuild, because the boxes made there read them.
    tapped_ = tapped;
    context_ = context;
    rebuild();
}

void UnitSortMenuLayer::rebuild()
{
    removeAllChildren();
    // The lists must go along with the children, or applyUnitFilter and unSelectSort would work on
    // boxes that are no longer shown.
    filterBoxes_.clear();
    sortBoxes_.clear();
    page_ = nullptr;
    if (offersCustomFilters_) showCustomFilterSwitchButton();
    if (isCustomFilterOn())
        showCustomFilterMenu();
    else
        showCommonSortMenu();
    // On the first build filtered_ may still be empty, and the button comes when showFilterButton
    // is called. Later builds put it back here, after page_ and foot_ have been set.
    if (filtered_) showFilterButton(filtered_);
}

float UnitSortMenuLayer::getMenuHeight() const
{
    const SmallMenu* menu = smallMenu(context_);
    return menu ? menu->height : getDefaultHeight();
}

// Orders and filters
// -------------------------------------------------------------------------------------------------

void UnitSortMenuLayer::showCommonSortMenu()
{
    const SmallMenu* menu = smallMenu(context_);
    if (!menu) return showScrollMenu();

    Items filters;
    // Both blocks end up in one menu, but each is placed from its own first position. A menu
    // without moreFilters adds nothing in the second round.
    for (const Block& block : {menu->filters, menu->moreFilters})
        append(filters, createFilterBoxes(block.groups, rowsOf(block, buttons_.iconRows(block.first))));
    addChild(MenuSpriteButtonKemo::create(filters));

    const Block& sorts = menu->sorts;
    addChild(MenuSpriteButtonKemo::create(
        createSortBoxes(sorts.groups, rowsOf(sorts, buttons_.sortRows(sorts.first)))));
    // Menus without orders get no title, and the one for link units leaves it out too. Supporters
    // have it at a height of 175, gold and silver supporters at 145.
    if (sorts.groups && !isLinkMenu())
        put(this, Filter::kSortTitleImage2, kSortTitlePos + Point{0, menu->raisesTitle});
}

void UnitSortMenuLayer::showScrollMenu()
{
    const ButtonRows filterRows = buttons_.iconRows(kDefaultFilterInitPos),
                     sortRows = buttons_.sortRows(kFirstSort);
    // The boxes are made before the page, because its height depends on how many there are.
    const Items filters = createFilterBoxes(UnitFlag::kForUnits, filterRows);
    const Items sorts = createSortBoxes(UnitFlag::kSortUnits, sortRows);
    const float titleHeight = Sprite::createOrEmpty(Filter::kFilterTitleImage2)->contentSize().height;
    constexpr float kFoot = 12; // or the last row would stand on the edge
    const float height = heightOf(filterRows, filters) + heightOf(sortRows, sorts) + 2 * titleHeight + kFoot;

    Ref<UnitCustomFilterScrollView> page =
        UnitCustomFilterScrollView::create(kScrollViewSize, {kScrollViewSize.width, height});
    page->setPosition(kScrollViewPos);
    addChild(page, 1);
    page_ = page;
    const float firstFilter = page->addSection(Filter::kFilterTitleImage2, {kTitleLeft, height - titleHeight},
                                               filters, buttons_.getIconSize().height, kFilterGap);
    // The lower end of the filter rows. The title of the orders stands here, and showFilterButton
    // measures up from it.
    foot_ = firstFilter - heightOf(filterRows, filters);
    page->addSection(Filter::kSortTitleImage2, {kTitleLeft, foot_}, sorts, buttons_.getSortSize().height,
                     kSortGap);
}

UnitSortMenuLayer::Items UnitSortMenuLayer::createFilterBoxes(uint32_t groups, const ButtonRows& rows)
{
    // These lists never show favourites as anything but grey.
    const bool hasGrayOnes = context_ == Filter::kFusionMaterials || context_ == Filter::kSale ||
                             context_ == Filter::kBulkSelection;
    Items items;
    for (const FilterIconValue& entry : UnitSortData::GetFilterArrayToFilter(groups)) {
        // A grey entry is a plain item and isn't put in filterBoxes_, so applyUnitFilter leaves
        // its flag as it was.
        if (hasGrayOnes && entry.isGrayWhereFixed) {
            items.push_back(MenuItem::create(buttons_.filterPicture(entry.offKey)));
            items.back()->setColour(kGray);
        } else {
            const bool isTicked = Filter::getInstance()->isFilter(Filter::flag(entry.value));
            // Only the menu for automatic sale reports each tick at once; elsewhere a filter box
            // changes nothing until applyUnitFilter is called.
            const Callback& changed = context_ == Filter::kAutoSale ? tapped_ : Callback();
            filterBoxes_.push_back(buttons_.createFilterBox(entry, isTicked, changed));
            items.push_back(filterBoxes_.back());
            // The offset sets filter tags apart from the bare values that order boxes use.
            // applyUnitFilter must subtract the same offset to get the bit back.
            items.back()->setTag(kFirstFilterTag + entry.value);
        }
        // Counts grey items too, so they keep their place in the rows.
        items.back()->setPosition(rows.place(items.size() - 1));
    }
    return items;
}

UnitSortMenuLayer::Items UnitSortMenuLayer::createSortBoxes(uint32_t groups, const ButtonRows& rows)
{
    Items items;
    for (const FilterIconValue& entry : UnitSortData::GetSortArrayToFilter(groups)) {
        // The order in sortType_ is ticked as the boxes are made; a value that isn't in this group
        // leaves all of them unticked.
        sortBoxes_.push_back(buttons_.createSortBox(entry, entry.value == sortType_, tapped_));
        items.push_back(sortBoxes_.back());
        items.back()->setTag(entry.value);
        items.back()->setPosition(rows.place(items.size() - 1));
    }
    return items;
}

void UnitSortMenuLayer::unSelectSort(int sortType)
{
    // Changes only the box: sortType_ stays, and an order without a box here is ignored.
    for (const auto& box : sortBoxes_)
        if (box->tag() == sortType) box->setIndex(0);
}

// Applying the filter
// ------------------------------------------------------------------------------------------------

void UnitSortMenuLayer::showFilterButton(const Callback& tapped)
{
    // Kept so that rebuild can make the button again.
    filtered_ = tapped;
    if (isCustomFilterOn()) return showCustomFilterButtons();
    const FilterIconValue& entry = UnitSortData::kFilterIcon;
    const bool isActive = Filter::getInstance()->isActiveFilter();
    Ref<MenuItemSpriteButton> button =
        MenuItemSpriteButton::create(buttons_.filterPicture(isActive ? entry.onKey : entry.offKey), tapped);
    if (const SmallMenu* menu = smallMenu(context_)) {
        button->setPosition(menu->filterButton);
        addChild(MenuSpriteButtonKemo::create({button}));
    } else {
        const float titleHeight = Sprite::createOrEmpty(Filter::kSortTitleImage2)->contentSize().height;
        // The button goes in the fifth place across, in the space that heightOf left free. With
        // foot_ at 300 and a title 20 high it stands at 345. This needs the page, so showSortMenu
        // has to come first.
        button->setPosition(buttons_.iconRows(kDefaultFilterInitPos).place(4).x, foot_ + titleHeight + 25);
        page_->addMenu({button}, {});
    }
}

bool UnitSortMenuLayer::applyUnitFilter(bool changed)
{
    auto* filter = Filter::getInstance();
    const uint64_t before = filter->activeFlags();
    for (const auto& box : filterBoxes_) {
        const uint64_t flag = Filter::flag(box->tag() - kFirstFilterTag);
        // Writes ticked and unticked boxes alike, while flags without a box in this menu keep
        // their state.
        box->index() ? filter->onFilterFlag(flag) : filter->offFilterFlag(flag);
    }
    // A menu without filter boxes, such as the one for link units, has no choice to save for its
    // context.
    if (!filterBoxes_.empty()) filter->saveFilterType(context_);
    // Compares the end result, so a box ticked and unticked again counts as no change. A caller
    // that already knows of a change passes true and gets true.
    return changed || filter->activeFlags() != before;
}
