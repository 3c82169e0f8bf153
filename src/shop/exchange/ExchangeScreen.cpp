#include "shop/exchange/ExchangeScreen.h"

#include "framework/ui/CXToast.h"
#include "game/core/json/FieldReader.h"
#include "game/core/records/GameStruct.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "units/detail/UnitInfoLayer.h"

#include <algorithm>

using namespace engine;
using gorvanApp::util::CXJsonValue;

namespace {

bool isUnit(const ExchangeItemRecipe& recipe)
{
    return recipe.reward.contentType == "Card";
}

} // namespace

void ExchangeScreen::buildFrame(const std::string& ground)
{
    MainFrame::build(this, ground, FooterView::kNone);
    MainFrame::showFoot(this, "common", shop_.advice, bind(this, &ExchangeScreen::returnBeforeSceneCallback));
}

void ExchangeScreen::readRecipes(JSON::Value answer)
{
    for (JSON::Value recipe : answer)
        GameStruct::createExchangeRecipe(recipe, recipes_.emplace_back());
}

void ExchangeScreen::showOffers()
{
    const Ref<ExchangeList> list = make<ExchangeList>();
    addChild(list);
    list_ = list;
    mShowContent();
    mRefreshLayer();
}

void ExchangeScreen::mRefreshLayer()
{
    if (heldLabel_) heldLabel_->setText(fill(shop_.held, {held_}));
    mSortRecipes();
    list_->setLayout(layout_);
    std::vector<Ref<Node>> rows;
    for (const ExchangeItemRecipe& recipe : recipes_)
        if (IsShowContents(recipe)) rows.push_back(createRow(recipe));
    list_->setRows(rows);
}

void ExchangeScreen::mSortRecipes()
{
    std::ranges::stable_partition(recipes_, [](const auto& recipe) { return recipe.exchangeableCount > 0; });
}

ExchangeItemRecipe* ExchangeScreen::find(int64_t recipeId)
{
    const auto found = std::ranges::find(recipes_, recipeId, &ExchangeItemRecipe::id);
    return found != recipes_.end() ? &*found : nullptr;
}

// --- An exchange

void ExchangeScreen::exchange(int64_t recipeId)
{
    const ExchangeItemRecipe* recipe = find(recipeId);
    if (!recipe || recipe->materials.empty()) return;
    chosenId_ = recipeId;
    const Ref<KemoDialog> question = createQuestion(*recipe);
    question->mSetTarget(this, [this](KemoDialog* dialog) {
        if (dialog->result() == KemoDialog::kYes) callbackItemDialog();
    });
    question->mShowDialog(this);
}

Ref<KemoDialog> ExchangeScreen::createQuestion(const ExchangeItemRecipe& recipe) const
{
    constexpr Colour kOrange{232, 165, 56}, kRed{219, 64, 44};
    const KemoDialog::Buttons buttons{.yes = "cmn_btn_ex.png", .no = "gasha_btn_cancel.png"};
    const bool warns = !shop_.caution.empty();
    const KemoDialog::Price price{
        .title = shop_.title,
        .message = fill(shop_.question, {recipe.price(), recipe.reward.text}),
        .label = shop_.heldLabel,
        .value = {fill(shop_.heldInQuestion, {held_}), warns ? kWhite : kOrange},
        .error = {recipe.warning, kRed},
    };
    return warns ? KemoDialog::createDialogTrialGashaConfirm(price, {shop_.caution, kRed}, buttons)
                 : KemoDialog::createDialogGashaConfirm(price, buttons);
}

ExchangeScreen::Order ExchangeScreen::createOrder(const ExchangeItemRecipe& recipe) const
{
    const CXJsonValue::Object one = {{"id", recipe.id}, {"quantity", 1}};
    return {"/quest_exchange_item_recipes/exchanges", {{"recipes", CXJsonValue::Array{one}}}};
}

void ExchangeScreen::callbackItemDialog()
{
    const ExchangeItemRecipe* recipe = find(chosenId_);
    if (!recipe) return;
    const Order order = createOrder(*recipe);
    ask(Method::kPost, order.path, order.body, &ExchangeScreen::didExchange, {.mayBeEmpty = true});
}

void ExchangeScreen::didExchange(JSON::Value answer)
{
    HeaderData::takeCurrentUser(answer);
    ExchangeItemRecipe* recipe = find(chosenId_);
    if (!recipe) return;
    mDrawToast(*recipe);
    mAfterExchange(*recipe);
    JSON::FieldReader(answer, JSON::FieldReader::Missing::Keep)("warning", recipe->warning);
    mRefreshLayer();
}

void ExchangeScreen::mAfterExchange(ExchangeItemRecipe& recipe)
{
    held_ -= std::min(held_, recipe.price());
    if (recipe.exchangeableCount > 0) --recipe.exchangeableCount;
    if (recipe.allowsOne) recipe.isPossible = false;
}

void ExchangeScreen::mDrawToast(const ExchangeItemRecipe& recipe)
{
    const std::string& what = isUnit(recipe) ? shop_.unitSent : shop_.itemGot;
    gorvanApp::ui::CXToast::showMessage(recipe.reward.text + what, 0, 1);
}

void ExchangeScreen::httpRefusedCallback(const Refusal& refusal)
{
    refusal.tell(this, shop_.refusals, bind(this, &ExchangeScreen::returnBeforeSceneCallback));
}

// --- Parts for head and rows

KemoLabelTTF* ExchangeScreen::addHeldLabel(Node* parent, const FontDefinition& looks, Point place,
                                           Point anchor)
{
    heldLabel_ = put(parent, KemoLabelTTF::create(fill(shop_.held, {held_}), looks), place, anchor);
    return heldLabel_;
}

Node* ExchangeScreen::addHelpButton(const std::string& picture, Point place, Point anchor,
                                    const Callback& tapped)
{
    const Ref<MenuItemSpriteButton> button = MenuItemSpriteButton::create(picture, tapped);
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    addChild(menu);
    return put(menu, button, place, anchor);
}

void ExchangeScreen::addDetailButton(Node* row, Point place, const ExchangeItemRecipe& recipe,
                                     const Ref<Node>& image)
{
    if (!isUnit(recipe)) {
        put(row, image, place);
        return;
    }
    list_->addButton(row, place, image ? image : Sprite::createOrEmpty("btn_unit_detail.png"),
                     bind(this, [this, id = recipe.reward.contentId] {
                         ask(Method::kGet, fill("/quest_exchange_item_recipes/cards/%d", {id}),
                             &ExchangeScreen::mShowUnitDetailLayer);
                     }));
}

/// As the player would get it.
void ExchangeScreen::mShowUnitDetailLayer(JSON::Value answer)
{
    constexpr int kNotOwned = -1;
    UserCardInfo unit;
    GameStruct::createUserCardInfo(answer, unit);
    unit.userCardId = kNotOwned;
    unit.level = 1;
    UnitInfoLayer::open(this, unit);
}
