#include "battle/triggers/ActionEnd.h"

#include "battle/NotYet.h"

namespace Zyn {

bool skillAction_MoveStop(Battle&)
{
    return notYet(false);
}

bool mBeforeActionEndProcessCheckSkill(Battle&)
{
    return notYet(false);
}

bool mActionEndSkillFirstCheckProcess(Battle&)
{
    return notYet(false);
}

bool mActionEndSkillBeforeProcess(Battle&)
{
    return notYet(false);
}

bool mActionEndSkillAfterProcess(Battle&)
{
    return notYet(false);
}

bool mSetActionEndStatusUpdateAfterSkill(Battle&)
{
    return notYet(false);
}

bool setActionEndDamageStateSkill(Battle&)
{
    return notYet(false);
}

bool mSetActionEndForceNextTurnSkill(Battle&)
{
    return notYet(false);
}

bool mActionEndOrderTableEndSkillCheck(Battle&)
{
    return notYet(false);
}

bool mBattleEndSkillCheckProcess(Battle&)
{
    return notYet(false);
}

bool mBattleEndSkillCheck(Battle&)
{
    return notYet(false);
}

void mSetStateSkills(Battle&, kBattleState, bool)
{
    notYet();
}

void mSetActionStateSkill(Battle&, kBattleState, bool, bool, bool, bool)
{
    notYet();
}

} // namespace Zyn
