#pragma once

#include "events/bingo/BingoEventAnimeAchieveLayer.h"
#include "events/bingo/BingoEventRewardLayer.h"
#include "events/bingo/BingoEventRushLayer.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/records/RewardInfo.h"
#include "game/core/screen/GXScene.h"

#include <string>
#include <vector>

class KemoLabelTTF;
class MenuItemSpriteButton;
namespace engine {
class ProgressBar;
}

/// The bingo. Won quests bring breaks, and each break opens a cell of the card that the server has chosen.
/// The player smashes these cells in a rush of taps; then the server opens them, and new lines earn rewards.
class BingoEventScene : public gorvanBase::GXScene<BingoEventScene>,
                        public HttpJsonloaderDelegate<BingoEventScene>,
                        private BingoRushObserver {
public:
    void initScene() override;
    bool backKey() override;

    // For the list of rewards. The player reads `toast` when it's done.
    void requestBingoRewardAchieve(int64_t rewardId, const std::string& toast);
    void requestBingoRewardAllAchieve(const std::string& toast);

private:
    enum Tag { kCompleteTag = 5, kButtonsTag = 13 };

    void requestBingosInfo();
    void mLoadEnd(JSON::Value answer);
    void mShowNoBingoInfoDialog();
    /// The running one, or else the newest.
    const BingoInfo& shownCard() const;

    // What there is to see
    void mShow();
    void mRefreshContents();
    void mRefreshBingoHeader();
    void mRefreshBingoSheet();
    void mShowBingoButtons();
    engine::Ref<MenuItemSpriteButton> createBreakButton();
    void mCallbackButtonHelp();
    void mCallbackButtonRewards();

    void requestReward(const std::string& path, const std::string& toast);
    void didNotReceive(const Refusal& refusal);

    // The rush: BingoEventScene_rush.cpp
    void mCallbackButtonBingo();
    void bingoRushBrokeCallback(const stBreakBlock& block, BingoEventRushLayer* rush) override;
    void mAnimeShowBingoCharacter(const stBreakBlock& block);
    void finishCharaAnimation(const stBreakBlock& block);
    void mAnimeOpenSheet(const stBreakBlock& block, bool isLast);
    void mPlaySheetAction(const stBreakBlock& block, bool isLast);
    void mQuakeBingoSheet(const engine::Callback& ended);
    void mFinishBreakOneBlock();
    void requestBingoSheetOpen();
    void didOpenSheet(JSON::Value answer);
    void didNotOpenSheet(const Refusal& refusal);

    using Reward = BingoInfo::BingoRewardInfo;
    static constexpr engine::Point kSheetPlace{160, 232}; ///< to which the card returns from its quakes

    std::vector<BingoInfo> cards_;
    bool isCalling_ = false; ///< a line lacked one cell when that was last looked at
    engine::Weak<BingoEventRushLayer> rush_;
    engine::Weak<BingoEventRewardLayer> rewards_;
    // Children, from the first answer on
    engine::Node* sheet_ = nullptr;
    engine::ProgressBar* gauge_ = nullptr;
    KemoLabelTTF* period_ = nullptr;
    KemoLabelTTF* deadline_ = nullptr;
    MenuItemSpriteButton* breakButton_ = nullptr; ///< in its menu
};
