#pragma once

#include "framework/ui/GXInteractionControl.h"
#include "game/core/loading/LoadingLock.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/resources/ResourceListDownloadDriver.h"
#include "game/core/screen/GXScene.h"
#include "home/main/HomeData.h"

class GlobalFooter;
class GlobalHeader;
class HomeBanners;
class HomeTeam;
class KemoDialog;
class LimitedLoginBonusLayer;

/// The home screen: the player's team, the events of now, and the way to everything else.
///
/// It first asks the server what's new. At the first arrival after a login it then leads the player through
/// what they should see: login bonuses, notices, gifts. Only then does it show itself.
class MyPageScene : public gorvanBase::GXScene<MyPageScene>,
                    public HttpJsonloaderDelegate<MyPageScene>,
                    public ResourceListDownloadListener {
public:
    // What other screens tell the home screen. It outlives each of them.

    /// A step of the tutorial that takes place here.
    enum Lesson {
        kPresentLesson = 0,
        kGashaLesson = 1,
        kStageLesson = 2,
        kUnitLesson = 3,
        kMissionLesson = 4,
        kNoLesson = 5
    };
    static inline int sCurrentTutorialStep = kNoLesson;
    static bool isLesson() { return sCurrentTutorialStep != kNoLesson; }

    /// The first arrival of this login is over.
    static inline bool sUserLogin = false;
    /// There are notices to read.
    static inline bool sbInformation = false;

    // What waits for the player. Whoever changes one of these only writes it: the badges follow.
    static inline int32_t sGiftCount = 0;
    static inline int32_t sFriendRequestCount = 0;
    static inline int32_t sReceivableMissionCount = 0;
    static inline std::string sMissionInformation; ///< the server's own word on the missions
    /// The missions of today were looked at.
    static inline bool sIsHitDailyMissionAPI = false;

    /// Reads "mission" of an answer.
    static void updateMissionState(JSON::Value answer);
    static void goQuestEventScene();

    void initScene() override;
    void onEnter() override;

    bool touchBegan(engine::Touch* touch) override { return true; }
    void touchMoved(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;
    void touchCancelled(engine::Touch* touch) override { swipeStart_.reset(); }
    bool backKey() override;

private:
    enum Tag {
        kGarlandTag = 2,
        kEventButtonTag = 27,
        kHeaderTag = 45,
        kFooterTag = 46,
        kTouchEffectTag = 49,
        kLessonShadeTag = 50,
        kLessonPresentTag = 51,
        kLessonFingerTag = 52,
        kLessonMessageTag = 53,
    };
    enum Request {
        kTips = 1001,
        kUserCards = 2001,
        kUsersHome = 3001,
        kDecks = 4001,
        kSeenLoginBonus = 5001
    };

    GlobalHeader* header() const;
    GlobalFooter* footer() const;

    // Arriving: MyPageScene_arrival.cpp
    void startResourceListCheck();
    void resourceListDownloadProcessFinish(bool isChanged) override;
    void resourceListDownloadProcessError() override;
    void requestUsersHome();
    void requestUserCards();
    void httpSuccessCallback(const HttpConnector& connector) override;
    void httpTerminateCallback(int identifier) override;
    void httpSuccessUserDecks(JSON::Value answer);
    void httpSuccessUserHome(JSON::Value answer);
    void httpTerminateUserHome();
    void httpTerminateTipsInfo();
    void httpTerminateGetLimitedLoginBouns();
    void showLimitedLoginLayerIfNeeded();
    void limitedLoginLayerCloseCallback();
    void didCloseLimitedLoginLayer();
    void showLoginPopup();
    void showMessagePopupLayer();
    void messagePopUpClosedCallBack();
    void mSetInteractionEnable() { isTouchReady_ = true; }

    // The screen itself
    void showScene();
    void showEventButton();
    void showBingoButton();
    void showFrogButton();
    void showDailyMisshonFirstAchievement();
    void eventButtonCallback();
    void buttonCallback(int button);

    // The tutorial's lessons: MyPageScene_lessons.cpp
    void showLesson();
    void teachFooter(int tab, engine::Point finger, bool darkens);
    void showTouchHere(engine::Point place);
    void mTutorialPresentButtonActive();
    void mSetTutorialMessage(int lesson);
    void endLesson();

    std::optional<HomeData> home_; ///< none after an answer that said nothing
    LoadingLock loading_;
    LimitedLoginBonusLayer* loginBonus_ = nullptr; // child, while it's shown
    gorvanBase::GXInteractionControl<MyPageScene> touches_;
    bool isTouchReady_ = false;
    std::optional<engine::Point> swipeStart_;
    HomeTeam* team_ = nullptr;       // child
    HomeBanners* banners_ = nullptr; // child
};
