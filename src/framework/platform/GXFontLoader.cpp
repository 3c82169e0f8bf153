/*
 * Keeps a map from font key to file path. `load` fills it after a storage lookup,
 * `registerFontKey` directly, and `getTypeface` reads it.
 */
#include "framework/platform/GXFontLoader.h"

#include "framework/core/archive/VolumeFile.h"

#include <map>

namespace gorvanBase {

namespace {

std::map<std::string, std::string> g_paths; // by key

} // namespace

void GXFontLoader::initialize()
{
    g_paths.clear();
}

void GXFontLoader::dispose()
{
    g_paths.clear();
}

GXResult GXFontLoader::load(const std::string& path, const std::string& key)
{
    // The key alone decides: with a known key, another `path` isn't even looked up.
    return g_paths.contains(key) ? GX_OK : lookupLocalFont(path, key);
}

GXResult GXFontLoader::registerFontKey(const std::string& path, const std::string& key)
{
    g_paths[key] = path;
    return GX_OK;
}

std::optional<std::string> GXFontLoader::getTypeface(const std::string& key)
{
    const auto found = g_paths.find(key);
    return found == g_paths.end() ? std::nullopt : std::optional(found->second);
}

GXResult GXFontLoader::lookupLocalFont(const std::string& path, const std::string& key)
{
    const auto file = util::GNP::lookupPhysicalVolume(path);
    // Stores the path that the lookup returned, not the one asked for. A failure leaves the map as
    // it was, so `load` can be tried again.
    return file ? registerFontKey(*file, key) : GX_FAILED;
}

} // namespace gorvanBase
