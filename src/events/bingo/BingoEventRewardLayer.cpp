/*
 * Lists the given cards' rewards in a popup, and lets the player receive them singly or together.
 * initBingoInfos stores the cards and builds the list and the common button from them; a further
 * call with new cards replaces both, found by their tags. A receivable reward has its own button,
 * which asks screen_ for it, while the common button first shows a dialog with the items from
 * receivable and asks only after a yes. Nothing here changes a reward's status: that takes new
 * cards.
 */
#include "events/bingo/BingoEventRewardLayer.h"

#include "engine/director/view.h"
#include "events/bingo/BingoEventScene.h"
#include "framework/ui/CXLineListView.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/button/KemoScrollMenu.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/ItemListDialog.h"
#include "game/ui/dialog/PopupFrame.h"
#include "game/ui/gift/GiftUtil.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

using namespace engine;
using gorvanApp::ui::CXVerticalListView;
using Reward = BingoInfo::BingoRewardInfo;

namespace {

constexpr int kZ = 100; // over the bars
constexpr Point kMiddle = View::kCentre;
constexpr Size kListSize{270, 310};
constexpr float kRowHeight = 50;
constexpr FontDefinition kText{.size = 13, .align = Align::Left};
constexpr float kMiddlePieceHeight = 2;
/// Where the list is seen on the screen.
constexpr Rect kListView{kMiddle - Point{135, 125}, kListSize};
constexpr const char* kUnit = "Card"; // goes to the gift box, and only by itself

} // namespace

Ref<BingoEventRewardLayer> BingoEventRewardLayer::show(BingoEventScene& screen,
                                                       const std::vector<BingoInfo>& cards)
{
    const auto popup = make<BingoEventRewardLayer>(screen);
    popup->takeInput(&screen);
    screen.addChild(popup, kZ);
    popup->castShade(kShade, 1, kShadeTag);
    popup->initBingoInfos(cards);
    popup->springUp({});
    return popup;
}

// Only the frame and the close button are made here; the rest waits for initBingoInfos. screen_ is
// a plain reference, so the screen has to outlive each use of it.
BingoEventRewardLayer::BingoEventRewardLayer(BingoEventScene& screen)
    : ModalLayer({.startScale = 0.3f, .fadeInSeconds = 0.55f, .endScale = 0, .shrinkSeconds = 0.4f}),
      screen_(screen)
{
    const Ref<PopupFrame> frame = PopupFrame::create({.top = 427, .height = 366, .title = "報酬一覧"});
    addChild(frame, 3);
    addChild(frame->createCloseMenu(bind(this, &BingoEventRewardLayer::mScaleClose)), 8);
}

void BingoEventRewardLayer::initBingoInfos(const std::vector<BingoInfo>& cards)
{
    cards_ = cards;
    mShowListView();
    mShowAllReceiveButton();
}

// --- What there is to see

void BingoEventRewardLayer::mShowListView()
{
    // The scroll position is read before the old list is removed, as the pointer can't be relied
    // on after that. On the first call there's no list, and 1 is taken.
    const auto* old = child<CXVerticalListView>(kListTag);
    const float scrolled = old ? old->getScrollView()->getScrollPerY() : 1;
    removeChild(kListTag);

    const Ref<CXVerticalListView> list = CXVerticalListView::create(kListSize);
    list->setVerticalInterval(5);
    list->setMargins({.bottom = 5});
    put(this, list, kListView.corner(), Anchor::kLowerLeft, 10, kListTag);
    for (const BingoInfo& card : cards_)
        if (!card.rewards.empty()) list->addItem(createItem(card));
    list->getScrollView()->setScrollPerY(scrolled);
}

Ref<Node> BingoEventRewardLayer::createItem(const BingoInfo& card)
{
    const float rows = kRowHeight * static_cast<float>(card.rewards.size());
    const float top = rows + 52, middle = kListSize.width / 2;
    const Ref<Node> item = Node::create();
    item->setContentSize({kListSize.width, top});
    put(item, card.current ? "bingo_popup_title_current.png" : "bingo_popup_title_past.png",
        {middle, top - 13});
    put(item,
        KemoLabelTTF::create("受け取り期限：" + UtilFunc::convertTimeData(card.rewardReceivableTime),
                             {.size = 11}),
        {kListSize.width, top - 40}, Anchor::kLowerRight);

    // The piece is stretched to fill the gap between the frame's ends. With three rewards rows is
    // 150 and top 202: it stands at 14 and, scaled by 134 / 2 = 67, reaches 148, just below the
    // top piece's middle at 152.
    put(item, "bingo_frame_drop_middle_clearreward.png", {middle, top - 38 - rows}, Anchor::kFoot, 5)
        ->setScaleY((rows - 16) / kMiddlePieceHeight);
    put(item, "bingo_frame_drop_top_clearreward.png", {middle, top - 50}, Anchor::kCentre, 11);
    put(item, "bingo_frame_drop_bottom_clearreward.png", {middle, top - 42 - rows}, Anchor::kCentre, 13);

    // For three rewards the rows' middles are at 129, 79 and 29.
    Point place{middle, top - 73};
    for (const Reward& reward : card.rewards) {
        const Ref<Node> row = createRow(reward);
        // The row is given no size, so places count from its middle; -25 is half a row down, on
        // the border to the next one.
        if (&reward != &card.rewards.back()) put(row, "bingo_popup_line.png", {0, -25});
        put(item, row, place, Anchor::kCentre, 14);
        place.y -= kRowHeight;
    }
    return item;
}

Ref<Node> BingoEventRewardLayer::createRow(const Reward& reward)
{
    const Ref<Node> row = Node::create();
    put(row, GiftUtil::getGiftImageOfHeight(GiftUtil::giftOf(reward.content), 40), {-107, 0});
    put(row, KemoLabelTTF::create(fill("%dBINGO報酬", {reward.number}), kText), {-82, 9}, Anchor::kLeft);
    put(row, KemoLabelTTF::create(reward.content.text, kText), {-82, -9}, Anchor::kLeft)->shortenWidth(122);

    // A status without a case leaves the right side of the row empty.
    switch (reward.receiveStatus) {
    case Reward::kNotAchieved: put(row, "reward_button_off.png", {88, 0}); break;
    case Reward::kReceived: put(row, KemoLabelTTF::create("受け取り済", kText), {88, 2}); break;
    case Reward::kReceivable: {
        // The reward is copied into the callback, as the reference points into cards_, which the
        // next initBingoInfos replaces.
        const auto button = MenuItemSpriteButton::create(
            "reward_button_on.png", bind(this, [this, reward] { mCallbackReceiveButton(reward); }));
        button->setPosition(88, 2);
        const Ref<KemoScrollMenu> menu = KemoScrollMenu::create({button});
        // The rectangle is the list's place on the screen, not the row's, which scrolls.
        menu->setTouchRect(kListView);
        row->addChild(menu);
        break;
    }
    }
    return row;
}

void BingoEventRewardLayer::mShowAllReceiveButton()
{
    const bool isOn = !receivable().empty();
    const auto button =
        MenuItemSpriteButton::create(isOn ? "cpn_btn_exceptunit.png" : "cpn_btn_exceptunit_off.png",
                                     bind(this, &BingoEventRewardLayer::mCallbackDialogReceiveAllRewards));
    button->setEnabled(isOn);
    button->setPosition(kMiddle + Point{67, -152});
    // Without this a second call would lay another button over the first.
    removeChild(kReceiveAllTag);
    addChild(MenuSpriteButtonKemo::create({button}), 9, kReceiveAllTag);
}

// --- Receiving

void BingoEventRewardLayer::mCallbackReceiveButton(const Reward& reward)
{
    const char* where =
        reward.content.contentType == kUnit ? "をメッセージBOXへ送りました。" : "を受け取りました。";
    screen_.requestBingoRewardAchieve(reward.id, reward.content.text + where);
}

// The common button's state, the dialog's lines and the number in the message all come from here,
// so they agree as long as cards_ stays the same. Rewards of type kUnit are left out; they have
// only their own buttons.
std::vector<RewardInfo> BingoEventRewardLayer::receivable() const
{
    std::vector<RewardInfo> rewards;
    for (const BingoInfo& card : cards_)
        for (const Reward& reward : card.rewards)
            if (reward.receiveStatus == Reward::kReceivable && reward.content.contentType != kUnit)
                rewards.push_back(reward.content);
    return rewards;
}

void BingoEventRewardLayer::mCallbackDialogReceiveAllRewards()
{
    ItemListDialog contents{.title = "下記アイテムを受け取りますか？"};
    for (const RewardInfo& reward : receivable())
        contents.items.push_back({reward.text});
    const Ref<KemoDialog> dialog = ItemListDialog::create(contents);
    dialog->mSetTarget(this, &BingoEventRewardLayer::mCallbackAllReceiveButton);
    dialog->mShowDialog(this);
}

void BingoEventRewardLayer::mCallbackAllReceiveButton(KemoDialog* dialog)
{
    // Any other answer leaves everything as it is. The number is counted now, from cards_, before
    // the request is made.
    if (dialog->result() == KemoDialog::kYes)
        screen_.requestBingoRewardAllAchieve(fill("報酬を%d個受け取りました。", {receivable().size()}));
}

// --- The way out

bool BingoEventRewardLayer::backKey()
{
    mScaleClose();
    return true;
}

void BingoEventRewardLayer::mScaleClose()
{
    // The shade goes first; the popup follows when shrinkAway calls back.
    removeChild(kShadeTag);
    shrinkAway(bind(this, [this] { remove(); }));
}
