#pragma once

#include "game/core/Singleton.h"
#include "game/core/resources/ResourceDownloader.h"

#include <cstdint>

namespace Resource {

/// A whole update: the list, the missing containers with the player's leave, and their mounting. A screen
/// sets what it needs, starts it, calls `update` every frame and shows how it stands.
class ResourceDownloadAdapter : public Singleton<ResourceDownloadAdapter> {
public:
    enum ADAPTER_STATUS {
        kIdle = 0,
        kRunning = 1,
        kWaiting = 2, ///< for the player to agree to the download
        kAttaching = 3,
        kFinished = 4,
        kListFailed = 5,
        kDownloadFailed = 6,
        kAttachFailed = 7,
        kNoSpace = 8,
    };

    /// What is fetched. The player is always asked about more than 64 MB, or an unknown size.
    enum DOWNLOAD_TYPE {
        kFetchNothing = 0,
        kFetchEverything = 1, ///< asks the player
        kFetchBeforeStart = 2,
        kFetchNormal = 3, ///< also what comes before the start; asks the player
        kFetchStory = 4,  ///< also the story of `scenarioId`, or all of it
    };
    /// What is mounted afterwards.
    enum ATTACH_TYPE {
        kAttachEverything = 0,
        kAttachBeforeStart = 1,
        kAttachNormalInBackground = 2, ///< finished when the base is there; the rest follows
        kAttachFetched = 3,
        kAttachFetchedAndStory = 4,
        kAttachNormal = 5,
    };

    // What the next run is to do; each run ends with the values from here.
    DOWNLOAD_TYPE downloadType = kFetchNothing;
    ATTACH_TYPE attachType = kAttachFetched;
    uint64_t scenarioId = 0;

    /// False while a run is under way, or when the device has no space to begin.
    bool start();
    void update();
    ADAPTER_STATUS getStatus() const { return status_; }

    /// Containers that are fetched, or those of a type that are mounted; -1 when unknown.
    struct Progress {
        int done = -1;
        int total = -1;
    };
    Progress getDownloadProgress() const { return progress_; }

    /// In bytes.
    int64_t getDownloadTotalSize() const;
    /// How much free space it takes, in bytes; -1 when unknown.
    int64_t getNeededSpace() const { return neededSpace_; }

    /// The player agrees to the download.
    void nextDownloadResource();
    /// Begins anew after a failed download; false in any other status.
    bool retry();

    /// The number that the player reads to support; -1 when nothing failed.
    int getProcessedErrorCode() const;

private:
    enum class Step { None, Wait, List, Download, Attach };

    void stepWait();
    void stepList();
    void stepDownload();
    void stepAttach();

    void setupDownload();
    void startDownload();
    void startAttach();
    void finish();
    void fail(ADAPTER_STATUS status);
    bool hasSpaceFor(int64_t bytes);

    ADAPTER_STATUS status_ = kIdle;
    Step step_ = Step::None;
    Progress progress_;
    int64_t neededSpace_ = -1;
    std::set<int> fetchedTypes_;
};

} // namespace Resource
