#include "battle/modes/QuestMode.h"

#include "battle/NotYet.h"

namespace Zyn {

bool QuestMode::mSetRepopEvent(kBattleSideId side, bool instant)
{
    return notYet(false);
}

void QuestMode::mCallBackSkillRepop()
{
    notYet();
}

int QuestMode::mGetSkillRepopRemain() const
{
    return notYet(0);
}

void QuestMode::mRepopBossEffect(ZynBattleData& boss, bool fallOnly)
{
    notYet();
}

void QuestMode::mReinforceWallsInit()
{
    notYet();
}

bool QuestMode::mCheckLimitBattleWallCollision(engine::Point position)
{
    return notYet(false);
}

void QuestMode::mCheckLimitBattleReinforceWallVisible()
{
    notYet();
}

void QuestMode::mPrepareForceWallRepop()
{
    notYet();
}

bool QuestMode::mChecklimitBattleCountDownEffect()
{
    return notYet(false);
}

void QuestMode::mUpdateSoulPokerWaitCountIfNeeded()
{
    notYet();
}

bool QuestMode::mIsSoulPokerWallAlive() const
{
    return notYet(false);
}

void QuestMode::mAddRepopZeroEffectIfNeeded()
{
    notYet();
}

} // namespace Zyn
