#include "framework/core/archive/NtyCacheManager.h"

#include "framework/core/archive/GXFileDecoder.h"
#include "framework/core/io/Directory.h"

#include <cstdio>

namespace gorvanBase::util::GNP {

namespace {

constexpr int kBuckets = 16;

std::string hexadecimal(uint32_t value, int digits)
{
    char text[9];
    std::snprintf(text, sizeof text, "%0*X", digits, value);
    return text;
}

/// Goes from the terminating zero down to the second character.
uint32_t hashOf(std::string_view name)
{
    uint32_t hash = 0;
    for (size_t i = name.size(); i > 1; --i)
        hash = hash * 31 + uint8_t(name[i - 1]);
    return hash;
}

std::string folderOf(const std::string& root, uint32_t bucket)
{
    return root + "/" + hexadecimal(bucket, 2);
}

/// Deletes the files in the cache's folders whose names end so.
void removeFiles(const std::string& root, std::string_view ending)
{
    for (uint32_t i = 0; i < kBuckets; ++i) {
        const auto items = IO::Directory::find(folderOf(root, i));
        if (!items) continue;
        for (const IO::DirectoryItem& item : *items)
            if (item.name.ends_with(ending)) IO::Directory::remove(item.path);
    }
}

} // namespace

std::string NtyCacheManager::createDiskCacheFileName(const std::string& root, std::string_view name)
{
    std::string path = folderOf(root, hashOf(name) >> 28) + "/";
    const size_t last = name.rfind('/');
    if (last == std::string_view::npos) return path.append(name);
    const auto add = [&](char initial) { path += initial == '/' ? '_' : initial; }; // an empty part has none
    add(name[0]);
    for (size_t i = 0; i < last; ++i) {
        if (name[i] == '/') add(name[i + 1]);
    }
    if (last + 1 < name.size()) path += name[last + 1];
    return path.append("@").append(name.substr(last + 1));
}

bool NtyCacheManager::create(const std::string& cacheFolder)
{
    const std::lock_guard lock(mutex_);
    files_.clear(); // those of another folder
    owners_.clear();
    root_ = cacheFolder + "/GNPCACHE";
    if (!IO::Directory::GX_android_mkdir(root_)) return false;
    for (uint32_t i = 0; i < kBuckets; ++i) {
        if (!IO::Directory::GX_android_mkdir(folderOf(root_, i))) return false;
    }
    removeFiles(root_, ".tmp"); // what a game that was killed had begun
    return true;
}

NtyCacheManager::File& NtyCacheManager::claim(const std::string& name)
{
    File& file = files_[name];
    if (!file.path.empty()) return file;
    file.path = createDiskCacheFileName(root_, name);
    // Another member may have had the same first choice.
    while (!owners_.try_emplace(file.path, name).second)
        file.path += "-" + hexadecimal(hashOf(name), 8);
    return file;
}

GXResult NtyCacheManager::createCache(const std::string& name, const MemberPlace& place, std::string& path)
{
    {
        const std::lock_guard lock(mutex_);
        File& file = claim(name);
        if (file.place != place) file = {file.path, place, false};
        path = file.path;
        if (file.checked && IO::Directory::getType(path) == IO::PathType::File) return GX_OK;
    }
    // Without a checksum a file that an earlier run has left may be that of an older edition.
    const Data::SegmentInfo& member = place.member();
    if (member.contentChecksum() == 0 || !GXFileDecoder::isContentOf(path, member)) {
        const GXResult result = GXFileDecoder::extractToFile(*place.archive->reader, place.index,
                                                             *place.archive->key, path, room_);
        if (GX_isFailure(result)) return result;
    }
    const std::lock_guard lock(mutex_);
    const auto file = files_.find(name);
    if (file != files_.end() && file->second.place == place) file->second.checked = true;
    return GX_OK;
}

void NtyCacheManager::purge(const std::function<bool(const MemberPlace&)>& purged)
{
    const std::lock_guard lock(mutex_);
    std::erase_if(files_, [&](const auto& entry) {
        const File& file = entry.second;
        if (!purged(file.place)) return false;
        IO::Directory::remove(file.path);
        owners_.erase(file.path);
        return true;
    });
}

void NtyCacheManager::replace(const MemberPlace& newMember)
{
    const std::string& name = newMember.member().title;
    const std::lock_guard lock(mutex_);
    const auto known = files_.find(name);
    if (known == files_.end()) {
        const std::string path = createDiskCacheFileName(root_, name);
        if (!owners_.contains(path)) IO::Directory::remove(path);
    } else if (known->second.place != newMember) {
        known->second.checked = false;
        IO::Directory::remove(known->second.path);
    }
}

void NtyCacheManager::purgeAll()
{
    const std::lock_guard lock(mutex_);
    files_.clear();
    owners_.clear();
    removeFiles(root_, "");
}

} // namespace gorvanBase::util::GNP
