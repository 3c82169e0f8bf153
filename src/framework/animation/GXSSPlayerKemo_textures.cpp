// Pictures of animations that a screen loads ahead.
#include "engine/base/immortal.h"
#include "framework/animation/GXSSBinaryLoader.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "framework/animation/GXSSUserDataManager.h"
#include "framework/core/archive/GlobalNtyPool.h"

#include <algorithm>

using engine::Textures;

namespace {

// What a loading screen has asked for. They outlive the engine's own objects at the end of the process.
auto& sharedNames = engine::immortal<std::vector<std::string>>();
// Null until createTextureCache(bool) has had names to load, and again after a reset.
auto& sharedImages = engine::immortal<engine::Ref<GXSSImageList>>();

std::vector<std::string> picturesOf(const std::string& path)
{
    auto file = GXSSBinaryLoader::loadFromFile(path);
    // A missing file counts as one without pictures, so the callers' loops simply do nothing.
    // Pictures put in by a GXSSTextureChangeDataKemo aren't among these names.
    return file ? file->getImageFiles() : std::vector<std::string>();
}

} // namespace

void GXSSPlayerKemo::addTextureCacheFromList(const std::vector<std::string>& names)
{
    // Each name is looked up after the one before it was added, so a name that comes twice in
    // `names` is listed once.
    for (auto& name : names)
        if (!isExistTextureList(name)) sharedNames.push_back(name);
}

void GXSSPlayerKemo::addTextureCacheListFromSSD(const std::string& path)
{
    addTextureCacheFromList(picturesOf(path));
}

bool GXSSPlayerKemo::isExistTextureList(const std::string& name)
{
    return std::find(sharedNames.begin(), sharedNames.end(), name) != sharedNames.end();
}

void GXSSPlayerKemo::createTextureCache(bool asynchronous)
{
    // Takes the whole list, also names that an earlier call has asked for already.
    if (!sharedNames.empty()) sharedImages = GXSSImageList::create(sharedNames, "", asynchronous);
}

bool GXSSPlayerKemo::isTextureCacheLoaded()
{
    // With nothing asked for there is nothing to wait for, so a polling screen goes on. The
    // progress is 0 in that case, so it can't tell the end of loading by itself.
    return !sharedImages || sharedImages->isImageLoaded();
}

double GXSSPlayerKemo::getTextureCashLoadProgress()
{
    return sharedImages ? sharedImages->getLoadingProgress() : 0;
}

void GXSSPlayerKemo::deleteTextureCacheFromList(const std::vector<std::string>& names)
{
    // Names that were never listed are passed over, so a picture loaded without the list stays in
    // the cache.
    for (auto& name : names)
        if (isExistTextureList(name)) Textures::remove(name);
}

void GXSSPlayerKemo::deleteTextureCacheListFromSSD(const std::string& path)
{
    deleteTextureCacheFromList(picturesOf(path));
}

void GXSSPlayerKemo::resetTextureCache()
{
    // Without this, the next createTextureCache(bool) would ask for the old screen's pictures
    // again.
    sharedNames.clear();
    sharedImages = nullptr;
    GXSSBinaryLoader::removeBinaryDataCacheAll();
    Textures::removeAll();
}

void GXSSPlayerKemo::addArchiveCache(const std::vector<std::string>& names)
{
    for (auto& name : names)
        gorvanBase::util::GlobalNtyPool::createLocalCache(name);
}

void GXSSPlayerKemo::addArchiveCacheFromSSD(const std::string& path)
{
    addArchiveCache(picturesOf(path));
}

void GXSSPlayerKemo::createTextureCache(const std::string& path, const GXSSTextureChangeDataKemo* change)
{
    auto file = GXSSBinaryLoader::loadFromFile(path);
    if (!file) return;
    // The list isn't kept in `sharedImages`, so the polling functions know nothing of these
    // pictures.
    GXSSImageList::create(change ? change->applyTo(file->getImageFiles()) : file->getImageFiles());
    for (auto& frame : file->getSSData()->frames) {
        for (auto& entry : frame) {
            if (!entry.userData) continue;
            auto items = GXSSUserDataManager::parseUserData(entry.userData->text, ",");
            // In "changeStageBg,sky.png,0,0,320,480,1" the picture is the second piece, "sky.png".
            // A text without a comma gives a single piece, and the size is checked before items[1]
            // is read.
            if (items.size() > 1 && items[0] == "changeStageBg") Textures::load(items[1]);
        }
    }
}
