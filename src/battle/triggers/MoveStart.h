#pragma once

// Skills that fire at a launch, and the companions of a command skill.

#include "engine/base/geometry.h"

class ZynBattleData;

namespace Zyn {

class Battle;
class CharacterSkillInfo;

void mSetMoveStartLeaderSkill(ZynBattleData& launched);
void mSetMoveStartSkill(ZynBattleData& launched);
/// Those of all units on the field.
void mSetMoveStartEtcSkill(Battle& battle);
void mSetMoveStartAfterSkill(ZynBattleData& launched);
/// Ends the skill and breaks the gadgets that it made.
void removeOnStandBySkill(ZynBattleData& unit, CharacterSkillInfo& skill);

/// Queues what goes before the command skill; true when there was something.
bool mAddCommandSkillBefore(ZynBattleData& unit, engine::Point at, CharacterSkillInfo& command);
/// Queues what follows it.
void mAddCommandSkillChase(ZynBattleData& unit, engine::Point at);
/// The same once the player has chosen its target.
void addCommandSkillChase_UseAfterTargetSelect(ZynBattleData& user, engine::Point userPos,
                                               ZynBattleData& target, engine::Point targetPos);

} // namespace Zyn
