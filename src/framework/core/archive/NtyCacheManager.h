#pragma once

#include "framework/core/archive/NtyManager.h"

#include <atomic>
#include <cstdint>
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <string_view>

namespace gorvanBase::util::GNP {

/// Members as plain files, for whoever can't read a stream. Any thread may ask.
class NtyCacheManager {
public:
    /// What is extracted in one run takes no more of the disk than this, however many members unpack well.
    static constexpr int64_t kMostInARun = 512 << 20;

    explicit NtyCacheManager(int64_t mostBytes = kMostInARun) : room_(mostBytes) {}

    /// Makes the cache's folders; false when that fails.
    bool create(const std::string& cacheFolder);

    /// The file of a member, extracted unless it is there already.
    GXResult createCache(const std::string& name, const MemberPlace& place, std::string& path);

    /// Forgets the members for which `purged` answers true, and deletes their files.
    void purge(const std::function<bool(const MemberPlace&)>& purged);
    /// Deletes what was extracted under a new member's title before it came, also in earlier runs.
    void replace(const MemberPlace& newMember);
    /// Deletes all files, also those of earlier runs.
    void purgeAll();

    /// The file that a member gets first choice of: a folder by the name's hash, the initials of the name's
    /// folders, and its last part. Different names can lead to one file.
    static std::string createDiskCacheFileName(const std::string& root, std::string_view name);

private:
    struct File {
        std::string path;
        MemberPlace place;
        bool checked = false;
    };

    File& claim(const std::string& name);

    std::atomic<int64_t> room_; // bytes
    std::string root_;
    std::mutex mutex_;
    std::map<std::string, File> files_;         // by the member's name
    std::map<std::string, std::string> owners_; // which member each path belongs to
};

} // namespace gorvanBase::util::GNP
