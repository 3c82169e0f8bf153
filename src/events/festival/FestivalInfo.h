#pragma once

#include "game/core/json/FieldReader.h"

#include <cstdint>
#include <string>

/// One call for relief: a boss that players fight for one another, and the box that they fill by it.
struct FestivalInfo {
    int64_t festivalId = 0;
    std::string title;
    std::string summary;
    std::string code;           ///< the battle's, by which players find it
    uint32_t remainingTime = 0; ///< in seconds, at the time of the answer
    uint32_t boxItemCount = 0;
    uint32_t boxMaxCount = 0;
    bool isInactive = false; ///< it can only be looked at; the server never says so

    void read(JSON::Value json)
    {
        const JSON::FieldReader read(json);
        read("festival_id", festivalId);
        read("title", title);
        read("summary", summary);
        read("code", code);
        read("remaining_time", remainingTime);
        read("box_item_count", boxItemCount);
        read("box_max_count", boxMaxCount);
    }
};
