#include "battle/resume/BattleResumeDatabase.h"

#include "battle/NotYet.h"

void BattleResumeDatabase::saveUnitData(Zyn::Battle& battle, ZynBattleData* actor, SavePoint point)
{
    Zyn::notYet();
}

void BattleResumeDatabase::loadBattleLeaderSkillCount(Zyn::Battle& battle, bool fresh)
{
    Zyn::notYet();
}

std::optional<int32_t> BattleResumeDatabase::getBattleSkillCountQuestContinuation(int32_t skillId,
                                                                                  int64_t userCardId)
{
    return Zyn::notYet(std::optional<int32_t>{});
}

void BattleResumeDatabase::clearBattleSkillCountQuestContinuation()
{
    Zyn::notYet();
}
