#pragma once

#include "debug/screens/ScenarioMenu.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"

#include <map>

/// Plays story scenes one after another, and tells at the end which files were missing. Each scene leads back
/// here, so the run outlives the screen.
class DebugAdvMultiScene : public gorvanBase::GXScene<DebugAdvMultiScene>,
                           public HttpJsonloaderDelegate<DebugAdvMultiScene> {
public:
    // How much a run plays.
    static void agingModeChange() { mAgingMode = (mAgingMode + 1) % kModes; }
    static const char* getAgingModeName();

    void initScene() override;
    void update(float seconds) override;

private:
    enum Mode { kOneScenario, kOneChapter, kAll, kModes };
    /// What has been read and played so far.
    struct Run {
        ScenarioMenu::List chapters;
        std::map<std::string, ScenarioMenu::List> scenarios; ///< by their chapter's "scenario"
        bool isRequested = false;
        // Who is next.
        size_t chapter = 0;
        size_t scenario = 0;
        std::string emptyFileNames; ///< the report
    };
    static inline int mAgingMode = kOneScenario;
    static Run run_;

    void request(const std::string& file, int identifier);
    void requestChapters();
    void httpSuccessCallback(const HttpConnector& connector) override;
    bool httpErrorCallback(const FailedRequest& failed) override;

    void choose(int entry);
    void back();

    void startScenario();
    static const DebugScenarioInfo* getNextScenario();
    static void addEmptyFiles();
    void agingResult();

    ScenarioMenu* menu_ = nullptr; // child
};
