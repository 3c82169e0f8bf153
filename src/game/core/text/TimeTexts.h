#pragma once

#include "game/core/text/fill.h"

#include <cstdint>
#include <string>

/// The times of a time attack, in milliseconds, as players read them.
namespace TimeTexts {

inline constexpr int64_t kLongest = 3'599'999;

/// No time at all counts as the longest, as does an hour and more.
constexpr int64_t measured(int64_t time)
{
    return time == 0 || time > kLongest ? kLongest : time;
}

/// "1分23"; the screens add the word for seconds.
inline std::string getTimeString(int64_t time)
{
    time = measured(time);
    return fill("%d分%d", {time / 60'000, time % 60'000 / 1000});
}

/// "1分23秒45"
inline std::string getTimeDecimalString(int64_t time)
{
    return fill("%s秒%d", {getTimeString(time), measured(time) % 1000 / 10});
}

/// The best time so far; 0 while there is none.
inline std::string getBestTimeString(int64_t time)
{
    return time > 0 ? getTimeDecimalString(time) : "----";
}

} // namespace TimeTexts
