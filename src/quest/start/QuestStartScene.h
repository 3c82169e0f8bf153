#pragma once

#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"

class QuestAnimeLayer;
class QuestBackLayer;
class QuestEncounterLayer;

/// The screen between the choice of a quest and its first wave. It starts the quest on the server and loads
/// the battle's pictures, while somebody walks there or a tip is shown.
///
/// Whoever opens it has written the quest, the supporter and the team's number into a fresh `DungeonData`.
class QuestStartScene : public gorvanBase::GXScene<QuestStartScene>,
                        public HttpJsonloaderDelegate<QuestStartScene> {
public:
    QuestStartScene();

    /// Enters the session's first wave; false when it has none.
    static bool replaceNextScene();

    void initScene() override;
    void update(float seconds) override;

private:
    enum class State { WaitAttach, LoadStart, Loading, LoadEnd, Alert, Encounter, Left };

    void startScene();
    void addWalk();
    void addTipsGround();
    void addTips();

    void startOrResume();
    void sendStart();
    void didStart(JSON::Value answer);
    void sendExecute(JSON::Value startAnswer);
    void didExecute(JSON::Value answer);
    void executeRefused(const Refusal& refusal);
    void httpRefusedCallback(const Refusal& refusal) override;
    bool httpErrorCallback(const FailedRequest& failed) override;
    void giveUp(const std::string& reason);
    void giveUp();
    void mGotoMypage();

    void intervalEnd() { mIntervalEnd = true; }
    void loadStartProcess();
    void loadingProcess();
    void loadEndProcess();
    void alertProcess();
    void enterBattle();
    void showProgress(const std::string& text);

    State mState = State::WaitAttach;
    bool mReadyToLoad = false; ///< the quest is paid for
    bool mIntervalEnd = false; ///< the screen has been seen long enough
    double mLastLoadProgress = 0;
    int64_t mLoadTimer = 0; ///< when the loading last got further
    int mExecuteErrorCount = 0;
    std::string mStartMTime;

    // Children; only the black layer is always there.
    QuestBackLayer* mBackLayer = nullptr;
    QuestAnimeLayer* mAnimeLayer = nullptr;
    QuestEncounterLayer* mEncounterLayer = nullptr;
    engine::ColorLayer* mFadeLayer = nullptr;
};
