#include "battle/play/HitReactions.h"

#include "battle/NotYet.h"

namespace Zyn {

b2Vec2 mGetKnockBack(const CharacterSkillInfo& skill, const ZynBattleData& attacker,
                     const ZynBattleData& target, b2Vec2 point)
{
    return notYet(b2Vec2(0, 0));
}

void mSetDamageCutAction(const CharacterSkillInfo* skill, ZynBattleData* attacker, ZynBattleData& target,
                         const CalcDamageOption& option)
{
    notYet();
}

bool mSetDamageCutAction_SmashOnly(const CharacterSkillInfo* skill, ZynBattleData* attacker,
                                   ZynBattleData& target, int comboCount)
{
    return notYet<bool>({});
}

void mSetFixDamageAction(const CharacterSkillInfo* skill, ZynBattleData* attacker, ZynBattleData& target,
                         int64_t damage, int comboCount)
{
    notYet();
}

void mSetOverlapEffect(Battle& battle, int comboCount, int comboBefore, const CharacterSkillInfo* skill,
                       bool damageEffectShown, bool isFieldDamage)
{
    notYet();
}

void mSetAttackOverlapEffect(Battle& battle, CharacterSkillInfo& subSkill, const CharacterSkillInfo* skill)
{
    notYet();
}

} // namespace Zyn
