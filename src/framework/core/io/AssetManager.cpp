#include "framework/core/io/AssetManager.h"

#include <atomic>

namespace gorvanBase::IO {

namespace {
std::atomic<AssetManager*> g_instance = nullptr;
}

AssetManager* AssetManager::instance()
{
    return g_instance;
}

void AssetManager::setInstance(AssetManager* manager)
{
    g_instance = manager;
}

} // namespace gorvanBase::IO
