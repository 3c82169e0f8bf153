#include "units/items/ExchangeItemSelectScene.h"

#include "engine/director/view.h"
#include "game/core/config/LiteralReader.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/button/QuantityPicker.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "game/ui/list/ListPlace.h"
#include "game/ui/sprite/ColorBlendSpriteKemo.h"

using namespace engine;

namespace {

/// In the content.
enum Tag { kArrowTag = 11, kSourceTag = 14, kDestinationTag = 15, kSelectedTag = 17, kSaleTag = 18 };

constexpr Colour kTooFew{255, 0, 0}, kCheap{255, 255, 0};

Colour colourOfHeld(const ExchangeSourceItemInfo& material)
{
    return material.isAffordable() ? kWhite : kTooFew;
}

Colour colourOfRate(const ExchangeSourceItemInfo& material)
{
    return material.endAt.empty() ? kWhite : kCheap;
}

KemoLabelTTF* putNumber(Node* parent, int32_t number, Point place, float size, Colour colour = kWhite)
{
    return put(parent, KemoLabelTTF::create(std::to_string(number), {.size = size, .colour = colour}), place,
               Anchor::kLeft);
}

/// Some of the pictures were drawn for larger places.
Ref<Node> createIcon(const ExchangeItemCommonInfo& item)
{
    constexpr float kWidth = 52;
    const Ref<Node> icon = ColorBlendSpriteKemo::create(item.iconFile());
    fitWidth(icon, kWidth);
    return icon;
}

void putName(Node* panel, const std::string& name, float y)
{
    put(panel, KemoLabelTTF::create(name, {.size = 11}), {0, y})->shortenWidth(110);
}

Ref<Node> createCell(const ExchangeSourceItemInfo& material)
{
    constexpr Size kCell{64, 89};
    const Ref<Node> cell = Node::create();
    cell->setContentSize(kCell);
    const char* ground =
        material.isMoney() ? "item_exchange_rewardlist_bg_gold.png" : "item_exchange_rewardlist_bg.png";
    const Ref<ColorBlendSpriteKemo> card = ColorBlendSpriteKemo::create(ground);
    put(cell, card, middleOf(cell));
    if (!material.isMoney()) {
        const Point middle = middleOf(card);
        put(card, createIcon(material), middle + Point{-0.5f, 13.5f});
        putNumber(card, material.correctQuantity(), {middle.x + 5, 25}, 10, colourOfHeld(material))
            ->shortenWidth(23);
        putNumber(card, material.exchangeRate, {middle.x + 5, 11}, 10, colourOfRate(material));
    }
    if (!material.endAt.empty()) put(cell, "item_exchange_sale_badge.png", {0, 90}, Anchor::kLeft, 4);
    return cell;
}

} // namespace

void ExchangeItemSelectScene::showExchangeButton()
{
    const float x = View::kCentre.x;
    put(content_, "item_exchange_bg.png", {x, View::kCentre.y - 30}, Anchor::kCentre, 2);
    put(content_, "item_exchange_rewardlist_gradation.png", {x, View::kCentre.y + 20}, Anchor::kCentre, 4);

    const Ref<Node> bar = Node::create();
    put(bar, MainFrame::createTallGround(), {x, 0}, Anchor::kFoot);
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    button_ = put(menu,
                  MenuItemSpriteButton::create("cpn_btn_exchange_off.png",
                                               bind(this, &ExchangeItemSelectScene::exchangeButtonCallbak)),
                  {x, 85});
    button_->setEnabled(false);
    bar->addChild(menu, 1);
    addChild(bar);
    UIAnimation::grow(bar);
}

void ExchangeItemSelectScene::showDestinationItem()
{
    content_->removeChild(kDestinationTag);
    Node* panel = put(content_, Node::create(), {238, 354}, Anchor::kCentre, 8, kDestinationTag);
    const ExchangeItemCommonInfo& target = exchange_.target;
    if (isForAbilitySlots()) put(panel, "item_exchange_bg_hexagon.png", {2.5f, -0.5f});
    put(panel, createIcon(target), {0, 0});
    putName(panel, target.name, 45);
    putNumber(panel, target.correctQuantity(), {10, -34}, 11);
    if (selected_ != kNone) putNumber(panel, selected().maximum(), {25, -75}, 11);
}

void ExchangeItemSelectScene::showSourceItem()
{
    content_->removeChild(kSourceTag);
    showOnSale();
    if (selected_ == kNone) return;
    Node* panel = put(content_, Node::create(), {71.8f, 334}, Anchor::kCentre, 8, kSourceTag);
    const ExchangeSourceItemInfo& material = selected();
    put(panel, createIcon(material), {0, 0});
    putName(panel, material.name, 42);
    put(panel, KemoLabelTTF::create("所持数　", {.size = 10}), {-5, -37}, Anchor::kRight);
    putNumber(panel, material.correctQuantity(), {0, -37}, 10, colourOfHeld(material));
    put(panel, KemoLabelTTF::create("必要数　", {.size = 10}), {-5, -50}, Anchor::kRight);
    putNumber(panel, material.exchangeRate, {0, -50}, 10, colourOfRate(material));
    showArrow();
}

void ExchangeItemSelectScene::showOnSale()
{
    content_->removeChild(kSaleTag);
    const ExchangeSourceItemInfo* cheap = exchange_.onSale();
    if (!cheap) return;
    Sprite* badge = put(content_, "item_exchange_sale_bg.png", {81.8f, 399}, Anchor::kCentre, 8, kSaleTag);
    const struct {
        std::string text;
        Colour colour;
    } parts[] = {{LiteralReader::create("exchange_item").getString("sale_title"), kWhite},
                 {cheap->endAt, kCheap},
                 {" まで!", kWhite}};
    float x = 3;
    for (const auto& part : parts)
        x += put(badge, KemoLabelTTF::create(part.text, {.size = 11, .colour = part.colour}),
                 {x, middleOf(badge).y + 3}, Anchor::kLeft)
                 ->contentSize()
                 .width;
}

void ExchangeItemSelectScene::showArrow()
{
    if (content_->child(kArrowTag)) return;
    Sprite* arrow =
        put(content_, "unit_arrow_beforeafter_growth.png", {145, 335}, Anchor::kCentre, 7, kArrowTag);
    UIAnimation::keepPointToRight(arrow);
}

void ExchangeItemSelectScene::showItemList()
{
    constexpr size_t kColumns = 5;
    const float distance = ListPlace::distanceFromTop(list_);
    if (list_) list_->remove();
    const Ref<GXListView> list = GXListView::create({0, View::kCentre.y + 20}, {View::kDesign.width, 200});
    list->setMargin(10, 0, 65, 0);
    list->setItemIntervalV(10);
    list->setMaxColumn(kColumns);
    for (const ExchangeSourceItemInfo& material : exchange_.materials)
        list->addItem(createCell(material));
    list->registerEventHandler(this);
    list->buildListView();
    ListPlace::restore(list, distance);
    content_->addChild(list, 3);
    list_ = list;
}

void ExchangeItemSelectScene::showSelectFrame()
{
    for (Node* cell : list_->getItemList())
        cell->removeChild(kSelectedTag);
    if (selected_ == kNone) return;
    Node* cell = list_->getItemAtIndex(selected_);
    put(cell, "item_exchange_rewardlist_bgglow.png", middleOf(cell), Anchor::kCentre, 3, kSelectedTag);
}

void ExchangeItemSelectScene::showSelectorMenu()
{
    constexpr int kRowsSeen = 3;
    picker_ = put(content_,
                  QuantityPicker::create({.rowsSeen = kRowsSeen, .fontSize = 14},
                                         [this](int count) { updateSelectorCount(count); }),
                  {238, 299}, Anchor::kCentre, 8);
}
