#include "shop/exchange/ItemExchangeSceneBase.h"

#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/help/HelpImageLayer.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace {

constexpr ExchangeList::Layout kBelowTabs{.topLeft = {5, 290}, .size = {320, 300}, .roomAbove = 10};

void addTimeLimit(Node* row, const ExchangeItemRecipe& recipe)
{
    const Size size = row->contentSize();
    Sprite* plate =
        put(row, "qst_4bluestamp_list_frame_limit.png", {size.width, size.height + 5}, Anchor::kUpperRight);
    const std::string time =
        UtilFunc::convertTimeData(recipe.nextReset) + (recipe.resetFlag ? "でリセット" : "で終了");
    put(plate, KemoLabelTTF::create(time, {.size = 10}), {plate->contentSize().width - 7, middleOf(plate).y},
        Anchor::kRight);
}

} // namespace

ItemExchangeSceneBase::ItemExchangeSceneBase(Shop shop, Place place)
    : ExchangeScreen(std::move(shop), kBelowTabs), place_(std::move(place))
{
}

void ItemExchangeSceneBase::initScene()
{
    buildFrame();
    requestOffers();
}

void ItemExchangeSceneBase::requestOffers()
{
    ask(Method::kGet, "/user_quest_exchange_items", &ItemExchangeSceneBase::readHeld);
}

void ItemExchangeSceneBase::readHeld(JSON::Value items)
{
    for (JSON::Value item : items)
        if (takes(item)) held_ = JSON::getInteger32(item, "quantity");
    ask(Method::kGet, fill("/quest_exchange_item_recipes?exchange_place=%d", {place_.number}),
        &ItemExchangeSceneBase::showRecipes);
}

void ItemExchangeSceneBase::showRecipes(JSON::Value recipes)
{
    readRecipes(recipes);
    showOffers();
}

void ItemExchangeSceneBase::mShowContent()
{
    put(this, place_.picture, {0, 480}, Anchor::kUpperLeft);
    addHeldLabel(this, {.font = "TT_TelopMin-B", .size = 13}, {205, 333}, Anchor::kLowerRight);
    if (!place_.helpButton.empty())
        addHelpButton(place_.helpButton, place_.helpPlace, Anchor::kUpperLeft,
                      bind(this, &ItemExchangeSceneBase::mHelpMenuCallback));
    mShowTab();
}

void ItemExchangeSceneBase::mHelpMenuCallback()
{
    HelpImageLayer::create(place_.help)->showHelp(this);
}

Ref<Node> ItemExchangeSceneBase::createRow(const ExchangeItemRecipe& recipe)
{
    constexpr float kTextWidth = 135;
    const Ref<Sprite> row = Sprite::createOrEmpty("qst_4bluestamp_list_bg.png");
    const float middle = middleOf(row).y;
    if (recipe.nextReset > 0) addTimeLimit(row, recipe);
    ExchangeList::addPicture(row, recipe.reward, {37.5f, middle + 8});
    addDetailButton(row, {50, 30}, recipe);
    addPrice(row, recipe);
    put(row, KemoLabelTTF::create(recipe.reward.text, {.font = "TT_TelopMin-B", .size = 14}), {78, 57},
        Anchor::kLowerLeft)
        ->shortenWidth(kTextWidth);
    if (recipe.isPossible)
        put(row, KemoLabelTTF::create(fill("残交換数:%d", {recipe.exchangeableCount}), {.size = 12}),
            {280, 8}, Anchor::kLowerRight)
            ->shortenWidth(kTextWidth);
    return row;
}

void ItemExchangeSceneBase::addPrice(Node* row, const ExchangeItemRecipe& recipe)
{
    const bool isLeft = recipe.exchangeableCount > 0;
    const bool isActive = recipe.isPossible && isLeft && held_ >= recipe.price();
    ExchangeList::PriceButton button = place_.button;
    if (!recipe.isPossible)
        button.caption = "取得済み";
    else if (!isLeft)
        button.caption = "交換済み";
    else
        button.caption = fill(place_.price, {recipe.price()});
    list()->addPriceButton(row, {204, 38}, button, isActive,
                           bind(this, [this, id = recipe.id] { exchange(id); }));
}
