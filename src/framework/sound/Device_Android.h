#pragma once

#include "engine/base/object.h"
#include "framework/sound/AudioOutput.h"
#include "framework/sound/Device.h"
#include "framework/sound/Playback.h"

#include <array>
#include <atomic>
#include <memory>

namespace gorvanBase::Sound {

/// The device that is heard: mixes its ports for the loudspeaker, at the rate that the shell names.
class Device_Android : public Device {
public:
    Device_Android();
    ~Device_Android() override;

    /// False when there is no loudspeaker.
    bool start();

    GXResult bind(Media* media, int port) override;
    GXResult unbind(int port) override;
    GXResult play(int port) override;
    GXResult stop(int port) override;
    GXResult setGain(int port, float gain) override;
    GXResult setLoop(int port, bool loops) override;
    GXResult getPortStatus(int port) const override;

    void suspend() override;
    void resume() override;
    void setSilentMode(bool silent) override { isSilent_ = silent; }

    /// Tells the listener of the streamed sounds that have ended since the last call. Runs once a frame.
    void reportEnds();

private:
    class FrameCall;

    GXResult getDeviceInfoInternal(Info& info) const override;
    /// Null when the port holds no sound.
    Playback* usable(int port);
    void reportEnd(int port);
    void mix(std::span<StereoFrame> out);
    void fill(int16_t* samples, size_t frames);

    std::array<Playback, kPortCount> ports_;
    std::atomic<bool> isSilent_ = false;
    std::atomic<bool> wasPaused_ = false; // since the last mixing
    int sampleRate_ = 0;
    StereoFrame rest_; // of sounds that were broken off; for the audio thread
    engine::Ref<FrameCall> frameCall_;
    std::unique_ptr<AudioOutput> output_; // last: it uses the rest
};

} // namespace gorvanBase::Sound
