#include "battle/triggers/Addition.h"

#include "battle/NotYet.h"

namespace Zyn {

void mSetAttackAddition(CharacterSkillInfo*, bool, ZynBattleData&, ZynBattleData&, int64_t, bool, int, bool)
{
    notYet();
}

void mSetAttackAddition_Smash(ZynBattleData&, CharacterSkillInfo*, const BattleSkillData::SmashCondition&)
{
    notYet();
}

void mSetAttackAdditionAll_Smash(ZynBattleData&, CharacterSkillInfo*)
{
    notYet();
}

Skills mGetAttackerSubSkill(ZynBattleData*, int, int, const CharacterSkillInfo*)
{
    return notYet(Skills{});
}

} // namespace Zyn
