/*
 * Builds a popup that lists the rewards just earned, one row each, in a frame sized by their
 * number. The constructor makes the frame, the close button and the list; show then puts the popup
 * on the screen, casts a shade, plays a sound and starts the opening. The button is off until the
 * opening's callback turns it on, and backKey obeys the same switch, so neither closes the popup
 * before that.
 */
#include "events/bingo/BingoEventAnimeAchieveLayer.h"

#include "engine/director/view.h"
#include "framework/ui/GXListView.h"
#include "game/core/sound/SoundManager.h"
#include "game/core/text/fill.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/PopupFrame.h"
#include "game/ui/gift/GiftUtil.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

#include <algorithm>
#include <array>

using namespace engine;

namespace {

constexpr int kZ = 100; // over the bars
constexpr float kRowHeight = 60;

/// The frame's middle for one reward, for two, and so on.
struct Extent {
    float foot, height;
};
constexpr std::array<Extent, 4> kExtents = {{{194, 65}, {164, 125}, {134, 185}, {122, 217.5f}}};

Ref<Node> mCreateAchievedRewardItem(const BingoInfo::BingoRewardInfo& reward)
{
    constexpr FontDefinition kText{.align = Align::Left};
    constexpr Point kMiddle{View::kCentre.x, kRowHeight / 2};

    const Ref<Node> row = Node::create();
    row->setContentSize({View::kDesign.width, kRowHeight});
    put(row, GiftUtil::getGiftImageOfHeight(GiftUtil::giftOf(reward.content), 50), kMiddle - Point{114, 0});
    const auto write = [&](const std::string& text, float y) {
        return put(row, KemoLabelTTF::create(text, kText), kMiddle + Point{-84, y}, Anchor::kLeft);
    };
    write(fill("%dビンゴ報酬", {reward.number}), 15);
    write(reward.content.text, -1)->shortenWidth(210);
    write("を獲得しました！", -17);
    return row;
}

} // namespace

void BingoEventAnimeAchieveLayer::show(Node* screen, const std::vector<BingoInfo::BingoRewardInfo>& rewards)
{
    // The constructor counts on this: with no rewards its index, size - 1, would wrap round.
    if (rewards.empty()) return;
    const auto popup = make<BingoEventAnimeAchieveLayer>(rewards);
    popup->takeInput(screen);
    screen->addChild(popup, kZ);
    popup->castShade(kShade, 1, kShadeTag);
    SoundManager::getAudio()->playSE(SOUND_SE::kBonus);
    // The lambda captures a plain pointer, so it holds no reference that would keep the popup
    // alive.
    popup->springUp(bind(popup.get(), [popup = popup.get()] { popup->closeMenu_->setEnabled(true); }));
}

BingoEventAnimeAchieveLayer::BingoEventAnimeAchieveLayer(
    const std::vector<BingoInfo::BingoRewardInfo>& rewards)
    : ModalLayer({.startScale = 0.3f, .fadeInSeconds = 0.55f, .endScale = 0, .shrinkSeconds = 0.4f})
{
    // Two rewards take entry 1, so the top is 164 + 125 = 289; from four on it's the last entry,
    // with the top at 339.5.
    const auto [foot, height] = kExtents[std::min(rewards.size(), kExtents.size()) - 1];
    const float top = foot + height;
    const Ref<PopupFrame> frame =
        PopupFrame::create({.top = top, .height = height, .title = "ビンゴ報酬獲得！"});
    addChild(frame, 3);
    put(this, "bingo_bingoeffect.png", {View::kCentre.x + 4, top + 74}, Anchor::kCentre, 8);
    const Ref<MenuSpriteButtonKemo> menu =
        frame->createCloseMenu(bind(this, &BingoEventAnimeAchieveLayer::mScaleClose));
    menu->setEnabled(false);
    addChild(menu, 9);
    closeMenu_ = menu;
    mShowContents(rewards, top, height);
}

void BingoEventAnimeAchieveLayer::mShowContents(const std::vector<BingoInfo::BingoRewardInfo>& rewards,
                                                float top, float height)
{
    const Ref<GXListView> list = GXListView::create({0, top}, {View::kDesign.width, height - 5});
    // Three rows of 60 just fill their 185 - 5; four need 240 where 212.5 are shown, so from there
    // on the list has to move.
    list->setWillMove(rewards.size() >= kExtents.size());
    for (const BingoInfo::BingoRewardInfo& reward : rewards) {
        const Ref<Node> row = mCreateAchievedRewardItem(reward);
        // Addresses are compared, so an equal reward further up doesn't pass for the last one;
        // that needs the loop to go by reference.
        if (&reward != &rewards.back()) put(row, "bingo_popup_line.png", {View::kCentre.x, -1});
        list->addItem(row);
    }
    list->buildListView();
    addChild(list, 11);
}

bool BingoEventAnimeAchieveLayer::backKey()
{
    if (closeMenu_->isEnabled()) mScaleClose();
    return true;
}

void BingoEventAnimeAchieveLayer::mScaleClose()
{
    // The shade goes at once, the popup itself when shrinkAway calls back.
    removeChild(kShadeTag);
    shrinkAway(bind(this, [this] { remove(); }));
}
