#include "framework/core/time/Clock.h"

#include <atomic>
#include <chrono>

namespace gorvanBase::Clock {

namespace {

std::atomic<int64_t> g_offset = 0; // milliseconds
std::atomic<int64_t> g_held = 0;   // what the device's clock counts as, in microseconds; 0 while it runs

template <class Source>
int64_t microsecondsOf()
{
    using std::chrono::microseconds;
    return std::chrono::duration_cast<microseconds>(Source::now().time_since_epoch()).count();
}

} // namespace

int64_t seconds()
{
    return microseconds() / 1'000'000;
}

int64_t milliseconds()
{
    return microseconds() / 1000;
}

int64_t microseconds()
{
    const int64_t held = g_held;
    return (held ? held : microsecondsOf<std::chrono::system_clock>()) + g_offset * 1000;
}

void setOffset(int64_t milliseconds)
{
    g_offset = milliseconds;
}

int64_t getOffset()
{
    return g_offset;
}

void hold()
{
    g_held = microsecondsOf<std::chrono::system_clock>();
}

void advance(int64_t microseconds)
{
    if (g_held) g_held += microseconds;
}

int64_t steadyMilliseconds()
{
    return steadyMicroseconds() / 1000;
}

int64_t steadyMicroseconds()
{
    return microsecondsOf<std::chrono::steady_clock>();
}

} // namespace gorvanBase::Clock
