#pragma once

#include "game/core/Singleton.h"

/// A screen that wants a fresh list of containers before it goes on.
class ResourceListDownloadListener {
public:
    /// Whoever dies while it waits isn't called any more.
    virtual ~ResourceListDownloadListener();

    virtual void resourceListDownloadProcessFinish(bool isChanged) = 0;
    virtual void resourceListDownloadProcessError() = 0;
};

/// Fetches the list of containers for a screen.
class ResourceListDownloadDriver : public Singleton<ResourceListDownloadDriver> {
public:
    /// Calls the listener once, in a later frame. False when another waits already: then nobody is called for
    /// this one.
    bool start(ResourceListDownloadListener* listener);

private:
    friend class ResourceListDownloadListener;

    void ended(bool good, bool isChanged);

    ResourceListDownloadListener* listener_ = nullptr; // null when it has died, too
    bool isRunning_ = false;
};
