#include "framework/core/time/GXDateTime.h"

#include "framework/core/time/GXTimeHelper.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cstdio>
#include <cstdlib>

namespace gorvanBase::util {

namespace {

constexpr const char* DATE_STRING_FORMAT = "%04d/%02d/%02d %02d:%02d:%02d";

/// The difference that was set; none while the device's is used.
std::optional<int> g_timeDiff;

std::tm deviceTime()
{
    return GXTimeHelper::localTime(GXTimeHelper::time());
}

std::tm toBreakdown(const GXDateTime::Fields& fields)
{
    std::tm breakdown = {};
    breakdown.tm_year = fields.year - 1900;
    breakdown.tm_mon = fields.month - 1;
    breakdown.tm_mday = fields.day;
    breakdown.tm_hour = fields.hour;
    breakdown.tm_min = fields.minute;
    breakdown.tm_sec = fields.second;
    return breakdown;
}

int64_t toTimeStamp(const GXDateTime::Fields& fields)
{
    std::tm breakdown = toBreakdown(fields);
    return timegm(&breakdown) - GXDateTime::getTimeDiffSeconds();
}

/// A number of 1 to 4 digits and nothing else, from `low` to `high`.
std::optional<int> parseField(std::string_view text, int low, int high)
{
    int value = 0;
    const bool isDecimal = std::ranges::all_of(text, [](char c) { return c >= '0' && c <= '9'; });
    if (text.empty() || text.size() > 4 || !isDecimal) return std::nullopt;
    std::from_chars(text.data(), text.data() + text.size(), value);
    return value >= low && value <= high ? std::optional(value) : std::nullopt;
}

} // namespace

GXDateTime::GXDateTime() : GXDateTime(GXTimeHelper::time()) {}

GXDateTime::GXDateTime(int64_t timeStamp) : GXDateTime(timeStamp, getTimeDiffSeconds()) {}

GXDateTime::GXDateTime(int64_t timeStamp, int timeDiff) : timeStamp_(timeStamp)
{
    constexpr int64_t kYear10000 = 253'402'300'800;
    const int64_t known = std::clamp<int64_t>(timeStamp, -kYear10000, kYear10000) + timeDiff;
    const std::tm shown = GXTimeHelper::gmtime(std::clamp<int64_t>(known, 0, kYear10000 - 1));
    fields_ = {shown.tm_year + 1900, shown.tm_mon + 1, shown.tm_mday,
               shown.tm_hour,        shown.tm_min,     shown.tm_sec};
    weekday_ = shown.tm_wday;
}

GXDateTime::GXDateTime(const Fields& fields) : GXDateTime(toTimeStamp(fields)) {}

GXDateTime::GXDateTime(std::string_view text) : GXDateTime(int64_t{0})
{
    if (const auto fields = parseDateTimeStr(text)) *this = GXDateTime(*fields);
}

std::string GXDateTime::toString() const
{
    std::array<char, 80> text;
    std::snprintf(text.data(), text.size(), DATE_STRING_FORMAT, fields_.year, fields_.month, fields_.day,
                  fields_.hour, fields_.minute, fields_.second);
    return text.data();
}

GXDateTime GXDateTime::asDeviceLocale() const
{
    return {timeStamp_, static_cast<int>(GXTimeHelper::localTime(timeStamp_).tm_gmtoff)};
}

bool GXDateTime::setTimeDiff(std::string_view text)
{
    const auto difference = parseTimeDiff(text);
    if (difference) g_timeDiff = difference;
    return difference.has_value();
}

void GXDateTime::useDeviceTimeDiff()
{
    g_timeDiff.reset();
}

int GXDateTime::getTimeDiffSeconds()
{
    return g_timeDiff ? *g_timeDiff : static_cast<int>(deviceTime().tm_gmtoff);
}

std::string GXDateTime::getTimeDiffString()
{
    const int minutes = getTimeDiffSeconds() / 60;
    const int size = std::abs(minutes);
    std::array<char, 32> text;
    std::snprintf(text.data(), text.size(), "%c%02d%02d", minutes < 0 ? '-' : '+', size / 60, size % 60);
    return text.data();
}

std::string GXDateTime::getTimeZone()
{
    return g_timeDiff ? "" : deviceTime().tm_zone;
}

std::optional<GXDateTime::Fields> GXDateTime::parseDateTimeStr(std::string_view text)
{
    struct Part {
        int Fields::*field;
        char end;
        int low, high;
    };
    constexpr Part kParts[] = {
        {&Fields::year, '/', 1970, 2037}, {&Fields::month, '/', 1, 12},  {&Fields::day, ' ', 1, 31},
        {&Fields::hour, ':', 0, 23},      {&Fields::minute, ':', 0, 59}, {&Fields::second, '\0', 0, 59},
    };
    Fields fields;
    for (const Part& part : kParts) {
        const size_t end = part.end ? text.find(part.end) : text.size();
        if (end == std::string_view::npos) return std::nullopt;
        const auto value = parseField(text.substr(0, end), part.low, part.high);
        if (!value) return std::nullopt;
        fields.*part.field = *value;
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return fields;
}

std::optional<int> GXDateTime::parseTimeDiff(std::string_view text)
{
    if (text.size() != 5 || (text[0] != '+' && text[0] != '-')) return std::nullopt;
    const auto hours = parseField(text.substr(1, 2), 0, 23);
    const auto minutes = parseField(text.substr(3, 2), 0, 59);
    if (!hours || !minutes) return std::nullopt;
    const int seconds = *hours * 3600 + *minutes * 60;
    return text[0] == '-' ? -seconds : seconds;
}

} // namespace gorvanBase::util
