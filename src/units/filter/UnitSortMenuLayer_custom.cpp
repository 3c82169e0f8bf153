#include "units/filter/UnitSortMenuLayer.h"

#include "engine/director/view.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/dialog/CommonPopupLayer.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "units/filter/UnitCustomFilterDetailLayer.h"
#include "units/filter/UnitCustomFilterSelectLayer.h"

#include <algorithm>

// The page on which the player arranges filters of their own, and the switch between it and the common menu.

using namespace engine;

namespace {

constexpr size_t kMaxActiveCustomFilterCount = 10;
constexpr Size kScrollViewSize{310, 340};
constexpr Point kPagePlace{-20, -60};
constexpr Point kDefaultCustomFilterInitPos{30, 0};
constexpr float kMiddle = View::kCentre.x;
constexpr float kFrameLeft = 5;

constexpr FontDefinition kHowTo{.font = "TT_NewCezanne-M",
                                .size = 10,
                                .shadow =
                                    FontDefinition::Shadow{.offset = {1.5f, -1}, .opacity = 1, .blur = 0}};

const CustomFilterConfig& saved()
{
    return PersonalDatabase::getInstance()->getCustomFilterConfig();
}

std::string text(const char* key)
{
    return LiteralReader::create("custom_filter").getString(key);
}

Ref<MenuItemSpriteButton> button(const std::string& picture, Point place, bool isEnabled,
                                 const Callback& tapped)
{
    Ref<MenuItemSpriteButton> made = MenuItemSpriteButton::create(picture, tapped);
    made->setPosition(place);
    made->setEnabled(isEnabled);
    return made;
}

/// One with a sign that the game doesn't know can't be shown.
bool hasIcon(const CustomFilterConfigData& filter)
{
    return filter.characterIcon > 0 || UnitSortData::GetCustomIconArrayToTag(filter.tag);
}

} // namespace

void UnitSortMenuLayer::offerCustomFilters(BottomNavibarLayer* bar)
{
    bar_ = bar;
    offersCustomFilters_ = true;
}

// The switch
// ----------------------------------------------------------------------------------------------------

bool UnitSortMenuLayer::isCustomFilterOn() const
{
    return offersCustomFilters_ && saved().active;
}

void UnitSortMenuLayer::showCustomFilterSwitchButton()
{
    constexpr Point kPlace{-35, 305};
    const bool isOn = isCustomFilterOn();
    put(this, "custom_filter_title_filter.png", {kMiddle - 35, 345}, Anchor::kCentre, 2);
    Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create(
        {button(isOn ? "btn_on_140x50.png" : "btn_on_140x50_off.png", {kMiddle - 40, 0}, !isOn,
                bind(this, [this] { setCustomFilterOn(true); })),
         button(isOn ? "btn_off_140x50_off.png" : "btn_off_140x50.png", {kMiddle + 40, 0}, isOn,
                bind(this, [this] { setCustomFilterOn(false); }))});
    menu->setPosition(kPlace);
    menu->setTouchPriority(-2);
    addChild(menu, 3);
}

void UnitSortMenuLayer::setCustomFilterOn(bool on)
{
    auto* personal = PersonalDatabase::getInstance();
    CustomFilterConfig config = saved();
    config.active = on;
    if (!on) {
        personal->resetFilter();
        personal->update(&UserAction::currentUnitTableSortType, 0);
        sortType_ = 0;
        UnitTableFilter::getInstance()->initUnitFilter(context_);
    }
    saveCustomFilters(config);
}

// The page
// ----------------------------------------------------------------------------------------------------

void UnitSortMenuLayer::showCustomFilterMenu()
{
    const Items slots = setupActiveCustomFilterButtons();
    const float slotHeight = buttons_.getIconSize().height;
    const float slotsHeight = slotHeight * static_cast<float>(slots.size() / 5);
    Ref<KemoLabelTTF> howTo = KemoLabelTTF::create(text("how_to_create"), kHowTo);
    const float howToHeight = howTo->contentSize().height;
    const auto heightOf = [](const char* picture) {
        return Sprite::createOrEmpty(picture)->contentSize().height;
    };
    const float titleHeight = heightOf("custom_filter_title_list.png");
    const float middleHeight = heightOf("custom_filter_lineframe_middle.png");
    const Ref<UnitCustomFilterDetailLayer> summary = UnitCustomFilterDetailLayer::create(
        PersonalDatabase::getInstance()->getCustomFilterConfigSingleData(selectedFilter_));
    const float summaryHeight = summary->contentSize().height;
    const float needed = howToHeight + 2 * titleHeight + slotsHeight +
                         heightOf("custom_filter_lineframe_top.png") + summaryHeight +
                         heightOf("custom_filter_lineframe_bottom.png") + 80;
    // So that nothing moves when a filter is chosen.
    const float height = std::max(needed, kScrollViewSize.height);

    Ref<UnitCustomFilterScrollView> page =
        UnitCustomFilterScrollView::create(kScrollViewSize, {kScrollViewSize.width, height});
    page->setPosition(kPagePlace);
    addChild(page, 1);
    page_ = page;

    Node* content = page->getContainer();
    put(content, howTo, {70, height - howToHeight}, Anchor::kLowerLeft);
    const float belowTitle = height - howToHeight - titleHeight;
    page->addSection("custom_filter_title_list.png", {25, belowTitle - 12}, slots, slotHeight, 5);
    put(content, "filter_sort_mini_tx.png", {70, belowTitle - titleHeight - slotsHeight - 20},
        Anchor::kLowerLeft);

    const float top = belowTitle - slotsHeight - 30;
    foot_ = top - summaryHeight - middleHeight;
    put(content, "custom_filter_lineframe_top.png", {kFrameLeft, top}, {0, 1});
    put(content, "custom_filter_lineframe_middle.png", {kFrameLeft, top - summaryHeight}, Anchor::kLowerLeft)
        ->setScaleY(middleHeight > 0 ? summaryHeight / middleHeight : 1);
    put(content, "custom_filter_lineframe_bottom.png", {kFrameLeft, foot_}, Anchor::kLowerLeft);
    put(content, summary, {0, foot_}, Anchor::kLowerLeft);
}

/// The saved filters, and an empty place for each that can still be made. Their tags are the filters' places.
UnitSortMenuLayer::Items UnitSortMenuLayer::setupActiveCustomFilterButtons()
{
    const auto& filters = saved().filters;
    const ButtonRows rows = buttons_.iconRows(kDefaultCustomFilterInitPos);
    Items slots;
    const auto add = [&](const Ref<Sprite>& picture, int tag, const Callback& tapped) {
        Ref<MenuItemSpriteButton> slot = MenuItemSpriteButton::create(picture, tapped);
        slot->setIsRapid(true);
        slot->setTag(tag);
        slot->setPosition(rows.place(slots.size()));
        slots.push_back(slot);
    };
    for (int i = 0; i < static_cast<int>(filters.size()); ++i) {
        if (!hasIcon(filters[i])) continue;
        add(CustomFilterLayer::makeIcon(filters[i]), i,
            bind(this, &UnitSortMenuLayer::callbackCustomActiveButtonSelected));
        if (i == selectedFilter_) UnitCustomFilterIconCreater::setLit(slots.back(), true);
    }
    for (int i = static_cast<int>(filters.size()); slots.size() < kMaxActiveCustomFilterCount; ++i)
        add(Sprite::createOrEmpty("custom_filter_icon_add.png"), i,
            bind(this, [this] { showCustomFilterSelectIconPopup(-1); }));
    return slots;
}

void UnitSortMenuLayer::showCustomFilterButtons()
{
    const float y = foot_ - 20;
    const bool isOne = selectedFilter_ >= 0;
    const char* dull = "cmn_btn_transparent140x50.png";
    page_->addMenu(
        {button(isOne ? "cmn_btn_compile_on_red140x50.png" : dull, {kMiddle - 102, y}, isOne,
                bind(this, [this] { showCustomFilterSelectIconPopup(selectedFilter_); })),
         button(isReordering_ ? "cmn_btn_order_on_red140x50.png" : "cmn_btn_order_off140x50.png",
                {kMiddle - 12, y}, true, bind(this, &UnitSortMenuLayer::callbackCustomFilterOrderButton)),
         button(isOne ? "cmn_btn_delete_on_140x50.png" : dull, {kMiddle + 78, y}, isOne,
                bind(this, &UnitSortMenuLayer::callbackCustomFilterDeleteButton))},
        {});
}

// Arranging
// ----------------------------------------------------------------------------------------------------

/// While they are reordered, the second one that is tapped changes places with the first.
void UnitSortMenuLayer::callbackCustomActiveButtonSelected(Node* slot)
{
    const int tapped = slot->tag();
    if (isReordering_ && selectedFilter_ >= 0 && selectedFilter_ != tapped) {
        CustomFilterConfig config = saved();
        config.swapFilters(selectedFilter_, tapped);
        selectedFilter_ = -1;
        return saveCustomFilters(config);
    }
    selectedFilter_ = selectedFilter_ == tapped ? -1 : tapped;
    rebuild();
}

void UnitSortMenuLayer::callbackCustomFilterOrderButton()
{
    isReordering_ = !isReordering_;
    rebuild();
}

void UnitSortMenuLayer::showCustomFilterSelectIconPopup(int index)
{
    UnitCustomFilterSelectLayer::open(this, index,
                                      bind(this, [this, index] { callbackCustomFilterIconAdd(index); }));
}

/// The menu goes, and the list shows what the new filter finds.
void UnitSortMenuLayer::callbackCustomFilterIconAdd(int index)
{
    refreshesDial_ = true;
    if (bar_) bar_->setIconIndex(index < 0 ? BottomNavibarLayer::kLastFilter : index);
    if (auto* popup = as<CommonPopupLayer>(parent())) popup->scaleClose();
}

void UnitSortMenuLayer::callbackCustomFilterDeleteButton()
{
    if (!parent() || !parent()->parent()) return;
    Ref<KemoDialog> dialog =
        KemoDialog::createDialogWithTitle(text("delete_dialog_text"), text("delete_dialog_title"));
    dialog->mSetTarget(this, [this](KemoDialog* answered) {
        if (answered->result() == KemoDialog::kYes) callbackDeleteCustomFilterConfirm();
    });
    dialog->mShowDialog(parent()->parent());
}

void UnitSortMenuLayer::callbackDeleteCustomFilterConfirm()
{
    CustomFilterConfig config = saved();
    config.removeFilter(selectedFilter_);
    selectedFilter_ = -1;
    saveCustomFilters(config);
}

void UnitSortMenuLayer::saveCustomFilters(const CustomFilterConfig& config)
{
    PersonalDatabase::getInstance()->updateCustomFilterConfig(config);
    refreshesDial_ = true;
    rebuild();
}
