#pragma once

#include "game/core/records/UserCardInfo.h"
#include "units/items/GrowthItems.h"

#include <set>
#include <vector>

/// What a unit's next limit break needs, and what it will make of it.
struct LimitBreakNeeds {
    static LimitBreakNeeds read(JSON::Value json);

    std::vector<GrowthMaterial> materials;
    bool canLimitBreak = false;
    UserCardInfo after;
};

/// A limit break that was done.
struct LimitBreakResult {
    static LimitBreakResult read(JSON::Value json);

    UserCardInfo before, after;
    std::set<int32_t> materialIds;
    int32_t rings = 0; ///< that it has brought
};
