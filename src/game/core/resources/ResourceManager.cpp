#include "game/core/resources/ResourceManager.h"

#include "engine/text/fonts.h"
#include "framework/core/log/Log.h"
#include "framework/core/storage/GXStorage.h"
#include "framework/platform/GXAppPlatform.h"
#include "framework/platform/GXFontLoader.h"

using gorvanBase::GXAppPlatform;
using gorvanBase::GXFontLoader;

void ResourceManager::fontLoader(const std::string& file, const std::string& key)
{
    const auto path = gorvanBase::GXStorage::lookupFilePath(file);
    if (!path) return;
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
