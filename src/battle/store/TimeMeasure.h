#pragma once

#include "game/core/Singleton.h"

#include <cstdint>
#include <string>

/// The clock of a time attack. It counts frames through all waves of a quest, up to an hour.
/// `game/core/text/TimeTexts.h` writes its times out.
class BattleScene_TimeMeasure : public Singleton<BattleScene_TimeMeasure> {
public:
    /// Back to 0, and running.
    void reset();
    void incrementTimeMeasureFrame();
    void setStopped(bool stopped) { stopped_ = stopped; }

    int64_t frames() const { return frames_; }
    void setFrames(int64_t frames) { frames_ = frames; }

    /// No time at all counts as the longest, as does an hour and more.
    int64_t getTimeMeasureMilliSecond() const;
    /// The picture of the hourglass, which turns once a second.
    std::string getHourGlassFile() const;

private:
    int64_t frames_ = 0;
    bool stopped_ = false;
};
