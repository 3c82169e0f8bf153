#pragma once

#include "framework/sound/AudioOutput.h"

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <vector>

/// A loudspeaker to which a test listens. Sound devices that start while it lives play into it.
class Speaker {
public:
    Speaker()
    {
        using gorvanBase::Sound::AudioOutput;
        AudioOutput::setMaker([this](int rate, size_t frames, AudioOutput::Fill fill) {
            sampleRate = rate;
            bufferFrames = frames;
            fill_ = std::move(fill);
            return std::make_unique<Output>(*this);
        });
    }
    ~Speaker() { gorvanBase::Sound::AudioOutput::setMaker(nullptr); }
    Speaker(const Speaker&) = delete;
    Speaker& operator=(const Speaker&) = delete;

    /// The next samples, left and right in turns. Nothing while the output is paused.
    std::vector<int16_t> listen(size_t frames)
    {
        std::vector<int16_t> samples(frames * 2);
        if (!isPaused) fill_(samples.data(), frames);
        return samples;
    }
    /// The loudest of the next samples.
    int loudest(size_t frames)
    {
        int most = 0;
        for (const int16_t sample : listen(frames))
            most = std::max(most, std::abs(int{sample}));
        return most;
    }

    int sampleRate = 0;
    size_t bufferFrames = 0;
    bool isPaused = false;

private:
    struct Output : gorvanBase::Sound::AudioOutput {
        explicit Output(Speaker& speaker) : speaker(speaker) {}
        void pause(bool paused) override { speaker.isPaused = paused; }
        Speaker& speaker;
    };

    gorvanBase::Sound::AudioOutput::Fill fill_;
};
