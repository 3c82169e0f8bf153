#include "battle/play/Smash.h"

#include "battle/NotYet.h"

namespace Zyn {

bool mSetSmash(ZynBattleData& unit, bool allowsChange, bool byTap)
{
    return notYet(false);
}

void mConsumeSmash(ZynBattleData& unit)
{
    notYet();
}

void mStopSmash(ZynBattleData& unit)
{
    notYet();
}

void mPopSmash(ZynBattleData& user, CharacterSkillInfo& skill)
{
    notYet();
}

void mAddChengeSmashShapeSkill(Battle& battle, float scale)
{
    notYet();
}

} // namespace Zyn
