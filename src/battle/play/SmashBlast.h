#pragma once

#include "battle/unit/CharacterSkillInfo.h"

#include <optional>

namespace Zyn {

struct SmashShapeInfo {
    float range = 0;      ///< points
    bool rangeUp = false; ///< by a smash skill
    /// Takes the place of the circle for who is hit, but not for who is counted.
    std::optional<BattleAttackAreaData> area;
};

/// One blast of a smash: books on the running activation what it does to all within its shape, and shows it.
void mPopSmash_Single(ZynBattleData& user, CharacterSkillInfo& skill,
                      const BattleSkillData::SmashCondition& situation, const SmashShapeInfo& shape);

} // namespace Zyn
