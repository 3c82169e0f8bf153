#pragma once

#include "framework/core/io/Stream.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace gorvanBase {

/// Turns the name of an asset into something that can be read, wherever it lies. Any thread may ask.
///
/// The archives come first, so that a downloaded container or a patch replaces what was installed.
class GXStorage {
public:
    enum Location : uint32_t {
        kArchives = 0x1,
        kAssets = 0x2,
        kCache = 0x4,
        kDocuments = 0x10,
        kApplicationSupport = 0x20,
        /// The next lookup of the name gives the same answer without a look at the disk.
        kRemember = 0x10000000,

        /// What almost every asset is asked for with.
        kAnywhere = kRemember | kArchives | kAssets | kCache | kApplicationSupport,
        /// Where the files of archives themselves lie.
        kVolumes = kAssets | kCache | kApplicationSupport | 0x8,
    };

    /// The path of a file or an asset. A member of an archive is extracted into the disk cache first; ask for
    /// a path only where bytes won't do (movies, sounds, fonts).
    static std::optional<std::string> lookupFilePath(const std::string& name, uint32_t flags = kAnywhere);
    /// Whether the name can be found. Extracts nothing.
    static bool exists(const std::string& name, uint32_t flags = kAnywhere);

    /// Opens an asset, or by "NTY://" volume "/" member a member of one archive. Null when there is none.
    static IO::StreamPtr getReadStream(const std::string& name, uint32_t flags = kAnywhere);
    /// All bytes of what getReadStream opens.
    static std::optional<std::string> readToBuffer(const std::string& name, uint32_t flags = kAnywhere);

    /// What was remembered is looked up anew: after archives have changed.
    static void forget(std::string_view name);
    static void forgetIf(const std::function<bool(std::string_view name)>& changed);
    static void forgetAll();
};

} // namespace gorvanBase
