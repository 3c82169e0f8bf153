#pragma once

#include "framework/core/io/Stream.h"

#include <string>
#include <vector>

namespace gorvanBase::IO {

/// What was installed together with the game: read-only files, found by name. The host implements it.
class AssetManager {
public:
    virtual ~AssetManager() = default;

    /// A stream that can seek, or null when no asset has this name. Any thread may ask.
    virtual StreamPtr open(const std::string& name) = 0;
    virtual bool exists(const std::string& name) = 0;
    /// The names in a folder, without the folder's own.
    virtual std::vector<std::string> list(const std::string& folder) = 0;

    /// The one of this process, or null before the host has set it. The host keeps it alive.
    static AssetManager* instance();
    static void setInstance(AssetManager* manager);
};

} // namespace gorvanBase::IO
