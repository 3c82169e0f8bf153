#include "units/box/UnitAutoSellPopup.h"

#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "units/filter/UnitSortMenuLayer.h"

using namespace engine;
using Filter = UnitTableFilter;

namespace {

constexpr int kMessageTag = 1;
constexpr float kMiddle = 126; // of the menu

void addMessageWindow(Node* menu)
{
    float y = 175;
    const auto add = [&](const char* picture, float stretch) {
        Sprite* piece = put(menu, picture, {kMiddle - 2, y}, Anchor::kTop);
        piece->setScaleY(stretch);
        y -= piece->bounds().height;
    };
    add("unit_bulksale_font_base_up.png", 1);
    add("unit_bulksale_font_base_center.png", 4);
    add("unit_bulksale_font_base_down.png", 1);
}

} // namespace

void UnitAutoSellPopup::open(Node* screen, const BulkSale& units, const Chosen& chosen)
{
    make<UnitAutoSellPopup>(units, chosen)->showPopup(screen);
}

bool UnitAutoSellPopup::init()
{
    Filter::getInstance()->initUnitFilter(Filter::kAutoSale);
    const Ref<UnitSortMenuLayer> menu = UnitSortMenuLayer::create();
    menu->showSortMenu(bind(this, &UnitAutoSellPopup::touchCheckButton), Filter::kAutoSale);
    addMessageWindow(menu);
    const Ref<MenuSpriteButtonKemo> buttons = MenuSpriteButtonKemo::create();
    put(buttons,
        MenuItemSpriteButton::create("unit_btn_bulksale_sale.png", bind(this, &UnitAutoSellPopup::tapSale)),
        {kMiddle, 75});
    menu->addChild(buttons);
    menu_ = menu;
    updateAutoSellMenuMessage();

    setTitleImage(Filter::kFilterAutoSellTitleImage);
    setCloseButtonCallback(bind(this, &UnitAutoSellPopup::closeAutoSellMenu));
    setLayer(menu, menu->getMenuHeight(), UnitSortMenuLayer::kPlaceInPopup);
    return CommonPopupLayer::init();
}

/// What is ticked stays so for the next time.
void UnitAutoSellPopup::touchCheckButton()
{
    menu_->applyUnitFilter(false);
    updateAutoSellMenuMessage();
}

std::optional<UnitSale> UnitAutoSellPopup::ticked() const
{
    const bool frogs = Filter::getInstance()->isFilter(Filter::flag(Filter::kGoldFrog));
    const bool plain = Filter::getInstance()->isFilter(Filter::flag(Filter::kNormal));
    if (!frogs && !plain) return std::nullopt;
    UnitSale sale;
    if (frogs) sale.add(units_.goldFrogs);
    if (plain) sale.add(units_.plainUnits);
    return sale;
}

void UnitAutoSellPopup::updateAutoSellMenuMessage()
{
    const UnitSale sale = ticked().value_or(UnitSale());
    menu_->removeChild(kMessageTag);
    const Ref<Node> message = Node::create();
    const auto addLine = [&](const char* caption, int64_t value, float y) {
        constexpr FontDefinition kText{.shadow = kStandardShadow};
        put(message, KemoLabelTTF::create(caption, kText), {kMiddle, y}, Anchor::kUpperRight);
        put(message, KemoLabelTTF::create(std::to_string(value), kText), {kMiddle, y}, Anchor::kUpperLeft);
    };
    addLine("ユニット選択数：", static_cast<int64_t>(sale.count()), 160);
    addLine("獲得Gold：", sale.money, 144);
    menu_->addChild(message, 1, kMessageTag);
}

void UnitAutoSellPopup::tapSale()
{
    sells_ = true;
    scaleClose();
}

void UnitAutoSellPopup::closeAutoSellMenu()
{
    const std::optional<UnitSale> sale = ticked();
    Filter::getInstance()->initUnitFilter(Filter::kSale);
    if (sells_) chosen_(sale);
}
