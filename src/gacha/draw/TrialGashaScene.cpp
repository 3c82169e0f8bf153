#include "gacha/draw/TrialGashaScene.h"

#include "battle/store/AutoFavorite.h"
#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "gacha/offers/GashaTexts.h"
#include "game/core/handover/GashaVisit.h"
#include "game/core/net/Fresh.h"
#include "game/core/records/GameStruct.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/settings/GameData.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/GlobalHeader.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/button/KemoScrollMenu.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/dialog/QuestUnitMaxPopupLayer.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "units/detail/UnitInfoLayer.h"
#include "units/growth/EnhancementOverlay.h"
#include "units/sprite/UnitSpriteCreater.h"

#include <ranges>

using namespace engine;

namespace Msg = Gasha::Msg;

namespace {

/// What the server says of units that can't be taken; also when the box is full.
constexpr const char* kTooFewDiamonds = "ダイヤが足りません";

/// So long the units are only looked at.
constexpr float kLookSeconds = 0.8f;

constexpr Colour fontOrange{232, 165, 56}, fontRed{219, 64, 44};

const RegisteredScreen<TrialGashaScene> registered("TrialGashaScene");

} // namespace

void TrialGashaScene::initScene()
{
    MainFrame::build(this, BG_IMAGE::kMyPage, FooterView::kNone);
    MainFrame::showFoot(this, "common", "trial_gasha", bind(this, &TrialGashaScene::mCallbackCancelButton));
    mShowContent();
}

/// Who comes back from another screen may have made room, or bought diamonds.
void TrialGashaScene::onShown()
{
    if (std::exchange(wasShown_, true) || offer().id == 0)
        ask(Method::kGet, "/gashas", &TrialGashaScene::refreshOffer);
}

// --- What was drawn

void TrialGashaScene::mShowContent()
{
    Node* frame = put(this, "gasha_frame_select_result.png", {160, 270}, Anchor::kCentre, 0, kContentTag);
    fillFrame({.node = frame, .questionY = 75, .sparkleY = 210, .mostUnits = MAX_CARD});
}

void TrialGashaScene::fillFrame(const Frame& frame)
{
    constexpr FontDefinition kNotice{.size = 12, .colour = fontOrange};
    constexpr float kWidth = 260;
    const TrialPaymentGashaInfo& offer = this->offer();
    if (!offer.nextPeriodTrial.empty()) {
        const char* notice =
            offer.purchased ? "次にガシャが引けるのは%sからです" : "【注意】%sにリセットされます。";
        put(frame.node, KemoLabelTTF::create(fill(notice, {offer.nextPeriodTrial}), kNotice), {160, 135})
            ->shortenWidth(kWidth);
    }
    mCreateGetCardSprite(frame);
    if (offer.purchased) {
        put(frame.node, KemoLabelTTF::create(Msg::kGashaChallengeEnd, kNotice), {160, 75});
    } else {
        put(frame.node, GXSSPlayerKemo::create("gasha_result_purchasing_page_yesno_anime.ssd", 0),
            {160, frame.questionY}, Anchor::kCentre, 6);
        mCreateContentButton(frame.node);
    }
}

void TrialGashaScene::mCreateGetCardSprite(const Frame& frame)
{
    constexpr float kDistance = 80, kCoinScale = 1.2f;
    constexpr int32_t kRarest = 400;
    const Ref<KemoScrollMenu> menu = KemoScrollMenu::create();
    float x = kDistance;
    for (const UserCardInfo& unit : offer().cards | std::views::take(frame.mostUnits)) {
        UserCardInfo shown = unit;
        shown.userCardId = -1; // not yet the player's
        UnitSpriteCreater coin(shown);
        coin.setSpecialAbilitySlotLabel(unit.specialAbilitySlotStatus);
        const auto showUnit = [this, unit] { UnitInfoLayer::open(this, unit); };
        put(menu, MenuItemSpriteButton::create(coin.getThumbnail(), bind(this, showUnit)), {x - 40, 170},
            Anchor::kLowerLeft)
            ->setScale(kCoinScale);
        if (unit.rarity >= kRarest)
            put(frame.node, GXSSPlayerKemo::create("gasha_result_purchasing_page_kira_anime.ssd", 0),
                {x, frame.sparkleY}, Anchor::kCentre, 6);
        x += kDistance;
    }
    frame.node->addChild(menu, 4);
}

void TrialGashaScene::mCreateContentButton(Node* frame)
{
    const Ref<MenuItemSpriteButton> take = MenuItemSpriteButton::create(
        "gasha_btn_select3_get.png", bind(this, &TrialGashaScene::mCallbackBuyButton));
    put(take.get(), KemoLabelTTF::create("x15消費", {.size = 14, .shadow = kStandardShadow, .stroke = 1}),
        {125, 23});
    take->setPosition(160, 95);
    const Ref<MenuItemSpriteButton> leave = MenuItemSpriteButton::create(
        "gasha_btn_select3_pend.png", bind(this, &TrialGashaScene::mCallbackCancelButton));
    leave->setPosition(160, 50);
    const Ref<KemoScrollMenu> choice = KemoScrollMenu::create({take, leave});
    if (!wasShown_) { // who still taps through the draw hasn't seen it
        choice->setEnabled(false);
        choice->run(sequence({delay(kLookSeconds), call(bind(choice.get(), [choice = choice.get()] {
                                  choice->setEnabled(true);
                              }))}));
    }
    frame->addChild(choice, 4);
}

// --- Taking the units

const TrialGashaScene::Words& TrialGashaScene::words() const
{
    static constexpr Words kWords = {"お試し3連ガシャ", "ダイヤを15個使用してユニットを取得しますか?",
                                     "ダイヤを15個使用してユニットを入手しますか?", "所有ダイヤ： ",
                                     "ダイヤが足りません"};
    return kWords;
}

int32_t TrialGashaScene::ownedDiamonds() const
{
    return HeaderData::getData().getPoint();
}

void TrialGashaScene::mCallbackBuyButton()
{
    // More may have come since the server was asked, from a purchase that was finished meanwhile.
    if (offer().nonWorkableMessage == kTooFewDiamonds)
        return ask(Method::kGet, "/gashas", &TrialGashaScene::didCountDiamonds);
    askForUnits();
}

void TrialGashaScene::didCountDiamonds(JSON::Value answer)
{
    refreshOffer(answer);
    offer().nonWorkableMessage == kTooFewDiamonds ? showShortageDialog() : askForUnits();
}

void TrialGashaScene::askForUnits()
{
    const TrialPaymentGashaInfo& offer = this->offer();
    if (offer.nonWorkableMessage == Msg::kUnitBoxMax)
        return QuestUnitMaxPopupLayer::showFullBox(this, Msg::kUnitOverAlert);
    Transaction::confirm(*this, fill("/gashas/%d/confirm", {offer.id}),
                         fill("/gashas/%d/execution", {offer.id}), &TrialGashaScene::mShowConfirmDialog);
}

Ref<KemoDialog> TrialGashaScene::createDialog(const char* question, const char* yesImage,
                                              const char* warning) const
{
    return KemoDialog::createDialogTrialGashaConfirm({.title = words().title,
                                                      .message = question,
                                                      .label = words().owned,
                                                      .value = {fill("%d 個", {ownedDiamonds()}), fontOrange},
                                                      .error = {warning, fontRed}},
                                                     {"※ユニットは3枚全てを入手します", fontRed},
                                                     {.yes = yesImage, .no = Gasha::Image::kGashaBtnCancel});
}

void TrialGashaScene::showShortageDialog()
{
    const Ref<KemoDialog> dialog =
        createDialog(words().wouldTake, Gasha::Image::kGashaBtnBuy, words().tooFew);
    dialog->mSetTarget(this, &TrialGashaScene::buttonBuyCallBack);
    dialog->mShowDialog(this);
}

void TrialGashaScene::buttonBuyCallBack(KemoDialog* dialog)
{
    if (dialog->result() == KemoDialog::kYes) ScreenRegister::open("ShopScene", ScreenChange::Push);
}

void TrialGashaScene::mShowConfirmDialog(const Transaction& offered, JSON::Value answer)
{
    if (isClosed(answer)) return;
    offered_ = offered;
    const Ref<KemoDialog> dialog = createDialog(words().takes, "cmn_btn_getunit_select.png", "");
    dialog->mSetTarget(this, &TrialGashaScene::mCallbackGashaYes);
    dialog->mShowDialog(this);
}

void TrialGashaScene::mCallbackGashaYes(KemoDialog* dialog)
{
    if (dialog->result() == KemoDialog::kYes) offered_.execute(*this, &TrialGashaScene::didBuy);
}

void TrialGashaScene::didBuy(JSON::Value answer)
{
    Fresh::unitsHaveChanged();
    if (isClosed(answer)) return;
    offer().purchased = true;
    won_.setResultCard(answer, "user_get_cards");
    AutoFavorite::autoFavoriteCards(won_);

    diamonds_ = JSON::getInteger32(answer, "dpoint");
    GameData::getInstance().dpoint = diamonds_;
    const Ref<KemoDialog> dialog = KemoDialog::createDialogOK("ユニットを入手しました");
    dialog->mSetTarget(this, &TrialGashaScene::mCallbackGetCardDialog);
    dialog->mShowDialog(this);
}

void TrialGashaScene::mCallbackGetCardDialog()
{
    MainFrame::header(this)->getView()->updateDiamond(diamonds_);
    showAutoCompLayer();
}

/// Units that the player had already have taken in their doubles.
void TrialGashaScene::showAutoCompLayer()
{
    if (won_.getAutoCompositionTimes() == 0) return reloadScene();
    EnhancementOverlay::show(this, won_.getResultData().cards, bind(this, &TrialGashaScene::reloadScene));
}

void TrialGashaScene::reloadScene()
{
    replaceScene<TrialGashaScene>();
}

/// The gacha's top may lie below, from before the draw.
void TrialGashaScene::mCallbackCancelButton()
{
    GashaVisit::sSelectedGashaId = offer().id;
    ScreenRegister::open("GashaIndexScene", ScreenChange::Top);
}

// --- What the server says

void TrialGashaScene::refreshOffer(JSON::Value answer)
{
    if (const JSON::Value offer =
            answer.getValue(trial_ == TrialVisit::kDaily ? "gasha_trial" : "gasha_trial_payment"))
        GameStruct::createTrialGashaInfo(offer, this->offer() = {});
    removeChild(kContentTag);
    mShowContent();
}

bool TrialGashaScene::isClosed(JSON::Value answer)
{
    mLoadSubMaintenanceInfos(answer);
    const bool isBought = answer.getValue("user_get_cards").getLength() > 0;
    if (isBought || !mCheckSubMaintenance(kGasha)) return false;
    mShowSubMaintenanceDialog(
        this, [this] { mCallbackCancelButton(); }, mGetSubMaintenanceMessage(kGasha));
    return true;
}

void TrialGashaScene::httpRefusedCallback(const Refusal& refusal)
{
    refusal.tell(this, {{11003, "本日分は既に入手しています。"}, {11004, "リセット時刻を過ぎています。"}},
                 bind(this, &TrialGashaScene::mCallbackCancelButton));
}
