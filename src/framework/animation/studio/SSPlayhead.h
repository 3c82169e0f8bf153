#pragma once

#include <functional>

namespace gorvanThirdParty::SpriteStudio {

/// Where an animation stands, and how it goes on.
class SSPlayhead {
public:
    /// At the first frame, at normal speed.
    void begin(int frames, int framesPerSecond, int loop);

    int frame() const { return frame_; }
    int frames() const { return frames_; }
    /// Ends at the first and the last frame.
    void setFrame(int frame);

    /// 1 is normal, 0 stands still, below 0 runs backwards.
    void setStep(float step) { step_ = step; }
    /// How often it plays; 0 is endless. Negative numbers change nothing.
    void setLoop(int loop);
    int loopCount() const { return loopCount_; }
    void clearLoopCount() { loopCount_ = 0; }
    bool hasEnded() const { return loop_ != 0 && loopCount_ >= loop_; }

    /// Goes on frame by frame. `arrive` is called on each; with false, it has moved the head itself, which
    /// then stays there. True when the last loop has just ended.
    bool advance(float seconds, const std::function<bool()>& arrive);

private:
    int frames_ = 0;
    int framesPerSecond_ = 0;
    int frame_ = 0;
    double part_ = 0; // of the way to the next frame; backwards, from the one before
    float step_ = 1;
    int loop_ = 0;
    int loopCount_ = 0;
};

} // namespace gorvanThirdParty::SpriteStudio
