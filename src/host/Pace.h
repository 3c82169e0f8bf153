#pragma once

#include <chrono>

namespace host {

/// When the game's frames begin: 60 times a second. Where drawing takes longer than that, as without a graphics card,
/// some go without a picture, so that the game keeps its speed.
class Pace {
public:
    using Clock = std::chrono::steady_clock;
    static constexpr auto kFrameTime = std::chrono::nanoseconds(std::chrono::seconds(1)) / 60;

    explicit Pace(Clock::time_point now) : next_(now) {}

    /// Whether the frame that begins now has time for its picture.
    bool draws(Clock::time_point now)
    {
        const bool leavesOut = isDrawingSlow() && now > next_ + kFrameTime && undrawn_ < kMostUndrawn;
        undrawn_ = leavesOut ? undrawn_ + 1 : 0;
        return !leavesOut;
    }

    /// How long the game has waited for the last picture to be shown. Slow drawing costs its time there.
    void waited(Clock::duration time) { slowPictures_ = time > kFrameTime / 2 ? slowPictures_ + 1 : 0; }

    /// When the next one begins, after a frame has ended.
    Clock::time_point next(Clock::time_point now)
    {
        next_ += kFrameTime;
        if (now > next_ + kLongestDelay) next_ = isDrawingSlow() ? now - kLongestDelay : now;
        return next_;
    }

    /// The next one begins at once.
    void hurry(Clock::time_point now) { next_ = now; }

private:
    /// A single picture may have taken long for another reason, such as a screen that opens.
    bool isDrawingSlow() const { return slowPictures_ > 1; }

    /// Behind by more than this, the game doesn't try to catch up.
    static constexpr auto kLongestDelay = 4 * kFrameTime;
    static constexpr int kMostUndrawn = 4; // in a row

    Clock::time_point next_;
    int undrawn_ = 0, slowPictures_ = 0; // in a row
};

} // namespace host
