#pragma once

#include "game/core/json/JSON.h"

#include <cstdint>
#include <string>

/// When the game's day ends, and when the server wants all players to start anew. Times count seconds since
/// 1970.
class DateLineData {
public:
    /// Made on first use, with the end of the present day.
    static DateLineData& sharedData();

    /// Counts the day from now; returns its end.
    int64_t initialize();
    int64_t getDateLine() const { return dateLine_; }
    /// Whether the day that was counted has ended, or the phone's clock was set back before it was counted.
    bool isDayOver() const;
    /// When the day was counted.
    int64_t getInitializeTime() const { return initializeTime_; }

    /// Takes "reload_client" of a server's answer; one without it changes nothing.
    void setForceReturnTime(JSON::Value answer);
    /// 0 when the server wants nothing.
    int64_t getForceReturnTime() const { return forceReturnTime_; }
    const std::string& getForceReturnMessage() const { return forceReturnMessage_; }

private:
    int64_t initializeTime_ = 0;
    int64_t dateLine_ = 0;
    int64_t forceReturnTime_ = 0;
    std::string forceReturnMessage_;
};
