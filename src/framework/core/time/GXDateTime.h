#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace gorvanBase::util {

/// A moment and how a calendar shows it.
///
/// The calendar is that of the device, or of a time difference that was set. Only the frame thread uses it.
class GXDateTime {
public:
    struct Fields {
        int year = 1970;
        int month = 1;
        int day = 1;
        int hour = 0;
        int minute = 0;
        int second = 0;
    };

    /// Now.
    GXDateTime();
    explicit GXDateTime(int64_t timeStamp);
    /// With a difference of its own, in seconds east of UTC.
    GXDateTime(int64_t timeStamp, int timeDiff);
    /// What the calendar of the configured difference calls so. Fields beyond their range run over: month 13
    /// is the next January.
    explicit GXDateTime(const Fields& fields);
    /// "2026/01/10 12:00:00"; 1970 began when the text can't be read.
    explicit GXDateTime(std::string_view text);

    int year() const { return fields_.year; }
    int month() const { return fields_.month; }
    int day() const { return fields_.day; }
    int hour() const { return fields_.hour; }
    int minute() const { return fields_.minute; }
    int second() const { return fields_.second; }
    /// 0 is Sunday.
    int wday() const { return weekday_; }
    int64_t timeStamp() const { return timeStamp_; }
    /// "2026/01/10 12:00:00"
    std::string toString() const;

    /// The same moment in other calendars.
    GXDateTime asUTC() const { return {timeStamp_, 0}; }
    GXDateTime asDeviceLocale() const;

    bool operator==(const GXDateTime& other) const { return timeStamp_ == other.timeStamp_; }
    auto operator<=>(const GXDateTime& other) const { return timeStamp_ <=> other.timeStamp_; }

    /// Sets the difference, such as "+0900"; false, and nothing changes, when the text isn't one.
    static bool setTimeDiff(std::string_view text);
    /// Follows the device's zone, also through its summer time.
    static void useDeviceTimeDiff();
    static int getTimeDiffSeconds();
    static std::string getTimeDiffString();
    /// The device's name for its zone; empty when a difference was set.
    static std::string getTimeZone();

    /// "2037/12/31 23:59:59" at the latest.
    static std::optional<Fields> parseDateTimeStr(std::string_view text);
    /// Seconds east of UTC of "+0900".
    static std::optional<int> parseTimeDiff(std::string_view text);

private:
    int64_t timeStamp_;
    Fields fields_;
    int weekday_;
};

} // namespace gorvanBase::util
