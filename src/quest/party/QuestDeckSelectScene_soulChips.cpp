// Soul chips are bought back with gold: one of a member's, or all of the team's.

#include "quest/party/QuestDeckSelectScene.h"

#include "game/core/records/UnitCacheController.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/bar/GlobalHeader.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/dialog/CommonPopupLayer.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/layer/MainFrame.h"

using namespace engine;

namespace {

enum RefusalCode { kFullAlready = 13001, kTooLittleGold = 13002, kUnitHasChanged = 13003 };

void leaveWithStaleTeams(std::string_view screen)
{
    UserDeckData::sharedUserDeckData().setUpdateNeeded(true);
    ScreenRegister::open(screen);
}

} // namespace

void QuestDeckSelectScene::requestSoulChipRecoveryAsynchronous(const UserCardInfo& member)
{
    const int64_t id = member.userCardId;
    const int32_t price = member.recoverLifePointMoney;
    ask(Method::kPut, fill("/user_cards/%lld/recover_life_point", {id}),
        {{"request_key", UtilFunc::getGuid()},
         {"recover_amount", 1},
         {"total_recover_life_point_money", price}},
        [id](QuestDeckSelectScene& screen, JSON::Value answer) {
            screen.didRecoverOne(id, answer.getValue("recovery_result"));
        },
        {.refused = [price](QuestDeckSelectScene& screen, const Refusal& refusal) {
            screen.mHandleErrorSoulChipRecover(refusal, price);
        }});
}

void QuestDeckSelectScene::didRecoverOne(int64_t userCardId, JSON::Value result)
{
    if (!takeRecovery(result)) return;
    if (!overview_) return giveUpRecovery("レイヤー取得エラー");
    overview_->updateSoulChipInformation(userCardId, JSON::getInteger32(result, "current_life_point"),
                                         JSON::getInteger32(result, "recover_life_point_money"));
    tell("魂チップをひとつ回復しました。");
}

void QuestDeckSelectScene::showConfirmationSoulChipRecoveryDialog(int gold,
                                                                  const std::function<void(bool)>& answered)
{
    const Ref<KemoDialog> dialog = KemoDialog::createDialogWithTitle(
        fill("%dGoldを消費して、\n魂チップを全回復しますか？", {gold}), "魂チップ回復");
    dialog->mSetTarget(this,
                       [answered, asking = dialog.get()] { answered(asking->result() == KemoDialog::kYes); });
    dialog->mShowDialog(this);
}

void QuestDeckSelectScene::requestHttpSoulChipFullRecovery(const Body& body, const Callback& recovered)
{
    int32_t price = 0;
    if (const UserDeckInfo* team = getCurrentDeckInfo())
        for (const UserDeckInfo::Member& member : team->members)
            price += member.card.fullRecoverLifePointMoney;
    ask(Method::kPut, "/user_cards/full_recover_life_point", body,
        [recovered](QuestDeckSelectScene& screen, JSON::Value answer) {
            screen.didRecoverAll(answer.getValue("recovery_result"), recovered);
        },
        {.refused = [price](QuestDeckSelectScene& screen, const Refusal& refusal) {
            screen.mHandleErrorSoulChipRecover(refusal, price);
        }});
}

void QuestDeckSelectScene::didRecoverAll(JSON::Value result, const Callback& recovered)
{
    if (!takeRecovery(result) || !overview_) return;
    for (const JSON::Value unit : result.getValue("current_life_point_info"))
        overview_->updateSoulChipInformation(JSON::getInteger64(unit, "user_card_id"),
                                             JSON::getInteger32(unit, "current_life_point"), 0);
    recovered();
    tell("魂チップを回復しました。", bind(this, &QuestDeckSelectScene::mCallbackCloseSoulChipRecoveryPopup));
}

void QuestDeckSelectScene::mCallbackCloseSoulChipRecoveryPopup()
{
    if (CommonPopupLayer* popup = child<CommonPopupLayer>(CommonPopupLayer::kPlace)) popup->scaleClose();
    if (sSoulChipPopups.bet) sSoulChipPopups.bet(*this);
}

/// What both answers have in common. False for one that can't be used.
bool QuestDeckSelectScene::takeRecovery(JSON::Value result)
{
    UnitCacheController::getUnitCacheController().setNeedsUpdate(true);
    UserDeckData::sharedUserDeckData().setUpdateNeeded(true);
    if (!result) {
        giveUpRecovery("処理結果取得エラー");
        return false;
    }
    HeaderData::getData().setMoney(JSON::getInteger32(result, "current_money"));
    MainFrame::header(this)->getView()->updateMoney(HeaderData::getData().getMoney());
    return true;
}

void QuestDeckSelectScene::mHandleErrorSoulChipRecover(const Refusal& refusal, int32_t price)
{
    if (!overview_) return giveUpRecovery("レイヤー取得エラー");
    switch (refusal.code) {
    case kFullAlready: return tell(fill("魂チップは既に全回復しています。\n\n[code] %d", {refusal.code}));
    case kTooLittleGold:
        return tell(fill("Goldが不足しています。[%d]\n\n必要Gold：%d\n不足Gold：%d",
                         {refusal.code, price, price - HeaderData::getData().getMoney()}));
    case kUnitHasChanged: return tell(refusal.text(), bind(this, [] { leaveWithStaleTeams("MyPageScene"); }));
    default: return tell("魂チップ回復処理で通信エラーが発生しました。\n\n[code] unknown");
    }
}

void QuestDeckSelectScene::giveUpRecovery(const char* reason)
{
    const Ref<KemoDialog> dialog = KemoDialog::createDialogOK(
        fill("魂チップ回復処理において、エラーが発生しました。\n\n[%s]", {reason}), "タイトルへ");
    dialog->mSetTarget(this, [] { leaveWithStaleTeams("StartScene"); });
    dialog->mShowDialog(this);
}
