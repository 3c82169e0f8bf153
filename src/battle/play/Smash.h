#pragma once

// The blast that a tap sets off around a flying unit.

#include "battle/field/Body.h"

namespace Zyn {

class Battle;
class CharacterSkillInfo;

/// Queues the unit's smash; true when it was queued or voided.
bool mSetSmash(ZynBattleData& unit, bool allowsChange, bool byTap);
/// After a smash: grants another, or ends them for this move.
void mConsumeSmash(ZynBattleData& unit);
void mStopSmash(ZynBattleData& unit);
/// Plays it.
void mPopSmash(ZynBattleData& user, CharacterSkillInfo& skill);
/// Draws the changed shapes of the actor's smash on its range marker.
void mAddChengeSmashShapeSkill(Battle& battle, float scale);

} // namespace Zyn
