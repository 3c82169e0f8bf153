#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace gorvanBase::IO {

enum class PathType : uint32_t {
    None = 0,
    File = 0x40000000,
    Directory = 0x20000000,
    Link = 0x10000000,
    Socket = 0x08000000,
    BlockDevice = 0x04000000,
    CharacterDevice = 0x02000000,
    Fifo = 0x01000000,
};

/// One entry of a directory.
struct DirectoryItem {
    std::string name;
    std::string path;
    PathType type = PathType::None;

    bool isFile() const { return type == PathType::File; }
    bool isDirectory() const { return type == PathType::Directory; }
};

/// When a file was touched, in seconds since 1970.
struct Timestamps {
    int64_t changed = 0;
    int64_t modified = 0;
    int64_t accessed = 0;
};

/// The game's own folders, and what can be done with any folder.
///
/// Everything that the player's device keeps lies below the local storage: things to keep in its "Documents",
/// things that can be fetched again in its "Cache".
namespace Directory {

/// Takes the folder that the shell gives the game and makes the ones below it; false when one can't be made.
bool initialize(const std::string& filesPath);

const std::string& getLocalStoragePath();
const std::string& getCachePath();
const std::string& getDocumentsPath();

/// Whether a file, a directory or an asset of that name is there.
bool exists(const std::string& path);
/// An asset counts as a file.
PathType getType(const std::string& path);
/// Plain names are names of assets, paths aren't.
bool isAsset(const std::string& path);

std::optional<Timestamps> getTimestamp(const std::string& path);

/// Removes a file or an empty directory.
bool remove(const std::string& path);
/// Makes one directory; false when something of that name exists.
bool createDirectory(const std::string& path);
/// Makes sure that the directory is there.
bool GX_android_mkdir(const std::string& path);

/// The entries in order of name, without "." and ".."; nothing when the directory can't be read.
std::optional<std::vector<DirectoryItem>> find(const std::string& path);

} // namespace Directory
} // namespace gorvanBase::IO
