#include "framework/core/time/Clock.h"
#include "framework/core/time/GXDateTime.h"
#include "framework/core/time/GXTimeHelper.h"
#include "game/core/util/UtilFunc.h"

#include <ctime>

using namespace gorvanBase::util;

/// As the device's clock shows that moment, in summer or winter time.
static GXDateTime onDevice(int64_t seconds)
{
    return GXDateTime(seconds).asDeviceLocale();
}

std::string UtilFunc::timeToString(int64_t seconds)
{
    const GXDateTime time = onDevice(seconds);
    return fill("%d/%d %02d:%02d", {time.month(), time.day(), time.hour(), time.minute()});
}

std::string UtilFunc::convertTimeData(int64_t seconds)
{
    const GXDateTime time = onDevice(seconds);
    return fill("%d/%02d/%02d %02d:%02d",
                {time.year(), time.month(), time.day(), time.hour(), time.minute()});
}

std::string UtilFunc::convertTimeWeekDay(int64_t seconds)
{
    constexpr const char* kDays[] = {"日", "月", "火", "水", "木", "金", "土"};
    const GXDateTime time = onDevice(seconds);
    return fill("%02d/%02d(%s)%02d:%02dまで",
                {time.month(), time.day(), kDays[time.wday()], time.hour(), time.minute()});
}

std::string UtilFunc::createStringTime(const std::string& time, std::string_view format)
{
    std::tm parsed = {};
    strptime(time.c_str(), kTimeFormat, &parsed); // what breaks off later still tells the day
    if (parsed.tm_mday == 0) return {};
    return fill(format, {parsed.tm_mon + 1, parsed.tm_mday, parsed.tm_hour, parsed.tm_min});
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
    return GXTimeHelper::mktime(parsed);
}
