#pragma once

// Skills that step in before a hit, a smash or a command skill. Each function says whether one did.

#include "engine/base/geometry.h"

class ZynBattleData;

namespace Zyn {

class Battle;

/// The attacker's own.
bool mSetAttackerInterruptSkill(ZynBattleData& attacker, ZynBattleData& defender, engine::Point at);
/// Those of the defender's friends; else its side's mines; else its own.
bool mSetInterruptSkill(ZynBattleData& attacker, ZynBattleData& defender, engine::Point at);
bool mCheckSmashInterrupt(ZynBattleData& smasher);
/// The actor's enemies against its command skill.
bool mCheckCommandSkillInterrupt(Battle& battle);
/// The same against the tap skill of an enemy.
bool mCheckEnemyCommandSkillInterrupt(Battle& battle);

} // namespace Zyn
