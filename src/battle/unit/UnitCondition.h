#pragma once

#include "battle/kinds/BattleState.h"

/// Which states count as ailments.
namespace UnitCondition {

/// Those that a cure removes and that an immunity refuses.
bool isDebuffCancelTarget(kBattleState state, float power);
/// Those that the lesser cure removes.
bool isDebuffCancelSomeTarget(kBattleState state);

} // namespace UnitCondition
