#include "framework/sound/CXSoundWorkers.h"

#include <algorithm>
#include <cmath>

using gorvanApp::util::CXScheduler;

namespace gorvanApp::sound::worker {

void CXSoundFadeToWorker::start(CXScheduler&)
{
    if (!port_) return;
    from_ = port_->getGain();
    media_ = port_->getBindMedia();
}

void CXSoundFadeToWorker::update(CXScheduler& scheduler, float)
{
    if (port_ && port_->getBindMedia() != media_) port_ = nullptr; // another sound has taken it
    if (!port_) return;
    const float done = milliseconds_ > 0 ? float(scheduler.getWorkTime()) / milliseconds_ : 1;
    port_->setGain(from_ + (target_ - from_) * std::clamp(done, 0.0f, 1.0f));
}

bool CXSoundFadeToWorker::isDone(CXScheduler&)
{
    constexpr float kTolerance = 0.00001f;
    return !port_ || std::abs(port_->getGain() - std::clamp(target_, 0.0f, 1.0f)) < kTolerance;
}

bool CXSoundFadeToWorker::requestCancel(CXScheduler&)
{
    port_ = nullptr;
    return true;
}

void CXSoundFadeToWorker::end(CXScheduler&)
{
    if (port_ && unbindsAtEnd_) port_->unbind();
}

void CXSoundBGMFadeToWorker::start(CXScheduler& scheduler)
{
    port_ = &CXSoundPlayer::instance().getPortList().getPlayingBGMPort();
    CXSoundFadeToWorker::start(scheduler);
}

namespace {

template <class Worker>
std::unique_ptr<Worker> waiting(const std::string& name, float gain, bool unbindsAtEnd)
{
    return std::make_unique<Worker>(
        name, PlayParam{.gain = gain, .waitsUntilDone = true, .unbindsAtEnd = unbindsAtEnd});
}

template <class Worker>
std::unique_ptr<Worker> looping(const std::string& name, float gain)
{
    return std::make_unique<Worker>(name, PlayParam{.gain = gain, .loops = true});
}

} // namespace

std::unique_ptr<CXSoundStreamPlayWorker>
CXSoundStreamPlayWorker::createDoneWaitWorker(const std::string& name, float gain, bool unbindsAtEnd)
{
    return waiting<CXSoundStreamPlayWorker>(name, gain, unbindsAtEnd);
}

std::unique_ptr<CXSoundStreamPlayWorker>
CXSoundStreamPlayWorker::createLoopPlayWorker(const std::string& name, float gain)
{
    return looping<CXSoundStreamPlayWorker>(name, gain);
}

std::unique_ptr<CXSoundBGMPlayWorker>
CXSoundBGMPlayWorker::createDoneWaitWorker(const std::string& name, float gain, bool unbindsAtEnd)
{
    return waiting<CXSoundBGMPlayWorker>(name, gain, unbindsAtEnd);
}

std::unique_ptr<CXSoundBGMPlayWorker> CXSoundBGMPlayWorker::createLoopPlayWorker(const std::string& name,
                                                                                 float gain)
{
    return looping<CXSoundBGMPlayWorker>(name, gain);
}

CXSoundStreamPlayWorker::CXSoundStreamPlayWorker(std::string name, const PlayParam& param)
    : name_(std::move(name)), param_(param)
{
    CXSoundPlayer::instance().registerSoundEventListner(this);
}

CXSoundStreamPlayWorker::~CXSoundStreamPlayWorker()
{
    CXSoundPlayer::instance().unregisterSoundEventListner(this);
}

void CXSoundStreamPlayWorker::start(CXScheduler&)
{
    port_ = play(name_, param_.gain, param_.loops);
    if (port_) media_ = port_->getBindMedia();
    isDone_ = !port_ || !param_.waitsUntilDone;
}

void CXSoundStreamPlayWorker::doneStream(CXPort& port)
{
    if (port_ == &port) isDone_ = true;
}

bool CXSoundStreamPlayWorker::requestCancel(CXScheduler&)
{
    port_ = nullptr;
    return true;
}

void CXSoundStreamPlayWorker::end(CXScheduler& scheduler)
{
    if (!port_) return;
    const bool isReplaced = port_->getBindMedia() != media_;
    const bool isDone = !isReplaced && port_->getStatus() == CXPort::Status::Done;
    if (param_.unbindsAtEnd && !isReplaced) port_->unbind();
    // Nobody who stops a sound, or plays another in its place, wants to hear what was to follow it.
    if (param_.waitsUntilDone && !isDone) scheduler.cancel();
}

CXPort* CXSoundStreamPlayWorker::play(const std::string& name, float gain, bool loops)
{
    return CXSoundPlayer::instance().playStream(name, gain, loops);
}

CXPort* CXSoundBGMPlayWorker::play(const std::string& name, float gain, bool loops)
{
    return CXSoundPlayer::instance().playBGM(name, gain, loops);
}

void CXSoundPortStopWorker::update(CXScheduler& scheduler, float)
{
    if (float(scheduler.getWorkTime()) < milliseconds_) return;
    port_.stop();
    if (unbinds_) port_.unbind();
    isDone_ = true;
}

} // namespace gorvanApp::sound::worker
