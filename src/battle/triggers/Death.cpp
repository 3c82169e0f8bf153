#include "battle/triggers/Death.h"

#include "battle/NotYet.h"

namespace Zyn {

bool mSetActionEndDeathSkill(Battle&)
{
    return notYet(false);
}

bool mSetKillActionSkill(Battle&)
{
    return notYet(false);
}

bool mSetOtherDeathActionSkill(Battle&)
{
    return notYet(false);
}

void mSetDeathOfOhtersSkill_Immediately(Battle&, const Units&)
{
    notYet();
}

void mSetDeathOfGadgetSkill_Immediately(Battle&, const Units&)
{
    notYet();
}

void mCheckDeathOfOhtersSkillInterrupt(Battle&)
{
    notYet();
}

void mCallBackThrowEnd_GadgetDestroy_CheckSkill(ZynBattleData&)
{
    notYet();
}

void deadProcess(Battle&)
{
    notYet();
}

} // namespace Zyn
