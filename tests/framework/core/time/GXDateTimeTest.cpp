/*
 * Checks that a moment is kept apart from the zone difference that shows it, which texts are read
 * as dates or differences, and how the host's offset moves the clock. The configured difference,
 * the clock offset and TZ belong to the whole process, so the fixture puts them back after a test.
 * The last test feeds a timer by hand and needs no fixture.
 */
#include "framework/core/time/GXDateTime.h"
#include "framework/core/time/Clock.h"
#include "framework/core/time/GXTagTimer.h"
#include "framework/core/time/GXTimeHelper.h"

#include <gtest/gtest.h>

#include <cstdlib>

namespace gorvanBase::util {
namespace {

class GXDateTimeTest : public testing::Test {
protected:
    // Runs even when an ASSERT leaves a test early, so no zone or offset leaks into the next one.
    // tzset comes after unsetenv because it reads the variable anew.
    ~GXDateTimeTest() override
    {
        GXDateTime::useDeviceTimeDiff();
        Clock::setOffset(0);
        unsetenv("TZ");
        tzset();
    }
    void setDeviceZone(const char* zone)
    {
        setenv("TZ", zone, 1);
        tzset();
    }
};

TEST_F(GXDateTimeTest, ShowsTheCalendarOfItsDifference)
{
    EXPECT_EQ(GXDateTime(0, 32'400).toString(), "1970/01/01 09:00:00");
    // One hour before the epoch would be 1969, but the calendar stops at 1970. At the other end it
    // stops at the last second of 9999 instead of overflowing.
    EXPECT_EQ(GXDateTime(0, -3'600).toString(), "1970/01/01 00:00:00");
    EXPECT_EQ(GXDateTime(4'102'444'800, 0).toString(), "2100/01/01 00:00:00");
    EXPECT_EQ(GXDateTime(INT64_MAX, 32'400).toString(), "9999/12/31 23:59:59");

    const GXDateTime moment(1'768'014'000, 32'400);
    EXPECT_EQ(moment.toString(), "2026/01/10 12:00:00");
    EXPECT_EQ(moment.wday(), 6);
    EXPECT_EQ(moment.asUTC().toString(), "2026/01/10 03:00:00");
    // Comparison looks at the moment alone: 12:00 at +9 hours equals 03:00 at UTC.
    EXPECT_EQ(moment, moment.asUTC());
    EXPECT_LT(moment, GXDateTime(1'768'014'001, 0));
}

TEST_F(GXDateTimeTest, ReadsTextsInTheConfiguredZoneWhereverTheDeviceIs)
{
    ASSERT_TRUE(GXDateTime::setTimeDiff("+0900"));
    // Summer time, the hour that it skips and the one that it repeats don't matter.
    for (const char* zone : {"Asia/Tokyo", "Europe/Berlin", "America/New_York", "Australia/Lord_Howe"}) {
        setDeviceZone(zone);
        EXPECT_EQ(GXDateTime("2026/01/10 12:00:00").timeStamp(), 1'768'014'000) << zone;
        EXPECT_EQ(GXDateTime("2026/07/10 12:00:00").timeStamp(), 1'783'652'400) << zone;
        // Berlin skips 02:30 on this day and has it twice on 2026/10/25, so reading through the
        // device's local time would shift or blur it.
        EXPECT_EQ(GXDateTime("2026/03/29 02:30:00").toString(), "2026/03/29 02:30:00") << zone;
        EXPECT_EQ(GXDateTime("2026/10/25 02:30:00").toString(), "2026/10/25 02:30:00") << zone;
    }
    EXPECT_EQ(GXDateTime("tomorrow").timeStamp(), 0);
}

TEST_F(GXDateTimeTest, FollowsTheDeviceWithoutASetDifference)
{
    setDeviceZone("Asia/Tokyo");
    EXPECT_EQ(GXDateTime::getTimeDiffSeconds(), 32'400);
    EXPECT_EQ(GXDateTime::getTimeDiffString(), "+0900");
    EXPECT_EQ(GXDateTime::getTimeZone(), "JST");
    ASSERT_TRUE(GXDateTime::setTimeDiff("-0330"));
    // A text without a sign is refused and leaves the earlier -0330 in force.
    EXPECT_FALSE(GXDateTime::setTimeDiff("0900"));
    EXPECT_EQ(GXDateTime::getTimeDiffString(), "-0330");
    EXPECT_EQ(GXDateTime::getTimeZone(), "");
    // The device's nine hours apply here although -0330 is configured.
    EXPECT_EQ(GXDateTime(0).asDeviceLocale().toString(), "1970/01/01 09:00:00");
}

TEST_F(GXDateTimeTest, AcceptsOnlyWholeDates)
{
    // The day isn't checked against its month, so February 31 passes.
    for (const char* good : {"2037/12/31 23:59:59", "1970/1/1 0:0:0", "2026/02/31 00:00:00"})
        EXPECT_TRUE(GXDateTime::parseDateTimeStr(good)) << good;
    for (const char* bad : {"1969/12/31 00:00:00", "2038/01/01 00:00:00", "2015/13/01 00:00:00", "",
                            "2015/12/01", "2015/12/01 24:00:00", "2015/12/01 00:00:00x",
                            "2015/ 1/01 00:00:00", "2015/+1/01 00:00:00", "2015/12/01 00:00:"})
        EXPECT_FALSE(GXDateTime::parseDateTimeStr(bad)) << bad;
    for (const char* bad : {"0900", "+2400", "+0960", "+09:0", "+ 900", "+09000"})
        EXPECT_FALSE(GXDateTime::parseTimeDiff(bad)) << bad;
}

TEST_F(GXDateTimeTest, TheHostMovesTheClock)
{
    const int64_t before = Clock::steadyMilliseconds();
    Clock::setOffset(86'400'000);
    const int64_t now = GXTimeHelper::getMilliTime();
    // Taken back before the comparison, so the two readings lie a day apart, give or take a
    // minute.
    Clock::setOffset(0);
    EXPECT_NEAR(static_cast<double>(now - Clock::milliseconds()), 86'400'000, 60'000);
    EXPECT_LT(Clock::steadyMilliseconds() - before, 60'000);
}

TEST(GXTagTimerTest, AveragesTenPeriods)
{
    GXTagTimer timer;
    timer.start(1);
    EXPECT_EQ(timer.getCurrentTag(), 1);
    timer.start(9); // no such tag, yet it nests
    timer.stop();
    timer.stop();
    EXPECT_EQ(timer.getCurrentTag(), -1);
    // The periods log 0 to 9, which sum to 45 and average 4.5.
    for (int period = 0; period < 10; ++period) {
        timer.setLog(2, period);
        timer.calcLog();
        if (period < 9) timer.cleanup();
    }
    EXPECT_DOUBLE_EQ(timer.getLogAverage(2), 4.5);
    EXPECT_DOUBLE_EQ(timer.getLogMax(2), 9);
    EXPECT_EQ(timer.getLogAverage(9), 0);
}

} // namespace
} // namespace gorvanBase::util
