#include "battle/triggers/MoveStart.h"

#include "battle/NotYet.h"

namespace Zyn {

void mSetMoveStartLeaderSkill(ZynBattleData&)
{
    notYet();
}

void mSetMoveStartSkill(ZynBattleData&)
{
    notYet();
}

void mSetMoveStartEtcSkill(Battle&)
{
    notYet();
}

void mSetMoveStartAfterSkill(ZynBattleData&)
{
    notYet();
}

void removeOnStandBySkill(ZynBattleData&, CharacterSkillInfo&)
{
    notYet();
}

bool mAddCommandSkillBefore(ZynBattleData&, engine::Point, CharacterSkillInfo&)
{
    return notYet(false);
}

void mAddCommandSkillChase(ZynBattleData&, engine::Point)
{
    notYet();
}

void addCommandSkillChase_UseAfterTargetSelect(ZynBattleData&, engine::Point, ZynBattleData&, engine::Point)
{
    notYet();
}

} // namespace Zyn
