#include "server/rules/Calendar.h"

#include "framework/core/time/Clock.h"

#include <algorithm>
#include <array>
#include <ctime>

namespace server::Calendar {

namespace {

constexpr int64_t kHour = 60 * 60;
constexpr int64_t kJapan = 9 * kHour;
constexpr int64_t kMorning = 4 * kHour;
/// The game day 0 was a Thursday.
constexpr int64_t kFirstMonday = 4;

std::string write(int64_t time, const char* format)
{
    const time_t there = time + kJapan;
    tm fields = {};
    gmtime_r(&there, &fields);
    std::array<char, 64> text;
    return {text.data(), std::strftime(text.data(), text.size(), format, &fields)};
}

int64_t beginOf(int64_t day)
{
    return day * kDay - kJapan + kMorning;
}

int64_t mondayBefore(int64_t day)
{
    return day - (day - kFirstMonday + kDaysOfWeek) % kDaysOfWeek;
}

/// Of something that lasts so long, if it ends then.
double partOver(int64_t length, int64_t end)
{
    return 1 - static_cast<double>(end - now()) / static_cast<double>(length);
}

} // namespace

int64_t now()
{
    return gorvanBase::Clock::seconds();
}

int64_t notAhead(int64_t time)
{
    return std::min(time, now());
}

int64_t dayOf(int64_t time)
{
    return (time + kJapan - kMorning) / kDay;
}

int64_t today()
{
    return dayOf(now());
}

int64_t monday()
{
    return mondayBefore(today());
}

int64_t endOfDay(int64_t time)
{
    return beginOf(dayOf(time) + 1);
}

int64_t endOfWeek(int64_t time)
{
    return beginOf(mondayBefore(dayOf(time)) + kDaysOfWeek);
}

int64_t endOfMonth(int64_t time)
{
    const time_t day = dayOf(time) * kDay;
    tm fields = {};
    gmtime_r(&day, &fields);
    fields.tm_mday = 1;
    ++fields.tm_mon;
    return beginOf(timegm(&fields) / kDay);
}

int64_t nextNewYear(int64_t time)
{
    const time_t there = time + kJapan;
    tm fields = {};
    gmtime_r(&there, &fields);
    tm first = {.tm_mday = 1, .tm_year = fields.tm_year + 1};
    return timegm(&first) - kJapan;
}

double partOfDay()
{
    return partOver(kDay, endOfDay());
}

double partOfWeek()
{
    return partOver(kWeek, endOfWeek());
}

std::string format(int64_t time)
{
    return write(time, "%Y-%m-%dT%H:%M:%S+09:00");
}

std::string formatPlain(int64_t time)
{
    return write(time, "%Y-%m-%d %H:%M:%S");
}

std::string formatSlashed(int64_t time)
{
    return write(time, "%Y/%m/%d %H:%M:%S");
}

std::string formatDate(int64_t time)
{
    return write(time, "%Y%m%d");
}

std::string formatTime(int64_t time)
{
    return write(time, "%H%M%S");
}

std::string formatShort(int64_t time)
{
    return write(time, "%-m/%d %H:%M");
}

} // namespace server::Calendar
