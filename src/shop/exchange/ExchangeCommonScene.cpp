#include "game/core/handover/ExchangeVisit.h"
#include "game/core/handover/GashaVisit.h"
#include "game/core/json/FieldReader.h"
#include "game/core/screen/Notice.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "shop/exchange/ItemExchangeSceneBase.h"

#include <algorithm>

using namespace engine;

namespace {

/// An exchange place that the server describes: what it takes, what that is called, and all its pictures. The
/// gacha leads here, and says to which one in `ExchangeVisit`.
class ExchangeCommonScene : public ItemExchangeSceneBase {
public:
    ExchangeCommonScene()
        : ItemExchangeSceneBase(
              {.refusals = {{Refusal::kOtherCodes, "エラーコード:%d\n通信エラーが発生しました"}}},
              {.number = ExchangeVisit::s_exchange_place})
    {
    }
    ~ExchangeCommonScene() override
    {
        ExchangeVisit::s_exchange_key = ExchangeVisit::s_exchange_place = ExchangeVisit::kNowhere;
    }

    void initScene() override
    {
        const bool isForRings = ExchangeVisit::s_exchange_return_id == GashaVisit::kRingsTab;
        buildFrame(isForRings ? "UI_platinumring_exchange_BG.png" : "myp_bg.png");
        ask(Method::kGet, fill("/multipurpose_exchange_places/%d", {ExchangeVisit::s_exchange_key}),
            &ExchangeCommonScene::readPlace);
    }

private:
    void readPlace(JSON::Value answer)
    {
        const JSON::FieldReader read(answer);
        std::string item, unit, priceStart;
        read("quest_exchange_item_id", itemId_);
        read("quest_exchange_item_name", item);
        read("exchange_item_unit", unit);
        read("trade_item_count_prefix", priceStart);
        read("exchange_place_name", shop_.title);
        read("footer_message", advice_);
        read("main_img", place_.picture);
        read("help_btn_img", place_.helpButton);
        read("help_img", place_.help);
        read("exchange_btn_on_img", place_.button.on);
        read("exchange_btn_off_img", place_.button.off);
        read("trade_label_offset_x", place_.button.captionOffset);
        read("exchange_tab_img", tab_);
        place_.button.captionShadow = {1.4f, -1.4f};
        place_.helpPlace = {248, 438};

        shop_.held = shop_.heldInQuestion = "%d" + unit;
        shop_.heldLabel = item + " ";
        shop_.refusals.push_back({kTooLittle, item + "が不足しています。"});
        shop_.question = item + " %d" + unit + "で\n「%s」と交換しますか？";
        place_.price = priceStart + "%d" + unit + "で交換";
        if (isComplete())
            requestOffers();
        else
            Notice{.message = "通信エラーが発生しました\n通信環境の良いところで再度お試しください",
                   .answered = [this](int) { returnBeforeSceneCallback(); }}
                .show(this);
    }

    bool isComplete() const
    {
        const bool hasAllPictures =
            !place_.picture.empty() && !place_.button.on.empty() && !place_.button.off.empty();
        const bool canHelp = place_.helpButton.empty() || !place_.help.empty();
        return !shop_.title.empty() && hasAllPictures && canHelp;
    }

    bool takes(JSON::Value item) const override
    {
        return JSON::getInteger32(item, "quest_exchange_item_id") == itemId_;
    }

    void mShowContent() override
    {
        MainFrame::foot(this)->showMarqueeText(advice_);
        std::erase_if(recipes_, [this](const ExchangeItemRecipe& recipe) { return !isPaidHere(recipe); });
        for (ExchangeItemRecipe& recipe : recipes_)
            putPriceFirst(recipe);
        ItemExchangeSceneBase::mShowContent();
    }
    void mShowTab() override { put(this, tab_, {0, 315}, Anchor::kUpperLeft); }

    bool isPaidHere(const ExchangeItemRecipe& recipe) const
    {
        return !recipe.materials.empty() && recipe.materials.back().questExchangeItemId == itemId_;
    }
    /// An offer may take other things as well. The player is told what it takes of this place's item.
    void putPriceFirst(ExchangeItemRecipe& recipe) const
    {
        std::ranges::stable_partition(recipe.materials, [this](const ExchangeItemRecipe::Material& material) {
            return material.questExchangeItemId == itemId_;
        });
    }

    /// What the player has already, and can have but once, comes last of all.
    void mSortRecipes() override
    {
        ItemExchangeSceneBase::mSortRecipes();
        std::ranges::stable_partition(recipes_, &ExchangeItemRecipe::isPossible);
    }

    void returnBeforeSceneCallback() override
    {
        GashaVisit::sSelectedGashaId =
            std::exchange(ExchangeVisit::s_exchange_return_id, ExchangeVisit::kNowhere);
        ScreenRegister::open("GashaIndexScene");
    }

    int64_t itemId_ = 0; ///< of what the place takes
    std::string advice_, tab_;
};

const RegisteredScreen<ExchangeCommonScene> registered("ExchangeCommonScene");

} // namespace
