#pragma once

#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/resources/ResourceDownloadAdapter.h"
#include "game/core/screen/GXScene.h"
#include "game/core/screen/RedirectScene.h"
#include "game/ui/download/OldResources.h"

#include <cstdint>
#include <optional>
#include <string>

class HttpDownLoadingLayer;
class KemoDialog;

/// Stands between a screen that lacks downloaded things and the one that will show them:
///
///     ResourceDownloadScene::setRedirectSceneID(Redirect::Gasha);
///     replaceScene<ResourceDownloadScene>();
///
/// It fetches and mounts the containers, asks the player where it must, and leads on. Once the player is
/// logged in, it first offers to go on with an interrupted quest.
class ResourceDownloadScene : public gorvanBase::GXScene<ResourceDownloadScene>,
                              public HttpJsonloaderDelegate<ResourceDownloadScene> {
public:
    enum DOWNLOAD_MODE {
        kBeforeStart = 0,        ///< what the title needs
        kNormal = 1,             ///< all but the story
        kNormalInBackground = 2, ///< the same, and leads on as soon as the main part is there
        kMissing = 3,            ///< what is missing of all but the story
        kStory = 4,              ///< one scenario
        kEverything = 5,
    };

    // For the next time that the screen opens; afterwards they are as at first: the home screen, kMissing.
    static void setRedirectSceneID(Redirect id) { sSceneID = id; }
    static void setDownloadType(DOWNLOAD_MODE mode) { sDownloadMode = mode; }
    static void setDownloadScenarioID(uint64_t scenario) { sDownloadScenarioID = scenario; }

    ResourceDownloadScene();
    void initScene() override;

private:
    using Adapter = Resource::ResourceDownloadAdapter;
    /// The numbers of its requests begin here.
    static constexpr int kFirstStageMap = 3;

    // Tidying up
    void update(float seconds) override;
    void startFindOldResources();
    void findOldResources();
    void startRemoveOldDatResource();
    void removeOldDatResource();

    // The download
    void startResourceDownload();
    void downloadProcessUpdate();
    void updateLoadingLayer(int done, int total, Adapter::ADAPTER_STATUS status);
    void calcRemainingTime(int done, int total);
    std::string getRemainingTimeText() const;

    void showDownloadSizeDialog();
    void callFuncNextDownload();
    void showDownloadErrorPopup();
    void retryDownload();
    void showGameExitDialog();
    void showNotEnoughFreeSppaceDialog();
    void callFuncEndApplication();

    // The way on
    void downloadComplete();
    void redirectScene();
    void askWhetherQuestGoesOn();
    void didAskWhetherQuestGoesOn(JSON::Value answer);
    void createConfirmDialog();
    void mConfirmDialogCallback(KemoDialog* dialog);
    void mExecuteDialogCallback(KemoDialog* dialog);
    void discardQuest();
    void requestStageMaps();
    void resumeSuccessCallback();

    void httpSuccessCallback(const HttpConnector& connector) override;
    bool httpErrorCallback(const FailedRequest& failed) override;
    void httpErrorDialogCallback();

    HttpDownLoadingLayer* overlay();

    static Redirect sSceneID;
    static DOWNLOAD_MODE sDownloadMode;
    static uint64_t sDownloadScenarioID;

    /// What the next frame does.
    void (ResourceDownloadScene::*step_)() = nullptr;
    OldResources oldResources_;
    int64_t downloadStart_ = 0;           // milliseconds
    int64_t remainingTime_ = 0;           // milliseconds; 0: unknown
    std::optional<FailedRequest> failed_; // waits for the player
};
