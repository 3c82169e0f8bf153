#include "game/core/handover/ExchangeVisit.h"
#include "game/core/handover/GashaVisit.h"
#include "game/core/screen/Notice.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/help/HelpImageLayer.h"
#include "game/ui/layer/put.h"
#include "shop/exchange/TicketExchangeScreen.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr int32_t kPlace = 2;

/// The tickets of the beginners' gachas buy an SSR of the player's choice.
class SelectSSRExchangeScene : public TicketExchangeScreen {
public:
    SelectSSRExchangeScene()
        : TicketExchangeScreen({.title = "選べるSSR交換所",
                                .question = "SSR交換チケット%d枚で\n「%s」と交換しますか？",
                                .heldLabel = "SSR交換チケット所持数： ",
                                .heldInQuestion = "%d 枚",
                                .advice = "select_ssr_exchange",
                                .refusals = {{kTooLittle, "SSR交換チケットが不足しています。"}}},
                               204)
    {
    }

    void initScene() override
    {
        held_ = static_cast<int32_t>(ExchangeVisit::sExchangeItemNum);
        buildFrame();
        ask(Method::kGet,
            fill("/quest_exchange_item_recipes?exchange_place=%d&gasha_id=%d",
                 {kPlace, ExchangeVisit::sGashaId}),
            &SelectSSRExchangeScene::showRecipes);
    }

private:
    void showRecipes(JSON::Value recipes)
    {
        readRecipes(recipes);
        showOffers();
        if (recipes_.empty())
            Notice{.message = "交換期間が終了しています。",
                   .answered = [this](int) { returnBeforeSceneCallback(); }}
                .show(this);
    }
    bool IsShowContents(const ExchangeItemRecipe& recipe) const override
    {
        return recipe.exchangePlace == kPlace;
    }

    void mShowContent() override
    {
        const std::string& term = ExchangeVisit::sTermMessage;
        const char* head = term.empty() ? "gasha_ssrexchange_hedder.png" : "ring_head_limitedtime.png";
        put(put(this, head, {0, 445}, Anchor::kUpperLeft), "gasha_title_ssrexchange.png", {0, 0},
            Anchor::kUpperLeft);
        put(this, KemoLabelTTF::create(term, {.font = "TT_TelopMin-B", .size = 10}), {160, 400},
            Anchor::kRight);
        Sprite* tickets = put(this, "ssrtiket_parts.png", {170, 390}, Anchor::kLowerLeft);
        const Size size = tickets->contentSize();
        addHeldLabel(tickets, {.font = "Formal436BT-Regular", .size = 20},
                     {size.width / 2, size.height * 0.3f}, Anchor::kCentre);
        addHelpButton("gasha_btn_help_ssrexchange.png", {245, 390}, Anchor::kLowerLeft, bind(this, [this] {
                          HelpImageLayer::create(HelpImageLayer::kBeginnersGasha)->showHelp(this);
                      }));
    }

    /// How often an offer can be had is for the server to say.
    void mAfterExchange(ExchangeItemRecipe& recipe) override { held_ -= std::min(held_, recipe.price()); }

    void returnBeforeSceneCallback() override
    {
        GashaVisit::sSelectedGashaId = GashaVisit::kBeginnersTab;
        popScene();
    }
};

const RegisteredScreen<SelectSSRExchangeScene> registered("SelectSSRExchangeScene");

} // namespace
