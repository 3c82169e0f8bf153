#include "battle/triggers/MoveTap.h"

#include "battle/NotYet.h"

namespace Zyn {

bool mSkillAction_MoveTap(ZynBattleData&, CharacterSkillInfo&)
{
    return notYet(false);
}

bool mSkillAction_MoveTapLinkSkill(ZynBattleData&, engine::Point)
{
    return notYet(false);
}

bool mSkillAction_MoveTapLinkSkill_NotCommandSkill(ZynBattleData&)
{
    return notYet(false);
}

void mSetEnemyMoveTapSkill(Battle&)
{
    notYet();
}

void mUseEnemyTapSkill(Battle&, TapMoment)
{
    notYet();
}

bool mCheckExtraOperateSlideSkill_Smash(ZynBattleData&, bool)
{
    return notYet(false);
}

void mSetExtraOperateSkillStart(ZynBattleData&, engine::Point)
{
    notYet();
}

void mSetExtraOperateSkillEnd(Battle&)
{
    notYet();
}

bool mCheckExtraOperateWaitTapSkillEvent(Battle&)
{
    return notYet(false);
}

void mSetExtraOperateWaitTapSkillEnd(Battle&)
{
    notYet();
}

} // namespace Zyn
