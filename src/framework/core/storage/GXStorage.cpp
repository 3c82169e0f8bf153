#include "framework/core/storage/GXStorage.h"

#include "framework/core/archive/GlobalNtyPool.h"
#include "framework/core/io/Directory.h"
#include "framework/core/io/File.h"
#include "framework/core/io/Path.h"

#include <algorithm>
#include <map>
#include <memory>
#include <mutex>

namespace gorvanBase {

namespace {

using util::GlobalNtyPool;

/// Answers of earlier lookups.
class Memo {
public:
    std::optional<std::string> find(const std::string& name, unsigned& changes)
    {
        const std::lock_guard lock(mutex_);
        changes = changes_;
        const auto answer = paths_.find(name);
        return answer == paths_.end() ? std::nullopt : std::optional(answer->second);
    }

    /// Takes no answer from before something was forgotten: it may be what had to be forgotten.
    void store(const std::string& name, const std::string& path, unsigned changes)
    {
        const std::lock_guard lock(mutex_);
        if (changes == changes_) paths_.try_emplace(name, path);
    }

    void forgetIf(const std::function<bool(std::string_view)>& changed)
    {
        const std::lock_guard lock(mutex_);
        ++changes_;
        std::erase_if(paths_, [&](const auto& answer) { return changed(answer.first); });
    }

private:
    std::mutex mutex_;
    std::map<std::string, std::string> paths_;
    unsigned changes_ = 0;
};

Memo& memo()
{
    static Memo& memo = *std::make_unique<Memo>().release(); // for threads that outlive `main`
    return memo;
}

/// Names come from content, too. They lead to nothing but the game's own files.
bool leadsOut(const std::string& name)
{
    const std::string own = IO::Directory::getLocalStoragePath() + "/";
    if (name.starts_with('/') && !name.starts_with(own)) return true;
    // The folder's own path may hold such a part: that one was given by the player.
    return ("/" + name + "/").find("/../", name.starts_with('/') ? own.size() : 0) != std::string::npos;
}

/// The first of the asked folders that holds the name. Assets and the application's support files are both
/// found by their bare names.
std::optional<std::string> lookupInFolders(const std::string& name, uint32_t flags)
{
    static const std::string kBare;
    const std::pair<uint32_t, const std::string&> folders[] = {
        {GXStorage::kAssets, kBare},
        {GXStorage::kCache, IO::Directory::getCachePath()},
        {GXStorage::kDocuments, IO::Directory::getDocumentsPath()},
        {GXStorage::kApplicationSupport, kBare},
    };
    for (const auto& [flag, folder] : folders) {
        if (!(flags & flag)) continue;
        const auto path = IO::Path::combinePathName(folder, name);
        if (path && IO::Directory::exists(*path)) return path;
    }
    return std::nullopt;
}

/// A path that leads nowhere stands for its last part, wherever that is found.
std::string withoutDeadPath(const std::string& name)
{
    if (!name.starts_with('/') || (!leadsOut(name) && IO::Directory::exists(name))) return name;
    return IO::Path::getFileName(name).value_or("");
}

std::optional<std::string> lookup(const std::string& given, uint32_t flags)
{
    const std::string name = withoutDeadPath(given);
    if (name.empty()) return std::nullopt;
    if (name.starts_with('/')) return name;
    if (flags & GXStorage::kArchives) {
        std::string file;
        if (!GX_isFailure(GlobalNtyPool::createLocalCache(name, &file))) return file;
    }
    return leadsOut(name) ? std::nullopt : lookupInFolders(name, flags);
}

} // namespace

std::optional<std::string> GXStorage::lookupFilePath(const std::string& name, uint32_t flags)
{
    if (name.empty()) return std::nullopt;
    unsigned changes = 0;
    if (auto known = memo().find(name, changes)) return known;
    auto path = lookup(name, flags);
    if (path && flags & kRemember) memo().store(name, *path, changes);
    return path;
}

bool GXStorage::exists(const std::string& name, uint32_t flags)
{
    util::GNP::NtyAPU place;
    if (flags & kArchives && !GX_isFailure(GlobalNtyPool::lookupReadablePath(withoutDeadPath(name), place)))
        return true;
    return lookupFilePath(name, flags & ~kArchives).has_value();
}

IO::StreamPtr GXStorage::getReadStream(const std::string& name, uint32_t flags)
{
    IO::StreamPtr stream;
    if (const auto member = util::GNP::NtyAPU::parse(name); !member.volume.empty()) {
        GlobalNtyPool::getStreamByAPU(member, stream);
        return stream;
    }
    // A member is read where it is: nothing is written to the disk for it.
    if (flags & kArchives && !GX_isFailure(GlobalNtyPool::getStreamByName(withoutDeadPath(name), stream)))
        return stream;
    const auto path = lookupFilePath(name, flags & ~kArchives);
    return path ? IO::File::open(*path) : nullptr;
}

std::optional<std::string> GXStorage::readToBuffer(const std::string& name, uint32_t flags)
{
    const IO::StreamPtr stream = getReadStream(name, flags);
    std::string bytes;
    if (!stream) return std::nullopt;
    bytes.reserve(size_t(std::max<int64_t>(0, stream->getLength())));
    return IO::readToEnd(*stream, bytes) ? std::optional(std::move(bytes)) : std::nullopt;
}

void GXStorage::forget(std::string_view name)
{
    forgetIf([&](std::string_view known) { return known == name; });
}

void GXStorage::forgetIf(const std::function<bool(std::string_view name)>& changed)
{
    memo().forgetIf(changed);
}

void GXStorage::forgetAll()
{
    forgetIf([](std::string_view) { return true; });
}

} // namespace gorvanBase
