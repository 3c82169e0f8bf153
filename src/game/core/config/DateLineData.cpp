/*
 * Works out when the present day of the game ends, and keeps the server's demand to start anew
 * beside it. The end is fixed by initialize(), which sharedData() calls once; after that day is
 * over, it must be called again to get the next end.
 */
#include "game/core/config/DateLineData.h"

#include "engine/base/immortal.h"
#include "framework/core/time/Clock.h"

namespace {

constexpr int64_t kDay = 86'400;
/// Four in the morning where the game's days begin.
constexpr int64_t kDateLine = 19 * 3'600;

} // namespace

DateLineData& DateLineData::sharedData()
{
    static DateLineData& data = [&]() -> DateLineData& {
        auto& made = engine::immortal<DateLineData>();
        made.initialize();
        return made;
    }();
    return data;
}

int64_t DateLineData::initialize()
{
    initializeTime_ = gorvanBase::Clock::seconds();
    const int64_t time = initializeTime_ % kDay;
    dateLine_ = initializeTime_ - time + kDateLine;
    // At 18:00 UTC the end is 19:00 of the same date; at 19:00 sharp the new day has begun and the
    // end is 19:00 of the next date.
    if (time >= kDateLine) dateLine_ += kDay;
    return dateLine_;
}

bool DateLineData::isDayOver() const
{
    const int64_t now = gorvanBase::Clock::seconds();
    return now < initializeTime_ || now > dateLine_;
}

void DateLineData::setForceReturnTime(JSON::Value answer)
{
    const JSON::Value reload = answer.getValue("reload_client");
    const int64_t time = JSON::getInteger64(reload, "reload_time");
    // An earlier demand stays in force, time and message alike.
    if (time <= 0) return;
    forceReturnTime_ = time;
    forceReturnMessage_ = JSON::getString(reload, "reload_message");
}
