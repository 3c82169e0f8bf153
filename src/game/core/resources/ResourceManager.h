#pragma once

#include <cstdint>
#include <string>

/// Fonts out of the archives, and the room that is left on the device.
class ResourceManager {
public:
    /// Lets texts use a font file under this key.
    static void fontLoader(const std::string& file, const std::string& key);

    static int64_t DiskFreeSpaceByte();
    static int64_t DiskFreeSpaceKByte();
    static int64_t DiskFreeSpaceMByte();
};
