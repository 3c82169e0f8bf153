// The rush: the player smashes the cells that are due, and then the server opens them.

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "events/bingo/BingoCells.h"
#include "events/bingo/BingoEventScene.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "framework/core/util/Random.h"
#include "game/core/records/GameStruct.h"
#include "game/core/sound/SoundManager.h"
#include "game/core/text/fill.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/layer/put.h"

#include <algorithm>
#include <utility>

using namespace engine;

namespace {

constexpr int kRushZ = 100; // over the bars
constexpr int kAnimationZ = 1;

/// Where the card jumps from its place, and in how many seconds.
struct Jolt {
    Point offset;
    float seconds;
};
constexpr Jolt kQuake[] = {
    {{4, 0}, 0.034f}, {{-4, 0}, 0.034f}, {{0, 0}, 0.034f},   {{0, -3}, 0.034f}, {{0, 2}, 0.034f},
    {{3, 3}, 0.034f}, {{-4, 2}, 0.02f},  {{-3, -3}, 0.034f}, {{1, 2}, 0.034f},  {{0, 0}, 0.03f},
};
constexpr int kQuakeTag = 0;

std::vector<stBreakBlock> dueBlocks(const BingoInfo& card)
{
    std::vector<stBreakBlock> blocks;
    for (int column = 0; column < BingoCells::kSide; ++column)
        for (int row = 0; row < BingoCells::kSide; ++row)
            if (card.status[column][row] == BingoCells::kDue) blocks.push_back({column, row});
    for (size_t left = blocks.size(); left > 1; --left) {
        const int chosen = gorvanBase::Random::between(0, static_cast<int>(left) - 1);
        std::swap(blocks[left - 1], blocks[static_cast<size_t>(chosen)]);
    }
    return blocks;
}

} // namespace

void BingoEventScene::mCallbackButtonBingo()
{
    const std::vector<stBreakBlock> blocks = dueBlocks(shownCard());
    if (blocks.empty()) return;
    rush_ = BingoEventRushLayer::open(this, kRushZ, blocks, *this);
    breakButton_->setVisible(false); // the rush has one of its own
    SoundManager::getAudio()->playSE(SOUND_SE::kParameterUp);
}

void BingoEventScene::bingoRushBrokeCallback(const stBreakBlock& block, BingoEventRushLayer* rush)
{
    if (rush->getRemainBreakCount() > 0)
        mAnimeOpenSheet(block, false);
    else
        mAnimeShowBingoCharacter(block);
}

void BingoEventScene::mAnimeShowBingoCharacter(const stBreakBlock& block)
{
    const Ref<GXSSPlayerKemo> blow = GXSSPlayerKemo::create("system_bingo_last_strike_anime.ssd", 1);
    blow->setPosition(View::kCentre);
    blow->setCallbackForEndOfAnimation(bind(this, [this, block] { finishCharaAnimation(block); }));
    rush_->addCharacterAnimation(blow);
    rush_->closeFocus();
}

/// From here on the rush is only there to keep the input, until the last cell is open.
void BingoEventScene::finishCharaAnimation(const stBreakBlock& block)
{
    rush_->removeAllChildren();
    breakButton_->setVisible(true);
    mAnimeOpenSheet(block, true);
}

void BingoEventScene::mAnimeOpenSheet(const stBreakBlock& block, bool isLast)
{
    const Ref<GXSSPlayerKemo> opening = GXSSPlayerKemo::create("system_bingo_anime.ssd", 1);
    opening->setReverseX(rush_->getRemainBreakCount() % 2 == 1);
    opening->setPosition(BingoCells::placeOf(block.column, block.row));
    opening->setCallbackForEndOfAnimation(GXSSPlayerKemo::autoReleaseCallBack);
    sheet_->addChild(opening, kAnimationZ);

    constexpr float kUntilTheBlow = 0.13333334f;
    sheet_->run(sequence({delay(kUntilTheBlow),
                          call(bind(this, [this, block, isLast] { mPlaySheetAction(block, isLast); }))}));
}

void BingoEventScene::mPlaySheetAction(const stBreakBlock& block, bool isLast)
{
    put(sheet_, "bingo_sheet_cell_holl.png", BingoCells::placeOf(block.column, block.row));
    const bool wasCalling = std::exchange(isCalling_, BingoCells::mCheckCallBingo(shownCard()));
    if (isCalling_ && !wasCalling) SoundManager::getAudio()->playSE(SOUND_SE::kItemOpen);
    mQuakeBingoSheet(isLast ? bind(this, &BingoEventScene::mFinishBreakOneBlock) : Callback());
}

void BingoEventScene::mQuakeBingoSheet(const Callback& ended)
{
    std::vector<Ref<Action>> steps;
    for (const Jolt& jolt : kQuake)
        steps.push_back(moveTo(jolt.seconds, kSheetPlace + jolt.offset));
    steps.push_back(call(ended));
    sheet_->stopAction(kQuakeTag);
    sheet_->run(sequence(steps), kQuakeTag);
}

void BingoEventScene::mFinishBreakOneBlock()
{
    rush_->remove();
    requestBingoSheetOpen();
}

// --- The server's part

/// The card goes back as it came, so that the server opens what the player has seen.
void BingoEventScene::requestBingoSheetOpen()
{
    const BingoInfo& card = shownCard();
    gorvanApp::util::CXJsonValue::Array status;
    for (const std::vector<int32_t>& column : card.status)
        status.push_back(gorvanApp::util::CXJsonValue::Array(column.begin(), column.end()));
    ask(Method::kPost, fill("/bingos/%d", {card.id}), {{"status", std::move(status)}},
        &BingoEventScene::didOpenSheet, {.refused = &BingoEventScene::didNotOpenSheet});
}

void BingoEventScene::didOpenSheet(JSON::Value answer)
{
    const auto card = std::ranges::find(cards_, JSON::getInteger64(answer, "id"), &BingoInfo::id);
    if (card == cards_.end()) return mRefreshContents();
    const std::vector<Reward> before = card->rewards;
    GameStruct::createBingoInfo(answer, *card, BingoCells::kSide, BingoCells::kSide);
    mRefreshContents();

    std::vector<Reward> achieved;
    for (const Reward& reward : card->rewards) {
        const auto old = std::ranges::find(before, reward.id, &Reward::id);
        if (reward.receiveStatus == Reward::kReceivable && old != before.end() &&
            old->receiveStatus == Reward::kNotAchieved)
            achieved.push_back(reward);
    }
    BingoEventAnimeAchieveLayer::show(this, achieved);
}

/// The cells that the rush has opened close again.
void BingoEventScene::didNotOpenSheet(const Refusal& refusal)
{
    const bool isOver = refusal.code == 20000 || refusal.code == 20001;
    const Ref<KemoDialog> dialog =
        KemoDialog::createDialogOKWithTitle(refusal.text({{20001, "開催期限を過ぎています。"},
                                                          {20004, "回数が足りません。"},
                                                          {20000, "全てオープン済みです。"}}),
                                            isOver                  ? "ビンゴ終了"
                                            : refusal.code == 20004 ? "回数不足"
                                                                    : "");
    dialog->mSetTarget(bind(this, &BingoEventScene::requestBingosInfo));
    dialog->mShowDialog(this);
}
