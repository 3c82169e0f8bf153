#include "battle/store/TimeMeasure.h"

#include "framework/core/util/toInteger.h"
#include "game/core/text/TimeTexts.h"
#include "game/core/text/fill.h"

namespace {
constexpr int64_t kFramesASecond = 60;
constexpr int64_t kMostFrames = 3600 * kFramesASecond;
} // namespace

void BattleScene_TimeMeasure::reset()
{
    frames_ = 0;
    stopped_ = false;
}

void BattleScene_TimeMeasure::incrementTimeMeasureFrame()
{
    if (!stopped_ && frames_ < kMostFrames) ++frames_;
}

int64_t BattleScene_TimeMeasure::getTimeMeasureMilliSecond() const
{
    return TimeTexts::measured(toInteger(static_cast<double>(frames_) * (1.0 / kFramesASecond) * 1000));
}

std::string BattleScene_TimeMeasure::getHourGlassFile() const
{
    // Six pictures of running sand, then three quicker ones in which it turns over.
    constexpr int64_t kSandFrames = 48;
    const int64_t frame = frames_ < 0 ? 0 : frames_ % kFramesASecond;
    const int64_t picture = frame < kSandFrames ? frame / 8 : 6 + (frame - kSandFrames) / 4;
    return fill("hourglass_%d.png", {picture + 1});
}
