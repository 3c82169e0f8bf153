#pragma once

#include "framework/platform/CXScheduler.h"
#include "framework/sound/CXSoundPlayer.h"

#include <memory>
#include <string>

/// What a CXScheduler can do with sounds. A cancelled worker leaves its port as it is.
namespace gorvanApp::sound::worker {

/// Takes a port's gain evenly to another one.
class CXSoundFadeToWorker : public util::ICXScheduleWorker {
public:
    CXSoundFadeToWorker(CXPort* port, float targetGain, float seconds, bool unbindsAtEnd)
        : port_(port), target_(targetGain), milliseconds_(seconds * 1000), unbindsAtEnd_(unbindsAtEnd)
    {
    }
    void start(util::CXScheduler& scheduler) override;
    void update(util::CXScheduler& scheduler, float seconds) override;
    bool isDone(util::CXScheduler& scheduler) override;
    bool requestCancel(util::CXScheduler& scheduler) override;
    void end(util::CXScheduler& scheduler) override;

protected:
    CXPort* port_;

private:
    float target_;
    float milliseconds_;
    bool unbindsAtEnd_;
    float from_ = 0;
    CXMediaPtr media_; // that is faded
};

/// Fades the music that plays when its turn comes.
class CXSoundBGMFadeToWorker : public CXSoundFadeToWorker {
public:
    CXSoundBGMFadeToWorker(float targetGain, float seconds, bool unbindsAtEnd)
        : CXSoundFadeToWorker(nullptr, targetGain, seconds, unbindsAtEnd)
    {
    }
    void start(util::CXScheduler& scheduler) override;
};

struct PlayParam {
    float gain = 1;
    bool loops = false;
    bool waitsUntilDone = false;
    bool unbindsAtEnd = false;
};

/// Begins a streamed sound, and may wait for its end.
class CXSoundStreamPlayWorker : public util::ICXScheduleWorker, public ICXSoundEventListener {
public:
    static std::unique_ptr<CXSoundStreamPlayWorker> createDoneWaitWorker(const std::string& name, float gain,
                                                                         bool unbindsAtEnd);
    static std::unique_ptr<CXSoundStreamPlayWorker> createLoopPlayWorker(const std::string& name, float gain);

    CXSoundStreamPlayWorker(std::string name, const PlayParam& param);
    ~CXSoundStreamPlayWorker() override;

    void start(util::CXScheduler& scheduler) override;
    bool isDone(util::CXScheduler& scheduler) override { return isDone_; }
    bool requestCancel(util::CXScheduler& scheduler) override;
    void end(util::CXScheduler& scheduler) override;
    void doneStream(CXPort& port) override;

protected:
    virtual CXPort* play(const std::string& name, float gain, bool loops);

private:
    std::string name_;
    PlayParam param_;
    CXPort* port_ = nullptr;
    CXMediaPtr media_; // that is played
    bool isDone_ = false;
};

/// The same on the ports for music.
class CXSoundBGMPlayWorker : public CXSoundStreamPlayWorker {
public:
    static std::unique_ptr<CXSoundBGMPlayWorker> createDoneWaitWorker(const std::string& name, float gain,
                                                                      bool unbindsAtEnd);
    static std::unique_ptr<CXSoundBGMPlayWorker> createLoopPlayWorker(const std::string& name, float gain);

    using CXSoundStreamPlayWorker::CXSoundStreamPlayWorker;

protected:
    CXPort* play(const std::string& name, float gain, bool loops) override;
};

/// Stops a port after a while.
class CXSoundPortStopWorker : public util::ICXScheduleWorker {
public:
    explicit CXSoundPortStopWorker(CXPort& port, float seconds = 0, bool unbinds = false)
        : port_(port), milliseconds_(seconds * 1000), unbinds_(unbinds)
    {
    }
    void update(util::CXScheduler& scheduler, float seconds) override;
    bool isDone(util::CXScheduler& scheduler) override { return isDone_; }
    bool requestCancel(util::CXScheduler& scheduler) override { return true; }

private:
    CXPort& port_;
    float milliseconds_;
    bool unbinds_;
    bool isDone_ = false;
};

} // namespace gorvanApp::sound::worker
