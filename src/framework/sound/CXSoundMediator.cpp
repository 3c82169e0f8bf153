#include "framework/sound/CXSoundMediator.h"

#include "engine/base/immortal.h"
#include "framework/sound/CXSoundWorkers.h"

using gorvanApp::util::CXScheduler;

namespace gorvanApp::sound {

CXSoundMediator& CXSoundMediator::instance()
{
    static CXSoundMediator& mediator = engine::immortal<CXSoundMediator>();
    return mediator;
}

engine::Ref<CXScheduler> CXSoundMediator::fadeOutBGM(float targetGain, float seconds, bool unbindsAtEnd)
{
    if (fade_) fade_->cancel();
    auto fade = std::make_unique<worker::CXSoundBGMFadeToWorker>(targetGain, seconds, unbindsAtEnd);
    auto scheduler = CXScheduler::start(std::move(fade), nullptr, "fadeOut");
    fade_ = scheduler;
    return scheduler;
}

engine::Ref<CXScheduler> CXSoundMediator::fadeInBGM(const std::string& name, float targetGain, float seconds,
                                                    bool unbindsAtEnd)
{
    if (fade_) fade_->cancel();
    if (!CXSoundPlayer::instance().playBGM(name, 0, true)) return nullptr;
    auto fade = std::make_unique<worker::CXSoundBGMFadeToWorker>(targetGain, seconds, unbindsAtEnd);
    auto scheduler = CXScheduler::start(std::move(fade), nullptr, "fadeIn");
    fade_ = scheduler;
    return scheduler;
}

engine::Ref<CXScheduler> CXSoundMediator::sequentialPlayBGM(const std::string& first, float firstGain,
                                                            const std::string& second, float secondGain)
{
    if (sequence_) sequence_->cancel();
    std::vector<CXScheduler::Worker> pieces;
    pieces.push_back(worker::CXSoundBGMPlayWorker::createDoneWaitWorker(first, firstGain, true));
    pieces.push_back(worker::CXSoundBGMPlayWorker::createLoopPlayWorker(second, secondGain));
    auto scheduler = CXScheduler::start(std::move(pieces), nullptr, "sequentialPlayBGM");
    sequence_ = scheduler;
    return scheduler;
}

} // namespace gorvanApp::sound
