#pragma once

// Skills and states that answer when two bodies touch. `at` is the place of the contact on the field.

#include "engine/base/geometry.h"

class ZynBattleData;
enum class kActionType : int;

namespace Zyn {

class CharacterSkillInfo;

/// The contact skills of `unit`, whoever the other is.
void mSetContactSkill(ZynBattleData& unit, ZynBattleData& other, engine::Point at);
/// Its skills of one kind for a friend inside their area.
void mSetContactFriendSkill(ZynBattleData& unit, ZynBattleData& other, kActionType kind, engine::Point at);
/// The same without a look at the area.
void mSetContactFriendSkill_UnrelatedSkillTargetSide(ZynBattleData& unit, ZynBattleData& other,
                                                     kActionType kind, engine::Point at);
/// Its skills that count the contacts with friends.
void mSetContactFriendComboSkill(ZynBattleData& unit, ZynBattleData& other, engine::Point at);
/// Its skills of one kind for an enemy.
void mSetContactEnemySkill(ZynBattleData& unit, ZynBattleData& other, kActionType kind, engine::Point at);
/// The actor's skills for an enemy that it hits. True when one takes the place of the plain hit.
bool mSetActiveCharacterContactEnemySkill(ZynBattleData& attacker, ZynBattleData& attacked);
/// Whether the skill would find somebody from where the unit stands.
bool mIsSuccessSkillAboutTarget(ZynBattleData& unit, CharacterSkillInfo& skill);
/// The skills of a unit that hits a wall.
void mCheckContactFieldSkill(ZynBattleData& mover, ZynBattleData& wall, engine::Point at);
/// The skills of others that answer when a unit touches a gadget of its own side.
void mCheckFriendContactGadgetSkill(ZynBattleData& toucher, ZynBattleData& gadget, engine::Point at);
/// The same for a gadget of the other side.
void mCheckEnemyContactGadgetSkill(ZynBattleData& toucher, ZynBattleData& gadget, engine::Point at);

// The states of the first unit whose sources fire at a contact.
void mSetContactFriendState(ZynBattleData& unit, ZynBattleData& other, engine::Point at);
void mSetContactEnemyState(ZynBattleData& unit, ZynBattleData& other, engine::Point at);
void mSetContactWallState(ZynBattleData& mover, ZynBattleData& wall, engine::Point at);

/// True when the unit throws something at the other instead of hitting it.
bool mCheckContactThrowAction(ZynBattleData& unit, ZynBattleData& other);
/// True when the unit throws the gadget that it touched.
bool mSetThrowGadget(ZynBattleData& unit, ZynBattleData& gadget);
/// The unit's skills for entering a zone.
void mMovementSkill_AreaContact(ZynBattleData& unit);

} // namespace Zyn
