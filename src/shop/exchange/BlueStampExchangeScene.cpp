#include "game/core/screen/ScreenRegister.h"
#include "game/ui/bar/TabBar.h"
#include "game/ui/help/HelpImageLayer.h"
#include "shop/exchange/ItemExchangeSceneBase.h"

using namespace engine;

namespace {

/// The stamps of the side maps buy units and items.
class BlueStampExchangeScene : public ItemExchangeSceneBase {
public:
    BlueStampExchangeScene()
        : ItemExchangeSceneBase({.title = "ブルースタンプ",
                                 .question = "ブルースタンプ%d個で\n「%s」と交換しますか？",
                                 .heldLabel = "ブルースタンプ所持数： ",
                                 .held = "%d枚",
                                 .advice = "blue_stamp_exchange",
                                 .refusals = {{kTooLittle, "ブルースタンプが不足しています。"}}},
                                {.number = 1,
                                 .picture = "qst_4bluestamp_mainimage_ver440.png",
                                 .price = "スタンプ%d個で交換",
                                 .button = {.on = "qst_4bluestamp_btn_exchange.png",
                                            .off = "qst_4bluestamp_btn_exchange_off.png",
                                            .captionOffset = 10},
                                 .helpButton = "qst_4bluestamp_btn_help.png",
                                 .helpPlace = {250, 435},
                                 .help = HelpImageLayer::kBlueStampExchange})
    {
    }

private:
    bool takes(JSON::Value item) const override
    {
        constexpr int32_t kBlueStamp = 1;
        return JSON::getInteger32(item, "quest_exchange_item_id") == kBlueStamp;
    }

    void mShowTab() override
    {
        addChild(TabBar::create(
            {{"qst_4bluestamp_tab_unit_on.png", "qst_4bluestamp_tab_unit_off.png", {80, 305}},
             {"qst_4bluestamp_tab_item_on.png", "qst_4bluestamp_tab_item_off.png", {240, 305}}},
            kUnits, [this](int tab) { mReloadLayer(tab); }));
    }

    void mReloadLayer(int tab)
    {
        tab_ = tab;
        mRefreshLayer();
        list()->scrollToTop();
    }

    bool IsShowContents(const ExchangeItemRecipe& recipe) const override
    {
        return recipe.tabType == (tab_ == kUnits ? "card" : "item");
    }

    enum Tab { kUnits, kItems };
    int tab_ = kUnits;
};

const RegisteredScreen<BlueStampExchangeScene> registered("BlueStampExchangeScene");

} // namespace
