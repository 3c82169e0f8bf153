#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace engine {

using Bytes = std::vector<uint8_t>;

/// Where the game keeps its own files: archives, containers, a download folder.
class FileSource {
public:
    virtual ~FileSource() = default;

    /// The whole file, or nothing when the source doesn't know the name.
    virtual std::optional<Bytes> read(const std::string& name) = 0;
};

/// Finds files by their bare name: first in the source that the game installed, then in the asset folder.
/// Letters count exactly, nothing is added to a name, and names that climb out with ".." are refused.
/// Frame thread only.
class Files {
public:
    static void setSource(std::shared_ptr<FileSource> source);
    static void setFolder(std::string folder);

    static std::optional<Bytes> read(const std::string& name);
};

} // namespace engine
