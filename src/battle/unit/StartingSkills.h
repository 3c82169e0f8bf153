#pragma once

#include "battle/kinds/Numbers.h"
#include "battle/unit/ZynBattleData.h"
#include "game/core/master/BattleAttackAreaData.h"

namespace Zyn {

/// Gives a new own unit or enemy all skills that it enters the field with: its commands, the smash, its
/// abilities, its area skills, and what the wave's round skills hand out.
void addStartingSkills(ZynBattleData& unit);

/// For the skills that belong to no unit, whose areas name the sides as the player sees them.
inline bool isForSide(const BattleAttackAreaData& area, kBattleSideId side)
{
    return (area.targetSide & 1 << numberOf(side)) != 0;
}

} // namespace Zyn
