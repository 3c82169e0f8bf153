#include "framework/core/io/Directory.h"

#include "framework/core/io/AssetManager.h"

#include <algorithm>
#include <cstdio>
#include <dirent.h>
#include <memory>
#include <sys/stat.h>

namespace gorvanBase::IO::Directory {

namespace {

constexpr mode_t kNewDirectoryRights = 0775;

struct Folders {
    std::string localStorage;
    std::string cache;
    std::string documents;
};

Folders& folders()
{
    static Folders& folders = *std::make_unique<Folders>().release(); // for threads that outlive `main`
    return folders;
}

PathType typeOf(mode_t mode)
{
    switch (mode & S_IFMT) {
    case S_IFDIR: return PathType::Directory;
    case S_IFREG: return PathType::File;
    case S_IFLNK: return PathType::Link;
    case S_IFSOCK: return PathType::Socket;
    case S_IFBLK: return PathType::BlockDevice;
    case S_IFCHR: return PathType::CharacterDevice;
    case S_IFIFO: return PathType::Fifo;
    default: return PathType::None;
    }
}

/// What the path itself is: a link isn't followed.
PathType typeOnDisk(const std::string& path)
{
    struct stat status = {};
    return lstat(path.c_str(), &status) == 0 ? typeOf(status.st_mode) : PathType::None;
}

} // namespace

bool initialize(const std::string& filesPath)
{
    folders() = {filesPath, filesPath + "/Cache", filesPath + "/Documents"};
    return GX_android_mkdir(getLocalStoragePath()) && GX_android_mkdir(getDocumentsPath()) &&
           GX_android_mkdir(getCachePath());
}

const std::string& getLocalStoragePath()
{
    return folders().localStorage;
}

const std::string& getCachePath()
{
    return folders().cache;
}

const std::string& getDocumentsPath()
{
    return folders().documents;
}

bool exists(const std::string& path)
{
    return getType(path) != PathType::None;
}

PathType getType(const std::string& path)
{
    AssetManager* assets = AssetManager::instance();
    if (!assets || path.starts_with('/')) return typeOnDisk(path);
    return assets->exists(path) ? PathType::File : PathType::None;
}

bool isAsset(const std::string& path)
{
    return path.find('/') == std::string::npos;
}

std::optional<Timestamps> getTimestamp(const std::string& path)
{
    struct stat status = {};
    if (stat(path.c_str(), &status) != 0) return std::nullopt;
    return Timestamps{status.st_ctime, status.st_mtime, status.st_atime};
}

bool remove(const std::string& path)
{
    return std::remove(path.c_str()) == 0;
}

bool createDirectory(const std::string& path)
{
    return mkdir(path.c_str(), kNewDirectoryRights) == 0;
}

bool GX_android_mkdir(const std::string& path)
{
    struct stat status = {};
    return createDirectory(path) || (stat(path.c_str(), &status) == 0 && S_ISDIR(status.st_mode));
}

std::optional<std::vector<DirectoryItem>> find(const std::string& path)
{
    DIR* directory = opendir(path.c_str());
    if (!directory) return std::nullopt;
    const std::string folder = path.ends_with('/') ? path : path + '/';
    std::vector<DirectoryItem> items;
    while (const dirent* entry = readdir(directory)) {
        const std::string name = entry->d_name;
        if (name != "." && name != "..") items.push_back({name, folder + name, typeOnDisk(folder + name)});
    }
    closedir(directory);
    std::ranges::sort(items, {}, &DirectoryItem::name);
    return items;
}

} // namespace gorvanBase::IO::Directory
