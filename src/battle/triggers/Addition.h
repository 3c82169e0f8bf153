#pragma once

// Skills that add something to their own unit's hit. `hitSkill` is null for a plain hit.

#include "battle/unit/CharacterSkillInfo.h"
#include "game/core/master/BattleSkillData.h"

#include <cstdint>

class ZynBattleData;

namespace Zyn {

/// They join the running activation, or are queued. `extra`: the attacker was only carried along.
/// `keepsOverlap`: the hit has a show of its own.
void mSetAttackAddition(CharacterSkillInfo* hitSkill, bool extra, ZynBattleData& attacker,
                        ZynBattleData& target, int64_t damage, bool backAttack, int combo, bool keepsOverlap);
/// Those that a smash skill chains.
void mSetAttackAddition_Smash(ZynBattleData& user, CharacterSkillInfo* smash,
                              const BattleSkillData::SmashCondition& situation);
/// Those that every smash offers.
void mSetAttackAdditionAll_Smash(ZynBattleData& user, CharacterSkillInfo* smash);
/// The attacker's skills that play on top of this hit.
Skills mGetAttackerSubSkill(ZynBattleData* attacker, int combo, int comboBefore,
                            const CharacterSkillInfo* hitSkill);

} // namespace Zyn
