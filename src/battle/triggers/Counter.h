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
void mSetChaseAttack_ForSmash(ZynBattleData& smasher, ZynBattleData& smashed);
void mSetFriendHPRecoverSkill(Battle& battle, SkillEffectPhaseData& phase);
/// The defender's counters.
void mSetCounterAction(CharacterSkillInfo* skill, bool carried, ZynBattleData& attacker,
                       ZynBattleData& defender, int64_t damage, engine::Point attackerPos,
                       engine::Point defenderPos);
/// Those of its friends.
void mSetCounterAction_Friend(CharacterSkillInfo* skill, bool carried, ZynBattleData& attacker,
                              ZynBattleData& defender, int64_t damage, engine::Point attackerPos,
                              engine::Point defenderPos);
/// The counters that depend on the state of the field, of all who aren't on the attacker's side.
void mSetCounterFieldCondition(ZynBattleData& attacker, ZynBattleData& defender, int64_t damage);

} // namespace Zyn
