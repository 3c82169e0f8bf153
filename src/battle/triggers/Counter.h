#pragma once

// What answers a hit that has landed: chases, counters, and what follows a heal. `skill` is null for a plain
// hit.

#include "engine/base/geometry.h"

#include <cstdint>

class ZynBattleData;

namespace Zyn {

class Battle;
class CharacterSkillInfo;
class SkillEffectPhaseData;
struct SkillEffectPhaseStackData;

/// The attacker's states that chase after a plain hit.
void mSetNormalAttackChaseState(ZynBattleData& attacker, ZynBattleData& attacked);
/// Queues one chase that a friend has registered with the attacker.
void mSetChaseAttack(ZynBattleData& chaser, CharacterSkillInfo& skill, ZynBattleData& target,
                     engine::Point targetPos);
/// The chases of the user's friends that stand near the record's targets.
void mSetChaseAttack_PassiveSkill(Battle& battle, const SkillEffectPhaseStackData& played);
/// Those of the friends that stand near the smasher.
void mSetChaseAttack_ForSmash(ZynBattleData& smasher, ZynBattleData& smashed);
/// The skills of those who have seen a friend healed, and weren't themselves.
void mSetFriendHPRecoverSkill(Battle& battle, SkillEffectPhaseData& phase);
/// The defender's counters, after those that depend on how things stand on the field. The two places say
/// whether the hit came from behind.
void mSetCounterAction(CharacterSkillInfo* skill, bool carried, ZynBattleData& attacker,
                       ZynBattleData& defender, int64_t damage, engine::Point defenderPos,
                       engine::Point contact);
/// Those of its friends.
void mSetCounterAction_Friend(CharacterSkillInfo* skill, bool carried, ZynBattleData& attacker,
                              ZynBattleData& defender, int64_t damage, engine::Point defenderPos,
                              engine::Point contact);

} // namespace Zyn
