#pragma once

#include <cstdint>
#include <string>

/// The game's days, which begin at four in the morning in Japan. All times are seconds since 1970.
namespace server::Calendar {

constexpr int64_t kDaysOfWeek = 7;
constexpr int64_t kDay = 24 * 60 * 60;
constexpr int64_t kWeek = kDaysOfWeek * kDay;

int64_t now();
/// A moment that was stored while the clock was ahead counts as now.
int64_t notAhead(int64_t time);

/// Counts the days; two moments of one game day have the same number.
int64_t dayOf(int64_t time);
int64_t today();
/// The game day on which the running week began.
int64_t monday();

/// When the day, week or month ends that runs at this time. Weeks end on Monday.
int64_t endOfDay(int64_t time = now());
int64_t endOfWeek(int64_t time = now());
int64_t endOfMonth(int64_t time = now());
/// Midnight, when the year changes for everybody.
int64_t nextNewYear(int64_t time = now());
/// How much of the running day or week is over, from 0 to 1.
double partOfDay();
double partOfWeek();

/// "2026-01-10T12:00:00+09:00"
std::string format(int64_t time);
/// "2026-01-10 12:00:00"
std::string formatPlain(int64_t time);
/// "2026/01/10 12:00:00", which the events' screens read
std::string formatSlashed(int64_t time);
/// "20260110" and "120000"
std::string formatDate(int64_t time);
std::string formatTime(int64_t time);
/// "1/10 12:00", for players
std::string formatShort(int64_t time);

} // namespace server::Calendar
