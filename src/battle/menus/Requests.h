#pragma once

#include "battle/store/DungeonData.h"
#include "game/core/loading/LoadingLock.h"
#include "game/core/net/RequestFront.h"

#include <cstdint>

class ZynBattleData;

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

    /// In diamonds.
    static constexpr int kContinuePrice = 1;
    /// The lose menu opens: asks for the server's offer, unless one is at hand.
    void offerContinue();
    /// The player has said yes, before or after the offer came.
    void chooseContinue();
    void mStartConnectionUseLifePoint(const ZynBattleData& unit);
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
    static constexpr int32_t kBattleExpired = 2008;

    struct Request {
        RequestFront::Method method;
        std::string path;
        RequestFront::Body body;
        void (Requests::*answered)(JSON::Value answer); ///< which may be empty
        void (Requests::*refused)(const Refusal& refusal);
        bool quiet = false; ///< the player goes on meanwhile
    };
    void send(const Request& request);
    /// The battle can't go on. One that has expired is forgotten.
    void askToLogIn(int32_t code, const char* ifExpired);

    void keepContinueTransaction(int64_t id);
    void mStartConnectionContinueConfirm();
    void mStartConnectionContinueExecute();
    void continueOffered(JSON::Value answer);
    void continuePaid(JSON::Value answer);
    void continueRefused(const Refusal& refusal);
    void httpSuccessCallbackUseLifePoint(JSON::Value answer);
    void lifePointRefused(const Refusal& refusal);
    void festivalEscaped(JSON::Value answer);
    void festivalRetried(JSON::Value answer);
    void festivalWon(JSON::Value answer);
    void thankForRelief(const std::string& reward);
    void festivalRefused(const Refusal& refusal);

    Battle& battle_;
    bool busy_ = false;
    bool continueConfirmed_ = false;
    bool continueChosen_ = false;
    bool resultConnectionStarted_ = false;
    bool resultAnswered_ = false;
    bool handedOver_ = false;
    bool finishReached_ = false;
    DungeonData::UserData before_;
    LoadingLock loading_; ///< when nothing goes on before the answer to a quiet request
};

/// Opens another screen in the battle's place, and lets go of the battle's sounds.
void leaveBattleFor(std::string_view screen);

} // namespace Zyn
