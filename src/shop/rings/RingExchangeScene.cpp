#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/TabBar.h"
#include "game/ui/layer/put.h"
#include "shop/rings/RingShopScreen.h"

using namespace engine;

namespace {

constexpr ExchangeList::Layout rows(float x, int gap)
{
    return {.topLeft = {x, 352}, .size = {320, 305}, .roomAbove = 10, .gap = gap};
}

struct Tab {
    const char* type; ///< of its offers
    const char* picture;
    ExchangeList::Layout rows;
};
constexpr Tab kTabs[] = {
    {"unit", "ring_tab_0001", rows(0, 5)},
    {"frog", "ring_tab_0002", rows(6, 8)},
    {"item", "ring_tab_0003", rows(6, 8)},
};

/// Rings come from units that are sold or grown. They buy units, frogs and items.
class RingExchangeScene : public RingShopScreen {
public:
    RingExchangeScene()
        : RingShopScreen({.title = "グリムロックリング",
                          .question = "グリムロックリング%d個で\n「%s」と交換しますか？",
                          .heldLabel = "グリムロックリング所持数： ",
                          .advice = "ring_exchange",
                          .itemGot = "を入手しました。"},
                         {.offers = "/ring_exchange_items/glim_rock",
                          .ground = "myp_bg.png",
                          .plate = "ring_parts_0001.png",
                          .number = {.font = "Formal436BT-Regular", .size = 24},
                          .roomBehindNumber = 3,
                          .helpButton = "ring_btn_help.png",
                          .row = kUnitRow},
                         kTabs[0].rows)
    {
    }

private:
    static constexpr FontDefinition kTitle{.font = "TT_TelopMin-H", .size = 14, .shadow = kStandardShadow};
    static constexpr FontDefinition kNumber{.font = "TT_TelopMin-B", .size = 16};
    static constexpr FontDefinition kSkill{
        .font = "TT_NewCezanne-B", .size = 10, .box = {200, 30}, .shadow = kStandardShadow};
    static constexpr FontDefinition kExplanation{.font = "TT_NewCezanne-B",
                                                 .size = 9,
                                                 .box = {180, 40},
                                                 .align = Align::Left,
                                                 .vertical = VerticalAlign::Top,
                                                 .shadow = kStandardShadow};
    static constexpr UnitRow kUnitRow{.title = {kTitle, Anchor::kUpperLeft, {5, -12}},
                                      .attack = {kNumber, Anchor::kLowerLeft, {265, 141}},
                                      .hitPoints = {kNumber, Anchor::kLowerLeft, {265, 118}},
                                      .skill = {kSkill, Anchor::kLowerLeft, {110, 82}},
                                      .explanation = {kExplanation, Anchor::kLowerLeft, {118, 43}}};

    void mShowContent() override
    {
        RingShopScreen::mShowContent();
        constexpr float kWidth = 320.0f / std::size(kTabs);
        std::vector<TabBar::Tab> tabs;
        for (const Tab& tab : kTabs)
            tabs.push_back({tab.picture + std::string("_on.png"),
                            tab.picture + std::string("_off.png"),
                            {(static_cast<float>(tabs.size()) + 0.5f) * kWidth, kHeadFoot - 13}});
        addChild(TabBar::create(tabs, 0, [this](int tab) { showTab(tab); }));
    }

    void showTab(int tab)
    {
        tab_ = &kTabs[tab];
        layout_ = tab_->rows;
        mRefreshLayer();
        list()->scrollToTop();
    }
    bool IsShowContents(const ExchangeItemRecipe& recipe) const override
    {
        return recipe.tabType == tab_->type;
    }

    Ref<Node> createRow(const ExchangeItemRecipe& recipe) override
    {
        if (tab_ != &kTabs[0]) return createItemRow(recipe);
        const Ref<Sprite> row = createUnitRow(recipe);
        addPrice(row, {200, 31},
                 {.picture = "ring_btn_0001.png",
                  .caption = {.font = "TT_TelopMin-B", .size = 14},
                  .captionFoot = 12,
                  .anchor = Anchor::kCentre},
                 recipe);
        return row;
    }

    Ref<Node> createItemRow(const ExchangeItemRecipe& recipe)
    {
        const Ref<Sprite> row = Sprite::createOrEmpty("bg_exchangebox.png");
        const Size size = row->contentSize();
        const bool isLimited = itemOf(recipe).perMonth > 0;
        if (isLimited) {
            Sprite* tag = put(row, "ring_tag_exchangelimit.png", {size.width - 5, size.height - 1},
                              Anchor::kUpperRight);
            put(tag,
                KemoLabelTTF::create(fill("今月あと%d回", {recipe.exchangeableCount}), "TT_TelopMin-B", 10),
                middleOf(tag));
        }
        ExchangeList::addPicture(row, recipe.reward, {42.5f, size.height / 2});
        list()->addPriceButton(row, {204, 22},
                               {.on = "btn_ringexchange_sr.png",
                                .off = "btn_ringexchange_sr_off.png",
                                .caption = priceText(recipe),
                                .captionOffset = 10},
                               isAffordable(recipe) && (!isLimited || recipe.exchangeableCount > 0),
                               bind(this, [this, id = recipe.id] { exchange(id); }));
        put(row, KemoLabelTTF::create(recipe.reward.text, "TT_TelopMin-H", 12), {85, 43}, Anchor::kLowerLeft)
            ->shortenWidth(135);
        return row;
    }

    const Tab* tab_ = &kTabs[0];
};

const RegisteredScreen<RingExchangeScene> registered("RingExchangeScene");

} // namespace
