#pragma once

#include "game/core/json/JSON.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/resources/ResourceListDownloadDriver.h"
#include "game/core/screen/GXScene.h"

#include <chrono>
#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <vector>

class GXSSPlayerKemo;
class KemoDialog;

/// The title, and the first screen of every run.
///
/// It brings the game up step by step: archives, fonts, the list of containers, a page of cautions, the
/// player's key and the login. While the title's animation plays, the server is asked for all that the home
/// screen will need. Then a tap starts the game.
class StartScene : public gorvanBase::GXScene<StartScene>,
                   public HttpJsonloaderDelegate<StartScene>,
                   public ResourceListDownloadListener {
public:
    StartScene();

    void initScene() override;
    void update(float seconds) override;
    bool touchBegan(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;
    bool backKey() override;

    /// Whether the player has gone through the title, and is still logged in.
    static bool sSuccessFlag;

    /// Asks the system for messages while the game isn't open.
    static void registNotification();

private:
    /// What the title does now. Most steps name the next one; without `run` it waits for archives, for an
    /// answer, or for the player.
    struct Step {
        const char* name;                    ///< in the log, so that a start that hangs says where
        void (StartScene::*run)() = nullptr; ///< in each frame
        void (StartScene::*tap)(engine::Point at) = nullptr;
    };
    struct Steps; // all there are
    void enter(const Step& step);

    enum Tag {
        kBlackTag = 17,
        kCautionTag = 18,
        kTitleTag = 21,
        kBeforeTitleTag = 22,
        kStartTag = 23,
        kMenuTag = 24,
        kSignInTag = 26,
        kSignedInTag = 27,
        kLoadingTag = 29,
        kDiskSpaceTag = 31,
        kDialogTag = 33,
    };
    enum ActionTag { kCautionFade = 19, kCautionHold = 20, kLoadingFade = 30, kDiskSpaceBlink = 32 };

    // From the icon to the page of cautions.
    void oneTimeInitialize();
    static void adjustForOldVersion();
    void bootAttach();
    void dataAttach();
    void fontAttach();
    void attachPacks(std::initializer_list<const char*> packs, const Step& next);
    void didAttachPacks();
    void failedToAttach(const char* problem, const std::string& pack);
    void fontLoad();
    void checkBeforeStart();
    void resourceListDownloadProcessFinish(bool isChanged) override;
    void resourceListDownloadProcessError() override;
    void resourceListDownloadProcessRetry();
    void checkUUID();
    void waitForUUID();
    void checkDiskSpace();
    void showDiskSpace();
    void touchWaitDiskSpace(engine::Point at);
    void touchBroken(engine::Point at);
    void adviseDiskSpace();

    // The cautions, the movies and the finished title.
    void showCaution();
    void showLoading();
    void hideLoading();
    void movieAttach();
    void openCacheMovie();
    void createCacheMovie();
    void loadCacheMovie();
    void doneCaution();
    void waitCaution();
    void touchWaitCaution(engine::Point at);
    void playBeforeTitleMovie();
    void waitBeforeTitleMovie();
    void touchWaitBeforeTitleMovie(engine::Point at);
    void playMovie();
    void addSignInButtons();
    void updateSignInButtons();
    void waitMovie();
    void keyWaitMovie();
    void touchKeyWaitMovie(engine::Point at);
    void endMovie();
    void addVersion();
    void waitEndScene();
    void touchWaitEndCheckEnded(engine::Point at);
    void gameEndCallback(KemoDialog* dialog);
    void nextScene();
    void nextTutorialScene();
    GXSSPlayerKemo* titleMovie() const;

    // The server.
    struct Reply {
        int identifier;
        void (StartScene::*read)(JSON::Value answer);
        void (StartScene::*then)();
    };
    static const Reply kReplies[];

    void askQuietly(Method method, const char* path, int identifier, const std::string& json = {});
    void httpSuccessCallback(const HttpConnector& connector) override;
    bool httpErrorCallback(const FailedRequest& failed) override;
    void httpTerminateCallback(int identifier) override;
    void showError(const char* message, std::function<void()> retry);

    void versionCheck();
    void httpSuccessVersionCheck(JSON::Value answer);
    void didCheckVersion();
    void versionUpgrade();
    void httpRegist();
    void httpUserRegister();
    void httpSuccessUserRegister();
    void httpSession();
    void httpSuccessUserSession(JSON::Value answer);
    void didLogIn();
    void httpBeforeTitleMovie();
    void httpSuccessBeforeTitleMovie(JSON::Value answer);
    void endBeforeTitleMovie();
    void httpDevice();
    void startPaymentServer();
    void httpVersion();
    void httpSuccessRegulation(JSON::Value answer);
    void httpCashData();
    void didPrefetch();
    /// The server's clock, by the device's; 0 before the server has told it.
    int64_t getServerTime() const;

    const Step* mState = nullptr;
    std::vector<std::string> mPacks; ///< archives that are being mounted
    const Step* mAttached = nullptr; ///< what follows when they are there

    std::string mUUID; ///< the installation's key, which logs the player in
    std::optional<std::chrono::steady_clock::time_point> mUnreadableSince; ///< from when it couldn't be read
    bool mIsNewUser = false;
    bool mIsLoggedIn = false;
    bool mIsPrefetchDone = false;
    bool mNeedUpdate = false;
    bool mTermsOutdated = false;

    bool mBeforeTitleMovieVisible = false;
    bool mBeforeTitleMovieOnlyFirst = false;
    bool mBeforeTitleMovieSkippable = false;
    bool mBeforeTitleMovieEnd = false;

    int mSkipFrame = -1;      ///< of the title's animation, where a tap leads; -1: nowhere
    int mTouchLockFrames = 0; ///< the tap that led there mustn't start the game as well
    std::string mServerTime;
    int64_t mServerTimeReceivedAt = 0;

    static int sSceneCalledCount;
};

/// All steps, in their usual order. Those that only wait have no function of their own.
struct StartScene::Steps {
    static constexpr Step kBootAttach{"bootAttach", &StartScene::bootAttach};
    static constexpr Step kDataAttach{"dataAttach", &StartScene::dataAttach};
    static constexpr Step kFontAttach{"fontAttach", &StartScene::fontAttach};
    static constexpr Step kWaitAttach{"waitAttach"};
    static constexpr Step kBroken{"broken", nullptr, &StartScene::touchBroken};
    static constexpr Step kFontLoad{"fontLoad", &StartScene::fontLoad};
    static constexpr Step kCheckBeforeStart{"checkBeforeStart", &StartScene::checkBeforeStart};
    static constexpr Step kWaitBeforeStart{"waitBeforeStart"};
    static constexpr Step kShowCaution{"showCaution", &StartScene::showCaution};
    static constexpr Step kCheckUUID{"checkUUID", &StartScene::checkUUID};
    static constexpr Step kWaitUUID{"waitUUID"};
    static constexpr Step kVersionCheck{"versionCheck", &StartScene::versionCheck};
    static constexpr Step kWaitVersion{"waitVersion"};
    static constexpr Step kVersionUpgrade{"versionUpgrade", &StartScene::versionUpgrade};
    static constexpr Step kCheckDiskSpace{"checkDiskSpace", &StartScene::checkDiskSpace};
    static constexpr Step kShowDiskSpace{"showDiskSpace", &StartScene::showDiskSpace};
    static constexpr Step kWaitDiskSpace{"waitDiskSpace", nullptr, &StartScene::touchWaitDiskSpace};
    static constexpr Step kHttpRegist{"httpRegist", &StartScene::httpRegist};
    static constexpr Step kMovieAttach{"movieAttach", &StartScene::movieAttach};
    static constexpr Step kCreateCacheMovie{"createCacheMovie", &StartScene::createCacheMovie};
    static constexpr Step kLoadCacheMovie{"loadCacheMovie", &StartScene::loadCacheMovie};
    static constexpr Step kDoneCaution{"doneCaution", &StartScene::doneCaution};
    static constexpr Step kWaitCaution{"waitCaution", &StartScene::waitCaution,
                                       &StartScene::touchWaitCaution};
    static constexpr Step kPlayBeforeTitleMovie{"playBeforeTitleMovie", &StartScene::playBeforeTitleMovie};
    static constexpr Step kWaitBeforeTitleMovie{"waitBeforeTitleMovie", &StartScene::waitBeforeTitleMovie,
                                                &StartScene::touchWaitBeforeTitleMovie};
    static constexpr Step kEndBeforeTitleMovie{"endBeforeTitleMovie", &StartScene::endBeforeTitleMovie};
    static constexpr Step kPlayMovie{"playMovie", &StartScene::playMovie};
    static constexpr Step kWaitMovie{"waitMovie", &StartScene::waitMovie};
    static constexpr Step kKeyWaitMovie{"keyWaitMovie", &StartScene::keyWaitMovie,
                                        &StartScene::touchKeyWaitMovie};
    static constexpr Step kEndMovie{"endMovie", &StartScene::endMovie};
    static constexpr Step kWaitEndScene{"waitEndScene", &StartScene::waitEndScene,
                                        &StartScene::touchWaitEndCheckEnded};
    static constexpr Step kNextScene{"nextScene", &StartScene::nextScene};
};
