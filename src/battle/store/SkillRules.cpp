// The rules of a skill's definition that need the names of the battle's kinds.

#include "battle/kinds/ActionType.h"
#include "battle/kinds/MovementType.h"
#include "battle/kinds/Numbers.h"
#include "game/core/master/BattleSkillData.h"

#include <algorithm>

int32_t BattleSkillData::getCalcedCost(bool useReduction, int32_t reduction, bool free) const
{
    if (free) return 0;
    if (!useReduction) return cost * 10;
    // These three are paid for in another way.
    if (isOneOf(actionType, {kActionType::TapCommandFree, kActionType::TapCommandChooseUnitFree,
                             kActionType::TapCommandWhenReadyFree}))
        return 0;
    return std::max(cost - reduction, 0) * 10;
}

bool BattleSkillData::isMovementTypeFieldConditionGroup(kMovementType type, bool withLasting)
{
    return type == kMovementType::FieldCondition || type == kMovementType::FieldConditionOnce ||
           (withLasting && type == kMovementType::FieldConditionTimed);
}
