#pragma once

#include "game/core/json/JSON.h"
#include "game/ui/gift/GiftUtil.h"

#include <cstdint>
#include <string>
#include <vector>

/// A unit that has grown by a double from the gift box.
struct tChangedUnitParam {
    struct Skill {
        std::string name; ///< empty for one that the unit doesn't have
        int32_t before = 0;
        int32_t after = 0;
    };

    GiftUtil::Gift unit;
    std::string name;
    Skill ability;
    Skill linkSkill;
};

/// What has come of receiving all gifts at once.
struct tagReceiveResultInfo {
    int32_t receivedCount = 0;
    int32_t status = 0; ///< 0 when nothing was left behind
    std::vector<std::string> receivedGifts;
    std::vector<tChangedUnitParam> changedUnits;

    static tagReceiveResultInfo read(JSON::Value answer);
};
