#pragma once

#include <cstdint>
#include <ctime>

/// The clock in the forms that screens and requests want it.
namespace gorvanBase::util::GXTimeHelper {

int64_t getMilliTime();
/// With the microseconds as fraction.
double getMilliTimeAsDouble();
/// Seconds since 1970.
int64_t time();

std::tm gmtime(int64_t seconds);
std::tm localTime(int64_t seconds);
/// A local breakdown back to seconds.
int64_t mktime(std::tm breakdown);

} // namespace gorvanBase::util::GXTimeHelper
