#include "framework/sound/Playback.h"

#include "framework/sound/Media.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace gorvanBase::Sound {

namespace {

constexpr float kSilentGain = 0.1f;
/// Of the way to a new gain, in one frame: some 30 ms for all of it, so that nothing clicks.
constexpr float kGlide = 0.003f;
constexpr float kUnheard = 1e-5f;

} // namespace

float factorOf(float gain)
{
    if (gain <= kSilentGain) return 0;
    if (gain >= 1) return 1;
    const double decibels = -10 * std::log(2.0) / std::log(1 / (1.0 - gain));
    return static_cast<float>(std::pow(10, decibels / 20));
}

bool Playback::bind(Media& media, int outputRate)
{
    if (media.getAudioChannels() < 1 || media.getAudioSampleRate() < 1) return false;
    media_ = &media;
    outputRate_ = outputRate;
    isBuffered_ = media.getStreamType() == kBuffered;
    isSuspended_ = false;
    samples_ = {};
    position_ = 0;
    phase_ = 1;
    after_ = {};
    isOver_ = false;
    gain_ = 1;
    loops_ = false;
    return true;
}

void Playback::unbind()
{
    stop();
    if (isStreamed()) media_->setAudioStreamPosition(0);
    media_ = nullptr;
}

bool Playback::play()
{
    if (!media_ || isPlaying()) return false;
    isSuspended_ = false;
    goesOn_ = !isBuffered_ && !isOver_ && !samples_.empty();
    if (isBuffered_) {
        refill();
        phase_ = 1;
        after_ = {};
    } else if (isOver_) {
        media_->setAudioStreamPosition(0);
    }
    isOver_ = false;
    isFresh_ = true;
    state_ = State::Playing;
    return true;
}

bool Playback::stop()
{
    const bool wasPaused = std::exchange(isSuspended_, false);
    return halt() || wasPaused;
}

/// False when it stood still already.
bool Playback::halt()
{
    for (State state = state_; state != State::Stopped; state = state_) {
        if (state == State::Mixing)
            state_.wait(State::Mixing);
        else if (state_.compare_exchange_strong(state, State::Stopped))
            return true;
    }
    return false;
}

bool Playback::isPlaying() const
{
    return state_ != State::Stopped;
}

void Playback::setGain(float gain)
{
    gain_ = factorOf(gain);
}

void Playback::setLoop(bool loops)
{
    loops_ = loops;
    if (media_) media_->setLoop(loops);
}

bool Playback::resume()
{
    return isSuspended_ && play();
}

void Playback::mix(std::span<StereoFrame> out, bool silent, StereoFrame& rest)
{
    State state = State::Playing;
    const bool plays = state_.compare_exchange_strong(state, State::Mixing);
    if (!plays || isFresh_) {
        rest += last_;
        last_ = {};
    }
    if (!plays) return;

    const bool goesOn = add(out, silent);
    if (!goesOn) hasEnded_ = true; // before anybody sees it stopped
    state_ = goesOn ? State::Playing : State::Stopped;
    state_.notify_one();
}

/// False at the sound's end.
bool Playback::add(std::span<StereoFrame> out, bool silent)
{
    const float wanted = silent ? 0 : gain_.load();
    if (isFresh_)
        factor_ = goesOn_ ? 0 : wanted;
    else if (std::abs(wanted - factor_) < kUnheard)
        factor_ = wanted;
    isFresh_ = false;
    for (StereoFrame& frame : out) {
        for (; phase_ >= 1; phase_ -= 1)
            if (!nextFrame()) return false;
        const auto part = static_cast<float>(phase_);
        factor_ += (wanted - factor_) * kGlide;
        last_ = {(before_.left + (after_.left - before_.left) * part) * factor_,
                 (before_.right + (after_.right - before_.right) * part) * factor_};
        frame += last_;
        phase_ += step_;
    }
    return true;
}

bool Playback::nextFrame()
{
    before_ = after_;
    after_ = {};
    if (isOver_) return false;
    if (position_ + channels_ > samples_.size()) {
        const bool goesOn = isBuffered_ ? loops_.load() : refill();
        position_ = 0;
        isOver_ = !goesOn || samples_.size() < channels_;
        if (isOver_) return true;
    }
    constexpr float kFull = 32768;
    after_.left = static_cast<float>(samples_[position_]) / kFull;
    after_.right = channels_ == 1 ? after_.left : static_cast<float>(samples_[position_ + 1]) / kFull;
    position_ += channels_;
    return true;
}

/// Takes what comes next from the media, which may be another sound of its queue.
bool Playback::refill()
{
    samples_ = media_->getAudioRawPCM();
    position_ = 0;
    channels_ = static_cast<size_t>(std::max(1, media_->getAudioChannels()));
    step_ = static_cast<double>(media_->getAudioSampleRate()) / outputRate_;
    return !samples_.empty();
}

} // namespace gorvanBase::Sound
