#include "game/ui/download/ResourceDownloadScene.h"

#include "engine/director/director.h"
#include "engine/director/view.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "framework/core/time/Clock.h"
#include "framework/platform/SystemDispatchers.h"
#include "game/core/config/ResourceController.h"
#include "game/core/loading/HttpDownLoadingLayer.h"
#include "game/core/net/Prefetch.h"
#include "game/core/records/TutorialDatabase.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/settings/GameData.h"
#include "game/core/text/fill.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/download/InterruptedQuest.h"
#include "game/ui/layer/FillBlankUtil.h"
#include "game/ui/layer/TouchEffectLayer.h"

#include <cmath>

using namespace engine;

static const RegisteredScreen<ResourceDownloadScene> registered("ResourceDownloadScene");

Redirect ResourceDownloadScene::sSceneID = Redirect::MyPage;
ResourceDownloadScene::DOWNLOAD_MODE ResourceDownloadScene::sDownloadMode = kMissing;
uint64_t ResourceDownloadScene::sDownloadScenarioID = 0;

namespace {

/// With more containers than this the player gets more to look at.
constexpr int sChangeFullDesignThreshold = 50;
/// Before so many are done, nobody knows how long it will take.
constexpr int kDoneForEstimate = 20;
constexpr double kMegabyte = 1 << 20;

constexpr int kOverlayTag = 0;
constexpr int kFatalZ = 3, kFatalTag = 2;

constexpr const char* kRestart = "お手数ですが、ゲームを再起動頂きますようお願い申し上げます。";
constexpr const char* kEndGame = "ゲームを終了";

struct ResumeTexts {
    const char* resumeTitle;
    const char* resumeMessage;
    const char* discardTitle;
    const char* discardMessage;
};
/// By InterruptedQuest::Kind.
constexpr ResumeTexts kResumeTexts[] = {
    {"クエストを再開する", "クエスト中断データがあります。\n中断されたクエストを再開しますか？",
     "中断クエストを破棄する",
     "中断されたクエストを破棄します。\n"
     "このクエストで獲得したユニット・アイテム・経験値・ゴールドは入手できなくなります。\n"
     "本当によろしいですか？"},
    {"エリアを再開する", "エリア中断データがあります。\n中断されたエリアを再開しますか？",
     "中断エリアを破棄する",
     "中断されたエリアを破棄します。\n"
     "このエリアで獲得したユニット・アイテム・経験値・ゴールドは入手できなくなります。\n"
     "本当によろしいですか？"},
    {"フロアを再開する", "フロア中断データがあります。\n中断されたフロアを再開しますか？",
     "中断フロアを破棄する",
     "中断されたフロアを破棄します。\n"
     "このフロアで獲得したユニット・アイテム・経験値・ゴールドは入手できなくなります。\n"
     "本当によろしいですか？"},
};
const ResumeTexts& resumeTexts(const InterruptedQuest& quest)
{
    return kResumeTexts[static_cast<int>(quest.kind())];
}

/// What an interrupted quest needs before it can go on.
constexpr const char* kStageMapPaths[] = {"/stage_maps", "/stage_maps/special",
                                          "/stage_maps/random_stage_and_lottery_times_info",
                                          "/stage_maps/ticket"};

/// The login is lost, or the player is told something: that holds whatever was asked.
bool concernsEveryRequest(const HttpConnector& answer)
{
    switch (answer.result) {
    case HttpResult::Unauthorized: return true;
    case HttpResult::Message:
    case HttpResult::MessageAndWay: return !JSON::getString(answer.answer(), "message").empty();
    default: return false;
    }
}

struct Run {
    Resource::ResourceDownloadAdapter::DOWNLOAD_TYPE download;
    Resource::ResourceDownloadAdapter::ATTACH_TYPE attach;
};
/// By DOWNLOAD_MODE.
constexpr Run kRuns[] = {
    {Resource::ResourceDownloadAdapter::kFetchBeforeStart,
     Resource::ResourceDownloadAdapter::kAttachBeforeStart},
    {Resource::ResourceDownloadAdapter::kFetchNormal, Resource::ResourceDownloadAdapter::kAttachNormal},
    {Resource::ResourceDownloadAdapter::kFetchNormal,
     Resource::ResourceDownloadAdapter::kAttachNormalInBackground},
    {Resource::ResourceDownloadAdapter::kFetchNormal, Resource::ResourceDownloadAdapter::kAttachFetched},
    {Resource::ResourceDownloadAdapter::kFetchStory,
     Resource::ResourceDownloadAdapter::kAttachFetchedAndStory},
    {Resource::ResourceDownloadAdapter::kFetchEverything,
     Resource::ResourceDownloadAdapter::kAttachEverything},
};

} // namespace

ResourceDownloadScene::ResourceDownloadScene()
{
    FillBlankUtil::changeBelt(FillBlankUtil::kPlain);
}

void ResourceDownloadScene::initScene()
{
    gorvanBase::setDeviceSleep(false);
    Ref<HttpDownLoadingLayer> overlay = HttpDownLoadingLayer::create();
    addChild(overlay, 1, kOverlayTag);
    overlay->setLoadingVisible(false); // nothing is counted yet
    Ref<TouchEffectLayer> effect = TouchEffectLayer::create();
    effect->mSetEffectFile(TouchEffectLayer::DataLoadingSceneTouchEffectFileName);
    addChild(effect, 2, 1);

    if (sDownloadMode != kBeforeStart) {
        const bool isTutee = TutorialDatabase::getInstance()->isTuteePlayer;
        if (isTutee || InterruptedQuest::get()) sDownloadMode = kNormal;
        if (isTutee) {
            overlay->changeFullDesign();
            overlay->showSlide();
        }
    }
    step_ = &ResourceDownloadScene::startFindOldResources;
    startUpdate();
}

void ResourceDownloadScene::update(float)
{
    if (step_) (this->*step_)();
}

HttpDownLoadingLayer* ResourceDownloadScene::overlay()
{
    return child<HttpDownLoadingLayer>(kOverlayTag);
}

// Tidying up. Each message is seen before its work begins.

void ResourceDownloadScene::startFindOldResources()
{
    overlay()->changeMessage("Resource Check...");
    step_ = &ResourceDownloadScene::findOldResources;
}

void ResourceDownloadScene::findOldResources()
{
    if (!oldResources_.findSome()) return;
    step_ = oldResources_.isEmpty() ? &ResourceDownloadScene::startResourceDownload
                                    : &ResourceDownloadScene::startRemoveOldDatResource;
}

void ResourceDownloadScene::startRemoveOldDatResource()
{
    overlay()->changeMessage("Remove Old Resource...");
    step_ = &ResourceDownloadScene::removeOldDatResource;
}

void ResourceDownloadScene::removeOldDatResource()
{
    if (oldResources_.removeSome()) step_ = &ResourceDownloadScene::startResourceDownload;
}

// The download

void ResourceDownloadScene::startResourceDownload()
{
    Adapter& adapter = *Adapter::getInstance();
    downloadStart_ = gorvanBase::Clock::steadyMilliseconds();
    adapter.downloadType = kRuns[sDownloadMode].download;
    adapter.attachType = kRuns[sDownloadMode].attach;
    adapter.scenarioId = sDownloadMode == kStory ? sDownloadScenarioID : 0;
    adapter.start();
    step_ = &ResourceDownloadScene::downloadProcessUpdate;
}

void ResourceDownloadScene::downloadProcessUpdate()
{
    Adapter& adapter = *Adapter::getInstance();
    Adapter::Progress progress;
    const Adapter::ADAPTER_STATUS status = adapter.getStatus();
    if (status != Adapter::kRunning && status != Adapter::kAttaching) step_ = nullptr;
    switch (status) {
    case Adapter::kIdle: break;
    case Adapter::kRunning:
        adapter.update();
        progress = adapter.getDownloadProgress();
        break;
    case Adapter::kAttaching: adapter.update(); break;
    case Adapter::kWaiting: showDownloadSizeDialog(); break;
    case Adapter::kFinished: downloadComplete(); break;
    case Adapter::kListFailed:
    case Adapter::kDownloadFailed: showDownloadErrorPopup(); break;
    case Adapter::kAttachFailed: showGameExitDialog(); break;
    case Adapter::kNoSpace: showNotEnoughFreeSppaceDialog(); break;
    }
    updateLoadingLayer(progress.done, progress.total, status);
}

void ResourceDownloadScene::updateLoadingLayer(int done, int total, Adapter::ADAPTER_STATUS status)
{
    HttpDownLoadingLayer* layer = overlay();
    if (!layer) return;
    const bool isCounted = done >= 0 && total >= 1;
    if (isCounted) {
        if (total > sChangeFullDesignThreshold) {
            layer->changeFullDesign();
            layer->showSlide();
        }
        calcRemainingTime(done, total);
        layer->setQuantity(done, total);
    }
    layer->setLoadingVisible(isCounted);

    switch (status) {
    case Adapter::kRunning: layer->changeMessage("Downloading ..."); break;
    case Adapter::kWaiting: layer->changeMessage(""); break;
    case Adapter::kAttaching:
        layer->changeMessage("Now Loading ...");
        layer->stopMoveFlowingAction();
        break;
    case Adapter::kFinished: layer->changeMessage("Success!"); break;
    default: layer->changeMessage("Failed ...");
    }
    layer->changeRemainingTimeMessage(getRemainingTimeText());
}

void ResourceDownloadScene::calcRemainingTime(int done, int total)
{
    if (done <= kDoneForEstimate || total <= sChangeFullDesignThreshold) return;
    const int64_t spent = gorvanBase::Clock::steadyMilliseconds() - downloadStart_;
    remainingTime_ = static_cast<int64_t>(static_cast<double>(spent) / done * (total - done));
}

std::string ResourceDownloadScene::getRemainingTimeText() const
{
    constexpr double kMinute = 60'000;
    if (remainingTime_ <= 0) return {};
    return fill(" 残り%.0f分", {std::ceil(static_cast<double>(remainingTime_) / kMinute)});
}

void ResourceDownloadScene::showDownloadSizeDialog()
{
    const double size = static_cast<double>(Adapter::getInstance()->getDownloadTotalSize()) / kMegabyte;
    const std::string message =
        fill("約%.0fMBのダウンロードを行います。", {size}) + "\n「開始」を押すと始まります。";
    Ref<KemoDialog> dialog = KemoDialog::createDialogOK(message, "開始");
    dialog->mSetTarget(this, &ResourceDownloadScene::callFuncNextDownload);
    dialog->mShowDialog(this);
}

void ResourceDownloadScene::callFuncNextDownload()
{
    if (Adapter::getInstance()->getStatus() != Adapter::kWaiting) return;
    Adapter::getInstance()->nextDownloadResource();
    step_ = &ResourceDownloadScene::downloadProcessUpdate;
}

void ResourceDownloadScene::showDownloadErrorPopup()
{
    std::string message = "通信エラーが発生しました\n電波状況の良好な場所でお試しください";
    const int code = Adapter::getInstance()->getProcessedErrorCode();
    if (code > 0) message += fill("\n \nエラーコード：%d", {code});
    Ref<KemoDialog> dialog = KemoDialog::createDialogOK(message);
    dialog->mSetTarget(this, &ResourceDownloadScene::retryDownload);
    dialog->mShowDialog(this);
}

void ResourceDownloadScene::retryDownload()
{
    Adapter::getInstance()->retry();
    downloadStart_ = gorvanBase::Clock::steadyMilliseconds();
    remainingTime_ = 0;
    step_ = &ResourceDownloadScene::downloadProcessUpdate;
}

void ResourceDownloadScene::showGameExitDialog()
{
    Ref<KemoDialog> dialog =
        KemoDialog::createDialogOK(std::string("ファイルの読み込みに失敗しました。\n") + kRestart, kEndGame);
    dialog->mSetTarget(this, &ResourceDownloadScene::callFuncEndApplication);
    dialog->mShowDialog(this, kFatalZ, kFatalTag);
}

void ResourceDownloadScene::showNotEnoughFreeSppaceDialog()
{
    std::string message = std::string("読み込みに失敗しました。\n") + kRestart;
    if (const int64_t needed = Adapter::getInstance()->getNeededSpace(); needed >= 0) {
        const auto megabytes = static_cast<int64_t>(std::ceil(static_cast<double>(needed) / kMegabyte));
        message = fill("空き容量が不足しています。\nインストールには%lldMBの\n空き容量が必要となります。",
                       {megabytes});
    }
    Ref<KemoDialog> dialog = KemoDialog::createDialogOKWithoutFrame(message, kEndGame);
    dialog->mSetTarget(this, &ResourceDownloadScene::callFuncEndApplication);
    dialog->mShowDialog(this, kFatalZ, kFatalTag);
}

void ResourceDownloadScene::callFuncEndApplication()
{
    Director::get().end();
}

// The way on

void ResourceDownloadScene::downloadComplete()
{
    gorvanBase::setDeviceSleep(true);
    ResourceController::getInstance()->setResourceInfo();
    // Before the title nobody is logged in, and a battle's pictures haven't come.
    const bool mayGoOn = sDownloadMode != kBeforeStart && InterruptedQuest::get();
    mayGoOn ? askWhetherQuestGoesOn() : redirectScene();
}

void ResourceDownloadScene::redirectScene()
{
    GXSSPlayerKemo::resetTextureCache();
    RedirectScene::setRedirectSceneID(sSceneID);
    replaceScene<RedirectScene>();
    sSceneID = Redirect::MyPage;
    sDownloadMode = kMissing;
    sDownloadScenarioID = 0;
}

/// Before it's offered: nobody shall fight to an end that pays nothing.
void ResourceDownloadScene::askWhetherQuestGoesOn()
{
    const InterruptedQuest& quest = *InterruptedQuest::get();
    ask(Method::kPost, "/quests/resume",
        {{"challenge_id", quest.challengeId()},
         {"is_readable", quest.isReadable()},
         {"is_running", quest.isRunning()}},
        &ResourceDownloadScene::didAskWhetherQuestGoesOn,
        {.quiet = true, .mayBeEmpty = true, .refused = &ResourceDownloadScene::createConfirmDialog});
}

void ResourceDownloadScene::didAskWhetherQuestGoesOn(JSON::Value answer)
{
    if (!JSON::getBool(answer, "is_over")) return createConfirmDialog();
    const Ref<KemoDialog> dialog = KemoDialog::createDialogOK(JSON::getString(answer, "message"));
    dialog->mSetTarget(this, &ResourceDownloadScene::discardQuest);
    dialog->mShowDialog(this);
}

void ResourceDownloadScene::createConfirmDialog()
{
    const InterruptedQuest* quest = InterruptedQuest::get();
    if (!quest) return redirectScene();
    const ResumeTexts& texts = resumeTexts(*quest);
    Ref<KemoDialog> dialog = KemoDialog::createDialogWithTitle(texts.resumeMessage, texts.resumeTitle);
    dialog->mSetTarget(this, &ResourceDownloadScene::mConfirmDialogCallback);
    dialog->mShowDialog(this);
}

void ResourceDownloadScene::mConfirmDialogCallback(KemoDialog* dialog)
{
    const InterruptedQuest* quest = InterruptedQuest::get();
    if (!quest) return redirectScene();
    if (dialog->result() == KemoDialog::kYes) return requestStageMaps();
    const ResumeTexts& texts = resumeTexts(*quest);
    Ref<KemoDialog> discard = KemoDialog::createDialogWithTitle(texts.discardMessage, texts.discardTitle);
    discard->mSetTarget(this, &ResourceDownloadScene::mExecuteDialogCallback);
    discard->mShowDialog(this);
}

void ResourceDownloadScene::mExecuteDialogCallback(KemoDialog* dialog)
{
    dialog->result() == KemoDialog::kYes ? discardQuest() : createConfirmDialog();
}

void ResourceDownloadScene::discardQuest()
{
    if (InterruptedQuest* quest = InterruptedQuest::get()) quest->discard();
    // At its start the quest would begin anew, and be paid a second time.
    if (sSceneID == Redirect::QuestStart) sSceneID = Redirect::MyPage;
    redirectScene();
}

void ResourceDownloadScene::requestStageMaps()
{
    int identifier = kFirstStageMap;
    for (const char* path : kStageMapPaths) // quiet: the overlay shows that the player has to wait
        setHttpConnector(gorvanBase::Net::WebRequest::kGet, GameData::getInstance().toAppUrl(path), "",
                         identifier++, {.quiet = true});
    updateLoadingLayer(-1, -1, Adapter::kAttaching);
}

void ResourceDownloadScene::httpSuccessCallback(const HttpConnector& connector)
{
    const auto asked = static_cast<size_t>(connector.identifier - kFirstStageMap);
    Prefetch::keep(kStageMapPaths[asked], connector.answer());
    if (asked + 1 < std::size(kStageMapPaths)) return;
    updateLoadingLayer(-1, -1, Adapter::kFinished);
    after<&ResourceDownloadScene::resumeSuccessCallback>(0.1f);
}

void ResourceDownloadScene::resumeSuccessCallback()
{
    sSceneID = Redirect::MyPage;
    if (InterruptedQuest* quest = InterruptedQuest::get()) return quest->resume();
    redirectScene();
}

bool ResourceDownloadScene::httpErrorCallback(const FailedRequest& failed)
{
    const HttpConnector& request = failed.connector();
    // A server that doesn't know the question has nothing against the quest, however it says so.
    const bool isAnswered = request.status != 0;
    if (request.identifier < kFirstStageMap && isAnswered) {
        if (concernsEveryRequest(request)) return false;
        createConfirmDialog();
        return true;
    }
    switch (request.result) {
    case HttpResult::Message:
    case HttpResult::BadRequest: // no other try would help with these
    case HttpResult::Unauthorized:
    case HttpResult::NotFound: return false;
    default: break;
    }
    failed_ = failed;
    Ref<KemoDialog> dialog =
        KemoDialog::createDialogOK("通信エラーが発生しました。\n電波状況の良好な場所でお試しください。");
    dialog->mSetTarget(this, &ResourceDownloadScene::httpErrorDialogCallback);
    dialog->mShowDialog(this, 3, 7);
    updateLoadingLayer(-1, -1, Adapter::kDownloadFailed);
    return true;
}

void ResourceDownloadScene::httpErrorDialogCallback()
{
    if (failed_) failed_->retry();
    failed_.reset();
    updateLoadingLayer(-1, -1, Adapter::kAttaching);
}
