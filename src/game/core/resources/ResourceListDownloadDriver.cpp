#include "game/core/resources/ResourceListDownloadDriver.h"

#include "game/core/resources/ResourceListDownloader.h"

#include <utility>

using Resource::ResourceListDownloader;

ResourceListDownloadListener::~ResourceListDownloadListener()
{
    auto* driver = ResourceListDownloadDriver::getInstance();
    if (driver->listener_ == this) driver->listener_ = nullptr;
}

bool ResourceListDownloadDriver::start(ResourceListDownloadListener* listener)
{
    const bool started = ResourceListDownloader::getInstance()->startListDownload(
        [this](bool good, bool isChanged) { ended(good, isChanged); });
    if (started) listener_ = listener;
    return started;
}

void ResourceListDownloadDriver::ended(bool good, bool isChanged)
{
    ResourceListDownloadListener* listener = std::exchange(listener_, nullptr);
    if (!listener) return;
    if (good) {
        listener->resourceListDownloadProcessFinish(isChanged);
    } else {
        listener->resourceListDownloadProcessError();
    }
}
