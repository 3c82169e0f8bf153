#pragma once

#include <cstdint>

/// The one clock of the game. All code asks it, so that the host can play any day.
namespace gorvanBase::Clock {

/// The wall clock: time since 1970, moved by the host's offset.
int64_t seconds();
int64_t milliseconds();
int64_t microseconds();

/// How far the game's wall clock is ahead of the device's.
void setOffset(int64_t milliseconds);
int64_t getOffset();

/// From now on the wall clock stands still but for `advance`: a host that hurries through frames keeps the
/// time of day in step with them.
void hold();
void advance(int64_t microseconds);

/// Never jumps and doesn't know the date; for measuring how long something takes.
int64_t steadyMilliseconds();
int64_t steadyMicroseconds();

} // namespace gorvanBase::Clock
