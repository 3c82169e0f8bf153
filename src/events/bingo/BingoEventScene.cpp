#include "events/bingo/BingoEventScene.h"

#include "engine/director/view.h"
#include "engine/sprite/progress_bar.h"
#include "events/bingo/BingoCells.h"
#include "framework/ui/CXToast.h"
#include "game/core/records/GameStruct.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/bar/CountBadge.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/help/HelpImageLayer.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"

#include <algorithm>

using namespace engine;

namespace {

const RegisteredScreen<BingoEventScene> registered("BingoEventScene");

constexpr Point kMiddle = View::kCentre;

void goHome()
{
    ScreenRegister::open("MyPageScene", ScreenChange::Top);
}

/// On the upper right corner of a button's picture.
void addBadge(const MenuItemSpriteButton& button, int count)
{
    const Size size = button.image()->contentSize();
    put(button.image(), CountBadge::create(count), {size.width - 5, size.height - 7});
}

} // namespace

void BingoEventScene::initScene()
{
    MainFrame::build(this, "bingo_bg_0000.png", FooterView::kNone);
    setHearsBackKey(true);
    requestBingosInfo();
}

bool BingoEventScene::backKey()
{
    goHome();
    return true;
}

void BingoEventScene::requestBingosInfo()
{
    ask(Method::kGet, "/bingos", &BingoEventScene::mLoadEnd);
}

void BingoEventScene::mLoadEnd(JSON::Value answer)
{
    cards_.clear();
    for (JSON::Value json : answer)
        GameStruct::createBingoInfo(json, cards_.emplace_back(), BingoCells::kSide, BingoCells::kSide);
    if (cards_.empty()) return mShowNoBingoInfoDialog();
    if (!sheet_) mShow();
    mRefreshContents();
}

void BingoEventScene::mShowNoBingoInfoDialog()
{
    const Ref<KemoDialog> dialog =
        KemoDialog::createDialogOKWithTitle("マイページに戻ります。", "ビンゴの期限が終了しています");
    dialog->mSetTarget(bind(this, [] { goHome(); }));
    dialog->mShowDialog(this);
}

const BingoInfo& BingoEventScene::shownCard() const
{
    const auto current = std::ranges::find(cards_, true, &BingoInfo::current);
    return current == cards_.end() || current->id < 1 ? cards_.front() : *current;
}

// --- What there is to see

void BingoEventScene::mShow()
{
    constexpr FontDefinition kDate{.size = 11};
    put(this, "bingo_header_bg.png", kMiddle + Point{0, 190});
    put(this, "bingo_logo.png", {75, kMiddle.y + 180});
    put(this, "bingo_frame_gauge.png", kMiddle + Point{63, 172});

    const Ref<ProgressBar> gauge = ProgressBar::create("bingo_gauge_achievement.png");
    gauge->setScaleX(0.86f);
    gauge_ = put(this, gauge, kMiddle + Point{73, 121});
    period_ = put(this, KemoLabelTTF::create("", kDate), kMiddle + Point{76, 179});
    deadline_ = put(this, KemoLabelTTF::create("", kDate), kMiddle + Point{54, 152});
    sheet_ = put(this, "bingo_card_0000.png", kSheetPlace);
    isCalling_ = BingoCells::mCheckCallBingo(shownCard());
}

void BingoEventScene::mRefreshContents()
{
    mRefreshBingoHeader();
    mRefreshBingoSheet();
    mShowBingoButtons();
}

void BingoEventScene::mRefreshBingoHeader()
{
    constexpr size_t kDateOnly = sizeof "2026/01/10" - 1;
    constexpr int kCells = BingoCells::kSide * BingoCells::kSide;
    const BingoInfo& card = shownCard();
    period_->setText(fill("%s〜%s", {UtilFunc::convertTimeData(card.startAt).substr(0, kDateOnly),
                                     UtilFunc::convertTimeData(card.endAt)}));
    period_->shortenWidth(148);
    deadline_->setText(UtilFunc::convertTimeData(card.rewardReceivableTime) + "まで");

    const int opened = BingoCells::countOpened(card);
    gauge_->setPercent(static_cast<float>(opened * 100 / kCells));
    removeChild(kCompleteTag);
    if (opened < kCells) return;
    Sprite* overlay = put(this, "bingo_frame_gauge_overlay.png", kMiddle + Point{63, 172}, Anchor::kCentre, 0,
                          kCompleteTag);
    put(overlay, "bingo_notice_complete.png", middleOf(overlay) - Point{0, 52});
}

void BingoEventScene::mRefreshBingoSheet()
{
    const BingoInfo& card = shownCard();
    sheet_->removeAllChildren();
    for (int column = 0; column < BingoCells::kSide; ++column) {
        for (int row = 0; row < BingoCells::kSide; ++row) {
            const int32_t status = card.status[column][row];
            if (!BingoCells::mHasAlreadyBroken(status)) continue;
            put(sheet_,
                status == BingoCells::kFree ? "bingo_sheet_cell_free.png" : "bingo_sheet_cell_holl.png",
                BingoCells::placeOf(column, row));
        }
    }
    if (!card.current) put(sheet_, "bing_cover_end.png", middleOf(sheet_));
}

void BingoEventScene::mShowBingoButtons()
{
    const auto help = MenuItemSpriteButton::create("bingo_btn_howtoplay.png",
                                                   bind(this, &BingoEventScene::mCallbackButtonHelp));
    const auto rewards = MenuItemSpriteButton::create("bingo_btn_reward.png",
                                                      bind(this, &BingoEventScene::mCallbackButtonRewards));
    int receivable = 0;
    for (const BingoInfo& card : cards_)
        receivable +=
            static_cast<int>(std::ranges::count(card.rewards, BingoInfo::BingoRewardInfo::kReceivable,
                                                &BingoInfo::BingoRewardInfo::receiveStatus));
    if (receivable > 0) addBadge(*rewards, receivable);

    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    put(menu, help, {-119, 0});
    breakButton_ = put(menu, createBreakButton(), {0, 0});
    put(menu, rewards, {120, 0});
    menu->setPosition(kMiddle + Point{1, -148});
    removeChild(kButtonsTag);
    addChild(menu, 0, kButtonsTag);
}

Ref<MenuItemSpriteButton> BingoEventScene::createBreakButton()
{
    const BingoInfo& card = shownCard();
    const bool isOver = !card.current || BingoCells::countClosed(card) == 0;
    const bool isOn = !isOver && card.breakCount > 0;
    const auto button = MenuItemSpriteButton::create(isOver ? "bingo_btn_pumm_end.png"
                                                     : isOn ? "bingo_btn_pumm_on.png"
                                                            : "bingo_btn_pumm_off.png",
                                                     bind(this, &BingoEventScene::mCallbackButtonBingo));
    button->setEnabled(isOn);
    if (isOn) addBadge(*button, card.breakCount);
    const Size size = button->image()->contentSize();
    if (!isOver && BingoCells::mCheckCallBingo(card))
        put(button->image(), "bingo_notice_call.png", {size.width / 2, size.height + 9});
    return button;
}

void BingoEventScene::mCallbackButtonHelp()
{
    HelpImageLayer::create("bingo_help.png")->showHelp(this);
}

// --- Rewards

void BingoEventScene::mCallbackButtonRewards()
{
    rewards_ = BingoEventRewardLayer::show(*this, cards_);
}

void BingoEventScene::requestBingoRewardAchieve(int64_t rewardId, const std::string& toast)
{
    requestReward(fill("/bingo_rewards/%d", {rewardId}), toast);
}

void BingoEventScene::requestBingoRewardAllAchieve(const std::string& toast)
{
    requestReward("/bingo_rewards", toast);
}

void BingoEventScene::requestReward(const std::string& path, const std::string& toast)
{
    const auto didReceive = [toast](BingoEventScene& screen, JSON::Value answer) {
        HeaderData::takeCurrentUser(answer);
        screen.ask(Method::kGet, "/bingos", [toast](BingoEventScene& screen, JSON::Value answer) {
            screen.mLoadEnd(answer);
            if (screen.rewards_) screen.rewards_->initBingoInfos(screen.cards_);
            gorvanApp::ui::CXToast::showMessage(toast, 0, 1);
        });
    };
    ask(Method::kPost, path, didReceive, {.mayBeEmpty = true, .refused = &BingoEventScene::didNotReceive});
}

void BingoEventScene::didNotReceive(const Refusal& refusal)
{
    KemoDialog::createDialogOKWithTitle(refusal.text({{20002, "報酬受け取り期限が過ぎました。"},
                                                      {20004, "ビンゴ数が足りません。"},
                                                      {20001, "該当報酬はすでに受け取り済みです。"}}),
                                        "報酬受け取り失敗")
        ->mShowDialog(this);
}
