#include "framework/sound/Device_Android.h"

#include "framework/core/java/ShellCall.h"
#include "framework/sound/Media.h"

#include <algorithm>
#include <cmath>

namespace gorvanBase::Sound {

namespace {

constexpr char kShell[] = "GXJNIHelper";
constexpr int kUsualSampleRate = 44100;
constexpr int kUsualBufferFrames = 192;

/// The shell's number, or the usual one when it doesn't know.
int askNumber(const char* method, int usual)
{
    const int answer = askShell<int32_t>(kShell, method, "()I").value_or(0);
    return answer > 0 ? answer : usual;
}

bool isPhoneSilent()
{
    return askShell<bool>(kShell, "isSoundStateRecieverMapped", "()Z").value_or(false) &&
           askShell<bool>(kShell, "isAudioSilentMode", "()Z").value_or(false);
}

/// Leaves a level up to 0.8 as it is and bends what is louder, so that many sounds at once don't crackle.
int16_t toSample(float level)
{
    constexpr float kKnee = 0.8f;
    const float size = std::abs(level);
    if (size > kKnee)
        level = std::copysign(kKnee + (1 - kKnee) * std::tanh((size - kKnee) / (1 - kKnee)), level);
    return static_cast<int16_t>(std::clamp(std::lround(level * 32768), -32768L, 32767L));
}

} // namespace

class Device_Android::FrameCall : public engine::Object {
public:
    explicit FrameCall(Device_Android& device) : device_(device) {}
    void update(float) override { device_.reportEnds(); }

private:
    Device_Android& device_;
};

Device_Android::Device_Android() = default;

Device_Android::~Device_Android()
{
    if (frameCall_) frameCall_->stopUpdate();
}

bool Device_Android::start()
{
    isSilent_ = isPhoneSilent();
    sampleRate_ = askNumber("getAudioSampleRate", kUsualSampleRate);
    const int frames = askNumber("getAudioSampleBufSize", kUsualBufferFrames);
    output_ = AudioOutput::open(sampleRate_, static_cast<size_t>(frames),
                                [this](int16_t* samples, size_t count) { fill(samples, count); });
    if (!output_) return false;
    frameCall_ = engine::make<FrameCall>(*this);
    frameCall_->startUpdate();
    return true;
}

Playback* Device_Android::usable(int port)
{
    return port >= 0 && port < kPortCount && ports_[port].isBound() ? &ports_[port] : nullptr;
}

GXResult Device_Android::bind(Media* media, int port)
{
    const bool isFree = port >= 0 && port < kPortCount && !ports_[port].isBound();
    return media && isFree && ports_[port].bind(*media, sampleRate_) ? GX_OK : GX_FAILED;
}

GXResult Device_Android::unbind(int port)
{
    if (GX_isFailure(stop(port))) return GX_FAILED;
    ports_[port].unbind();
    return GX_OK;
}

GXResult Device_Android::play(int port)
{
    Playback* playback = usable(port);
    if (!playback) return GX_FAILED;
    reportEnd(port);
    if (playback->play() && playback->isStreamed()) sendDeviceEvent(DeviceEvent::Began, port);
    return GX_OK;
}

GXResult Device_Android::stop(int port)
{
    Playback* playback = usable(port);
    if (!playback) return GX_FAILED;
    const bool played = playback->stop();
    reportEnd(port);
    if (played && playback->isStreamed()) sendDeviceEvent(DeviceEvent::Done, port);
    return GX_OK;
}

GXResult Device_Android::setGain(int port, float gain)
{
    Playback* playback = usable(port);
    if (playback) playback->setGain(gain);
    return playback ? GX_OK : GX_FAILED;
}

GXResult Device_Android::setLoop(int port, bool loops)
{
    Playback* playback = usable(port);
    if (playback) playback->setLoop(loops);
    return playback ? GX_OK : GX_FAILED;
}

GXResult Device_Android::getPortStatus(int port) const
{
    if (port < 0 || port >= kPortCount || !ports_[port].isBound()) return GX_FAILED;
    return ports_[port].isPlaying() ? kPortPlaying : kPortStopped;
}

void Device_Android::suspend()
{
    for (Playback& port : ports_)
        port.suspend();
    if (output_) output_->pause(true);
}

void Device_Android::resume()
{
    wasPaused_ = true;
    if (output_) output_->pause(false);
    for (Playback& port : ports_)
        port.resume();
}

GXResult Device_Android::getDeviceInfoInternal(Info& info) const
{
    info.outputDevice = askShell<int32_t>(kShell, "getAudioOutputDevice", "()I").value_or(0);
    info.masterVolume = askShell<float>(kShell, "getAudioMasterVolume", "()F").value_or(0);
    return GX_OK;
}

void Device_Android::reportEnd(int port)
{
    if (ports_[port].takeEnd() && ports_[port].isStreamed()) sendDeviceEvent(DeviceEvent::Done, port);
}

void Device_Android::reportEnds()
{
    for (int port = 0; port < kPortCount; ++port)
        reportEnd(port);
}

void Device_Android::mix(std::span<StereoFrame> out)
{
    if (wasPaused_.exchange(false)) {
        rest_ = {};
        std::ranges::for_each(ports_, &Playback::forgetLast);
    }
    for (Playback& port : ports_)
        port.mix(out, isSilent_, rest_);

    constexpr float kFading = 0.99f; // gone after some 10 ms
    constexpr float kUnheard = 1e-6f;
    for (StereoFrame& frame : out) {
        frame += rest_;
        rest_ = {rest_.left * kFading, rest_.right * kFading};
    }
    if (std::abs(rest_.left) + std::abs(rest_.right) < kUnheard) rest_ = {};
}

/// On the audio thread.
void Device_Android::fill(int16_t* samples, size_t frames)
{
    std::array<StereoFrame, 256> part;
    for (size_t done = 0; done < frames;) {
        const std::span out(part.data(), std::min(part.size(), frames - done));
        std::ranges::fill(out, StereoFrame{});
        mix(out);
        for (const StereoFrame& frame : out) {
            *samples++ = toSample(frame.left);
            *samples++ = toSample(frame.right);
        }
        done += out.size();
    }
}

} // namespace gorvanBase::Sound
