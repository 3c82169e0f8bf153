#include "battle/field/Areas.h"

#include "battle/NotYet.h"

namespace Zyn {

bool mCreateAreaSkillEffect(Battle& battle, float seconds)
{
    return notYet(false);
}

void mCheckAreaSkillContact(ZynBattleData& unit)
{
    notYet();
}

void mUpdateAreaState_BattleEnd(Battle& battle)
{
    notYet();
}

void mUpdateAreaState_TurnEnd(Battle& battle)
{
    notYet();
}

void mRemoveCharacterAreaState(ZynBattleData& unit)
{
    notYet();
}

void mRemoveAreaSkill(ZynBattleData& unit, CharacterAreaSystemSkillInfo& skill)
{
    notYet();
}

void mChangeBackGroundWorldVorn(Battle& battle)
{
    notYet();
}

void mChangeBackGroundMirek(Battle& battle)
{
    notYet();
}

void mCallBackSkillShuffleActionCount(Battle& battle, SkillEffectPhaseData& phase)
{
    notYet();
}

} // namespace Zyn
