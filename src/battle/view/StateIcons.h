#pragma once

#include "battle/kinds/BattleState.h"

#include <set>
#include <string>

class ZynBattleData;

/// Which icons a unit has. An icon is named by a key: "18" is the picture "zyn_status_18.png". Many states
/// share one, and a skill names its own with "icon_name". `UnitView` shows them.
namespace Zyn {

class StateData;

/// In the order in which they take turns.
using IconKeys = std::set<std::string>;

/// Those of its states, of the skills that strengthen or weaken it, and of its smash.
IconKeys stateIconKeys(ZynBattleData& unit);

/// Empty for a state that has no icon, or none just now.
std::string iconKeyOf(const ZynBattleData& unit, const StateData& state);
/// Whether the state rests, because time stands still.
bool restsInTimeStop(const ZynBattleData& unit, const StateData& state);

} // namespace Zyn
