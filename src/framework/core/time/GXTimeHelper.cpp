#include "framework/core/time/GXTimeHelper.h"

#include "framework/core/time/Clock.h"

namespace gorvanBase::util::GXTimeHelper {

int64_t getMilliTime()
{
    return Clock::milliseconds();
}

double getMilliTimeAsDouble()
{
    return static_cast<double>(Clock::microseconds()) / 1000;
}

int64_t time()
{
    return Clock::seconds();
}

std::tm gmtime(int64_t seconds)
{
    const auto time = static_cast<std::time_t>(seconds);
    std::tm breakdown = {};
    gmtime_r(&time, &breakdown);
    return breakdown;
}

std::tm localTime(int64_t seconds)
{
    const auto time = static_cast<std::time_t>(seconds);
    std::tm breakdown = {};
    localtime_r(&time, &breakdown);
    return breakdown;
}

int64_t mktime(std::tm breakdown)
{
    return std::mktime(&breakdown);
}

} // namespace gorvanBase::util::GXTimeHelper
