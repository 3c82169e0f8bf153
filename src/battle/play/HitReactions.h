#pragma once

#include "battle/damage/CalcDamage.h"

/// How a target is pushed, and which skills show that they have answered a hit. Their animations join the
/// running activation; the amounts are the formula's business. `skill` is null for a plain blow.
namespace Zyn {

/// In metres a second. `point` is in metres.
b2Vec2 mGetKnockBack(const CharacterSkillInfo& skill, const ZynBattleData& attacker,
                     const ZynBattleData& target, b2Vec2 point);

/// The target's skills that have lessened the hit.
void mSetDamageCutAction(const CharacterSkillInfo* skill, ZynBattleData* attacker, ZynBattleData& target,
                         const CalcDamageOption& option);
/// Those that have stopped a smash; true when there was one.
bool mSetDamageCutAction_SmashOnly(const CharacterSkillInfo* skill, ZynBattleData* attacker,
                                   ZynBattleData& target, int comboCount);
/// The first that has fixed its damage.
void mSetFixDamageAction(const CharacterSkillInfo* skill, ZynBattleData* attacker, ZynBattleData& target,
                         int64_t damage, int comboCount);

/// The attacker's skills that go with the hit, and the targets' that go with a heal.
void mSetOverlapEffect(Battle& battle, int comboCount, int comboBefore, const CharacterSkillInfo* skill,
                       bool damageEffectShown, bool isFieldDamage);
/// One of the attacker's, at every direct target.
void mSetAttackOverlapEffect(Battle& battle, CharacterSkillInfo& subSkill, const CharacterSkillInfo* skill);

} // namespace Zyn
