#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

/// Fonts out of the archives, the room that is left on the device, and plain files in the cache folder, which
/// are spoken of by their names.
class ResourceManager {
public:
    /// Folders of single files, from before there were containers.
    enum RESOURCE_TYPE { kCard, kAdv, kGasha };
    static const char* getPath(RESOURCE_TYPE type);

    /// Lets texts use a font file under this key.
    static void fontLoader(const std::string& file, const std::string& key);

    static int64_t DiskFreeSpaceByte();
    static int64_t DiskFreeSpaceKByte();
    static int64_t DiskFreeSpaceMByte();

    static std::string fileCachePath(const std::string& name);
    static bool check(const std::string& name);
    /// When the file was written, in seconds since 1970; 0 without one.
    static int64_t timestamp(const std::string& name);
    /// Nothing for a file that is missing or empty.
    static std::optional<std::string> read(const std::string& name);
    static void remove(const std::string& name);
    /// Replaces the file. A sum above 0 must be that of the bytes, or nothing is stored.
    static bool save(const std::string& name, std::string_view bytes, int64_t expectedCrc = 0);

    // A name like "ABC_20260110120000_p20260201120000.dat" also tells of a patch: it lies in a folder of its
    // own, by its number.

    /// Of the file, or else of the patch; 0 without both.
    static uint32_t crc32(const std::string& name, uint64_t patch = 0);
    static bool patchCheck(const std::string& name, uint64_t patch);
};
