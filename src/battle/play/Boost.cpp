#include "battle/play/Boost.h"

#include "battle/NotYet.h"

namespace Zyn {

void mSetDamageBoostAction(const CharacterSkillInfo* skill, ZynBattleData* user, ZynBattleData* target,
                           int delay, CalcDamageOption& option)
{
    notYet();
}

void mSetDamageBoostSubDamage(CharacterSkillInfo* skill, ZynBattleData* user, const CalcDamageOption& option,
                              int64_t damage, bool withoutTarget)
{
    notYet();
}

void mCheckCoverSkill(const ZynBattleData* attacker, ZynBattleData& defender, int64_t damage,
                      bool isFieldDamage)
{
    notYet();
}

void mCheckPainSkill(Battle& battle, const SourceDamageStateData& pains)
{
    notYet();
}

} // namespace Zyn
