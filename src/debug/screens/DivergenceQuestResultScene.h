#pragma once

#include "battle/store/DungeonData.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"

/// The result of a quest without a battle below it: a made-up one, or that of the session's quest, for which
/// the server is then asked.
class DivergenceQuestResultScene : public gorvanBase::GXScene<DivergenceQuestResultScene>,
                                   public HttpJsonloaderDelegate<DivergenceQuestResultScene> {
public:
    static void setDebugModeEnable(bool enable) { sDebugResultMode = enable; }
    /// The guide explains the result.
    static void setTutorialMode(bool enable) { sTutorialMode = enable; }

    void initScene() override;

private:
    void askForResult();
    void didFinish(JSON::Value answer);
    void showResult(const DungeonData::UserData& before);

    // The ways on.
    static void friendSuggestionCallBack();
    static void questSelectCallBack();
    static void advBossEndCallback();

    static inline bool sDebugResultMode = false;
    static inline bool sTutorialMode = false;
};
