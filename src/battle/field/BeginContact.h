#pragma once

#include "battle/field/Field.h"

class b2Contact;

namespace Zyn {

class CharacterSkillInfo;

/// Decides what it means that two bodies have begun to touch: who bounces or passes, which skills are queued,
/// who is hit. It runs inside the physics step; the records are played after it.
ContactData BeginContact_Main(Battle& battle, b2Contact& physics, ZynBattleData& a, ZynBattleData& b);
/// The same while a skill pushes units about.
ContactData BeginContact_SkillWorld(Battle& battle, b2Contact& physics, ZynBattleData& a, ZynBattleData& b);

/// Whether the defender evades the hit by a state. It may draw, and queue the state's skill.
bool mCheckContactThroughState(ZynBattleData& attacker, ZynBattleData& defender);
/// The same for the state that evades friends too.
bool mCheckContactThroughState_AllSide(ZynBattleData& attacker, ZynBattleData& defender);

/// A gadget that can be ridden changes how `rider` moves while they touch.
void mSetRideGadget(ZynBattleData& rider, ZynBattleData& other);
void mRemoveRideGadget(ZynBattleData& rider, ZynBattleData& other);

/// Whether a wall skill's condition forbids it to fire for `unit`.
bool checkWallSkillContactError(const CharacterSkillInfo& skill, ZynBattleData& unit);
/// The first of the two that is a wall, or null.
ZynBattleData* mGetWallData(ZynBattleData* first, ZynBattleData* second);

} // namespace Zyn
