/*
 * Finds a volume by trying the name itself, then the storage, and at last by combining its parts
 * into a file in the cache folder. An absolute path that doesn't exist isn't searched for any
 * further.
 */
#include "framework/core/archive/VolumeFile.h"

#include "framework/core/io/Directory.h"
#include "framework/core/io/Path.h"
#include "framework/core/storage/GXFileSplitter.h"
#include "framework/core/storage/GXStorage.h"

namespace gorvanBase::util::GNP {

std::optional<std::string> lookupPhysicalVolume(const std::string& name)
{
    if (name.empty()) return std::nullopt;
    if (IO::Directory::exists(name)) return name;
    if (name.starts_with('/')) return std::nullopt;

    if (auto path = GXStorage::lookupFilePath(name, GXStorage::kVolumes)) {
        // A file without a serial is accepted as it is; any other result but GX_OK leads on to the
        // parts.
        const GXResult serial = GXFileSplitter::compareSerial(*path);
        if (serial == GX_OK || serial == GXFileSplitter::kNoSerial) return path;
    }

    const auto index = GXStorage::lookupFilePath(name + ".idx", GXStorage::kVolumes);
    const auto whole = IO::Path::combinePathName(IO::Directory::getCachePath(), name);
    if (!index || !whole) return std::nullopt;
    // Takes off the four characters of ".idx", which leaves the common path of the parts.
    const std::string parts = index->substr(0, index->size() - 4);
    return GXFileSplitter::combine(parts, *whole, true) == GX_OK ? whole : std::nullopt;
}

} // namespace gorvanBase::util::GNP
