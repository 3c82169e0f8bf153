/*
 * Finds animations by path and loads those that aren't held yet. The manager asks the preloaded
 * ones first, then either keeps the result among the played ones or loads it for the caller alone.
 */
#include "framework/animation/studio/SSDataHandleCache.h"

#include "engine/base/immortal.h"
#include "engine/files/files.h"
#include "framework/core/log/Log.h"

namespace gorvanThirdParty::SpriteStudio {

SSDataHandle SSDataHandleCache::get(const std::string& path) const
{
    const auto found = handles_.find(path);
    return found == handles_.end() ? nullptr : found->second;
}

SSDataHandle SSDataHandleCache::add(const std::string& path)
{
    if (SSDataHandle handle = get(path)) return handle;
    const auto bytes = engine::Files::read(path);
    SSDataHandle handle = bytes ? readSSData(*bytes) : nullptr;
    // Failures aren't stored, so the next call tries the file again.
    if (handle)
        handles_.emplace(path, handle);
    else
        GX_independence_log(kLogError, "SSDataHandleCache", "%s is %s", path.c_str(),
                            bytes ? "no animation" : "missing");
    return handle;
}

SSDataHandleCacheManager& SSDataHandleCacheManager::instance()
{
    static auto& manager = engine::immortal<SSDataHandleCacheManager>();
    return manager;
}

SSDataHandle SSDataHandleCacheManager::createDataHandle(const std::string& path)
{
    if (SSDataHandle handle = preloaded_.get(path)) return handle;
    // A path kept earlier is still served from memory after keeping is switched off.
    if (keepsPlayed_ || played_.isExists(path)) return played_.add(path);
    // The temporary cache dies here, but the returned handle keeps the animation alive.
    return SSDataHandleCache().add(path);
}

} // namespace gorvanThirdParty::SpriteStudio
