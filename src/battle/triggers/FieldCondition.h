#pragma once

// Skills that hold for as long as something is true of the field, and those that watch the skill gauge.

#include "battle/kinds/Basics.h"

class ZynBattleData;
enum class kEffectType : int;

namespace Zyn {

class Battle;

/// Starts and ends them as their conditions come and go; true when something was queued.
bool mUpdateFieldConditonSkill(Battle& battle);
/// Fires those that wait for a level of the gauge; true when a skill plays now.
bool mCheckFieldConditionSkill(Battle& battle);

// After every change of the skill points, in this order.
void updateFieldConditionSkillRealTime(Battle& battle);
void mCheckFieldConditionSkill_RealTime(Battle& battle);
void mCheckGaugeSkill(Battle& battle, bool pointsRose);
void mCheckGaugeSkill_ActiveUnit(Battle& battle);

/// How many different elements the side has on the field.
int mGetFieldElementSeparatelyNum(const Battle& battle, kBattleSideId side);
/// Whether an active leader skill with this effect covers the unit.
bool checkAttackAreaLeaderSkills(ZynBattleData& unit, kEffectType effect);

} // namespace Zyn
