#include "framework/core/time/Clock.h"
#include "framework/core/time/GXDateTime.h"
#include "game/core/app/AppStep.h"
#include "game/core/util/UtilFunc.h"

#include <ctime>

using gorvanBase::util::GXDateTime;

/// The server's times are Japan's, wherever the player is.
static const AppStep calendar(AppMoment::Launch, [] { GXDateTime::setTimeDiff("+0900"); });

std::string UtilFunc::timeToString(int64_t seconds)
{
    const GXDateTime time(seconds);
    return fill("%d/%d %02d:%02d", {time.month(), time.day(), time.hour(), time.minute()});
}

std::string UtilFunc::convertTimeData(int64_t seconds)
{
    const GXDateTime time(seconds);
    return fill("%d/%02d/%02d %02d:%02d",
                {time.year(), time.month(), time.day(), time.hour(), time.minute()});
}

std::string UtilFunc::convertTimeWeekDay(int64_t seconds)
{
    constexpr const char* kDays[] = {"日", "月", "火", "水", "木", "金", "土"};
    const GXDateTime time(seconds);
    return fill("%02d/%02d(%s)%02d:%02dまで",
                {time.month(), time.day(), kDays[time.wday()], time.hour(), time.minute()});
}

std::string UtilFunc::createStringTime(const std::string& time, std::string_view format)
{
    const auto seconds = parseTime(time);
    if (!seconds) return {};
    const GXDateTime shown(*seconds);
    return fill(format, {shown.month(), shown.day(), shown.hour(), shown.minute()});
}

bool UtilFunc::isMoreTime(const std::string& time)
{
    const auto seconds = parseTime(time);
    return !seconds || gorvanBase::Clock::seconds() < *seconds;
}

std::optional<int64_t> UtilFunc::parseTime(const std::string& time, const char* format)
{
    std::tm parsed = {};
    if (!strptime(time.c_str(), format, &parsed)) return std::nullopt;
    return GXDateTime({.year = parsed.tm_year + 1900,
                       .month = parsed.tm_mon + 1,
                       .day = parsed.tm_mday,
                       .hour = parsed.tm_hour,
                       .minute = parsed.tm_min,
                       .second = parsed.tm_sec})
        .timeStamp();
}
