#pragma once

// Skills that answer a death or undo it, and the death itself. Those that answer say whether a skill plays
// now.

#include "battle/field/Body.h"

class ZynBattleData;

namespace Zyn {

class Battle;
class CharacterSkillInfo;

/// The whole chain for every dying unit, a stage a call: last blows, revivals, sacrifices, final deaths.
bool mSetActionEndDeathSkill(Battle& battle);
/// The skills of those who have killed.
bool mSetKillActionSkill(Battle& battle);
/// The skills of those who have seen another die.
bool mSetOtherDeathActionSkill(Battle& battle);

// What can't wait for the action's end goes to the front of the queue. `units` lived before the blow.
void mSetDeathOfOhtersSkill_Immediately(Battle& battle, const Units& units);
void mSetDeathOfGadgetSkill_Immediately(Battle& battle, const Units& units);
/// The same for deaths at a turn's end.
void mCheckDeathOfOhtersSkillInterrupt(Battle& battle);
/// A thrown gadget has landed and breaks.
void mCallBackThrowEnd_GadgetDestroy_CheckSkill(ZynBattleData& gadget);

/// Takes every unit that is marked dead off the field.
void deadProcess(Battle& battle);

// What goes with leaving the field, by death or for the reserve.
/// All that the unit did to others ends.
void withdraw(ZynBattleData& unit);
/// Notes how the enemy was beaten, and takes it out of the order.
void countEnemyOut(ZynBattleData& enemy);
void forgetAsActor(const ZynBattleData& unit);

/// The skills of a unit that has used a life point; true when one was queued.
bool mSetUseLifePointSkillEvent_Single(ZynBattleData& user);
/// Those of another who sees that; true when it has such a skill.
bool mSetUseOtherLifePointSkillEvent_Single(ZynBattleData& witness, ZynBattleData& user);

/// Whether a state keeps all skills from bringing the unit back.
bool isBeyondHelp(const ZynBattleData& dying);
/// For a skill that rests until its moment has come.
void startAndQueue(ZynBattleData& unit, CharacterSkillInfo& skill);

} // namespace Zyn
