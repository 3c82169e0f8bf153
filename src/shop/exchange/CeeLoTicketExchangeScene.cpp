#include "framework/ui/GXListView.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/handover/ExchangeVisit.h"
#include "game/core/handover/GashaVisit.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/TabBar.h"
#include "game/ui/help/ShowCeeLoHelpPopUp.h"
#include "game/ui/layer/put.h"
#include "shop/exchange/TicketExchangeScreen.h"

#include <algorithm>

using namespace engine;

namespace {

/// What the dice leave. Each kind of ticket has a tab.
struct Ticket {
    int32_t type;
    const char* tabOn;
    const char* tabOff;
    const char* line; ///< on which stands how many the player holds
};
constexpr Ticket kTickets[] = {
    {3, "tab_ceelo_exchange_superadvent_on.png", "tab_ceelo_exchange_superadvent_off.png",
     "cmn_bg_subtxt_ceelo_0000.png"},
    {4, "tab_ceelo_exchange_advent_on.png", "tab_ceelo_exchange_advent_off.png",
     "cmn_bg_subtxt_ceelo_0001.png"},
    {5, "tab_ceelo_exchange_ssr_on.png", "tab_ceelo_exchange_ssr_off.png", "cmn_bg_subtxt_ceelo_0002.png"},
};

/// The tickets of the gacha's game of dice buy units and items.
class CeeLoTicketExchangeScene : public TicketExchangeScreen {
public:
    CeeLoTicketExchangeScene()
        : TicketExchangeScreen({.held = "チケット所持枚数:%2d枚",
                                .advice = "cee_lo_ticket_exchange",
                                .unitSent = "がメッセージボックスに送られました。",
                                .itemGot = "を入手しました。"},
                               182, {.size = {320, 320}, .roomAbove = 42}),
          tickets_(std::exchange(ExchangeVisit::sTemporaryExchangeItemList, {})),
          period_(std::exchange(ExchangeVisit::sTemporaryEndAtString, {}))
    {
    }

    void initScene() override
    {
        buildFrame();
        ask(Method::kGet, "/quest_exchange_item_recipes?exchange_place=3",
            &CeeLoTicketExchangeScene::showRecipes);
    }

private:
    static constexpr int kLineTag = 1;

    const Ticket& ticket() const { return kTickets[tab_]; }
    std::string getTicketName() const
    {
        return LiteralReader::create("quest_exchange_item_names")
            .getString(fill("name%02d", {ticket().type}));
    }
    static bool takes(const ExchangeItemRecipe& recipe, const Ticket& ticket)
    {
        return !recipe.materials.empty() && recipe.materials.front().itemType == ticket.type;
    }
    bool IsShowContents(const ExchangeItemRecipe& recipe) const override { return takes(recipe, ticket()); }
    bool hasOffers(const Ticket& ticket) const
    {
        return std::ranges::any_of(recipes_, [&](const auto& recipe) { return takes(recipe, ticket); });
    }
    bool canExchange(const ExchangeItemRecipe& recipe) const override
    {
        return TicketExchangeScreen::canExchange(recipe) && recipe.exchangeableCount > 0;
    }

    void showRecipes(JSON::Value recipes)
    {
        readRecipes(recipes);
        while (!hasOffers(ticket()) && tab_ + 1 < std::ssize(kTickets))
            ++tab_;
        if (hasOffers(ticket())) showOffers();
    }

    void mShowContent() override
    {
        constexpr float kTop = 441;
        put(this, "ceelo_exchange_head.png", {160, kTop}, Anchor::kTop);
        put(this, KemoLabelTTF::create(period_, {.size = 12}), {313, 435}, Anchor::kUpperRight);
        // The gacha's own button, which is too large for here.
        addHelpButton("btn_help_84x44.png", {291, 396}, Anchor::kCentre,
                      bind(this, [this] { ShowCeeLoHelpPopUp(this); }))
            ->setScale(0.62f);

        std::vector<TabBar::Tab> tabs;
        for (const Ticket& ticket : kTickets)
            tabs.push_back(
                {ticket.tabOn,
                 ticket.tabOff,
                 {(static_cast<float>(tabs.size()) + 0.5f) * 320 / std::size(kTickets), kTop - 73}});
        const Ref<TabBar> bar = TabBar::create(tabs, tab_, [this](int tab) { tabButtonCallback(tab); });
        addChild(bar);
        bar_ = bar;
        showTickets();
    }

    void tabButtonCallback(int tab)
    {
        if (hasOffers(kTickets[tab]))
            tab_ = tab;
        else
            bar_->choose(tab_);
        showTickets();
        mRefreshLayer();
        list()->scrollToTop();
    }

    /// The line below the tabs: how many of this kind the player holds.
    void showTickets()
    {
        held_ = countOf(ticket().type);
        removeChild(kLineTag);
        Sprite* line = put(this, ticket().line, {0, 315}, Anchor::kLowerLeft, 0, kLineTag);
        addHeldLabel(line, {.size = 12}, {12, middleOf(line).y}, Anchor::kLeft);
    }
    int32_t countOf(int32_t type) const
    {
        const auto found = std::ranges::find(tickets_, type, &CeeLoInfo::ExchangeItem::ticketType);
        return found != tickets_.end() ? found->quantity : 0;
    }

    /// Its prices differ, and a dark button asks no question that would tell them.
    Ref<Node> createRow(const ExchangeItemRecipe& recipe) override
    {
        const Ref<Node> row = TicketExchangeScreen::createRow(recipe);
        const std::string price =
            recipe.exchangeableCount > 0 ? fill("券%d枚", {recipe.price()}) : "交換済み";
        put(row, KemoLabelTTF::create(price, {.size = 11}), {274, 22});
        return row;
    }

    /// The newest offers come first.
    void mSortRecipes() override
    {
        std::ranges::sort(recipes_, std::greater(), &ExchangeItemRecipe::id);
        TicketExchangeScreen::mSortRecipes();
    }

    /// Its texts are longer than those of the other shops, and scroll.
    Ref<KemoDialog> createQuestion(const ExchangeItemRecipe& recipe) const override
    {
        constexpr Size kSize{210, 95};
        constexpr Colour kRed{219, 64, 44};
        const LiteralReader texts = LiteralReader::create("cee_lo_exchange");
        const Ref<GXListView> lines = GXListView::create({55, 305}, kSize);
        lines->setMargin(5, 0, 5, 0);
        lines->setAllowVariableSizeItem(true);
        const auto add = [&](const std::string& text, Size box, Colour colour) {
            lines->addItem(
                KemoLabelTTF::create(text, {.size = 12, .box = box, .align = Align::Left, .colour = colour}));
        };
        add(fill(texts.getString("dialog_exchange_message"),
                 {getTicketName(), recipe.price(), recipe.reward.text}),
            {kSize.width, 0}, kWhite);
        add(shop_.caution, {}, kRed);
        if (!recipe.warning.empty()) add(recipe.warning, {kSize.width, 0}, kRed);
        add(fill(texts.getString("dialog_exchange_quantity_text"), {getTicketName()}) +
                fill(texts.getString("dialog_exchange_quantity_unit_text"), {held_}),
            {kSize.width, 48}, kWhite);
        lines->buildListView();
        return KemoDialog::createDialogExchangeConfirm(texts.getString("dialog_exchange_title"), "",
                                                       "cmn_btn_ex.png", "gasha_btn_cancel.png", lines,
                                                       2 * kSize.height + 10);
    }

    void mAfterExchange(ExchangeItemRecipe& recipe) override
    {
        for (const ExchangeItemRecipe::Material& material : recipe.materials)
            for (CeeLoInfo::ExchangeItem& held : tickets_)
                if (held.ticketType == material.itemType) held.quantity -= material.quantity;
        held_ = countOf(ticket().type);
        --recipe.exchangeableCount;
    }

    void httpRefusedCallback(const Refusal& refusal) override
    {
        shop_.refusals.insert(shop_.refusals.begin(), {kTooLittle, getTicketName() + "が不足しています。"});
        TicketExchangeScreen::httpRefusedCallback(refusal);
    }

    void returnBeforeSceneCallback() override
    {
        GashaVisit::sSelectedGashaId = GashaVisit::kCeeLoTab;
        popScene();
    }

    std::vector<CeeLoInfo::ExchangeItem> tickets_; ///< held
    const std::string period_;                     ///< until when the shop is open
    int tab_ = 0;
    TabBar* bar_ = nullptr; // child
};

const RegisteredScreen<CeeLoTicketExchangeScene> registered("CeeLoTicketExchangeScene");

} // namespace
