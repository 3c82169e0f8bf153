// From the icon to the page of cautions.

#include "title/start/StartScene.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "engine/text/fonts.h"
#include "framework/core/archive/GlobalNtyPool.h"
#include "framework/core/log/Log.h"
#include "framework/platform/GXAppPlatform.h"
#include "framework/ui/CXToast.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/resources/ResourceAttachController.h"
#include "game/core/resources/ResourceListDownloader.h"
#include "game/core/screen/Notice.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/sound/SoundManager.h"
#include "game/core/text/fill.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/download/ResourceDownloadScene.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/FillBlankUtil.h"
#include "quest/map/AnyPurposeQuestDatabase.h"
#include "quest/map/StageMapInfo.h"

using namespace engine;
using gorvanBase::util::GlobalNtyPool;
using gorvanBase::util::GNP_ASYNC_OPERATION_EVENT;
using gorvanBase::util::GNPAsyncResult;

namespace {

const RegisteredScreen<StartScene> registered("StartScene");

struct Font {
    const char* file;
    const char* key;
    bool isFallback = false; // has the rare characters that the others lack
};
constexpr Font kFonts[] = {
    {"Formal436BT-Regular.ttf", "Formal436BT-Regular"},
    {"TT_NewCezanne-M.ttf", "TT_NewCezanne-M"},
    {"TT_NewCezanne-B.ttf", "TT_NewCezanne-B"},
    {"TT_TelopMin-B.ttf", "TT_TelopMin-B"},
    {"TT_TelopMin-H.ttf", "TT_TelopMin-H"},
    {"fallback.ttf", "fallback", true},
};

// Free space on the device, in MiB: what the game can't do without, and what it wants.
constexpr int kLeastSpace = 32;
constexpr int kAdvisedSpace = 512;

/// How long the player's records may be out of reach before the player hears of it.
constexpr std::chrono::seconds kLongestLock{3};
constexpr char kCantRead[] = "データを読み込めませんでした。\n"
                             "ほかのアプリを終了して、\nもう一度お試しください。";
constexpr char kKeyIsLost[] = "プレイヤーのデータが壊れています。\n新しいプレイヤーとして始めます。";

bool hasSpace(int megabytes)
{
    using gorvanBase::GXAppPlatform;
    return GXAppPlatform::instance().getDiskFreeSpace(gorvanBase::kInternalStorage, gorvanBase::kMiB) >=
           megabytes;
}

} // namespace

bool StartScene::sSuccessFlag = false;
int StartScene::sSceneCalledCount = 0;

StartScene::StartScene()
{
    FillBlankUtil::changeBelt(FillBlankUtil::kPlain);
}

void StartScene::initScene()
{
    oneTimeInitialize();
    SoundManager::getAudio()->stopBGM();
    setTouchMode(TouchMode::Single);
    setTouchable(false);
    addChild(ColorLayer::create(kBlack), 0, kBlackTag);
    setHearsBackKey(true);
    enter(Steps::kBootAttach);
    startUpdate();
    ++sSceneCalledCount;
}

void StartScene::oneTimeInitialize()
{
    static bool isDone = false;
    if (isDone) return;
    isDone = true;
    PersonalDatabase::getInstance()->setSession(""); // the last run's, whose key nobody has kept
    SoundManager::getAudio()->init();
    adjustForOldVersion();
}

/// Older versions opened the stage list with a single chapter.
void StartScene::adjustForOldVersion()
{
    if (StagePart::isScenario(AnyPurposeQuestDatabase::loadStageId()))
        AnyPurposeQuestDatabase::saveStageId(StagePart::kStory);
}

void StartScene::update(float)
{
    updateSignInButtons();
    // Steps that have nothing to wait for follow one another at once.
    for (const Step* before = nullptr; mState->run && mState != before;) {
        before = mState;
        (this->*before->run)();
    }
}

void StartScene::enter(const Step& step)
{
    GX_independence_log(kLogInfo, "StartScene", "%s", step.name);
    mState = &step;
}

bool StartScene::touchBegan(Touch*)
{
    return !child(kDialogTag);
}

void StartScene::touchEnded(Touch* touch)
{
    if (mState->tap) (this->*mState->tap)(touch->location());
}

// --- Archives and fonts

void StartScene::bootAttach()
{
    attachPacks({"BOOT.DAT"}, Steps::kDataAttach);
}

void StartScene::dataAttach()
{
    attachPacks({"DATA.DAT", "LOADING.DAT"}, Steps::kFontAttach);
}

void StartScene::fontAttach()
{
    attachPacks({"FONTS.DAT"}, Steps::kFontLoad);
}

namespace {

/// Hears on the pool's thread how the title's archives are mounted. It outlives any title, because the player
/// may be led elsewhere meanwhile.
class PackListener : public gorvanBase::util::GNPAsyncOperationEventListener {
public:
    explicit PackListener(std::function<void()> finished) : finished_(std::move(finished)) {}

    void globalNtyPoolAsyncEvent(GNP_ASYNC_OPERATION_EVENT event, const GNPAsyncResult* result) override
    {
        if (event == gorvanBase::util::kGNPAttached) GlobalNtyPool::purgeLocalCache(result->name);
        if (event == gorvanBase::util::kGNPFinished) Director::get().post(finished_);
    }

private:
    std::function<void()> finished_;
};

} // namespace

/// Mounts those that aren't there yet, and goes on from `next`.
void StartScene::attachPacks(std::initializer_list<const char*> packs, const Step& next)
{
    static PackListener listener([] {
        if (StartScene* title = thisInstance()) title->didAttachPacks();
    });

    mPacks.clear();
    for (const char* pack : packs)
        if (!GlobalNtyPool::isAttached(pack)) mPacks.push_back(pack);
    if (mPacks.empty()) return enter(next);

    mAttached = &next;
    enter(Steps::kWaitAttach);
    for (const std::string& pack : mPacks)
        if (GX_isFailure(GlobalNtyPool::attach(pack, nullptr, GlobalNtyPool::kAttachQueued)))
            return failedToAttach("GlobalNtyPool attach pooling failed.", pack);
    if (GX_isFailure(GlobalNtyPool::attachAll(&listener)))
        failedToAttach("GlobalNtyPool attach all failed.", mPacks.front());
}

void StartScene::didAttachPacks()
{
    if (mPacks.empty()) return;
    for (const std::string& pack : mPacks)
        if (!GlobalNtyPool::isAttached(pack)) return failedToAttach("GlobalNtyPool attach all failed.", pack);
    mPacks.clear();
    enter(*mAttached);
}

/// Without its archives the game has neither fonts nor dialogs, so the system tells the player, and the next
/// tap closes the game.
void StartScene::failedToAttach(const char* problem, const std::string& pack)
{
    GX_independence_log(kLogError, "StartScene", "%s: %s", pack.c_str(), problem);
    mPacks.clear();
    gorvanApp::ui::CXToast::showMessage(
        "ファイルの読み込みに失敗しました。\nお手数ですが、ゲームを再起動頂きますようお願い申し上げます。");
    enter(Steps::kBroken);
    setTouchable(true);
}

void StartScene::touchBroken(Point)
{
    Director::get().end();
}

/// One a frame, because each takes a while. They stay until the game ends.
void StartScene::fontLoad()
{
    static size_t loaded = 0;
    if (loaded == std::size(kFonts)) {
        enter(Steps::kCheckBeforeStart);
        return;
    }
    const Font& font = kFonts[loaded++];
    if (Fonts::add(font.key, font.file) && font.isFallback) Fonts::addFallback(font.key);
}

// --- The list of containers

void StartScene::checkBeforeStart()
{
    enter(Steps::kWaitBeforeStart);
    if (!ResourceListDownloadDriver::getInstance()->start(this)) resourceListDownloadProcessError();
}

void StartScene::resourceListDownloadProcessFinish(bool isChanged)
{
    const auto* containers = Resource::ResourceAttachController::getInstance();
    if (!isChanged && containers->isAttachedBeforeStartResource()) {
        enter(Steps::kShowCaution);
        return;
    }
    // What the title needs comes first, without a question; then the title begins again.
    ResourceDownloadScene::setRedirectSceneID(Redirect::Start);
    ResourceDownloadScene::setDownloadType(ResourceDownloadScene::kBeforeStart);
    replaceScene<ResourceDownloadScene>();
}

void StartScene::resourceListDownloadProcessError()
{
    constexpr int kMaintenance = 503;
    if (Resource::ResourceListDownloader::getInstance()->getStatus() == kMaintenance)
        return RedirectScene::go(Redirect::Maintenance);
    Ref<KemoDialog> dialog =
        KemoDialog::createDialogOK("通信エラーが発生しました\n電波状況の良好な場所でお試しください。");
    dialog->mSetTarget(this, &StartScene::resourceListDownloadProcessRetry);
    dialog->mShowDialog(this, 9, kDialogTag);
}

void StartScene::resourceListDownloadProcessRetry()
{
    checkBeforeStart();
}

// --- The player's key, and room on the device

void StartScene::checkUUID()
{
    const auto key = PersonalDatabase::getInstance()->findUUID();
    if (!key) return waitForUUID();
    mUUID = key->uuid;
    mIsNewUser = !key->isRegistered;
    if (!key->replacesDamaged) return enter(Steps::kVersionCheck);
    enter(Steps::kWaitUUID);
    showError(kKeyIsLost, [this] { enter(Steps::kVersionCheck); });
}

/// Another program may hold the player's records for a moment. As long as they can't be read nobody is a new
/// player.
void StartScene::waitForUUID()
{
    using std::chrono::steady_clock;
    if (!mUnreadableSince) mUnreadableSince = steady_clock::now();
    if (steady_clock::now() - *mUnreadableSince < kLongestLock) return;
    enter(Steps::kWaitUUID);
    showError(kCantRead, [this] {
        mUnreadableSince.reset();
        enter(Steps::kCheckUUID);
    });
}

void StartScene::checkDiskSpace()
{
    enter(hasSpace(kLeastSpace) ? Steps::kHttpRegist : Steps::kShowDiskSpace);
}

void StartScene::showDiskSpace()
{
    Node* caution = child(kCautionTag);
    if (!caution || caution->isRunning(kCautionFade)) return;

    constexpr FontDefinition kLooks{.size = 12, .box = View::kDesign, .colour = {255, 0, 0}};
    Ref<KemoLabelTTF> text = KemoLabelTTF::create(
        fill("空き容量が少なくなっています。\nアプリを遊ぶには%dMBの空きが必要です。", {kLeastSpace}),
        kLooks);
    text->setPosition(View::kCentre);
    text->setVisible(false);
    addChild(text, 2, kDiskSpaceTag);
    run(sequence(
            {onNode(caution, fadeOut(1)), onNode(text, show()), onNode(text, blink(0.25f, 3)), delay(1)}),
        kDiskSpaceBlink);
    hideLoading();
    setTouchable(true);
    enter(Steps::kWaitDiskSpace);
}

void StartScene::touchWaitDiskSpace(Point)
{
    if (!isRunning(kDiskSpaceBlink)) Director::get().end();
}

/// The finished title says when downloads may soon fail.
void StartScene::adviseDiskSpace()
{
    if (hasSpace(kAdvisedSpace)) return;
    Ref<KemoDialog> dialog = KemoDialog::createDialogOKWithoutFrame(
        fill("空き容量が少なくなっています。\nアプリを遊ぶには%dMB以上の空きが推奨されています。",
             {kAdvisedSpace}));
    dialog->mSetGrayOut(false);
    dialog->mShowDialog(this);
}
