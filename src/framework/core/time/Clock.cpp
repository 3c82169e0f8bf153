#include "framework/core/time/Clock.h"

#include <atomic>
#include <chrono>

namespace gorvanBase::Clock {

namespace {

std::atomic<int64_t> g_offset = 0; // milliseconds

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
    return microsecondsOf<std::chrono::system_clock>() + g_offset * 1000;
}

void setOffset(int64_t milliseconds)
{
    g_offset = milliseconds;
}

int64_t getOffset()
{
    return g_offset;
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
