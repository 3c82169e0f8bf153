#include "battle/triggers/Interrupt.h"

#include "battle/NotYet.h"

namespace Zyn {

bool mSetAttackerInterruptSkill(ZynBattleData&, ZynBattleData&, engine::Point)
{
    return notYet(false);
}

bool mSetInterruptSkill(ZynBattleData&, ZynBattleData&, engine::Point)
{
    return notYet(false);
}

bool mCheckSmashInterrupt(ZynBattleData&)
{
    return notYet(false);
}

bool mCheckCommandSkillInterrupt(Battle&)
{
    return notYet(false);
}

bool mCheckEnemyCommandSkillInterrupt(Battle&)
{
    return notYet(false);
}

} // namespace Zyn
