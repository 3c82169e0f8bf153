#pragma once

#include "battle/store/DungeonData.h"

#include <cstdint>

namespace Zyn {

class Battle;

/// What the battle asks of the server, and the hand-over at a wave's end.
///
/// The last wave ends twice: its effect has played, and the server has answered the finish request. Whichever
/// comes second opens the result.
class Requests {
public:
    explicit Requests(Battle& battle) : battle_(battle) {}

    // --- During a wave (Requests.cpp). One runs at a time; a second is dropped.

    void mStartConnectionContinueConfirm();
    void mStartConnectionContinueExecute();
    void mStartConnectionUseLifePoint();
    void mStartConnectionEscapeLimitBreak();
    void mStartConnectionRetryLimitBreak();
    void mStartConnectionWinLimitBreak();
    void mLineCallBack();
    void mTwitterCallBack();
    bool isBusy() const { return busy_; }
    /// The server's offer of a continue; it is saved with the battle.
    int64_t continueTransaction = 0;

    // --- The end (Requests_finish.cpp)

    /// Reports the whole quest, as won or as given up. Only the first call does.
    void mFinishConnectionQuestResult();
    bool isResultConnectionStarted() const { return resultConnectionStarted_; }
    /// Plays the end of a wave that is won, and then hands over.
    void nextScene();
    /// Opens the next wave, or waits for the result. Only the first call does.
    void nextSceneDo();
    bool isHandedOver() const { return handedOver_; }
    /// One of the last wave's two ends has come.
    void mFinishResult();
    /// Lays the quest's result over the battle.
    void showResult();

    void httpSuccessCallbackResult(JSON::Value answer);
    /// Tells the player, whose only way on is to log in again.
    void finishRefused(int32_t code);

private:
    Battle& battle_;
    bool busy_ = false;
    bool resultConnectionStarted_ = false;
    bool handedOver_ = false;
    bool finishReached_ = false;
    DungeonData::UserData before_;
};

} // namespace Zyn
