#include "game/core/handover/ExchangeVisit.h"
#include "game/core/handover/GashaVisit.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/help/HelpImageLayer.h"
#include "game/ui/layer/Curtain.h"
#include "game/ui/layer/put.h"
#include "shop/exchange/ItemExchangeSceneBase.h"

using namespace engine;

namespace {

/// The points of the time attacks buy units and items. It leads back to where it was opened.
class TimeAttackExchangeScene : public ItemExchangeSceneBase {
public:
    TimeAttackExchangeScene()
        : ItemExchangeSceneBase({.title = "タイムアタック交換所",
                                 .question = "%dTPで\n「%s」と交換しますか？",
                                 .heldLabel = "TP： ",
                                 .heldInQuestion = "%d",
                                 .held = "%dTP",
                                 .advice = "time_attack_exchange",
                                 .refusals = {{kTooLittle, "TPが不足しています。"}}},
                                {.number = 4,
                                 .picture = "timeattack_exchange_mainimage.png",
                                 .price = "%dTPで交換",
                                 .button = {.on = "timeattack_exchange_btn_on.png",
                                            .off = "timeattack_exchange_btn_off.png",
                                            .captionOffset = 10,
                                            .captionShadow = {1.4f, -1.4f}},
                                 .helpButton = "timeattack_exchange_btn_help.png",
                                 .helpPlace = {255, 397},
                                 .help = HelpImageLayer::kTimeAttackExchange})
    {
    }

    void initScene() override
    {
        ItemExchangeSceneBase::initScene();
        if (comesFromQuest()) Curtain::rise(this, 0.7f, {}, 0, Curtain::kOverFoot);
    }

private:
    static bool comesFromQuest() { return ExchangeVisit::sReturnPlace == ExchangeVisit::kTimeAttack; }

    bool takes(JSON::Value item) const override
    {
        constexpr int32_t kTimePoint = 6;
        return JSON::getInteger32(item, "item_type") == kTimePoint;
    }

    void mShowTab() override { put(this, "timeattack_exchange_tab.png", {0, 315}, Anchor::kUpperLeft); }

    void returnBeforeSceneCallback() override
    {
        if (comesFromQuest())
            return Curtain::fall(this, 0.5f, Curtain::kOverFoot, bind(this, [this] {
                                     after<&TimeAttackExchangeScene::returnToQuest>(0.3f);
                                 }));
        GashaVisit::sSelectedGashaId = GashaVisit::kTimeAttackTab;
        ScreenRegister::open("GashaIndexScene");
    }
    void returnToQuest() { ScreenRegister::open("QuestTimeAttackScene"); }
};

const RegisteredScreen<TimeAttackExchangeScene> registered("TimeAttackExchangeScene");

} // namespace
