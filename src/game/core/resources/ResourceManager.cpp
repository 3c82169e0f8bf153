/*
 * Keeps files by name in the cache folder and finds their patches, besides loading fonts and
 * asking for free space. check, timestamp, read, remove and save build their path with
 * fileCachePath and ask the disk anew each time, so nothing is remembered between calls.
 */
#include "game/core/resources/ResourceManager.h"

#include "engine/text/fonts.h"
#include "framework/core/codec/Checksum.h"
#include "framework/core/io/Directory.h"
#include "framework/core/io/File.h"
#include "framework/core/log/Log.h"
#include "framework/core/storage/GXStorage.h"
#include "framework/platform/GXAppPlatform.h"
#include "framework/platform/GXFontLoader.h"
#include "game/core/resources/ResourcePathUtility.h"

#include <cstdio>

using gorvanBase::GXAppPlatform;
using gorvanBase::GXFontLoader;
namespace Directory = gorvanBase::IO::Directory;

namespace {

/// The path of a patch; nothing when the name tells of none. PREFIX_BASE_pPATCH.dat, where base and patch are
/// times of 14 digits and the prefix has 3 or 4 letters.
std::optional<std::string> patchPath(const std::string& name, uint64_t patch)
{
    constexpr size_t kTime = 14, kShortPrefix = 3, kLongPrefix = 4;
    // Makes 35, so a name has 38 or 39 characters, and its length alone tells how long the prefix
    // is.
    constexpr size_t kRest = 1 + kTime + 2 + kTime + 4;
    if (name.size() != kShortPrefix + kRest && name.size() != kLongPrefix + kRest) return std::nullopt;
    const size_t prefix = name.size() - kRest;
    // With a prefix of 3 this starts at 20: abc_20200101000000_p20200202000000.dat gives
    // 20200202000000.
    const std::string time = name.substr(prefix + 1 + kTime + 2, kTime);
    char file[32];
    // The bytes of the number are reversed, then it's printed in decimal with at least 8 digits:
    // 0x0100000000000000 becomes 00000001. The longest has 20 digits, which fits the buffer.
    std::snprintf(file, sizeof file, "%08llu", static_cast<unsigned long long>(__builtin_bswap64(patch)));
    return ResourceManager::fileCachePath(name.substr(0, prefix) + "_" + time + ".dat.Gemfile/" + file);
}

} // namespace

const char* ResourceManager::getPath(RESOURCE_TYPE type)
{
    // Indexed by the enum value without a check, so the order must match RESOURCE_TYPE and only 0
    // to 2 may be passed.
    static constexpr const char* resourcePath[] = {"images/app/card", "adv", "ssd/gasha"};
    return resourcePath[type];
}

void ResourceManager::fontLoader(const std::string& file, const std::string& key)
{
    const auto path = gorvanBase::GXStorage::lookupFilePath(file);
    if (!path) return;
    // The font has to be known to both the platform and the engine. If the first refuses it, the
    // engine isn't asked; either failure is only logged.
    if (GX_isFailure(GXFontLoader::load(*path, key)) || !engine::Fonts::add(key, *path))
        GX_independence_log(kLogFatal, "Kemo", "GXFontLoader::load <%s> failed", key.c_str());
}

int64_t ResourceManager::DiskFreeSpaceByte()
{
    return GXAppPlatform::instance().getDiskFreeSpace(gorvanBase::kInternalStorage, gorvanBase::kBytes);
}

int64_t ResourceManager::DiskFreeSpaceKByte()
{
    return GXAppPlatform::instance().getDiskFreeSpace(gorvanBase::kInternalStorage, gorvanBase::kKiB);
}

int64_t ResourceManager::DiskFreeSpaceMByte()
{
    return GXAppPlatform::instance().getDiskFreeSpace(gorvanBase::kInternalStorage, gorvanBase::kMiB);
}

std::string ResourceManager::fileCachePath(const std::string& name)
{
    return Directory::getCachePath() + "/" + name;
}

bool ResourceManager::check(const std::string& name)
{
    return Directory::exists(fileCachePath(name));
}

int64_t ResourceManager::timestamp(const std::string& name)
{
    return Directory::getTimestamp(fileCachePath(name)).value_or(gorvanBase::IO::Timestamps()).modified;
}

std::optional<std::string> ResourceManager::read(const std::string& name)
{
    auto bytes = gorvanBase::IO::File::read(fileCachePath(name));
    // An empty file counts as none.
    return bytes && !bytes->empty() ? std::move(bytes) : std::nullopt;
}

void ResourceManager::remove(const std::string& name)
{
    if (!check(name)) return;
    GX_independence_log(kLogTrace, "RemoveFile", "%s", fileCachePath(name).c_str());
    Directory::remove(fileCachePath(name));
}

// The name is checked first, so a refused one deletes nothing. The old file goes before the
// checksum is compared, so after a mismatch there's no file under that name. An `expectedCrc` of 0
// or less skips the comparison; being 64 bits wide, it holds 4294967295 as a positive number.
bool ResourceManager::save(const std::string& name, std::string_view bytes, int64_t expectedCrc)
{
    if (!ResourcePathUtility::isPlainName(name)) return false;
    remove(name);
    if (expectedCrc > 0 && GX_crc32(0, bytes.data(), bytes.size()) != expectedCrc) return false;
    return gorvanBase::IO::File::write(fileCachePath(name), bytes);
}

// The file itself comes first; the patch is looked at only when it's missing. 0 when the name
// tells of no patch either.
uint32_t ResourceManager::crc32(const std::string& name, uint64_t patch)
{
    if (check(name)) return GX_crc_from_file(fileCachePath(name));
    const auto path = patchPath(name, patch);
    return path ? GX_crc_from_file(*path) : 0;
}

// Looks only for the patch's own file, whether or not `name` is in the cache.
bool ResourceManager::patchCheck(const std::string& name, uint64_t patch)
{
    const auto path = patchPath(name, patch);
    if (!path) return false;
    const bool exists = Directory::exists(*path);
    GX_independence_log(kLogTrace, "RESOURCE PATCH_NAME", "%d | %s", exists, path->c_str());
    return exists;
}
