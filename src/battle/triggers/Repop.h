#pragma once

// Skills for units that enter the field, and those that work from the reserve. Those that answer say whether
// something was queued.

#include "battle/kinds/Basics.h"

class ZynBattleData;
struct BattleUnitData;

namespace Zyn {

class Battle;

/// Everything that fires for one unit that has entered.
bool mSetRepopSkillEffectEvent(ZynBattleData& entered);
/// What answers once, however many of the side have entered.
bool mSetRepopReactionOneTimeSkillEffectEvent(Battle& battle, kBattleSideId side);
/// The same for the enemies that a skill has called, when it ends.
void mCallBackSkillRepopReaction(Battle& battle);

bool setStandBySkill(Battle& battle);
void setStandBySkill_RepopReaction(Battle& battle, kBattleSideId side);
void setStandBySkill_RepopReaction_CommandSkill(Battle& battle, kBattleSideId side,
                                                bool chosenStandbyEntered);
void setUsedDoubleStandBySkill(Battle& battle, BattleUnitData& member);
void removeDoubleStandBySkillUnit(Battle& battle, BattleUnitData& member);
/// Switches the picked unit's command skill off.
void mCancelStandbySkill(Battle& battle, bool changesStep);

} // namespace Zyn
