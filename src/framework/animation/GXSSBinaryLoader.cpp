/*
 * Reads animation files and keeps each good result in a cache by its path. On the way the image
 * list is cut down to what the parts use, so data and images only fit together as one loader
 * returns them. Copies share the frames through a shared_ptr, which is why emptying the cache
 * doesn't disturb an animation that is playing.
 */
#include "framework/animation/GXSSBinaryLoader.h"

#include "engine/base/log.h"
#include "engine/files/files.h"
#include "framework/core/log/Log.h"

#include <map>

namespace {

constexpr char kTag[] = "GXSSBinaryLoader";

/// A battle plays the same few dozen effects again and again; more than this is what earlier screens left.
constexpr size_t kMostCachedFiles = 200;

std::map<std::string, GXSSBinaryLoader> sSSDBinaryDataCache;

/// Drops the images that no part uses and renumbers the others. A part without a valid image gets -1.
void packImages(SSFile& file)
{
    constexpr int16_t kUnused = -1;
    // Used images are first marked with 0, then get their new place. With images a, b, c and parts
    // that use 2 and 0, this becomes {0, -1, 1}: a and c remain, and the part with 2 now has 1.
    std::vector<int16_t> newIndex(file.images.size(), kUnused);
    auto has = [&](int16_t image) { return image >= 0 && static_cast<size_t>(image) < newIndex.size(); };
    for (auto& part : file.data.parts)
        if (has(part.image)) newIndex[part.image] = 0;

    std::vector<std::string> packed;
    for (size_t i = 0; i < file.images.size(); ++i) {
        if (newIndex[i] == kUnused) continue;
        newIndex[i] = static_cast<int16_t>(packed.size());
        packed.push_back(std::move(file.images[i]));
    }
    file.images = std::move(packed);
    for (auto& part : file.data.parts)
        part.image = has(part.image) ? newIndex[part.image] : kUnused;
}

} // namespace

GXSSBinaryLoader::GXSSBinaryLoader(SSFile file)
{
    // Has to come before the moves, since it changes the parts and the images together.
    packImages(file);
    data_ = std::make_shared<GXSSData>(std::move(file.data));
    images_ = std::move(file.images);
}

std::optional<GXSSBinaryLoader> GXSSBinaryLoader::loadFromBinary(std::span<const uint8_t> bytes)
{
    auto file = readSSFile(bytes);
    // Whoever gets a loader can thus count on a frame 0 and a frame rate above 0.
    if (!file || file->data.frames.empty() || file->data.framesPerSecond <= 0) return std::nullopt;
    return GXSSBinaryLoader(std::move(*file));
}

std::optional<GXSSBinaryLoader> GXSSBinaryLoader::loadFromFile(const std::string& path)
{
    // Only successes are stored, so a missing or broken file is looked for again at each call.
    if (auto cached = sSSDBinaryDataCache.find(path); cached != sSSDBinaryDataCache.end())
        return cached->second;

    auto bytes = engine::Files::read(path);
    if (!bytes) {
        GX_independence_log(kLogError, kTag, "Failed open ssd file. path=%s", path.c_str());
        engine::log("No such animation: " + path);
        return std::nullopt;
    }
    auto loader = loadFromBinary(*bytes);
    if (!loader) {
        GX_independence_log(kLogError, kTag, "broken ssd file. path=%s", path.c_str());
        return std::nullopt;
    }
    // Makes room before the new file is added: at 200 files all of them go, and the new one is
    // then alone in the cache.
    removeBinaryDataCache(kMostCachedFiles);
    sSSDBinaryDataCache.emplace(path, *loader);
    return loader;
}

void GXSSBinaryLoader::removeBinaryDataCache(size_t count)
{
    if (sSSDBinaryDataCache.size() >= count) removeBinaryDataCacheAll();
}

void GXSSBinaryLoader::removeBinaryDataCacheAll()
{
    sSSDBinaryDataCache.clear();
}
