#pragma once

#include "game/core/master/BattleKinds.h"

#include <cstdint>

/// A shape on the field and whom it takes in.
struct BattleAttackAreaData {
    kAreaType areaType{};
    float areaTypeW = 0;
    float areaTypeH = 0;
    float offsetX = 0;
    float offsetY = 0;
    int32_t rot = 0; ///< degrees

    int32_t targetType = 0;
    uint8_t targetSide = 0;
    bool targetBaseSideFlag = false;
    int32_t sortType = 0;
    bool attackedTarget = false;
    kTargetCondition targetCondition{};
    int32_t targetConditionParam = 0;
};
