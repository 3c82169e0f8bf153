#pragma once

#include "framework/ui/GXInteractionControl.h"
#include "game/core/handover/Lessons.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"
#include "home/main/HomeData.h"

class GlobalFooter;
class GlobalHeader;
class HomeBanners;
class HomeTeam;
class LimitedLoginBonusLayer;

/// The home screen: the player's team, the events of now, and the way to everything else.
///
/// It first asks the server what's new. At the first arrival after a login it then leads the player through
/// what they should see: login bonuses, notices, gifts. Only then does it show itself. What other screens
/// tell it stands in `HomeState` and `Lessons::Home`.
class MyPageScene : public gorvanBase::GXScene<MyPageScene>, public HttpJsonloaderDelegate<MyPageScene> {
public:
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

    static constexpr float kSecondsUntilTouches = 0.8f;

    static bool isLesson() { return Lessons::Home::isDue(); }

    GlobalHeader* header() const;
    GlobalFooter* footer() const;

    // Arriving: MyPageScene_arrival.cpp
    void requestTeams();
    void requestUsersHome();
    void didLoadHome(JSON::Value answer);
    void readHome(JSON::Value answer);
    void didLoadTips(JSON::Value answer);
    void requestUserCards();
    void httpRefusedCallback(const Refusal& refusal) override;
    void showLimitedLoginLayerIfNeeded();
    void limitedLoginLayerCloseCallback();
    void didSeeLoginBonus();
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
    void teachFooter(int tab, engine::Point finger);
    void addShade();
    void showTouchHere(engine::Point place);
    void mTutorialPresentButtonActive();
    void mSetTutorialMessage(int lesson);
    void endLesson();

    std::optional<HomeData> home_;                 ///< none after an answer that said nothing
    LimitedLoginBonusLayer* loginBonus_ = nullptr; // child, while it's shown
    gorvanBase::GXInteractionControl<MyPageScene> touches_;
    bool isReadingNotices_ = false; ///< which cover this screen on the first arrival
    bool isTouchReady_ = false;
    std::optional<engine::Point> swipeStart_;
    HomeTeam* team_ = nullptr;       // child
    HomeBanners* banners_ = nullptr; // child
};
