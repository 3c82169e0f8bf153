#include "framework/core/archive/GlobalNtyPool.h"

#include "framework/core/archive/GXFileDecoder.h"
#include "framework/core/archive/NtyCacheManager.h"
#include "framework/core/archive/VolumeFile.h"
#include "framework/core/io/Directory.h"
#include "framework/core/io/File.h"
#include "framework/core/storage/GXStorage.h"
#include "framework/core/threading/Artillery.h"

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <span>
#include <string_view>
#include <thread>
#include <vector>

namespace gorvanBase::util {

namespace {

using Data::GX159::GorvanKey;
using GNP::MemberPlace;
using GNP::MountedArchive;
using GNP::NtyManager;
using Volume = std::shared_ptr<const NtyManager>;

/// A volume to mount, or a patch to add to one.
struct SpoolItem {
    std::string volume;
    std::shared_ptr<const GorvanKey> key;
    std::string patchPath;
    uint64_t patchId = 0;
};

struct Pool {
    std::atomic<bool> created = false;
    GNP::NtyCacheManager cache;

    /// Held while volumes come and go, from the first look at the disk to the last. Taken before `mutex`.
    std::mutex changing;

    std::mutex mutex; // guards all below, never while a file is read
    std::shared_ptr<const GorvanKey> resourceKey;
    std::vector<Volume> volumes;
    std::deque<SpoolItem> queue;
    bool busy = false; // a thread works on the queue
    std::thread::id worker;
    std::condition_variable idle;
};

Pool& pool()
{
    // Never destroyed: a thread may still be mounting while the process ends.
    static Pool& pool = *std::make_unique<Pool>().release();
    return pool;
}

/// The thread that works on the queue may ask what others have to wait for.
void waitUntilIdle(std::unique_lock<std::mutex>& lock)
{
    pool().idle.wait(lock, [] { return !pool().busy || pool().worker == std::this_thread::get_id(); });
}

/// The volume of that file name, or else the first whose name begins so. A whole path stands for that file
/// alone: others may have its name. Null when there is none.
Volume findVolume(std::string_view name)
{
    const auto& volumes = pool().volumes;
    if (name.starts_with('/')) {
        const auto same =
            std::find_if(volumes.begin(), volumes.end(), [&](const Volume& v) { return v->path() == name; });
        return same == volumes.end() ? nullptr : *same;
    }
    name.remove_prefix(name.rfind('/') + 1);
    auto found =
        std::find_if(volumes.begin(), volumes.end(), [&](const Volume& v) { return v->name() == name; });
    if (found == volumes.end()) {
        found = std::find_if(volumes.begin(), volumes.end(),
                             [&](const Volume& v) { return v->name().starts_with(name); });
    }
    return found == volumes.end() || name.empty() ? nullptr : *found;
}

Volume findVolumeLocked(std::string_view name, bool wait = false)
{
    std::unique_lock lock(pool().mutex);
    if (wait) waitUntilIdle(lock);
    return findVolume(name);
}

struct Found {
    GXResult result = GX_OK; // a failure without a member
    Volume volume;
    MemberPlace place;
};

/// The member of that title, or else the first whose title the name begins with: in the volume that the name
/// says, or in any.
Found findMember(const std::string& name, bool wait = false)
{
    GNP::NtyAPU parts;
    std::string_view wanted = name;
    if (name.starts_with(GNP::NtyAPU::kScheme)) {
        parts = GNP::NtyAPU::parse(name);
        wanted = parts.member;
    }
    const Data::TitleKey title(wanted);
    std::unique_lock lock(pool().mutex);
    if (wait) waitUntilIdle(lock);
    std::span<const Volume> volumes = pool().volumes;
    Volume said;
    if (!parts.volume.empty()) {
        said = findVolume(parts.volume);
        if (!said) return {GlobalNtyPool::kNotMounted};
        volumes = {&said, 1};
    }
    for (const Volume& volume : volumes) {
        if (auto place = volume->find(title)) return {GX_OK, volume, std::move(place)};
    }
    for (const Volume& volume : volumes) {
        if (auto place = volume->findBeginning(wanted)) return {GX_OK, volume, std::move(place)};
    }
    return {said ? GlobalNtyPool::kNotInVolume : GlobalNtyPool::kNotFound};
}

/// Names that led to a member of a new, changed or unmounted volume, or would now, may lead elsewhere. Some
/// only begin with the member's title, some say the volume, and of a path the last part counts.
void forgetNames(const NtyManager& volume)
{
    constexpr std::string_view kScheme = GNP::NtyAPU::kScheme;
    GXStorage::forgetIf([&](std::string_view name) {
        if (name.starts_with('/')) name.remove_prefix(name.rfind('/') + 1);
        if (name.starts_with(kScheme)) name.remove_prefix(name.find('/', kScheme.size()) + 1);
        return bool(volume.findBeginning(name));
    });
}

bool isMounted(const std::string& path)
{
    const std::lock_guard lock(pool().mutex);
    const auto& volumes = pool().volumes;
    return std::any_of(volumes.begin(), volumes.end(), [&](const Volume& v) { return v->path() == path; });
}

GXResult attachVolume(const SpoolItem& item)
{
    const std::lock_guard changing(pool().changing);
    const auto path = GNP::lookupPhysicalVolume(item.volume);
    if (!path) return GlobalNtyPool::kNoVolumeFile;
    if (isMounted(*path)) return GX_OK;

    auto archive = MountedArchive::open(*path, item.key);
    if (!archive) return GlobalNtyPool::kNoArchive;
    const auto volume = std::make_shared<NtyManager>(std::move(archive));
    volume->mountStoredPatches();
    {
        const std::lock_guard lock(pool().mutex);
        pool().volumes.push_back(volume);
    }
    forgetNames(*volume);
    return GX_OK;
}

GXResult addPatch(const SpoolItem& item)
{
    const std::lock_guard changing(pool().changing);
    const Volume volume = findVolumeLocked(item.volume);
    if (!volume) return GlobalNtyPool::kNotMounted;
    const auto path = GNP::lookupPhysicalVolume(item.patchPath);
    if (!path) return GlobalNtyPool::kNoVolumeFile;
    const auto patched = std::make_shared<NtyManager>(*volume);
    const GXResult result = patched->addPatch(*path, item.patchId);
    if (GX_isFailure(result)) return result;
    {
        const std::lock_guard lock(pool().mutex);
        std::replace(pool().volumes.begin(), pool().volumes.end(), volume, Volume(patched));
    }
    const auto patch = patched->newest();
    for (uint32_t i = 0; i < patch->reader->members().size(); ++i)
        pool().cache.replace({patch, i});
    forgetNames(*patched);
    return result;
}

GXResult run(const SpoolItem& item)
{
    return item.patchPath.empty() ? attachVolume(item) : addPatch(item);
}

GXResult runOrQueue(SpoolItem item, bool now)
{
    if (!pool().created) return GlobalNtyPool::kNotCreated;
    std::unique_lock lock(pool().mutex);
    if (!item.key) item.key = pool().resourceKey;
    if (!now) {
        pool().queue.push_back(std::move(item));
        return GX_OK;
    }
    lock.unlock();
    return run(item);
}

/// The next of the queue. The thread's work is over when it has done what had been queued before it started:
/// who queues more waits for events of their own.
bool takeItem(SpoolItem& item, size_t& left)
{
    const std::lock_guard lock(pool().mutex);
    if (left == 0 || pool().queue.empty()) {
        pool().busy = false;
        pool().worker = {};
        pool().idle.notify_all();
        return false;
    }
    --left;
    item = std::move(pool().queue.front());
    pool().queue.pop_front();
    return true;
}

void attachQueued(GNPAsyncOperationEventListener* listener, size_t count)
{
    const auto tell = [&](GNP_ASYNC_OPERATION_EVENT event, const GNPAsyncResult* result = nullptr) {
        if (listener) listener->globalNtyPoolAsyncEvent(event, result);
    };
    {
        const std::lock_guard lock(pool().mutex);
        pool().worker = std::this_thread::get_id();
    }
    tell(kGNPStarted);
    SpoolItem item;
    while (takeItem(item, count)) {
        const GNPAsyncResult result{run(item), item.patchPath.empty() ? item.volume : item.patchPath};
        tell(GX_isFailure(result.code) ? kGNPFailed : kGNPAttached, &result);
    }
    tell(kGNPFinished);
}

void purge(const Volume& volume, uint32_t flags = GlobalNtyPool::kDeleteFiles)
{
    if (flags & GlobalNtyPool::kDeleteFiles)
        pool().cache.purge([&](const MemberPlace& place) { return volume->holds(*place.archive); });
    forgetNames(*volume);
}

/// Takes the volume out of the list; null when it isn't there.
Volume unmount(const std::string& name)
{
    const Volume volume = findVolumeLocked(name);
    if (!volume) return nullptr;
    {
        const std::lock_guard lock(pool().mutex);
        std::erase(pool().volumes, volume);
    }
    purge(volume);
    return volume;
}

GXResult openMember(const MemberPlace& place, IO::StreamPtr& out)
{
    return GXFileDecoder::openMember(*place.archive->reader, place.index, *place.archive->key, out);
}

} // namespace

GXResult GlobalNtyPool::initalize(const GorvanKey* resourceKey)
{
    if (pool().created) return GX_OK;
    if (!pool().cache.create(IO::Directory::getCachePath())) return kNotFound;
    const std::lock_guard lock(pool().mutex);
    pool().resourceKey = std::make_shared<GorvanKey>(resourceKey ? *resourceKey : GorvanKey());
    pool().created = true;
    return GX_OK;
}

void GlobalNtyPool::terminate()
{
    std::unique_lock lock(pool().mutex);
    waitUntilIdle(lock);
    pool().created = false;
    pool().queue.clear();
    pool().volumes.clear();
    lock.unlock();
    GXStorage::forgetAll();
}

GXResult GlobalNtyPool::attach(const std::string& name, const GorvanKey* key, int method)
{
    SpoolItem item{.volume = name};
    if (key) item.key = std::make_shared<GorvanKey>(*key);
    return runOrQueue(std::move(item), method == kAttachNow);
}

GXResult GlobalNtyPool::attachAll(GNPAsyncOperationEventListener* listener)
{
    if (!pool().created) return kNotCreated;
    std::unique_lock lock(pool().mutex);
    waitUntilIdle(lock);
    const size_t count = pool().queue.size();
    if (count == 0) return GX_OK;
    pool().busy = true;
    lock.unlock();

    const GXResult started =
        Threading::Artillery::runImmediate_f([listener, count] { attachQueued(listener, count); });
    if (GX_isFailure(started)) {
        lock.lock();
        pool().busy = false;
        pool().idle.notify_all();
    }
    return started;
}

size_t GlobalNtyPool::getAttachQueueCount()
{
    const std::lock_guard lock(pool().mutex);
    return pool().queue.size();
}

bool GlobalNtyPool::isAttached(const std::string& name)
{
    return findVolumeLocked(name, true) != nullptr;
}

GXResult GlobalNtyPool::detach(const std::string& name, int method)
{
    if (method & kRemoveFiles) return remove(name);
    if (!pool().created) return kNotCreated;
    const std::lock_guard changing(pool().changing);
    return unmount(name) ? GX_OK : kNotMounted;
}

GXResult GlobalNtyPool::remove(const std::string& name)
{
    if (!pool().created) return kNotCreated;
    const std::lock_guard changing(pool().changing);
    const Volume volume = unmount(name);
    const auto path = volume ? volume->path() : GXStorage::lookupFilePath(name, GXStorage::kVolumes);
    if (path) NtyManager::removeFiles(*path);
    GXStorage::forget(name);
    return GX_OK;
}

GXResult GlobalNtyPool::addPatchNTY(const std::string& volume, const std::string& patchPath, uint64_t patchId,
                                    int method)
{
    if (method == kAttachNow) {
        std::unique_lock lock(pool().mutex);
        waitUntilIdle(lock);
    }
    return runOrQueue({.volume = volume, .patchPath = patchPath, .patchId = patchId}, method == kAttachNow);
}

GXResult GlobalNtyPool::getLastPatchId(const std::string& volume, uint64_t& out)
{
    const Volume found = findVolumeLocked(volume, true);
    out = found ? found->lastPatchId() : 0;
    return found ? GX_OK : kNotMounted;
}

GXResult GlobalNtyPool::getNetyByName(const std::string& name, std::shared_ptr<const NtyManager>& out)
{
    out = findVolumeLocked(name);
    return out ? GX_OK : kNotMounted;
}

bool GlobalNtyPool::isContainsName(const std::string& name)
{
    return findMember(name, true).volume != nullptr;
}

GXResult GlobalNtyPool::lookupReadablePath(const std::string& name, GNP::NtyAPU& out)
{
    const Found found = findMember(name);
    if (found.volume) out = {found.volume->name(), GNP::NtyAPU::parse(name).member};
    return found.result;
}

GXResult GlobalNtyPool::getStreamByName(const std::string& name, IO::StreamPtr& out, uint32_t flags)
{
    if (flags & kThroughCache) {
        std::string path;
        if (!GX_isFailure(createLocalCache(name, &path))) out = IO::File::open(path);
        return path.empty() || !out ? kCannotOpen : GX_OK;
    }
    const Found found = findMember(name);
    return GX_isFailure(found.result) ? found.result : openMember(found.place, out);
}

GXResult GlobalNtyPool::getStreamByAPU(const GNP::NtyAPU& name, IO::StreamPtr& out, uint32_t flags)
{
    return getStreamByName(name.volume.empty() ? name.member : name.createApu(), out, flags);
}

GXResult GlobalNtyPool::createLocalCache(const std::string& name, std::string* path)
{
    const Found found = findMember(name);
    if (GX_isFailure(found.result)) return found.result;
    std::string file;
    const GXResult result = pool().cache.createCache(name, found.place, file);
    if (path && !GX_isFailure(result)) *path = file;
    return result;
}

GXResult GlobalNtyPool::createLocalCacheFromList(std::span<const std::string> names)
{
    for (const std::string& name : names) {
        if (const GXResult result = createLocalCache(name); GX_isFailure(result)) return result;
    }
    return GX_OK;
}

GXResult GlobalNtyPool::purgeLocalCache(const std::string& volume, uint32_t flags)
{
    const Volume found = findVolumeLocked(volume);
    if (!found) return kNotAttached;
    purge(found, flags);
    return GX_OK;
}

GXResult GlobalNtyPool::purgeLocalCacheAll(uint32_t flags)
{
    if (!pool().created) return kNotCreated;
    if (flags & kDeleteFiles) pool().cache.purgeAll();
    GXStorage::forgetAll();
    return GX_OK;
}

} // namespace gorvanBase::util
