// The player's box: what it still holds, and how it's filled anew.

#include "gacha/top/GashaIndexScene.h"

#include "gacha/offers/BoxGashaDetailLayer.h"
#include "gacha/offers/GashaTexts.h"
#include "game/core/handover/GashaVisit.h"
#include "game/core/text/fill.h"
#include "game/ui/dialog/CommonPopupLayer.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/help/HelpImageLayer.h"

using namespace engine;

namespace Msg = Gasha::Msg;

namespace {

constexpr float kDialogHeight = 65;

} // namespace

void GashaIndexScene::showBoxGashaHowto()
{
    showHelpImage(HelpImageLayer::kBoxGashaHelpImageFileName);
}

// What it holds
// ----------------------------------------------------------------------------------------------------

void GashaIndexScene::showBoxGashaDetail()
{
    ask(Method::kGet, fill("/gashas/%d/user_gasha_box", {offers_.box->id}),
        &GashaIndexScene::showBoxGashaHttpResultPopup);
}

void GashaIndexScene::showBoxGashaHttpResultPopup(JSON::Value answer)
{
    BoxGashaDetailLayer box;
    box.createGashaDetailData(answer);
    const auto [list, resetMenu] = box.createGashaDetailPopup(
        offers_.boxCount, bind(this, &GashaIndexScene::showBoxGashaResetConfirmDialog));
    if (!list) return;
    const Ref<CommonPopupLayer> popup = showDetailPopup(list, 400, {10, 32});
    popup->setOpenedCallback(bind(resetMenu, [resetMenu = resetMenu] { resetMenu->setEnabled(true); }));
    boxDetails_ = popup;
}

// Filling it anew
// ----------------------------------------------------------------------------------------------------

void GashaIndexScene::showBoxGashaResetConfirmDialog()
{
    constexpr Point kRaised{0, 9};
    const Ref<KemoDialog> dialog = KemoDialog::createDialogTipsYesNo(
        Msg::kBoxResetTitle, Msg::kBoxResetHeading, Msg::kBoxResetValue,
        {Gasha::Image::kGashaBoxResetBtn, kRaised}, {"unit_support_btn_cancel.png", kRaised}, Align::Left, 0,
        kDialogHeight);
    dialog->mSetTarget(this, &GashaIndexScene::callbackBoxGashaResetConfirm);
    dialog->mShowDialog(this);
}

void GashaIndexScene::callbackBoxGashaResetConfirm(KemoDialog* dialog)
{
    if (dialog->result() != KemoDialog::kYes) return;
    GashaVisit::sSelectedGashaId = offers_.box->id; // whatever comes of it, the list is built anew
    ask(Method::kPut, fill("/gashas/%d/gasha_box_reset", {offers_.box->id}), &GashaIndexScene::didResetBox);
}

void GashaIndexScene::didResetBox()
{
    showBoxIsFull(Msg::kBoxResetCompleteValueDetail, &GashaIndexScene::closeBoxGashaResetPopupCallback);
}

/// The list is built anew, and then the details of the new box open.
void GashaIndexScene::closeBoxGashaResetPopupCallback()
{
    hasNewBox_ = true;
    closeBoxDetails();
    refreshGashaIndexView();
}

void GashaIndexScene::openNewBox()
{
    if (std::exchange(hasNewBox_, false) && offers_.box) showBoxGashaDetail();
}

void GashaIndexScene::closeBoxDetails()
{
    if (CommonPopupLayer* details = boxDetails_) details->noAnimationclose();
}

/// The last draw has emptied the box, and the server has filled it again.
void GashaIndexScene::showBoxGashaAutoResetAnnounce()
{
    if (std::exchange(GashaVisit::sBoxGashaAutoResetFlag, false))
        showBoxIsFull(Msg::kBoxResetCompleteValueDetail2, &GashaIndexScene::closeGashaBonusPopupCallBack);
}

void GashaIndexScene::showBoxIsFull(const std::string& detail, void (GashaIndexScene::*closed)())
{
    constexpr float kRaised = 8;
    const Ref<KemoDialog> dialog =
        KemoDialog::createDialogTipsOK(Msg::kBoxResetCompleteTitle, Msg::kBoxResetCompleteValue, detail,
                                       Align::Left, kRaised, kDialogHeight);
    dialog->mSetTarget(this, closed);
    dialog->mShowDialog(this);
}
