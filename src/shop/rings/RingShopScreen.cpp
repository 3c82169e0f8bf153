#include "shop/rings/RingShopScreen.h"

#include "game/core/handover/GashaVisit.h"
#include "game/core/json/FieldReader.h"
#include "game/core/records/GameStruct.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/help/HelpDetailScene.h"
#include "game/ui/help/HelpScene.h"
#include "game/ui/layer/put.h"
#include "units/detail/UnitInfoLayer.h"

using namespace engine;

RingShopScreen::RingShopScreen(Shop shop, Rings rings, const ExchangeList::Layout& layout)
    : ExchangeScreen(std::move(shop), layout), rings_(std::move(rings))
{
}

void RingShopScreen::initScene()
{
    previous_ = gorvanBase::GXSceneBaseScene::topLayer();
    buildFrame(rings_.ground);
    ask(Method::kGet, rings_.offers, &RingShopScreen::showShop);
}

void RingShopScreen::showShop(JSON::Value answer)
{
    httpExchageItems(answer);
    showOffers();
}

void RingShopScreen::httpExchageItems(JSON::Value answer)
{
    const JSON::FieldReader read(answer);
    read("ring_quantity", held_);
    read("header_image", headPicture_);
    read("help_id", helpId_);
    read("help_category_id", helpCategoryId_);
    recipes_.clear();
    items_.clear();
    for (JSON::Value item : answer.getValue("exchange_items"))
        readItem(item);
}

void RingShopScreen::readItem(JSON::Value json)
{
    const JSON::FieldReader read(json);
    ExchangeItemRecipe& recipe = recipes_.emplace_back();
    read("id", recipe.id);
    read("tab", recipe.tabType);
    read("item_name", recipe.reward.text);
    read("content_type", recipe.reward.contentType);
    read("content_id", recipe.reward.contentId);
    read("card_number", recipe.reward.number);
    read("ticket_type", recipe.reward.ticketType);
    read("warning", recipe.warning);
    read("user_card", recipe.rewardCard, GameStruct::createUserCardInfo);
    recipe.materials = {{.quantity = JSON::getInteger32(json, "ring_price")}};

    RingExchageItemInfo& item = items_[recipe.id];
    read("month_max_count", item.perMonth);
    read("title_text", item.title);
    read("item_image", item.picture);
    read("content", item.unit, GameStruct::createCardInfo);
    recipe.exchangeableCount = item.perMonth - JSON::getInteger32(json, "month_exchange_count");
    if (item.unit.number == 0) return;
    recipe.reward.number = item.unit.number;
    recipe.reward.rarity = item.unit.rarity;
    recipe.reward.onlySupport = recipe.rewardCard.onlySupport;
}

void RingShopScreen::mShowContent()
{
    constexpr float kFoot = 7;
    Sprite* head = put(this, headPicture_, {0, kHeadFoot}, Anchor::kLowerLeft);
    Sprite* plate = put(head, rings_.plate, {240, kFoot}, Anchor::kLowerRight);
    const Size size = plate->contentSize();
    addHeldLabel(plate, rings_.number, {size.width - rings_.roomBehindNumber, size.height / 2 - 3},
                 Anchor::kRight);
    addHelpButton(rings_.helpButton, {310, kHeadFoot + kFoot}, Anchor::kLowerRight,
                  bind(this, &RingShopScreen::mShowHelp));
}

void RingShopScreen::mShowHelp()
{
    if (helpId_ > 0) {
        HelpDetailScene::mSetHelpId(helpId_);
        ScreenRegister::open("HelpDetailScene", ScreenChange::Push);
    } else if (helpCategoryId_ > 0) {
        HelpScene::mSetHelpCategoryId(helpCategoryId_);
        ScreenRegister::open("HelpScene", ScreenChange::Push);
    }
}

ExchangeScreen::Order RingShopScreen::createOrder(const ExchangeItemRecipe& recipe) const
{
    return {fill("/ring_exchange_items/%d/exchange", {recipe.id}), {}};
}

/// A draw, a fusion or a sale that the shop has covered goes on.
void RingShopScreen::returnBeforeSceneCallback()
{
    if (previous_ && previous_->isOnStack()) return popScene();
    GashaVisit::sSelectedGashaId = GashaVisit::kRingsTab;
    ScreenRegister::open("GashaIndexScene", ScreenChange::Top);
}

// --- Rows

Ref<Sprite> RingShopScreen::createUnitRow(const ExchangeItemRecipe& recipe)
{
    const RingExchageItemInfo& item = itemOf(recipe);
    const Ref<Sprite> row = Sprite::createOrEmpty(item.picture);
    const auto write = [&](const std::string& text, const Writing& writing) {
        const Size size = row->contentSize();
        const Point corner{size.width * writing.anchor.x, size.height * writing.anchor.y};
        put(row, KemoLabelTTF::create(text, writing.looks), corner + writing.place, writing.anchor);
    };
    write(item.title, rings_.row.title);
    write(std::to_string(item.unit.maxAttack), rings_.row.attack);
    write(std::to_string(item.unit.maxHitPoint), rings_.row.hitPoints);
    write(item.unit.commandSkill.getName(), rings_.row.skill);
    write(item.unit.commandSkill.getExponent(), rings_.row.explanation);
    list()
        ->addButton(row, {12, 11}, Sprite::createOrEmpty("btn_unit_detail.png"),
                    bind(this, [this, unit = recipe.rewardCard] { UnitInfoLayer::open(this, unit); }))
        ->setAnchor(Anchor::kLowerLeft);
    return row;
}

void RingShopScreen::addPrice(Node* row, Point place, const Price& price, const ExchangeItemRecipe& recipe)
{
    constexpr Colour kDark{128, 128, 128};
    const Ref<Sprite> image = Sprite::createOrEmpty(price.picture);
    KemoLabelTTF* caption = put(image, KemoLabelTTF::create(priceText(recipe), price.caption),
                                {middleOf(image).x + 10, price.captionFoot}, Anchor::kFoot);
    Node* button = image;
    if (isAffordable(recipe)) {
        button = list()->addButton(row, place, image, bind(this, [this, id = recipe.id] { exchange(id); }));
    } else {
        image->setColour(kDark);
        caption->setColour(kDark);
        put(row, image, place);
    }
    button->setAnchor(price.anchor);
    button->setScale(price.scale);
}

std::string RingShopScreen::priceText(const ExchangeItemRecipe& recipe)
{
    return fill("リング%d個で交換", {recipe.price()});
}
