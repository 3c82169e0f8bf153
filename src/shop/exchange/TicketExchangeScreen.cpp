#include "shop/exchange/TicketExchangeScreen.h"

#include "game/ui/layer/put.h"

using namespace engine;

TicketExchangeScreen::TicketExchangeScreen(Shop shop, float priceAt, const ExchangeList::Layout& layout)
    : ExchangeScreen(std::move(shop), layout), priceAt_(priceAt)
{
    shop_.caution = "※交換後の返品、再交換はできません。";
    shop_.refusals.push_back({kIsGone, "報酬の有効期限が切れているため、表示できませんでした。"});
    shop_.refusals.push_back(
        {Refusal::kOtherCodes, "通信エラーが発生しました。\n電波状況の良好な場所でお試しください。"});
}

Ref<Node> TicketExchangeScreen::createRow(const ExchangeItemRecipe& recipe)
{
    const Ref<Sprite> row = Sprite::createOrEmpty("bg_exchangebox.png");
    addDetailButton(row, {52.5f, 45}, recipe, ExchangeList::createPicture(recipe.reward));
    addDetailButton(row, {61, 12}, recipe);
    list()->addPriceButton(row, {priceAt_, 22},
                           {.on = "gasha_btn_ssrexchange_on.png", .off = "gasha_btn_ssrexchange_off.png"},
                           canExchange(recipe), bind(this, [this, id = recipe.id] { exchange(id); }));
    put(row, KemoLabelTTF::create(recipe.reward.text, {.font = "TT_TelopMin-B", .size = 14}), {78, 42},
        Anchor::kLowerLeft)
        ->shortenWidth(215);
    return row;
}
