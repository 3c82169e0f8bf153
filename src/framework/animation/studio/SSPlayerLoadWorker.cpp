/*
 * Spreads loading over scheduler updates. One worker makes a player per update; the other collects
 * the pictures of all requests without duplicates and loads them one after another in the
 * background, reporting each to its listener.
 */
#include "framework/animation/studio/SSPlayerLoadWorker.h"

#include "framework/animation/studio/SSDataHandleCache.h"

#include <algorithm>

using gorvanApp::util::CXScheduler;

namespace gorvanThirdParty::SpriteStudio {

void SSPlayerLoadWorker::update(CXScheduler&, float)
{
    if (next_ >= requests_.size()) return;
    const SSPlayerLoadRequest& request = requests_[next_];
    // A file that can't be loaded still brings the listener a player, an empty one.
    const auto player = SSPlayer::create(request.file, request.replacements, request.directory);
    listener_({next_++, request, player});
}

SSPlayerTextureAsyncLoadWorker::SSPlayerTextureAsyncLoadWorker(
    const std::vector<SSPlayerLoadRequest>& requests, Listener listener)
    : listener_(std::move(listener))
{
    for (const SSPlayerLoadRequest& request : requests) {
        // The animations themselves are read right here; only their pictures wait for update.
        const auto data = SSDataHandleCacheManager::instance().createDataHandle(request.file);
        if (!data) continue;
        for (const std::string& path : imagePaths(*data, request.replacements, request.directory))
            if (!path.empty() && std::ranges::find(names_, path) == names_.end()) names_.push_back(path);
    }
    // Names are taken from the back, so this keeps the order in which they were found.
    std::ranges::reverse(names_);
}

void SSPlayerTextureAsyncLoadWorker::update(CXScheduler&, float)
{
    if (*isLoading_ || names_.empty()) return;
    const std::string name = names_.back();
    names_.pop_back();
    *isLoading_ = true;
    // The callback holds its own copies and never touches the worker.
    engine::Textures::loadAsync(
        name, [name, listener = listener_, isLoading = isLoading_](engine::Texture* texture) {
            *isLoading = false;
            listener(name, texture);
        });
}

// Drops what hasn't begun, and is true only when no load is under way.
bool SSPlayerTextureAsyncLoadWorker::requestCancel(CXScheduler&)
{
    names_.clear();
    return !*isLoading_;
}

} // namespace gorvanThirdParty::SpriteStudio
