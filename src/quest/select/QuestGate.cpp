#include "quest/select/QuestGate.h"

#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/GlobalHeader.h"
#include "game/ui/bar/HeaderView.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/dialog/QuestUnitMaxPopupLayer.h"
#include "game/ui/layer/MainFrame.h"
#include "quest/map/QuestChoice.h"

using namespace engine;

namespace {

constexpr int kPrice = 1;
constexpr int kAlreadyFull = 7001;

} // namespace

bool QuestGate::admits(const StageMapQuestInfo& quest)
{
    return validateStamina(QuestChoice::getStaminaCost(quest)) &&
           !QuestUnitMaxPopupLayer::showIfOverfull(&screen_);
}

bool QuestGate::validateStamina(int cost)
{
    HeaderData& player = HeaderData::getData();
    if (player.getMaxStamina() < cost)
        tell("クエストに必要な行動力がたりません。");
    else if (player.getCurrentStamina() < cost)
        mShowStaminalessDialog();
    else
        return true;
    return false;
}

void QuestGate::mShowStaminalessDialog()
{
    const int diamonds = HeaderData::getData().getPoint();
    std::string text =
        fill("ダイヤ1個を使用して行動力を全回復させることができます。\nダイヤ所持数 : %d", {diamonds});
    if (diamonds >= kPrice) text += fill("　⇒　%d", {diamonds - kPrice});
    askToPay(text, "行動力がたりません", &QuestGate::wantRecovery);
}

void QuestGate::wantRecovery()
{
    if (HeaderData::getData().getPoint() < kPrice)
        return askToPay("行動力回復に必要なダイヤがありません。\nショップへ行って購入しますか？",
                        "ダイヤがたりません", &QuestGate::mGotoShopScene);
    Transaction::confirm(
        front_, "/stamina_recovery/confirm", "/stamina_recovery/execute",
        [gate = Weak<QuestGate>(this)](RequestFront&, const Transaction& offered, JSON::Value) {
            if (gate) gate->confirmRecovery(offered);
        });
}

void QuestGate::mGotoShopScene()
{
    ScreenRegister::open("ShopScene", ScreenChange::Push);
}

void QuestGate::confirmRecovery(const Transaction& offered)
{
    recovery_ = offered;
    askToPay(fill("ダイヤを%d個消費して行動力を全回復します。\nよろしいですか？", {kPrice}),
             "行動力を全回復します", &QuestGate::executeStaminaRecovery);
}

void QuestGate::executeStaminaRecovery()
{
    if (!recovery_.hasId()) return;
    recovery_.execute(front_, {this, &QuestGate::didRecover},
                      {.refused = {this, &QuestGate::recoveryRefused}});
}

void QuestGate::didRecover()
{
    HeaderData& player = HeaderData::getData();
    player.addPoint(-kPrice);
    player.staminaRecoveryAll(true);
    if (auto* header = screen_.child<GlobalHeader>(MainFrame::kHeaderTag)) header->getView()->refresh();
    QuestChoice::sUserInfoEnable = false;
    tell("行動力が全回復しました。");
}

void QuestGate::recoveryRefused(const Refusal& refusal)
{
    refusal.tell(&screen_, {{kAlreadyFull, "行動力は回復済みです。"}});
}

void QuestGate::askToPay(const std::string& text, const std::string& title, Step yes)
{
    Ref<KemoDialog> dialog = KemoDialog::createDialogWithTitleAndTokusho(text, title);
    dialog->mSetTarget(this, [this, yes](KemoDialog* answered) {
        if (answered->result() == KemoDialog::kYes) (this->*yes)();
    });
    dialog->mShowDialog(&screen_);
}

void QuestGate::tell(const std::string& text)
{
    KemoDialog::createDialogOK(text)->mShowDialog(&screen_);
}
