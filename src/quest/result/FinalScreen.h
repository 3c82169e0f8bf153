#pragma once

#include "battle/store/DungeonData.h"
#include "battle/store/QuestExits.h"
#include "engine/base/callback.h"
#include "engine/scene/node.h"

#include <deque>

class ResultTaps;

/// The end of a quest that was won: "clear", or the pages of its mode, the stage's diamonds, and what it has
/// added to the running events. Every way through it ends in "to be continued" and a last tap.
class FinalScreen : public engine::Node {
public:
    FinalScreen(ResultTaps& taps, const QuestExits& exits, engine::Callback left);

private:
    using Step = void (FinalScreen::*)();

    // --- All modes

    void showPlainClear();
    /// `word` takes the place of "quest" in it.
    void showClearText(engine::Point place, const char* word = nullptr);
    bool hasStageClearReward() const { return result_.stageClearReward.contentId != 0; }
    void mAnimateStageClearReward();
    void mShowStageClearRewardPopup();

    void showTobeContinued(float wait);
    void questResultEndTapWait();
    /// The two above, with time to read what is there.
    void endSlowly();
    /// Takes the place of all that is there.
    void showEvents();
    /// After that long, a tap leads on.
    void waitForTap(float seconds, Step next);

    // --- Bonuses, one panel at a time (FinalScreen_bonuses.cpp)

    void showQuibernRankAnnounce(bool first);
    void showLimitedBattleActionCount(bool cleared);
    void closeLimitedBattleClearBonus();
    void showCharacterBattleResult(bool first);
    void showExtraQuestResultClearBonus();
    void nextRewardCallBack();
    void closeBattleClearBonus();
    void showTowerBattleResult(bool first);
    void showTowerBattleClearEffect();
    void nextTowerBattleRewardCallBack();
    /// Takes the place of the panel before it.
    void showNextBonus(float wait = 0);

    // --- Scores, and what they pay (FinalScreen_scores.cpp)

    void showSoulPokerResult(const StageMapSoulPokerInfo& poker);
    void showTimeAttackResult(const StageMapTimeAttackInfo& run);
    engine::Node* showScorePage(const std::string& presenter, const char* bestMark);
    void questNextScoreTapWait();
    void nextScoreRewardCallBack();

    ResultTaps& taps_;
    engine::Callback left_;
    // Copies: the session may end before the battle's screen has gone.
    DungeonData::QuestInfo quest_;
    DungeonData::ResultData result_;
    /// They would cover what the quest has won, and come when that has been read.
    std::vector<engine::Ref<engine::Node>> events_;

    struct Bonus {
        const char* title;
        RewardInfo reward;
    };
    std::deque<Bonus> bonuses_; // still to come
    engine::Weak<engine::Node> panel_, bestMark_, actionCount_, loser_;

    std::deque<engine::Ref<engine::Node>> rewardViews_; // still to come
    engine::Weak<engine::Node> scorePage_;
    bool showsList_ = false;
};
