#include "battle/input/SkillButton.h"

#include "battle/NotYet.h"

namespace Zyn {

bool mToggleStandbySkill(ZynBattleData&, bool)
{
    return notYet(false);
}

bool mIsMovementButtonSkill(ZynBattleData&)
{
    return notYet(false);
}

bool mCheckSkillReservation(ZynBattleData&)
{
    return notYet(false);
}

bool mMovementSkill(ZynBattleData&, CharacterSkillInfo&)
{
    return notYet(false);
}

bool mRemoveStandbySkill(ZynBattleData&, CharacterSkillInfo*)
{
    return notYet(false);
}

bool checkActionTypeStandBySkill(kActionType)
{
    return notYet(false);
}

bool isActionTypeStandBySkill(kActionType)
{
    return notYet(false);
}

bool checkHasDoubleStandBySkillUnit(const ZynBattleData&)
{
    return notYet(false);
}

bool mCheckOperateSkill(Battle&, const SkillEffectPhaseStackData&)
{
    return notYet(false);
}

void standbyProcess(Battle&)
{
    notYet();
}

} // namespace Zyn
