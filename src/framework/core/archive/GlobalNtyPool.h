#pragma once

#include "framework/core/Result.h"
#include "framework/core/archive/NtyAPU.h"
#include "framework/core/crypto/GorvanKey.h"
#include "framework/core/io/Stream.h"

#include <memory>
#include <span>
#include <string>

namespace gorvanBase::util {

namespace GNP {
class NtyManager;
}

/// How a queued volume or patch fared.
struct GNPAsyncResult {
    GXResult code = GX_OK;
    /// Of the volume; for a patch the path of its file.
    std::string name;
};

enum GNP_ASYNC_OPERATION_EVENT {
    kGNPStarted = 1,
    kGNPAttached = 3,
    kGNPFailed = 4,
    kGNPFinished = 2,
};

/// Hears how the queued volumes are mounted, on the thread that mounts them.
class GNPAsyncOperationEventListener {
public:
    virtual ~GNPAsyncOperationEventListener() = default;
    /// `result` belongs to attached and failed; it is null with the other events.
    virtual void globalNtyPoolAsyncEvent(GNP_ASYNC_OPERATION_EVENT event, const GNPAsyncResult* result) {}
};

/// All mounted archives. The game mounts its archives here by file name and from then on asks for assets by
/// their own names, as a rule through GXStorage.
///
/// Of two volumes that hold an asset the one mounted first wins, of a volume and its patches the newest
/// patch. A volume is spoken of by its file name; the beginning of one serves too. An asset's name may say
/// the volume: "NTY://DATA.DAT/ui/button.png". Any thread may call any of this.
class GlobalNtyPool {
public:
    static constexpr GXResult kNotFound = GX_failure(0xc0000000);
    static constexpr GXResult kNotCreated = GX_failure(0xc0000002);
    static constexpr GXResult kCannotOpen = GX_failure(0xc0000005);
    static constexpr GXResult kNoVolumeFile = GX_failure(0xc0000006);
    static constexpr GXResult kNoArchive = GX_failure(0xc0000009);
    static constexpr GXResult kNotMounted = GX_failure(0xc000000a);
    static constexpr GXResult kNotInVolume = GX_failure(0xc000000b);
    static constexpr GXResult kNotAttached = GX_failure(0xc0000010);

    /// Mounts at once, or with the next attachAll().
    enum AttachMethod { kAttachNow = 1, kAttachQueued = 2 };
    enum DetachMethod { kUnmount = 0, kRemoveFiles = 0x80 };
    enum StreamFlags : uint32_t { kThroughCache = 0x2000 };
    /// Who deletes files forgets their names, too.
    enum PurgeFlags : uint32_t { kDeleteFiles = 1, kForgetNames = 2 };

    /// The key deciphers the members of all volumes that are mounted without one of their own.
    static GXResult initalize(const Data::GX159::GorvanKey* resourceKey);
    static void terminate();

    static GXResult attach(const std::string& name, const Data::GX159::GorvanKey* key = nullptr,
                           int method = kAttachNow);
    /// Mounts what is queued, on a thread of its own. The listener must live until the finished event, and
    /// hears nothing when the queue is empty.
    static GXResult attachAll(GNPAsyncOperationEventListener* listener);
    static size_t getAttachQueueCount();
    /// Waits while attachAll() is at work, as do the questions about patches.
    static bool isAttached(const std::string& name);
    static GXResult detach(const std::string& name, int method = kUnmount);
    /// Unmounts the volume if it is mounted, and deletes its files.
    static GXResult remove(const std::string& name);

    /// The ids of newer patches are greater. A patch that is there already is left alone.
    static GXResult addPatchNTY(const std::string& volume, const std::string& patchPath, uint64_t patchId,
                                int method = kAttachNow);
    static GXResult getLastPatchId(const std::string& volume, uint64_t& out);
    /// The volume of that name, as it is now: a patch that is added later isn't in it.
    static GXResult getNetyByName(const std::string& name, std::shared_ptr<const GNP::NtyManager>& out);

    /// Waits like isAttached(); whatever stands below doesn't, and finds what is mounted so far.
    static bool isContainsName(const std::string& name);
    /// The volume that holds an asset.
    static GXResult lookupReadablePath(const std::string& name, GNP::NtyAPU& out);
    /// The content of an asset, deciphered and unpacked. With kThroughCache it's read from its file in the
    /// disk cache.
    static GXResult getStreamByName(const std::string& name, IO::StreamPtr& out, uint32_t flags = 0);
    static GXResult getStreamByAPU(const GNP::NtyAPU& name, IO::StreamPtr& out, uint32_t flags = 0);

    /// Puts an asset into the disk cache unless it is there, and tells its path.
    static GXResult createLocalCache(const std::string& name, std::string* path = nullptr);
    static GXResult createLocalCacheFromList(std::span<const std::string> names);
    /// Deletes the cached files of one volume's members and forgets where they were, or only forgets it.
    static GXResult purgeLocalCache(const std::string& volume, uint32_t flags = kDeleteFiles | kForgetNames);
    /// The same for all, with the files that earlier runs have left.
    static GXResult purgeLocalCacheAll(uint32_t flags = kDeleteFiles | kForgetNames);
};

} // namespace gorvanBase::util
