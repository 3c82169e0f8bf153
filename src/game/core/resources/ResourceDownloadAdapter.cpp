#include "game/core/resources/ResourceDownloadAdapter.h"

#include "game/core/resources/ResourceAttachController.h"
#include "game/core/resources/ResourceListDownloader.h"
#include "game/core/resources/ResourceManager.h"

#include <vector>

namespace Resource {

namespace {

/// Left free on the device beside what is fetched.
constexpr int64_t kSpareSpace = 32 << 20;
/// A larger download waits for the player's leave, whatever it's for, and so does one of unknown size.
constexpr int64_t kMostUnasked = 64 << 20;

/// What all but the story needs, in the order in which screens need it.
const std::vector<int> kNormalTypes = {
    kAnimeQuest,
    kAntiAreaSkill,
    kAreaSkill,
    kBgm,
    kBanner,
    kBeforeBattleAnimation,
    kCardAntiAreaSkill,
    kConfig,
    kCharacter,
    kItemImage,
    kQuestJson,
    kUi,
    kSe,
    kSkill,
    kVoice,
    kJingle,
    kUnit,
    kUnitOther,
    kGasha,
    kGashaTvcm,
    kGashaTvcmCharacter,
    kCharacterBattle,
    kBattle,
    kBattleAnimation,
    kBattleBackground,
    kBattleImage,
    kBattleResultAnimation,
};
const std::vector<int> kStoryTypes = {kAdventure, kAdventureCommon, kAdventureChapterCommon};

std::vector<DownloadParams> wanted(ResourceDownloadAdapter::DOWNLOAD_TYPE type, uint64_t scenarioId)
{
    using Adapter = ResourceDownloadAdapter;
    std::vector<DownloadParams> all;
    if (type != Adapter::kFetchNothing) all.push_back({{kBeforeStart}, {}});
    if (type != Adapter::kFetchNothing && type != Adapter::kFetchBeforeStart)
        all.push_back({{kNormalTypes.begin(), kNormalTypes.end()}, {}});
    if (type == Adapter::kFetchEverything || type == Adapter::kFetchStory) {
        const bool one = scenarioId != 0;
        all.push_back({{kAdventure}, one ? std::set{scenarioId} : std::set<uint64_t>()});
        all.push_back({{kAdventureChapterCommon},
                       one ? std::set{scenarioId2ChepterCommonId(scenarioId)} : std::set<uint64_t>()});
        all.push_back({{kAdventureCommon}, {}});
    }
    return all;
}

/// The last two digits that support asks for.
int detailOf(int error)
{
    switch (error) {
    case ResourceEntry::kCantOpen:
    case ResourceEntry::kCantWrite:
    case ResourceEntry::kWrongBytes:
    case ResourceEntry::kNoAnswer: return error;
    case 400: return 11;
    case 401: return 12;
    case 403: return 13;
    case 404: return 14;
    case 500: return 21;
    case 502: return 22;
    case 503: return 23;
    case 504: return 24;
    default: return 0;
    }
}

ResourceListDownloader& listDownloader()
{
    return *ResourceListDownloader::getInstance();
}

ResourceDownloader& downloader()
{
    return *ResourceDownloader::getInstance();
}

ResourceAttachController& attachController()
{
    return *ResourceAttachController::getInstance();
}

} // namespace

bool ResourceDownloadAdapter::start()
{
    if (status_ == kRunning || status_ == kWaiting || status_ == kAttaching) return false;
    if (!hasSpaceFor(0)) return false;
    progress_ = {0, 0};
    fetchedTypes_.clear();
    status_ = kRunning;
    step_ = Step::Wait;
    return true;
}

bool ResourceDownloadAdapter::hasSpaceFor(int64_t bytes)
{
    const int64_t free = ResourceManager::DiskFreeSpaceByte();
    neededSpace_ = free < 0 || bytes < 0 ? -1 : bytes + kSpareSpace;
    if (neededSpace_ >= 0 && free >= neededSpace_) return true;
    fail(kNoSpace);
    return false;
}

void ResourceDownloadAdapter::update()
{
    switch (step_) {
    case Step::None: break;
    case Step::Wait: return stepWait();
    case Step::List: return stepList();
    case Step::Download: return stepDownload();
    case Step::Attach: return stepAttach();
    }
}

/// Another screen's download or mounting may still be under way.
void ResourceDownloadAdapter::stepWait()
{
    if (listDownloader().getState() == ResourceListDownloader::kRunning ||
        downloader().getState() == ResourceDownloader::kDownloading ||
        attachController().getStatus() == ResourceAttachController::kAttaching)
        return;
    listDownloader().startListDownload();
    step_ = Step::List;
}

void ResourceDownloadAdapter::stepList()
{
    switch (listDownloader().getState()) {
    case ResourceListDownloader::kRunning: break;
    case ResourceListDownloader::kFinished: return setupDownload();
    default: fail(kListFailed);
    }
}

void ResourceDownloadAdapter::setupDownload()
{
    downloader().clearDownloadList();
    for (const DownloadParams& params : wanted(downloadType, scenarioId))
        downloader().setUpdateResourceParams(params);
    if (downloader().getCount() == 0) {
        ResourceDownloader::removeOldResources();
        return startAttach();
    }
    if (downloadType == kFetchEverything || downloadType == kFetchNormal ||
        getDownloadTotalSize() > kMostUnasked || downloader().hasUnknownSize()) {
        status_ = kWaiting;
        step_ = Step::None;
    } else {
        startDownload();
    }
}

void ResourceDownloadAdapter::nextDownloadResource()
{
    if (status_ != kWaiting) return;
    status_ = kRunning;
    startDownload();
}

void ResourceDownloadAdapter::startDownload()
{
    if (!hasSpaceFor(downloader().getDownloadTotalContainerSize())) return;
    fetchedTypes_.merge(downloader().getSchedDownloadTypeSet()); // beside what came before a failure
    downloader().startDownload();
    step_ = Step::Download;
}

void ResourceDownloadAdapter::stepDownload()
{
    downloader().update();
    const int total = static_cast<int>(downloader().getCount());
    progress_ = {total - static_cast<int>(downloader().getRemaining()), total};
    if (downloader().getState() == ResourceDownloader::kFinished) return startAttach();
    if (downloader().getState() == ResourceDownloader::kFailed) fail(kDownloadFailed);
}

void ResourceDownloadAdapter::startAttach()
{
    const auto schedule = [](const auto& types) {
        for (int type : types)
            attachController().addSchedAttachList(type);
    };
    // The title fetches only its own part of a new list, but what the others replace has gone.
    if (attachType == kAttachBeforeStart) attachController().clearEndAttachList();
    const bool isWhole = attachType == kAttachEverything;
    const bool isNormal = isWhole || attachType == kAttachNormal || attachType == kAttachNormalInBackground;
    if (isNormal || attachType == kAttachBeforeStart) schedule(std::vector<int>{kBeforeStart});
    if (isNormal) schedule(kNormalTypes);
    if (attachType == kAttachFetched || attachType == kAttachFetchedAndStory) schedule(fetchedTypes_);
    if (isWhole || attachType == kAttachFetchedAndStory) schedule(kStoryTypes);
    attachController().startAttach();
    status_ = kAttaching;
    step_ = Step::Attach;
}

void ResourceDownloadAdapter::stepAttach()
{
    const auto [attached, total] = attachController().getAttachProgress();
    progress_ = {attached, total};
    switch (attachController().getStatus()) {
    case ResourceAttachController::kAttaching:
        if (attachType == kAttachNormalInBackground && attachController().isAttachedBaseResource()) finish();
        break;
    case ResourceAttachController::kFinished: return finish();
    default: fail(kAttachFailed);
    }
}

void ResourceDownloadAdapter::finish()
{
    downloadType = kFetchNothing;
    attachType = kAttachFetched;
    scenarioId = 0;
    status_ = kFinished;
    step_ = Step::None;
}

void ResourceDownloadAdapter::fail(ADAPTER_STATUS status)
{
    progress_ = {};
    status_ = status;
    step_ = Step::None;
}

bool ResourceDownloadAdapter::retry()
{
    if (status_ != kListFailed && status_ != kDownloadFailed) return false;
    status_ = kRunning;
    step_ = Step::Wait;
    return true;
}

int64_t ResourceDownloadAdapter::getDownloadTotalSize() const
{
    return downloader().getDownloadTotalContainerSize();
}

int ResourceDownloadAdapter::getProcessedErrorCode() const
{
    constexpr int kListCode = 11'000, kContainerCode = 12'000;
    if (status_ == kListFailed) return kListCode + detailOf(listDownloader().getStatus());
    if (status_ == kDownloadFailed) return kContainerCode + detailOf(downloader().getLastError());
    return -1;
}

} // namespace Resource
