// From the tap on a draw button to the screen of the draw: the server offers it, and the player agrees.

#include "gacha/top/GashaIndexScene.h"

#include "gacha/offers/GashaTexts.h"
#include "gacha/top/GashaFooter.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/dialog/QuestUnitMaxPopupLayer.h"

using namespace engine;
using namespace Gasha;

namespace {

constexpr float kDialogHeight = 65;
constexpr Colour kTrialColour{232, 165, 56};

/// A single draw may be free after so many others, a pack by its place in a row of packs.
bool isFree(const GashaInfo& gasha)
{
    const auto* paid = dynamic_cast<const PaymentGashaInfo*>(&gasha);
    if (!paid) return false;
    return paid->quantity > 1 ? paid->isContinuityGashaFree()
                              : paid->enableDrawCountBonus && paid->canDrawFree;
}

} // namespace

void GashaIndexScene::menuGashaCallback()
{
    if (footer()->isTouched()) return;
    switch (selected_->tag()) {
    case kBoxDetail: return showBoxGashaDetail();
    case kBoxReset: return showBoxGashaResetConfirmDialog();
    case kBoxHowto: return showBoxGashaHowto();
    case kTrialResult: return mTrialGashaCallback();
    case kNarrowTrialResult: return mTrialNarrowGashaCallback();
    default: break;
    }
    if (!selected_->attribute) return;
    const GashaInfo& gasha = *selected_->attribute;
    if (gasha.workable)
        ask(Method::kGet,
            fill(selected_->tag() == kCeeLo ? "/ceelos/%d/confirm" : "/gashas/%d/confirm", {gasha.id}),
            &GashaIndexScene::mCheckSubMaintenanceConfirmInfo);
    else if (isLesson())
        leaveLesson(Lessons::Gasha::kGoodbye);
    else if (gasha.nonWorkableMessage == Msg::kUnitBoxMax)
        QuestUnitMaxPopupLayer::showFullBox(this, Msg::kUnitOverAlert);
    else
        showShortage();
}

void GashaIndexScene::mCheckSubMaintenanceConfirmInfo(JSON::Value answer)
{
    mLoadSubMaintenanceInfos(answer);
    if (!isLesson() && mCheckSubMaintenance(kGasha))
        return mShowSubMaintenanceDialog(
            this, [] {}, mGetSubMaintenanceMessage(kGasha));
    mCreateConfirmDialog(JSON::getInteger64(answer, "transaction_id"));
}

/// What a dialog says about the selected draw and its price.
GashaIndexScene::Price GashaIndexScene::priceOfSelected() const
{
    const GashaInfo& gasha = *selected_->attribute;
    const std::string diamonds = Msg::kGashaRequiredDia(HeaderData::getData().getPoint());
    switch (selected_->tag()) {
    case kBeginners:
        return {Msg::kGashaBeginnerTitle, Msg::kGashaBeginnerValue(gasha.price), Msg::kGashaHaveDia,
                diamonds};
    case kLimitedBeginners:
        return {Msg::kGashaBeginnerTitle, Msg::kGashaBeginnerLimitedValue(gasha.price), Msg::kGashaHaveDia,
                diamonds};
    case kTrial:
        return {Msg::kGashaChallengeTitle, Msg::kGashaChallengeValue, "", Msg::kGashaChallengeValueInfo,
                kTrialColour};
    case kNarrowTrial:
        return {Msg::kGashaChallengeNarrowTitle, Msg::kGashaChallengeValue, "",
                Msg::kGashaChallengeNarrowValueInfo, kTrialColour};
    case kFriendSingle:
        return {Msg::kGashaFriendTitle, Msg::kGashaFriendValue(kFriendPrice), Msg::kGashaFriendPoint,
                std::to_string(offers_.friendPoint)};
    case kFriendMulti:
        return {Msg::kGashaFriendTitle,
                Msg::kGashaFriendValueMulti(gasha.quantity * kFriendPrice, gasha.quantity),
                Msg::kGashaFriendPoint, std::to_string(offers_.friendPoint)};
    case kTicket:
        return {gasha.name, Msg::kGashaTicketValue(gasha.name, gasha.quantity), Msg::kGashaHaveTicket,
                Msg::kGashaRequiredTicket(dynamic_cast<const TicketGashaInfo&>(gasha).ticketCount)};
    case kNarrowSingle:
    case kNarrowPack:
    case kCeeLo: {
        const std::string title = texts_.getString("dialog_title");
        if (isFree(gasha))
            return {title, fill(texts_.getString("dialog_bonus_confirm_text"), {gasha.name}),
                    texts_.getString("dialog_use_dpoint_prefix"), Msg::kGashaDiaFree};
        return {title, fill(texts_.getString("dialog_confirm_text"), {gasha.price, gasha.name}),
                texts_.getString("dialog_has_dpoint_prefix"),
                fill(texts_.getString("dialog_dpoint_count_suffix"), {offers_.paidDPoint})};
    }
    default:
        if (isFree(gasha))
            return {Msg::kGashaDiaTitle, Msg::kGashaBonusValue(gasha.name), Msg::kGashaConsumptionDia,
                    Msg::kGashaDiaFree};
        return {Msg::kGashaDiaTitle, Msg::kGashaDiaValue(gasha.price, gasha.name), Msg::kGashaHaveDia,
                diamonds};
    }
}

GashaDraw::Kind GashaIndexScene::kindOfSelected() const
{
    switch (selected_->tag()) {
    case kSingle:
    case kNarrowSingle: return GashaDraw::kSingle;
    case kPack:
    case kNarrowPack:
    case kBeginners:
    case kLimitedBeginners: return GashaDraw::kPack;
    case kTrial: return GashaDraw::kTrial;
    case kNarrowTrial: return GashaDraw::kTrialNarrow;
    case kFriendSingle: return GashaDraw::kFriend;
    case kFriendMulti: return GashaDraw::kFriendMulti;
    case kBoxSingle: return GashaDraw::kBox;
    case kBoxPack: return GashaDraw::kBoxPack;
    case kTicket: return selected_->attribute->quantity > 1 ? GashaDraw::kTicketPack : GashaDraw::kTicket;
    default: return GashaDraw::kNone;
    }
}

/// Leaves the draw for its screen before the player has agreed: that screen opens only then.
void GashaIndexScene::mCreateConfirmDialog(int64_t transactionId)
{
    const GashaInfo& gasha = *selected_->attribute;
    const int tag = selected_->tag();
    Price price = priceOfSelected();
    GashaDraw::reset();
    if (tag == kCeeLo) {
        CeeLoDraw::sCeeLoId = gasha.id;
        CeeLoDraw::sTransactionId = transactionId;
    } else {
        const bool isForFriendPoints = tag == kFriendSingle || tag == kFriendMulti;
        GashaDraw::mGashaID = gasha.id;
        GashaDraw::mGashaTag = kindOfSelected();
        GashaDraw::mTransactionId = isForFriendPoints ? 0 : transactionId;
    }
    // Without a transaction there is nothing to pay.
    if (tag == kSingle && transactionId == 0)
        price = {gasha.name, fill("%sを引きますか?", {gasha.name}), "", "", kBlack};

    const Ref<KemoDialog> dialog = KemoDialog::createDialogGashaConfirm(
        price.title, price.text, price.label, price.value, price.colour, kDialogHeight, "");
    dialog->mSetTarget(this, &GashaIndexScene::didCloseConfirmDialog);
    dialog->mShowDialog(this, KemoDialog::kPlace, kDrawDialogTag);
}

void GashaIndexScene::didCloseConfirmDialog(KemoDialog* dialog)
{
    if (dialog->result() != KemoDialog::kYes) return;
    if (selected_->tag() == kCeeLo) {
        ScreenRegister::open("CeeLoScene");
        return;
    }
    if (isLesson()) return leaveLesson(Lessons::Gasha::kFirstDraw);
    ScreenRegister::open("GashaScene");
}

/// To the draw, or past it: nobody may be caught in a lesson because the diamonds are spent, say by a draw
/// whose answer was lost.
void GashaIndexScene::leaveLesson(Lessons::Gasha::Step next)
{
    Lessons::GashaIndex::sCurrentTutorialStep = Lessons::GashaIndex::kNone;
    Lessons::Gasha::sCurrentTutorialStep = next;
    ScreenRegister::open("GashaScene");
}

// Draws that can't be had
// ----------------------------------------------------------------------------------------------------

void GashaIndexScene::showShortage()
{
    std::string shortage;
    switch (selected_->tag()) {
    case kSingle:
    case kPack:
    case kBoxSingle:
    case kBoxPack:
    case kBeginners:
    case kLimitedBeginners: shortage = Msg::kGashaDiaNotEnough; break;
    case kNarrowSingle:
    case kNarrowPack:
    case kCeeLo: shortage = texts_.getString("dialog_shortage_text"); break;
    default: {
        const Ref<KemoDialog> dialog = KemoDialog::createDialogOK(selected_->attribute->nonWorkableMessage);
        return dialog->mShowDialog(this, KemoDialog::kPlace, kDrawDialogTag);
    }
    }
    const Price price = priceOfSelected();
    const Ref<KemoDialog> dialog = KemoDialog::createDialogGashaConfirm(
        price.title, price.text, Gasha::Image::kGashaBtnCancel, Gasha::Image::kGashaBtnBuy, price.label,
        price.value, price.colour, kDialogHeight, shortage);
    dialog->mSetTarget(this, &GashaIndexScene::mCallbackGashaShop);
    dialog->mShowDialog(this, KemoDialog::kPlace, kDrawDialogTag);
}

void GashaIndexScene::mCallbackGashaShop(KemoDialog* dialog)
{
    if (dialog->result() == KemoDialog::kYes) ScreenRegister::open("ShopScene", ScreenChange::Push);
}

// The units of today's trials, which wait for a decision. What the screens show was left when the tab was
// filled.

void GashaIndexScene::mTrialGashaCallback()
{
    ScreenRegister::open("TrialGashaScene", ScreenChange::Push);
}

void GashaIndexScene::mTrialNarrowGashaCallback()
{
    ScreenRegister::open("TrialNarrowGashaScene", ScreenChange::Push);
}
