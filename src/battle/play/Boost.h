#pragma once

#include "battle/damage/CalcDamage.h"

/// What changes a hit while it is booked on the running activation: the skill's boost conditions, a friend
/// who covers the target, and those who feel the target's pain.
namespace Zyn {

/// Tests the skill's boost conditions, and notes in `option` which hold. Gadgets that they spend fly to the
/// target after `delay` frames.
void mSetDamageBoostAction(CharacterSkillInfo* skill, ZynBattleData* user, ZynBattleData* target, int delay,
                           CalcDamageOption& option);
/// Books the further damage, healing and states of the conditions that hold: of those that come with each
/// target, or of those that come once.
void mSetDamageBoostSubDamage(CharacterSkillInfo* skill, ZynBattleData* user, const CalcDamageOption& option,
                              int64_t damage, bool withoutTarget);

/// Lets the first friend who can take the hit in the defender's place.
void mCheckCoverSkill(const ZynBattleData* attacker, ZynBattleData& defender, int64_t damage,
                      bool isFieldDamage);

struct SourceDamageStateData;
/// The holders of a state feel the damage that its givers have taken.
void mCheckPainSkill(Battle& battle, const SourceDamageStateData& pains);

} // namespace Zyn
