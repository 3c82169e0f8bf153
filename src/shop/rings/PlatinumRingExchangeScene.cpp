#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/layer/put.h"
#include "shop/rings/RingShopScreen.h"

using namespace engine;

namespace {

/// Platinum rings come from the gacha and buy units.
class PlatinumRingExchangeScene : public RingShopScreen {
public:
    PlatinumRingExchangeScene()
        : RingShopScreen({.title = "プラチナリング",
                          .question = "プラチナリング%d個で\n「%s」と交換しますか？",
                          .heldLabel = "プラチナリング",
                          .advice = "platinum_ring"},
                         {.offers = kOffers,
                          .ground = "UI_platinumring_exchange_BG.png",
                          .plate = "platinum_ring_parts_0001.png",
                          .number = {.font = "Formal436BT-Regular", .size = 24, .box = {65, 0}},
                          .helpButton = "platinum_ring_btn_help.png",
                          .row = kUnitRow},
                         {.size = {320, 305}, .gap = 5})
    {
    }

private:
    static constexpr const char* kOffers = "/ring_exchange_items/platinum";

    static constexpr FontDefinition kTitle{
        .font = "TT_NewCezanne-B", .size = 10, .box = {128, 0}, .shadow = kStandardShadow};
    static constexpr FontDefinition kNumber{.font = "TT_TelopMin-H", .size = 16};
    static constexpr FontDefinition kSkill{.font = "TT_NewCezanne-B",
                                           .size = 10,
                                           .box = {180, 20},
                                           .align = Align::Left,
                                           .shadow = kStandardShadow};
    static constexpr FontDefinition kExplanation{
        .size = 9, .box = {189, 39}, .align = Align::Left, .shadow = kStandardShadow};
    static constexpr UnitRow kUnitRow{.title = {kTitle, Anchor::kUpperRight, {0, -13}},
                                      .attack = {kNumber, Anchor::kLowerRight, {-17, 145}},
                                      .hitPoints = {kNumber, Anchor::kLowerRight, {-17, 124}},
                                      .skill = {kSkill, Anchor::kLowerLeft, {113, 98}},
                                      .explanation = {kExplanation, Anchor::kLowerLeft, {108, 58}}};

    bool IsShowContents(const ExchangeItemRecipe& recipe) const override { return recipe.tabType == "unit"; }

    void mShowContent() override
    {
        RingShopScreen::mShowContent();
        const Sprite* title = put(this, "title_exchangeunit.png", {0, kHeadFoot}, Anchor::kUpperLeft);
        layout_.topLeft = {0, kHeadFoot - title->contentSize().height + 5};
        layout_.roomAbove = recipes_.size() > 1 ? 0 : 15;
    }

    Ref<Node> createRow(const ExchangeItemRecipe& recipe) override
    {
        const Ref<Sprite> row = createUnitRow(recipe);
        // A price that can't be paid stands further from the edge.
        addPrice(row, {row->contentSize().width - (isAffordable(recipe) ? 5 : 25), 13},
                 {.picture = "platinum_ring_btn_0001.png",
                  .caption = {.font = "TT_TelopMin-H", .size = 12},
                  .captionFoot = 14,
                  .anchor = Anchor::kLowerRight,
                  .scale = 0.9f},
                 recipe);
        return row;
    }

    void mDrawToast(const ExchangeItemRecipe& recipe) override
    {
        const Ref<KemoDialog> dialog =
            KemoDialog::createDialogOK(fill("「%s」が メッセージBOXに送られました。", {recipe.reward.text}));
        dialog->mSetTarget(this, [this](KemoDialog*) {
            ask(Method::kGet, kOffers, &PlatinumRingExchangeScene::httpRefreshExchangeItem, {.quiet = true});
        });
        dialog->mShowDialog(this);
    }
    void httpRefreshExchangeItem(JSON::Value answer)
    {
        httpExchageItems(answer);
        mRefreshLayer();
    }
};

const RegisteredScreen<PlatinumRingExchangeScene> registered("PlatinumRingExchangeScene");

} // namespace
