#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>

namespace gorvanBase::Sound {

/// The loudspeaker: asks for samples as it needs them. What runs the game provides the real one.
class AudioOutput {
public:
    /// Fills `frames` stereo frames of 16 bits (left, right, left, ...). Runs on the audio thread, so it
    /// mustn't wait for a lock that the frame thread holds for long.
    using Fill = std::function<void(int16_t* samples, size_t frames)>;
    using Maker = std::function<std::unique_ptr<AudioOutput>(int sampleRate, size_t bufferFrames, Fill fill)>;

    /// After this no fill runs.
    virtual ~AudioOutput() = default;

    /// While paused nothing is asked for. An output starts unpaused.
    virtual void pause(bool paused) = 0;

    /// Opens the loudspeaker; `bufferFrames` is how much it asks for at a time. Null when there is none.
    static std::unique_ptr<AudioOutput> open(int sampleRate, size_t bufferFrames, Fill fill);
    static void setMaker(Maker maker);
};

} // namespace gorvanBase::Sound
