/*
 * Works through a queue of containers, one at a time. Entries are picked from the list that
 * ResourceListDownloader holds, startDownload tidies the disk, and each update polls the front
 * entry and drops it once it's stored. A failed entry stays at the front, so another startDownload
 * takes up from there.
 */
#include "game/core/resources/ResourceDownloader.h"

#include "engine/render/texture.h"
#include "framework/core/archive/GlobalNtyPool.h"
#include "framework/core/archive/NtyReader.h"
#include "framework/core/io/Directory.h"
#include "game/core/resources/ResourceAttachController.h"
#include "game/core/resources/ResourceListDownloader.h"
#include "game/core/resources/ResourcePathUtility.h"

#include <algorithm>

using gorvanBase::Data::NtyReader;
using gorvanBase::util::GlobalNtyPool;
namespace Directory = gorvanBase::IO::Directory;

namespace Resource {

namespace {

constexpr const char* kContainerSuffix = ".nty";

// Type and content must both fit. An empty id set, or one with 0 in it, admits any content. An
// entry without an id has -1, which the cast turns into 2^64 - 1, so a set such as {5} leaves it
// out.
bool isWanted(const ResourceEntry& entry, const DownloadParams& params)
{
    const bool hasType =
        params.types.contains(typeName2Type(entry.type)) || params.types.contains(kEveryType);
    const auto& ids = params.contentIds;
    return hasType &&
           (ids.empty() || ids.contains(0) || ids.contains(static_cast<uint64_t>(entry.contentId)));
}

} // namespace

bool ResourceDownloader::setUpdateResourceParams(const DownloadParams& params)
{
    if (state_ == kDownloading) return false;
    // Entries are told apart by pointer, so calls with overlapping params queue the same entry
    // once.
    const std::set<ResourceEntryPtr> known(list_.begin(), list_.end());
    for (const ResourceEntryPtr& entry : ResourceListDownloader::getInstance()->getEntries()) {
        if (!isWanted(*entry, params) || known.contains(entry) || !entry->needDownload()) continue;
        // An entry stored earlier whose file is gone would still answer kStored, and update would
        // drop it without fetching it.
        entry->resetDownloadStatus();
        list_.push_back(entry);
    }
    // Stays put while update shrinks the queue: a count of 10 with 7 remaining means 3 are done.
    count_ = list_.size();
    return true;
}

void ResourceDownloader::clearDownloadList()
{
    list_.clear();
    count_ = 0;
}

bool ResourceDownloader::startDownload()
{
    if (state_ == kDownloading) return false;
    // download() repeats an old failure until it's reset, so without this a second try would fail
    // at once.
    for (const ResourceEntryPtr& entry : list_)
        entry->resetDownloadStatus();
    removeOldResources();
    state_ = kDownloading;
    return true;
}

void ResourceDownloader::update()
{
    if (state_ != kDownloading) return;
    // Checked before polling, so the end shows one update after the last entry has left. An empty
    // queue finishes at the first update.
    if (list_.empty()) {
        state_ = kFinished;
        return;
    }
    // The first call sends the request; later ones only tell how it stands.
    switch (const ResourceEntry::Status status = list_.front()->download()) {
    case ResourceEntry::kRunning: break;
    case ResourceEntry::kNoAddress:
    case ResourceEntry::kStored: list_.erase(list_.begin()); break;
    default: lastError_ = status; state_ = kFailed;
    }
}

std::set<int> ResourceDownloader::getSchedDownloadTypeSet() const
{
    std::set<int> types;
    for (const ResourceEntryPtr& entry : list_)
        types.insert(typeName2Type(entry->type));
    return types;
}

int64_t ResourceDownloader::getDownloadTotalContainerSize() const
{
    int64_t total = 0;
    for (const ResourceEntryPtr& entry : list_)
        total += entry->size;
    return total;
}

bool ResourceDownloader::hasUnknownSize() const
{
    return std::ranges::any_of(list_, [](const ResourceEntryPtr& entry) { return entry->size == 0; });
}

void ResourceDownloader::removeOldResources()
{
    std::set<std::string> listed;
    for (const ResourceEntryPtr& entry : ResourceListDownloader::getInstance()->getEntries())
        listed.insert(entry->getLocalPath());
    const std::string folder = ResourcePathUtility::getResourceDirectoryBasePath();
    // Paths are compared as strings, and whatever the current list doesn't name goes. The list
    // must therefore be loaded first.
    for (const std::string& path : ResourcePathUtility::findFiles(folder, kContainerSuffix))
        if (!listed.contains(path)) removeContainer(path);
    for (const std::string& path : ResourcePathUtility::findFiles(folder, ResourcePathUtility::kUnfinished))
        Directory::remove(path);
}

void ResourceDownloader::removeAllResource()
{
    for (const std::string& path : ResourcePathUtility::findFiles(
             ResourcePathUtility::getResourceDirectoryBasePath(), kContainerSuffix))
        removeContainer(path);
    ResourceAttachController::getInstance()->clearEndAttachList();
}

void ResourceDownloader::removeContainer(const std::string& path)
{
    // Textures go by the titles of the members, so the container has to be read before its file is
    // deleted.
    if (const auto container = NtyReader::fromFile(path))
        for (const auto& member : container->members())
            engine::Textures::remove(member.title);
    GlobalNtyPool::remove(path);
    Directory::remove(path);
}

} // namespace Resource
