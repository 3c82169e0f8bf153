/*
 * Turns elapsed seconds into whole frame steps and counts the loops. The fraction left over is
 * kept in `part_` for the next call, so no time is lost between updates.
 */
#include "framework/animation/studio/SSPlayhead.h"

#include <algorithm>
#include <cmath>

namespace gorvanThirdParty::SpriteStudio {

namespace {

/// Sums of frame lengths are a little off: a place this near to a frame is that frame.
constexpr double kTolerance = 0.001;

} // namespace

void SSPlayhead::begin(int frames, int framesPerSecond, int loop)
{
    *this = SSPlayhead();
    frames_ = frames;
    framesPerSecond_ = framesPerSecond;
    setLoop(loop);
}

void SSPlayhead::setFrame(int frame)
{
    frame_ = std::clamp(frame, 0, std::max(0, frames_ - 1));
    part_ = 0;
}

void SSPlayhead::setLoop(int loop)
{
    if (loop >= 0) loop_ = loop;
}

bool SSPlayhead::advance(float seconds, const std::function<bool()>& arrive)
{
    if (hasEnded() || frames_ == 0) return false;
    const int direction = step_ < 0 ? -1 : 1;
    const int end = step_ < 0 ? 0 : frames_ - 1;
    part_ += double(seconds) * framesPerSecond_ * step_;
    // At 30 frames a second, two updates of 1/60 may add up to 0.9999; the tolerance makes that
    // one step and leaves -0.0001 in `part_`, which the next update makes up for.
    double steps = std::floor(std::abs(part_) + kTolerance);
    part_ -= direction * steps;

    for (; steps >= 1; --steps) {
        if (frame_ == end) {
            ++loopCount_;
            if (hasEnded()) return true;
            // The opposite end: 0 when running forwards, the last frame when running backwards.
            frame_ = frames_ - 1 - end;
        } else {
            frame_ += direction;
        }
        if (!arrive()) return false;
    }
    return false;
}

} // namespace gorvanThirdParty::SpriteStudio
