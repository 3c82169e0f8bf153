/*
 * Lets one screen at a time wait for the list download and tells it the outcome. When that screen
 * dies first, the download runs on, and the next screen to call start takes it over.
 */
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
    // What a screen that has gone was waiting for is as good for the next one.
    if (!isRunning_)
        isRunning_ = ResourceListDownloader::getInstance()->startListDownload(
            [this](bool good, bool isChanged) { ended(good, isChanged); });
    if (!isRunning_ || listener_) return false;
    listener_ = listener;
    return true;
}

void ResourceListDownloadDriver::ended(bool good, bool isChanged)
{
    isRunning_ = false;
    // Emptied before the call, so the listener may call start again or delete itself from within
    // it.
    ResourceListDownloadListener* listener = std::exchange(listener_, nullptr);
    if (!listener) return;
    if (good) {
        listener->resourceListDownloadProcessFinish(isChanged);
    } else {
        listener->resourceListDownloadProcessError();
    }
}
