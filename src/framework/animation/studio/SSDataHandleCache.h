#pragma once

#include "framework/animation/studio/SSData.h"

#include <map>
#include <string>

namespace gorvanThirdParty::SpriteStudio {

/// Animations by their files' names.
class SSDataHandleCache {
public:
    /// Loads the file unless it's there already. Null, and a line in the log, when it's missing or broken.
    SSDataHandle add(const std::string& path);
    /// Null when it isn't there.
    SSDataHandle get(const std::string& path) const;
    bool isExists(const std::string& path) const { return handles_.contains(path); }
    void remove(const std::string& path) { handles_.erase(path); }
    void clear() { handles_.clear(); }

private:
    std::map<std::string, SSDataHandle> handles_;
};

/// Where players find their animations: what was loaded ahead, then what was played before, then the file.
class SSDataHandleCacheManager {
public:
    static SSDataHandleCacheManager& instance();

    SSDataHandle createDataHandle(const std::string& path);

    SSDataHandleCache& getPreloadCache() { return preloaded_; }
    void clearPreloadCache() { preloaded_.clear(); }

    /// While it's enabled, what is played stays in memory.
    void enableAutoCache() { keepsPlayed_ = true; }
    void disableAutoCache() { keepsPlayed_ = false; }
    void clearAutoCache() { played_.clear(); }

private:
    SSDataHandleCache preloaded_;
    SSDataHandleCache played_;
    bool keepsPlayed_ = false;
};

} // namespace gorvanThirdParty::SpriteStudio
