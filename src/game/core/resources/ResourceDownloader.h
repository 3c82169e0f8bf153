#pragma once

#include "game/core/Singleton.h"
#include "game/core/resources/ResourceEntry.h"
#include "game/core/resources/ResourceType.h"

#include <cstdint>
#include <set>

namespace Resource {

/// Which containers are wanted.
struct DownloadParams {
    std::set<int> types;           ///< of RESOURCE_TYPE; kEveryType stands for all
    std::set<uint64_t> contentIds; ///< only those of these scenarios or chapters; empty: all
};

/// Fetches the containers of the resource list that are wanted and missing, one after another. What has
/// arrived stays, so a download that was broken off goes on where it stood. For the frame thread.
class ResourceDownloader : public Singleton<ResourceDownloader> {
public:
    enum State { kIdle = 0, kDownloading = 2, kFinished = 3, kFailed = 4 };

    /// Adds what is wanted and missing to the download. False while one runs.
    bool setUpdateResourceParams(const DownloadParams& params);
    void clearDownloadList();

    /// Deletes what no list names any more, then begins; after a failure with the containers that are still
    /// missing. False while one runs.
    bool startDownload();
    /// Call it every frame while it's downloading.
    void update();
    State getState() const { return state_; }
    /// What became of the container at which the download failed.
    ResourceEntry::Status getLastError() const { return lastError_; }

    size_t getCount() const { return count_; }
    size_t getRemaining() const { return list_.size(); }
    std::set<int> getSchedDownloadTypeSet() const;
    /// Containers of unknown size don't count.
    int64_t getDownloadTotalContainerSize() const;
    bool hasUnknownSize() const;

    /// Deletes the containers that the list doesn't name, and what a killed game left half written.
    static void removeOldResources();
    /// Deletes all containers.
    static void removeAllResource();
    /// Deletes one, with the textures that were made from it.
    static void removeContainer(const std::string& path);

private:
    State state_ = kIdle;
    ResourceEntry::Status lastError_ = ResourceEntry::kNotStarted;
    ResourceEntries list_; // still to be fetched, in the order of the resource list
    size_t count_ = 0;     // when the download was put together
};

} // namespace Resource
