#include "battle/field/SkillGadgets.h"

#include "battle/NotYet.h"

namespace Zyn {

Units mSetSkillGadget(Battle& battle)
{
    return notYet<Units>({});
}

Units mSetSkillGadget(ZynBattleData& user, CharacterSkillInfo& skill, engine::Point point)
{
    return notYet<Units>({});
}

void mCallBack_SetSkillGadget(ZynBattleData& user, CharacterSkillInfo& skill)
{
    notYet();
}

void mSetSkillGadgetContinueMove(Battle& battle)
{
    notYet();
}

void mCheckInterfereSkillGadget(Battle& battle, const SkillEffectPhaseStackData& record)
{
    notYet();
}

void callBack_RandomTeleportation(ZynBattleData&)
{
    notYet();
}

void callBack_RandomTeleportationWhenAttacked(ZynBattleData&)
{
    notYet();
}

void callbackFunctionImmediately(Battle& battle)
{
    notYet();
}

void mRemoveCloneUnitMedal(ZynBattleData& unit, int clones)
{
    notYet();
}

} // namespace Zyn
