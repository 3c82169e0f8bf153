#include "battle/triggers/FieldCondition.h"

#include "battle/NotYet.h"

namespace Zyn {

bool mUpdateFieldConditonSkill(Battle&)
{
    return notYet(false);
}

bool mCheckFieldConditionSkill(Battle&)
{
    return notYet(false);
}

void updateFieldConditionSkillRealTime(Battle&)
{
    notYet();
}

void mCheckFieldConditionSkill_RealTime(Battle&)
{
    notYet();
}

void mCheckGaugeSkill(Battle&, bool)
{
    notYet();
}

void mCheckGaugeSkill_ActiveUnit(Battle&)
{
    notYet();
}

int mGetFieldElementSeparatelyNum(Battle&, kBattleSideId)
{
    return notYet(0);
}

bool checkAttackAreaLeaderSkills(ZynBattleData&, kEffectType)
{
    return notYet(false);
}

} // namespace Zyn
