// How the player takes what the gift box holds, and what follows from it.

#include "home/gifts/PresentScene.h"

#include "battle/store/AutoFavorite.h"
#include "framework/ui/CXToast.h"
#include "framework/ui/GXListView.h"
#include "game/core/handover/HomeState.h"
#include "game/core/net/Fresh.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/FooterData.h"
#include "game/ui/bar/GlobalFooter.h"
#include "game/ui/dialog/ItemListDialog.h"
#include "game/ui/dialog/QuestUnitMaxPopupLayer.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/MainFrame.h"
#include "home/gifts/ReceiveDataDetailPopup.h"
#include "units/growth/EnhancementOverlay.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr float kDialogHeight = 200;

/// A long message scrolls.
Ref<Node> createMessage(const std::string& text)
{
    constexpr FontDefinition kText{.box = {210, 0}, .align = Align::Left, .shadow = kStandardShadow};
    const Ref<GXListView> list = GXListView::create({55, 305}, {210, 95});
    list->setMargin(10, 0, 10, 0);
    list->addItem(KemoLabelTTF::create(text, kText));
    list->buildListView();
    return list;
}

} // namespace

// --- One gift

void PresentScene::showPopup(size_t index)
{
    if (index >= gifts_.size()) return;
    selected_ = gifts_[index];
    constexpr const char *kReceive = "cmn_btn_receive.png", *kOk = "cmn_btn_ok.png";
    const Ref<Node> message = createMessage(selected_.message);
    const bool hasGift = selected_.quantity != 0;

    Ref<KemoDialog> dialog;
    if (!selected_.receivable)
        dialog = KemoDialog::createDialogMessage(selected_.title, hasGift ? "※すでに受け取り済みです" : "",
                                                 kOk, message, kDialogHeight);
    else if (isLesson_)
        dialog = KemoDialog::createDialogMessage(selected_.title, "", kReceive, message, kDialogHeight);
    else if (hasGift)
        dialog = KemoDialog::createDialogMessage(selected_.title, "", kReceive, "unit_support_btn_cancel.png",
                                                 message, kDialogHeight);
    else
        dialog = KemoDialog::createDialogMessage(selected_.title, "", kOk, message, kDialogHeight);
    if (selected_.receivable) dialog->mSetTarget(this, &PresentScene::popupReceiveCallback);
    dialog->mShowDialog(this);
}

void PresentScene::popupReceiveCallback(KemoDialog* dialog)
{
    if (dialog->result() != KemoDialog::kYes && !isLesson_) return;
    outcome_ = {};
    ask(Method::kPost, fill("/gifts/%d/receive", {selected_.giftId}), &PresentScene::didReceive,
        {.mayBeEmpty = true});
}

/// The list tells what became of it, also after an answer that said nothing.
void PresentScene::didReceive(JSON::Value answer)
{
    if (isLesson_) finishLesson();
    takeUnits(answer);
    if (answer)
        outcome_ = {JSON::getInteger32(answer, "status"), JSON::getString(answer, "error_title"),
                    JSON::getString(answer, "error_message")};
    ask(Method::kGet, "/gifts", &PresentScene::showOutcome);
}

void PresentScene::showOutcome(JSON::Value answer)
{
    showPresents(answer);
    if (outcome_.status == Outcome::kUnknown) {
        const auto gift = std::ranges::find(gifts_, selected_.giftId, &PresentInfo::giftId);
        if (gift == gifts_.end() || !gift->receivable) outcome_.status = Outcome::kReceived;
    }
    if (outcome_.status == Outcome::kReceived) {
        if (!answer.getValue("gasha_point").isNumber()) countFriendPoints(selected_);
        if (!selected_.name.empty())
            gorvanApp::ui::CXToast::showMessage(fill("「%s」を受け取りました。", {selected_.name}), 0, 1);
        return showAutoCompLayer();
    }
    if (outcome_.status > 0 && outcome_.status <= Outcome::kLastWithText) return showLimitPopup();
    const Ref<KemoDialog> dialog = KemoDialog::createDialogOK("プレゼントの受け取りに失敗しました。");
    if (isLesson_) dialog->mSetTarget(this, &PresentScene::mNextTutorialGasha);
    dialog->mShowDialog(this);
}

/// What didn't fit. Some things the player can make room for at once.
void PresentScene::showLimitPopup()
{
    const Callback closed = bind(this, &PresentScene::showAutoCompLayer);
    if (outcome_.status == Outcome::kUnitBoxIsFull)
        return QuestUnitMaxPopupLayer::showFullBox(this, outcome_.message, closed, outcome_.title);

    QuestUnitMaxPopupLayer::Contents contents{
        .title = outcome_.title, .text = outcome_.message, .top = 290, .height = 100, .closed = closed};
    if (outcome_.status == Outcome::kFriendPointsAreFull) {
        contents.height = 120;
        contents.ways = {{"gasha_btn.png", {160, 210}, "GashaIndexScene"}};
    }
    QuestUnitMaxPopupLayer::show(this, contents);
}

// --- All of them

void PresentScene::mCallBackAllReceiveButton()
{
    ItemListDialog contents{.title = "下記アイテムを受け取りますか？",
                            .warning = "上限数を超えているものは受け取れません"};
    for (const PresentInfo& gift : gifts_)
        if (gift.isWaitingGift()) contents.items.push_back({gift.name});
    const Ref<KemoDialog> dialog = ItemListDialog::create(contents);
    dialog->mSetTarget(this, &PresentScene::mCallbackAllReceivePopup);
    dialog->mShowDialog(this);
}

void PresentScene::mCallbackAllReceivePopup(KemoDialog* dialog)
{
    if (dialog->result() != KemoDialog::kYes) return;
    ask(Method::kPost, "/gifts/receive", &PresentScene::didReceiveAll);
}

/// The list is asked for under the result: who closes that may leave at once, and the bars must know by then.
void PresentScene::didReceiveAll(JSON::Value answer)
{
    takeUnits(answer);
    for (const PresentInfo& gift : gifts_)
        if (gift.isWaitingGift()) countFriendPoints(gift);
    ReceiveDataDetailPopup::show(this, tagReceiveResultInfo::read(answer),
                                 bind(this, &PresentScene::showIfEmpty));
    getDataFromServer();
}

// --- What follows

/// The gacha's tab shows them at once, until a list tells how many the player really has.
void PresentScene::countFriendPoints(const PresentInfo& gift)
{
    if (gift.gift.contentType != "GiftItem::FriendPoint") return;
    const int64_t points = int64_t{FooterData::getData().gashaPoint()} + gift.quantity;
    MainFrame::footer(this)->getView()->updateBadgeGasha(
        static_cast<int32_t>(std::min<int64_t>(points, INT32_MAX)));
}

void PresentScene::takeUnits(JSON::Value answer)
{
    Fresh::unitsHaveChanged();
    won_ = {};
    won_.setResultCard(answer, "user_get_cards");
    AutoFavorite::autoFavoriteCards(won_);
}

/// Units that have taken in their doubles show it.
void PresentScene::showAutoCompLayer()
{
    const std::vector<UnitAutoCompLayer::Card>& cards = won_.getResultData().cards;
    if (won_.getAutoCompositionTimes() == 0) return isLesson_ ? mNextTutorialGasha() : showIfEmpty();
    if (isLesson_)
        EnhancementOverlay::showAndStay(this, cards, bind(this, &PresentScene::mShowAutoCompTutorial));
    else
        EnhancementOverlay::show(this, cards, bind(this, &PresentScene::showIfEmpty));
}

/// Who was sent here from home to take everything has done so, and goes back.
void PresentScene::showIfEmpty()
{
    if (HomeState::sGiftCount > 0 || !HomeState::sbFirstMessageBox) return;
    const Ref<KemoDialog> dialog = KemoDialog::createDialogOK("メッセージは全て受け取り済です。");
    dialog->mSetTarget(bind(this, [] { popScene(); }));
    dialog->mShowDialog(this);
}
