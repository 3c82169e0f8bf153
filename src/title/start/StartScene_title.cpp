// What the player sees of the title: the page of cautions, the movies, and the finished title with its
// buttons, until a tap starts the game.

#include "title/start/StartScene.h"

#include "engine/action/actions.h"
#include "engine/director/director.h"
#include "engine/director/view.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "framework/core/archive/GlobalNtyPool.h"
#include "framework/platform/GXAppPlatform.h"
#include "framework/platform/GXNotificationManager.h"
#include "game/core/config/ResourceController.h"
#include "game/core/platform/KemoPlayGameService.h"
#include "game/core/platform/NotificationContext.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/records/TutorialDatabase.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/settings/GameData.h"
#include "game/core/sound/SoundManager.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/download/ResourceDownloadScene.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "quest/map/QuestChoice.h"
#include "quest/map/StageMapData.h"
#include "title/start/StartMenuScene.h"
#include "title/start/TitlePageBannerLayer.h"

using namespace engine;
using gorvanBase::util::GlobalNtyPool;

namespace {

constexpr Size kWindow = View::kDesign;

constexpr const char* kTitleAnimation = "op_0001_3_anime_1.ssd";
constexpr const char* kTutorialAnimations[] = {"tutorial_pv_0002_with_bgm_root.ssd",
                                               "tutorial_pv_icon_point_root.ssd"};

/// A tap that skips the movie mustn't start the game as well.
constexpr int kFramesAfterSkip = 35;

/// The tutorial's film is shown to those who haven't chosen their first unit.
bool needsTutorialFilm()
{
    return TutorialDatabase::getInstance()->isTutee(TutorialDatabase::kFirstUnit);
}

std::string themed(ResourceController::kResource resource, int64_t time = 0)
{
    return ResourceController::getInstance()->getFileName(resource, time);
}

Ref<GXSSPlayerKemo> addMovie(Node* screen, const std::string& file, int tag)
{
    Ref<GXSSPlayerKemo> movie = GXSSPlayerKemo::create(file, 1);
    movie->setPosition(View::kCentre);
    screen->addChild(movie, 3, tag);
    return movie;
}

Node* addButton(Node* screen, const char* picture, Point position, int z, int tag)
{
    Ref<Sprite> button = Sprite::createOrEmpty(picture);
    button->setPosition(position);
    screen->addChild(button, z, tag);
    return button;
}

} // namespace

// --- The cautions, while the login begins

void StartScene::showCaution()
{
    GameData::getInstance().isBeforeStartChecked = true;

    Ref<GXSSPlayerKemo> caution = GXSSPlayerKemo::create("caution_anime_1.ssd", 1);
    caution->setPosition(View::kCentre);
    caution->setOpacity(0);
    caution->run(fadeIn(0.5f), kCautionFade);
    caution->run(delay(caution->getTotalTime()), kCautionHold);
    addChild(caution, 1, kCautionTag);

    Ref<GXSSPlayerKemo> loading = GXSSPlayerKemo::create("start_load_anime_anime_1.ssd", 0);
    loading->setPosition(kWindow.width - 93, 20);
    addChild(loading, 8, kLoadingTag);
    enter(Steps::kCheckUUID);
}

void StartScene::showLoading()
{
    auto* loading = child<GXSSPlayerKemo>(kLoadingTag);
    if (!loading) return;
    loading->stopAction(kLoadingFade);
    loading->setOpacity(255);
    if (loading->isVisible()) return;
    loading->setFrameNo(0);
    loading->setStep(1);
    loading->setVisible(true);
}

void StartScene::hideLoading()
{
    Node* loading = child(kLoadingTag);
    if (loading && loading->isVisible() && !loading->isRunning(kLoadingFade))
        loading->run(sequence({fadeOut(0.5f), hide()}), kLoadingFade);
}

void StartScene::movieAttach()
{
    const bool isAttached = GlobalNtyPool::isAttached("MOVIE.DAT");
    attachPacks({"MOVIE.DAT"}, isAttached ? Steps::kDoneCaution : Steps::kCreateCacheMovie);
    if (isAttached) hideLoading();
}

/// Music is read while it plays: it goes ahead as files.
void StartScene::openCacheMovie()
{
    std::vector<std::string> files = {"opening_bgm.ogg",
                                      kTitleAnimation,
                                      "btn_start.png",
                                      "ic_play_games_badge_green.png",
                                      "Red-signin_Medium_base_44dp.png",
                                      "Red-signin_Medium_base_44dp_out.png"};
    if (needsTutorialFilm()) {
        files.push_back("promotion_bgm.ogg");
        files.insert(files.end(), std::begin(kTutorialAnimations), std::end(kTutorialAnimations));
    }
    GlobalNtyPool::createLocalCacheFromList(files);
}

void StartScene::createCacheMovie()
{
    openCacheMovie();
    if (needsTutorialFilm())
        for (const char* animation : kTutorialAnimations)
            GXSSPlayerKemo::addTextureCacheListFromSSD(animation);
    GXSSPlayerKemo::addTextureCacheListFromSSD(kTitleAnimation);
    constexpr bool kAsynchronous = true;
    GXSSPlayerKemo::createTextureCache(kAsynchronous);
    enter(Steps::kLoadCacheMovie);
}

void StartScene::loadCacheMovie()
{
    if (!GXSSPlayerKemo::isTextureCacheLoaded()) return;
    hideLoading();
    enter(Steps::kDoneCaution);
}

/// From the login on a tap ends the cautions.
void StartScene::doneCaution()
{
    Node* caution = child(kCautionTag);
    setTouchable(!caution || !caution->isRunning(kCautionFade));
    if (isTouchable() && mIsLoggedIn) enter(Steps::kWaitCaution);
}

void StartScene::waitCaution()
{
    Node* caution = child(kCautionTag);
    if (caution && caution->isRunning(kCautionHold)) return;
    enter(mBeforeTitleMovieVisible ? Steps::kPlayBeforeTitleMovie : Steps::kPlayMovie);
}

void StartScene::touchWaitCaution(Point)
{
    if (Node* caution = child(kCautionTag)) caution->stopAction(kCautionHold);
}

// --- A movie that the server may want to be seen first

void StartScene::playBeforeTitleMovie()
{
    const std::string file = themed(ResourceController::kBeforeTitleMovie);
    mBeforeTitleMovieEnd = false;
    const bool plays = !file.empty() && addMovie(this, file, kBeforeTitleTag)->hasAnimation();
    enter(plays ? Steps::kWaitBeforeTitleMovie : Steps::kPlayMovie);
}

void StartScene::waitBeforeTitleMovie()
{
    auto* movie = child<GXSSPlayerKemo>(kBeforeTitleTag);
    if (movie && movie->isRun() && !mBeforeTitleMovieEnd) return;
    removeChild(kBeforeTitleTag);
    removeChild(kCautionTag); // which was below it
    enter(Steps::kEndBeforeTitleMovie);
}

void StartScene::touchWaitBeforeTitleMovie(Point)
{
    if (mBeforeTitleMovieSkippable) mBeforeTitleMovieEnd = true;
}

// --- The title's own movie

GXSSPlayerKemo* StartScene::titleMovie() const
{
    return child<GXSSPlayerKemo>(kTitleTag);
}

void StartScene::playMovie()
{
    SoundManager::getAudio()->stopALL();
    setTouchable(false);
    if (Node* caution = child(kCautionTag)) caution->run(sequence({fadeOut(0.5f), removeSelf()}));
    const int64_t time = getServerTime();
    SoundManager::getAudio()->playBGM(themed(ResourceController::kTitleSceneBgm, time));
    if (const std::string file = themed(ResourceController::kStartMovie, time); !file.empty())
        addMovie(this, file, kTitleTag);
    mSkipFrame = ResourceController::getInstance()->getValue(ResourceController::kMovieSkipToFrame, time);
    // A movie that is shorter than its mark never comes there.
    if (const GXSSPlayerKemo* movie = titleMovie(); movie && mSkipFrame >= movie->getTotalFrame())
        mSkipFrame = -1;

    Node* start = addButton(this, "btn_start.png", View::kCentre - Point{0, 5}, 4, kStartTag);
    start->setVisible(false);
    addSignInButtons();
    if (Node* loading = child(kLoadingTag)) loading->setPosition(start->position());
    enter(Steps::kWaitMovie);
}

void StartScene::addSignInButtons()
{
    constexpr Point kPlace = {45, kWindow.height - 40};
    addButton(this, "Red-signin_Medium_base_44dp.png", kPlace, 6, kSignInTag)->setScale(0.5f);
    addButton(this, "Red-signin_Medium_base_44dp_out.png", kPlace, 6, kSignedInTag)->setScale(0.5f);
    updateSignInButtons();
}

void StartScene::updateSignInButtons()
{
    Node* signIn = child(kSignInTag);
    Node* signedIn = child(kSignedInTag);
    if (!signIn || !signedIn) return;
    const bool isSignedIn = KemoPlayGameService::isSignedIn();
    signIn->setVisible(!isSignedIn);
    signedIn->setVisible(isSignedIn);
}

/// The title is finished when it takes touches and the server has told everything. It takes them when its
/// movie has ended, or as soon as the movie itself says so.
void StartScene::waitMovie()
{
    const GXSSPlayerKemo* movie = titleMovie();
    if (!movie || !movie->isRun()) setTouchable(true);
    if (isTouchable() && mIsPrefetchDone) {
        enter(Steps::kEndMovie);
    } else if (isTouchable()) {
        showLoading();
    } else if (mIsPrefetchDone && mSkipFrame >= 0) {
        setTouchable(true);
        enter(Steps::kKeyWaitMovie);
    }
}

void StartScene::keyWaitMovie()
{
    const GXSSPlayerKemo* movie = titleMovie();
    if (!movie || movie->getFrameNo() >= mSkipFrame) enter(Steps::kEndMovie);
}

void StartScene::touchKeyWaitMovie(Point)
{
    mTouchLockFrames = kFramesAfterSkip;
    if (GXSSPlayerKemo* movie = titleMovie()) movie->setFrameNo(mSkipFrame);
    enter(Steps::kEndMovie);
}

// --- The finished title

void StartScene::endMovie()
{
    adviseDiskSpace();
    if (Node* start = child(kStartTag)) {
        start->setVisible(true);
        start->run(forever(sequence({fadeIn(0.4f), fadeOut(0.8f)})));
    }
    addButton(this, "cmn_top_btn_menu.png", {280, 54}, 5, kMenuTag);
    addChild(TitlePageBannerLayer::create(), 7);
    addVersion();
    enter(Steps::kWaitEndScene);
}

void StartScene::addVersion()
{
    static constexpr FontDefinition kLooks{
        .font = "TT_NewCezanne-B", .size = 12, .colour = {229, 213, 205}, .stroke = 1};
    const auto add = [this](const std::string& text, Point position) {
        Ref<KemoLabelTTF> label = KemoLabelTTF::create(text, kLooks);
        label->setAnchor(0.5f, 0.5f);
        label->shortenWidth(15 * kLooks.size);
        constexpr float kMargin = 3;
        const float furthest = kWindow.width - kMargin - label->bounds().width / 2;
        label->setPosition(std::min(position.x, furthest), position.y);
        addChild(label, 5);
    };
    add(" Ver " + gorvanBase::GXAppPlatform::instance().versionName, {285, 461});
    add("ID:" + GameData::getInstance().userCode, {279, 472});
}

void StartScene::waitEndScene()
{
    if (mTouchLockFrames > 0) --mTouchLockFrames;
}

void StartScene::touchWaitEndCheckEnded(Point at)
{
    if (mTouchLockFrames > 0) return;
    const auto isAt = [&](int tag) {
        const Node* button = child(tag);
        return button && button->isVisible() && button->bounds().contains(at);
    };
    if (isAt(kMenuTag)) return replaceScene<StartMenuScene>();
    if (isAt(kSignedInTag)) return KemoPlayGameService::startSignOut();
    if (isAt(kSignInTag)) return KemoPlayGameService::startSignIn();
    enter(Steps::kNextScene);
}

bool StartScene::backKey()
{
    if (mState != &Steps::kWaitEndScene) return true;
    Ref<KemoDialog> dialog = KemoDialog::createDialog("ゲームを終了しますか？");
    dialog->mSetTarget(this, &StartScene::gameEndCallback);
    dialog->mShowDialog(this, 9, kDialogTag);
    return true;
}

void StartScene::gameEndCallback(KemoDialog* dialog)
{
    if (dialog->result() == KemoDialog::kYes) Director::get().end();
}

// --- The way on

void StartScene::nextScene()
{
    sSuccessFlag = true;
    KemoPlayGameService::unlockAgain();
    StageMapData::sharedData().checkScenarioAchievement();
    SoundManager::getAudio()->playSE(SOUND_SE::kGameStart);
    if (TutorialDatabase::getInstance()->isTuteePlayer) return nextTutorialScene();

    GXSSPlayerKemo::resetTextureCache();
    registNotification();
    ResourceDownloadScene::setRedirectSceneID(mTermsOutdated ? Redirect::ChangeGameRegulation
                                                             : Redirect::MyPage);
    ResourceDownloadScene::setDownloadType(ResourceDownloadScene::kNormalInBackground);
    replaceScene<ResourceDownloadScene>();
}

void StartScene::nextTutorialScene()
{
    QuestChoice::forceTutorialSetup();
    if (needsTutorialFilm()) {
        ScreenRegister::open("TutorialMovieScene");
    } else {
        registNotification();
        ScreenRegister::open("TutorialScene");
    }
}

void StartScene::registNotification()
{
    if (!NotificationContext::create(PersonalDatabase::getInstance()->getUUID().value_or(""))) return;
    Notification::GXNotificationManager::getInstance().registRemoteNotification(
        &NotificationContext::callbackForRegistNotification,
        &NotificationContext::callbackForRegistNotificationError);
}
