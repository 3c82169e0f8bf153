#pragma once

#include "framework/animation/studio/SSPlayer.h"
#include "framework/platform/CXScheduler.h"

#include <memory>
#include <vector>

/// Loads many animations without a long frame. To be run by a gorvanApp::util::CXScheduler.
namespace gorvanThirdParty::SpriteStudio {

struct SSPlayerLoadRequest {
    std::string file;
    std::string directory;
    SSReplacements replacements;
};

/// Makes one player a frame.
class SSPlayerLoadWorker : public gorvanApp::util::ICXScheduleWorker {
public:
    struct Result {
        size_t index; // of the request
        const SSPlayerLoadRequest& request;
        engine::Ref<SSPlayer> player;
    };
    using Listener = std::function<void(const Result&)>;

    SSPlayerLoadWorker(std::vector<SSPlayerLoadRequest> requests, Listener listener)
        : requests_(std::move(requests)), listener_(std::move(listener))
    {
    }
    void update(gorvanApp::util::CXScheduler& scheduler, float seconds) override;
    bool isDone(gorvanApp::util::CXScheduler&) override { return next_ >= requests_.size(); }
    bool requestCancel(gorvanApp::util::CXScheduler&) override { return true; }

private:
    std::vector<SSPlayerLoadRequest> requests_;
    Listener listener_;
    size_t next_ = 0;
};

/// Loads the pictures that the players will show, one after another, each on another thread.
class SSPlayerTextureAsyncLoadWorker : public gorvanApp::util::ICXScheduleWorker {
public:
    /// Hears the name of each picture, and null when there is none.
    using Listener = std::function<void(const std::string& name, engine::Texture* texture)>;

    SSPlayerTextureAsyncLoadWorker(const std::vector<SSPlayerLoadRequest>& requests, Listener listener);
    void update(gorvanApp::util::CXScheduler& scheduler, float seconds) override;
    bool isDone(gorvanApp::util::CXScheduler&) override { return !*isLoading_ && names_.empty(); }
    /// It ends after the picture that is being loaded.
    bool requestCancel(gorvanApp::util::CXScheduler& scheduler) override;

private:
    std::vector<std::string> names_; // the next one is the last
    Listener listener_;
    std::shared_ptr<bool> isLoading_ = std::make_shared<bool>(false); // outlives the worker
};

} // namespace gorvanThirdParty::SpriteStudio
