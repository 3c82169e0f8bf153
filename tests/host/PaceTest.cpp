#include "host/Pace.h"

#include <algorithm>
#include <gtest/gtest.h>

namespace host {
namespace {

using std::chrono::milliseconds;
using std::chrono::seconds;

/// What a machine shows of ten seconds.
struct Shown {
    int frames = 0, pictures = 0, longestGap = 0; // in frames
};

/// Once a second a frame has more to do, as when a screen opens.
Shown play(milliseconds step, milliseconds drawing, milliseconds onceMore = {})
{
    constexpr int kFramesBetween = 60;
    const Pace::Clock::time_point start;
    Pace::Clock::time_point now = start;
    Pace pace(start);
    Shown shown;
    for (int gap = 0; now < start + seconds(10); ++shown.frames) {
        const bool draws = pace.draws(now);
        shown.pictures += draws;
        gap = draws ? 0 : gap + 1;
        shown.longestGap = std::max(shown.longestGap, gap);
        now += step;
        if (shown.frames % kFramesBetween == 0) now += onceMore;
        if (draws) {
            now += drawing;
            pace.waited(drawing);
        }
        now = std::max(now, pace.next(now));
    }
    return shown;
}

TEST(Pace, SlowDrawingCostsPicturesButNoSpeed)
{
    for (const int drawing : {20, 40, 60}) {
        const Shown slow = play(milliseconds(1), milliseconds(drawing));
        EXPECT_NEAR(slow.frames, 600, 5) << drawing;
        EXPECT_GT(slow.pictures, 8000 / drawing) << drawing;
    }
    EXPECT_NEAR(play(milliseconds(8), milliseconds(12)).frames, 600, 5) << "both together are too much";
    EXPECT_GT(play(milliseconds(1), milliseconds(150)).frames, 300);
}

TEST(Pace, WhereDrawingIsQuickEachFrameHasItsPicture)
{
    EXPECT_NEAR(play(milliseconds(1), milliseconds(15)).frames, 600, 1);
    for (const int onceMore : {0, 40, 70, 800}) {
        const Shown quick = play(milliseconds(1), milliseconds(5), milliseconds(onceMore));
        EXPECT_EQ(quick.pictures, quick.frames) << onceMore;
    }
    const Shown busy = play(milliseconds(18), milliseconds(2));
    EXPECT_EQ(busy.pictures, busy.frames) << "the game's own work is what takes long";
}

TEST(Pace, OneSlowPictureIsNotYetSlowDrawing)
{
    const Pace::Clock::time_point start, later = start + milliseconds(120);
    Pace pace(start);
    pace.waited(milliseconds(100));
    EXPECT_EQ(pace.next(later), later) << "a long halt isn't made up for";

    const Pace::Clock::time_point late = later + milliseconds(40);
    EXPECT_TRUE(pace.draws(late));
    pace.waited(milliseconds(40));
    EXPECT_FALSE(pace.draws(late));
    pace.waited(milliseconds(1));
    pace.waited(milliseconds(40));
    EXPECT_TRUE(pace.draws(late));
}

TEST(Pace, TheSlowestMachineStillShowsSomething)
{
    EXPECT_EQ(play(milliseconds(20), milliseconds(20)).longestGap, 4);
    EXPECT_EQ(play(milliseconds(1), milliseconds(500)).longestGap, 4);
}

} // namespace
} // namespace host
