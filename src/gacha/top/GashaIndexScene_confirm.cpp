// From the tap on a draw button to the screen of the draw: the server offers it, and the player agrees.

#include "gacha/top/GashaIndexScene.h"

#include "gacha/offers/GashaTexts.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/bar/GlobalFooter.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/dialog/QuestUnitMaxPopupLayer.h"

#include <algorithm>

using namespace engine;
using namespace Gasha;

namespace {

constexpr Colour kTrialColour{232, 165, 56};

/// A single draw may be free after so many others, a pack by its place in a row of packs.
bool isFree(const GashaInfo& gasha)
{
    const auto* paid = dynamic_cast<const PaymentGashaInfo*>(&gasha);
    if (!paid) return false;
    return paid->quantity > 1 ? paid->isContinuityGashaFree()
                              : paid->enableDrawCountBonus && paid->canDrawFree;
}

/// A purchase that was finished since the offers came has brought so many.
int lateDiamonds(const GashaOffers& offers)
{
    return HeaderData::getData().getPoint() - offers.getTotalDPoint();
}

// What a dialog says of a draw and its price
// ----------------------------------------------------------------------------------------------------

using Price = KemoDialog::Price;

Price ofDiamonds(const char* title, const std::string& message)
{
    const std::string owned = Msg::kGashaRequiredDia(HeaderData::getData().getPoint());
    return {title, message, Msg::kGashaHaveDia, {owned}};
}

Price inDiamonds(const GashaInfo& gasha, const GashaOffers&)
{
    if (!isFree(gasha)) return ofDiamonds(Msg::kGashaDiaTitle, Msg::kGashaDiaValue(gasha.price, gasha.name));
    return {Msg::kGashaDiaTitle,
            Msg::kGashaBonusValue(gasha.name),
            Msg::kGashaConsumptionDia,
            {Msg::kGashaDiaFree}};
}

Price forBeginners(const GashaInfo& gasha, const GashaOffers&)
{
    return ofDiamonds(Msg::kGashaBeginnerTitle, Msg::kGashaBeginnerValue(gasha.price));
}

Price forBeginnersForATime(const GashaInfo& gasha, const GashaOffers&)
{
    return ofDiamonds(Msg::kGashaBeginnerTitle, Msg::kGashaBeginnerLimitedValue(gasha.price));
}

Price inPaidDiamonds(const GashaInfo& gasha, const GashaOffers& offers)
{
    const LiteralReader texts = LiteralReader::create("gasha_top");
    const std::string title = texts.getString("dialog_title");
    if (isFree(gasha))
        return {title,
                fill(texts.getString("dialog_bonus_confirm_text"), {gasha.name}),
                texts.getString("dialog_use_dpoint_prefix"),
                {Msg::kGashaDiaFree}};
    const int owned = offers.paidDPoint + lateDiamonds(offers);
    return {title,
            fill(texts.getString("dialog_confirm_text"), {gasha.price, gasha.name}),
            texts.getString("dialog_has_dpoint_prefix"),
            {fill(texts.getString("dialog_dpoint_count_suffix"), {owned})}};
}

Price onTrial(const GashaInfo&, const GashaOffers&)
{
    return {Msg::kGashaChallengeTitle,
            Msg::kGashaChallengeValue,
            "",
            {Msg::kGashaChallengeValueInfo, kTrialColour}};
}

Price onNarrowTrial(const GashaInfo&, const GashaOffers&)
{
    return {Msg::kGashaChallengeNarrowTitle,
            Msg::kGashaChallengeValue,
            "",
            {Msg::kGashaChallengeNarrowValueInfo, kTrialColour}};
}

Price inFriendPoints(const GashaInfo&, const GashaOffers& offers)
{
    return {Msg::kGashaFriendTitle,
            Msg::kGashaFriendValue(GashaOffers::kFriendPrice),
            Msg::kGashaFriendPoint,
            {std::to_string(offers.friendPoint)}};
}

Price inManyFriendPoints(const GashaInfo& gasha, const GashaOffers& offers)
{
    return {Msg::kGashaFriendTitle,
            Msg::kGashaFriendValueMulti(gasha.quantity * GashaOffers::kFriendPrice, gasha.quantity),
            Msg::kGashaFriendPoint,
            {std::to_string(offers.friendPoint)}};
}

Price inTickets(const GashaInfo& gasha, const GashaOffers&)
{
    return {gasha.name,
            Msg::kGashaTicketValue(gasha.name, gasha.quantity),
            Msg::kGashaHaveTicket,
            {Msg::kGashaRequiredTicket(dynamic_cast<const TicketGashaInfo&>(gasha).ticketCount)}};
}

std::string tooFewDiamonds()
{
    return Msg::kGashaDiaNotEnough;
}

std::string tooFewPaidDiamonds()
{
    return LiteralReader::create("gasha_top").getString("dialog_shortage_text");
}

} // namespace

/// All that differs from one draw button to another.
struct GashaIndexScene::DrawKind {
    ButtonTag button;
    GashaDraw::Kind kind;
    Price (*price)(const GashaInfo&, const GashaOffers&);
    /// Said beside the price when the player can't pay it. Without one the server's message stands alone.
    std::string (*shortage)() = nullptr;
};

const GashaIndexScene::DrawKind* GashaIndexScene::selectedDraw() const
{
    static constexpr DrawKind kDraws[] = {
        {kSingle, GashaDraw::kSingle, inDiamonds, tooFewDiamonds},
        {kPack, GashaDraw::kPack, inDiamonds, tooFewDiamonds},
        {kBoxSingle, GashaDraw::kBox, inDiamonds, tooFewDiamonds},
        {kBoxPack, GashaDraw::kBoxPack, inDiamonds, tooFewDiamonds},
        {kBeginners, GashaDraw::kPack, forBeginners, tooFewDiamonds},
        {kLimitedBeginners, GashaDraw::kPack, forBeginnersForATime, tooFewDiamonds},
        {kNarrowSingle, GashaDraw::kSingle, inPaidDiamonds, tooFewPaidDiamonds},
        {kNarrowPack, GashaDraw::kPack, inPaidDiamonds, tooFewPaidDiamonds},
        {kCeeLo, GashaDraw::kNone, inPaidDiamonds, tooFewPaidDiamonds},
        {kTrial, GashaDraw::kTrial, onTrial},
        {kNarrowTrial, GashaDraw::kTrialNarrow, onNarrowTrial},
        {kFriendSingle, GashaDraw::kFriend, inFriendPoints},
        {kFriendMulti, GashaDraw::kFriendMulti, inManyFriendPoints},
        {kTicket, GashaDraw::kTicket, inTickets},
        {kTicketPack, GashaDraw::kTicketPack, inTickets},
    };
    const auto* found = std::ranges::find(kDraws, selected_->tag(), &DrawKind::button);
    return found == std::end(kDraws) ? nullptr : found;
}

/// Those that the player could pay such a draw with.
int GashaIndexScene::diamondsWhenOffered(const DrawKind& draw) const
{
    return draw.shortage == tooFewPaidDiamonds ? offers_.paidDPoint : offers_.getTotalDPoint();
}

/// The diamonds for it were missing, and have come meanwhile. Whether anything else is in the way the server
/// knows; a full box has a page of its own.
bool GashaIndexScene::canBePaidNow(const GashaInfo& gasha) const
{
    const int before = diamondsWhenOffered(*selectedDraw());
    return gasha.nonWorkableMessage != Msg::kUnitBoxMax && before < gasha.price &&
           before + lateDiamonds(offers_) >= gasha.price;
}

// Asking
// ----------------------------------------------------------------------------------------------------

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
    if (!selected_->attribute || !selectedDraw()) return;
    const GashaInfo& gasha = *selected_->attribute;
    if (gasha.workable || canBePaidNow(gasha))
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

/// Leaves the draw for its screen before the player has agreed: that screen opens only then.
void GashaIndexScene::mCreateConfirmDialog(int64_t transactionId)
{
    const GashaInfo& gasha = *selected_->attribute;
    const DrawKind& draw = *selectedDraw();
    GashaDraw::reset();
    if (draw.button == kCeeLo) {
        CeeLoDraw::sCeeLoId = gasha.id;
        CeeLoDraw::sTransactionId = transactionId;
    } else {
        const bool isForFriendPoints = draw.button == kFriendSingle || draw.button == kFriendMulti;
        GashaDraw::mGashaID = gasha.id;
        GashaDraw::mGashaTag = draw.kind;
        GashaDraw::mTransactionId = isForFriendPoints ? 0 : transactionId;
    }
    // Without a transaction there is nothing to pay.
    const bool isPaid = draw.button != kSingle || transactionId != 0;
    const Ref<KemoDialog> dialog = KemoDialog::createDialogGashaConfirm(
        isPaid ? draw.price(gasha, offers_) : Price{gasha.name, fill("%sを引きますか?", {gasha.name})});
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
    const GashaInfo& gasha = *selected_->attribute;
    const DrawKind& draw = *selectedDraw();
    // More of them don't help where a draw is used up.
    const bool lacksDiamonds = diamondsWhenOffered(draw) < gasha.price || gasha.nonWorkableMessage.empty();
    if (!draw.shortage || !lacksDiamonds)
        return KemoDialog::createDialogOK(gasha.nonWorkableMessage)
            ->mShowDialog(this, KemoDialog::kPlace, kDrawDialogTag);
    Price price = draw.price(gasha, offers_);
    price.error = {draw.shortage()};
    const Ref<KemoDialog> dialog = KemoDialog::createDialogGashaConfirm(
        price, {.yes = Gasha::Image::kGashaBtnBuy, .no = Gasha::Image::kGashaBtnCancel});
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
