#pragma once

// Whom an enemy goes for, and from where it would hit the most.

#include "battle/field/EnemyChoice.h"

#include <functional>

namespace Zyn {

class CharacterSkillInfo;

/// Where the unit would go, with the skill or (null) for a plain hit. Without targets when there is nobody.
EnemyAi_ActionData mGetEnemyTargetCharacter(ZynBattleData& unit, const CharacterSkillInfo* skill);

/// Of the other units that pass the test, the one whose coin lies nearest; among equals the newest.
ZynBattleData* nearestCoin(const ZynBattleData& unit,
                           const std::function<bool(const ZynBattleData&)>& counts);

} // namespace Zyn
