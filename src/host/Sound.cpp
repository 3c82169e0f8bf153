#include "host/Sound.h"

#include "engine/base/immortal.h"
#include "engine/base/log.h"
#include "framework/sound/AudioOutput.h"

#include <SDL.h>
#include <condition_variable>
#include <mutex>
#include <set>
#include <thread>
#include <vector>

namespace host {

using gorvanBase::Sound::AudioOutput;

namespace {

constexpr int kFramesPerSecond = 60;

class Loudspeaker : public AudioOutput {
public:
    explicit Loudspeaker(Fill fill) : fill_(std::move(fill)) {}
    ~Loudspeaker() override
    {
        if (device_) SDL_CloseAudioDevice(device_);
    }

    bool open(int sampleRate, size_t bufferFrames)
    {
        SDL_AudioSpec wanted = {};
        wanted.freq = sampleRate;
        wanted.format = AUDIO_S16SYS;
        wanted.channels = 2;
        wanted.samples = static_cast<Uint16>(bufferFrames);
        wanted.userdata = this;
        wanted.callback = [](void* self, Uint8* bytes, int length) {
            static_cast<Loudspeaker*>(self)->fill_(reinterpret_cast<int16_t*>(bytes),
                                                   static_cast<size_t>(length) / (2 * sizeof(int16_t)));
        };
        if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0)
            device_ = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
        if (device_) pause(false);
        return device_;
    }

    void pause(bool paused) override { SDL_PauseAudioDevice(device_, paused); }

private:
    Fill fill_;
    SDL_AudioDeviceID device_ = 0;
};

/// Takes as many samples from its own thread as the passing frames call for.
class Silence : public AudioOutput {
public:
    Silence(int sampleRate, size_t bufferFrames, Fill fill)
        : sampleRate_(sampleRate), buffer_(bufferFrames * 2), fill_(std::move(fill)),
          thread_([this] { run(); })
    {
        std::lock_guard lock(allMutex_);
        all_.insert(this);
    }

    ~Silence() override
    {
        {
            std::lock_guard lock(allMutex_);
            all_.erase(this);
        }
        {
            std::lock_guard lock(mutex_);
            ended_ = true;
        }
        wake_.notify_one();
        thread_.join();
    }

    void pause(bool paused) override
    {
        std::lock_guard lock(mutex_);
        paused_ = paused;
    }

    static void passFrame()
    {
        std::lock_guard lock(allMutex_);
        for (Silence* silence : all_) {
            silence->pass();
        }
    }

private:
    void pass()
    {
        {
            std::lock_guard lock(mutex_);
            if (!paused_) waiting_ += static_cast<size_t>(sampleRate_ / kFramesPerSecond);
        }
        wake_.notify_one();
    }

    void run()
    {
        const size_t frames = buffer_.size() / 2;
        std::unique_lock lock(mutex_);
        for (;;) {
            wake_.wait(lock, [&] { return ended_ || waiting_ >= frames; });
            if (ended_) return;
            waiting_ -= frames;
            lock.unlock();
            fill_(buffer_.data(), frames);
            lock.lock();
        }
    }

    static inline std::mutex allMutex_;
    // The sound can end after `main`.
    static inline std::set<Silence*>& all_ = engine::immortal<std::set<Silence*>>();

    const int sampleRate_;
    std::vector<int16_t> buffer_;
    const Fill fill_;
    std::mutex mutex_; // guards what follows
    std::condition_variable wake_;
    size_t waiting_ = 0; // sample frames that should have been played
    bool paused_ = false;
    bool ended_ = false;
    std::thread thread_; // last: it uses all of the above
};

std::unique_ptr<AudioOutput> openSilence(int sampleRate, size_t bufferFrames, AudioOutput::Fill fill)
{
    return std::make_unique<Silence>(sampleRate, bufferFrames, std::move(fill));
}

/// A machine without sound plays on in silence.
std::unique_ptr<AudioOutput> openLoudspeaker(int sampleRate, size_t bufferFrames, AudioOutput::Fill fill)
{
    auto loudspeaker = std::make_unique<Loudspeaker>(fill);
    if (loudspeaker->open(sampleRate, bufferFrames)) return loudspeaker;
    engine::log(std::string("No sound: ") + SDL_GetError());
    return openSilence(sampleRate, bufferFrames, std::move(fill));
}

} // namespace

void useLoudspeaker()
{
    AudioOutput::setMaker(openLoudspeaker);
}

void useSilence()
{
    AudioOutput::setMaker(openSilence);
}

void passSilentFrame()
{
    Silence::passFrame();
}

} // namespace host
