#pragma once

#include <atomic>
#include <cstdint>
#include <span>

namespace gorvanBase::Sound {

class Media;

/// A moment of sound, left and right, from -1 to 1.
struct StereoFrame {
    float left = 0;
    float right = 0;

    StereoFrame& operator+=(const StereoFrame& other)
    {
        left += other.left;
        right += other.right;
        return *this;
    }
};

/// One port of the device. The frame thread gives the orders, the audio thread calls mix().
///
/// No lock lies between them. The audio thread takes the port for the moment in which it mixes it, and skips
/// it when the frame thread has stopped it; only the frame thread ever waits, for the rest of that moment.
class Playback {
public:
    /// False when there is nothing to play in it.
    bool bind(Media& media, int outputRate);
    void unbind();
    bool isBound() const { return media_; }

    /// False when it plays already.
    bool play();
    /// False when it didn't play. One that is paused counts as playing, and isn't resumed any more.
    bool stop();
    bool isPlaying() const;

    void setGain(float gain);
    void setLoop(bool loops);
    /// Whether its beginnings and ends are reported.
    bool isStreamed() const { return media_ && !isBuffered_; }

    /// Pauses the port if it plays; resume() plays on what was paused.
    void suspend() { isSuspended_ |= halt(); }
    bool resume();

    /// Whether the sound has come to its end since the last call.
    bool takeEnd() { return hasEnded_ && hasEnded_.exchange(false); }

    /// Adds the port's sound. What it breaks off in the middle goes into `rest`, to fade there.
    void mix(std::span<StereoFrame> out, bool silent, StereoFrame& rest);
    /// For the audio thread, after a pause: what was heard last has gone already.
    void forgetLast() { last_ = {}; }

private:
    enum class State { Stopped, Playing, Mixing };

    bool halt();
    bool add(std::span<StereoFrame> out, bool silent);
    bool nextFrame();
    bool refill();

    std::atomic<State> state_ = State::Stopped;
    std::atomic<float> gain_ = 1; // as a factor
    std::atomic<bool> loops_ = false;
    std::atomic<bool> hasEnded_ = false;
    bool isSuspended_ = false; // for the frame thread alone

    // What follows belongs to the thread that has the port.
    Media* media_ = nullptr;
    bool isBuffered_ = false;
    int outputRate_ = 0;
    std::span<const int16_t> samples_;
    size_t position_ = 0;
    size_t channels_ = 1;
    double step_ = 1;  // sound frames in an output frame
    double phase_ = 0; // between `before_` and `after_`
    StereoFrame before_, after_;
    bool isOver_ = false;  // `after_` is the silence behind the last frame
    bool isFresh_ = false; // hasn't been mixed since play()
    bool goesOn_ = false;  // play() found it in its middle
    float factor_ = 0;     // glides to the gain
    StereoFrame last_;     // that was heard
};

/// How loud a gain is, as a factor for the samples.
float factorOf(float gain);

} // namespace gorvanBase::Sound
