#include "battle/triggers/Turn.h"

#include "battle/NotYet.h"

namespace Zyn {

bool mCheckBeforeRoundStartSkillEvent(Battle&)
{
    return notYet(false);
}

bool mCheckRoundStartSkillEvet(Battle&)
{
    return notYet(false);
}

bool mCheckResumeStartRepopEnemySkillEvent(Battle&)
{
    return notYet(false);
}

bool mCheckTurnStartSkillEvent(Battle&)
{
    return notYet(false);
}

bool mCheckTurnStartStateEffectEvent(Battle&)
{
    return notYet(false);
}

bool mSetCharacterStateSkill(Battle&)
{
    return notYet(false);
}

bool mCheckTurnendGadgetEvent(Battle&)
{
    return notYet(false);
}

bool mCheckTurnEndSkillEvent(Battle&)
{
    return notYet(false);
}

bool mSetTurnEndStateChainSkill(Battle&)
{
    return notYet(false);
}

void mClearTurnEndStateChainSkillFlag(Battle&)
{
    notYet();
}

bool mWaitTurnSkillProcess(ZynBattleData&)
{
    return notYet(false);
}

bool mSetStateChainSkillBeforeMove(ZynBattleData&)
{
    return notYet(false);
}

void mSetBeforeMoveEnemySkill(Battle&)
{
    notYet();
}

void mSetSkillMovementEffect(ZynBattleData&, CharacterSkillInfo&, SkillEffectPhaseData&)
{
    notYet();
}

bool mSetUseLifePointSkillEvent_LS(Battle&)
{
    return notYet(false);
}

bool mSetUseLifePointSkillEvent(Battle&)
{
    return notYet(false);
}

bool checkNoParentSkillMovement(Battle&, kActionType)
{
    return notYet(false);
}

} // namespace Zyn
