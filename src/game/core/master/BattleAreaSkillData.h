#pragma once

#include "game/core/master/BattleAttackAreaData.h"
#include "game/core/master/BattleSSData.h"

#include <cstdint>
#include <string>
#include <vector>

struct BattleAreaSkillAttackAreaData : BattleAttackAreaData {
    bool traceParent = true;
    std::vector<int32_t> wallIndexes;
};

/// A state that units have while they are in the area.
struct BattleAreaSkillState {
    int32_t addAreaStateId = 0;
    bool addAreaStateOverlap = false;
    bool addAreaStateOverwrite = false;
    int32_t addAreaStateCancel = 0;
    int32_t addAreaStateTurn = 0;
    double addAreaStateParam = 0;
    int32_t addAreaStateCalcType = 0;
};

/// A skill that changes a part of the field.
struct BattleAreaSkillData {
    int32_t areaSkillId = 0;
    std::string name;
    std::string exponent;
    std::string ruby;
    int32_t iconNumber = 0;
    int64_t motifId = 0;
    int32_t areaCreateActionType = 2;
    int32_t areaActiveActionType = 2;
    int32_t areaTimeType = 1;
    float areaTimeParam = 0;
    BattleAreaSkillAttackAreaData attackArea;
    std::vector<BattleAreaSkillState> addAreaStateList;
    bool areaAutoZOrder = true;
    int32_t areaZOrder = -5000;
    std::vector<BattleSSData> areaCreateEffects;
    std::vector<BattleSSData> areaActiveEffects;

    /// The description with its reserved words replaced.
    std::string getExponent() const;
};

/// Protects a unit from area skills.
struct BattleAntiAreaSkillData {
    int32_t antiAreaSkillId = 0;
    std::string name;
    std::string exponent;
    std::string ruby;
    int32_t iconNumber = 0;
    int64_t motifId = 0; ///< of the area skills it stops
    bool invalidState = false;
    bool disableStateIcon = false;
    int32_t resistType = 0;
    int32_t resistStateParam = 0;
    std::string effectFilename = "zyn_areaskill_02barrier_0003_anime.ssd";
};
