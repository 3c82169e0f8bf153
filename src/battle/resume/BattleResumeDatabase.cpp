#include "battle/resume/BattleResumeDatabase.h"

#include "battle/NotYet.h"

void BattleResumeDatabase::saveBattleStartData(const std::string& answer, const DungeonData& session,
                                               const std::string& mtime)
{
    Zyn::notYet();
}

bool BattleResumeDatabase::hasResumeData()
{
    return Zyn::notYet(false);
}

std::string BattleResumeDatabase::getBattleStartJson()
{
    return Zyn::notYet(std::string{});
}

std::string BattleResumeDatabase::getBattleStartMTime()
{
    return Zyn::notYet(std::string{});
}

void BattleResumeDatabase::saveBattleRoundCount(int32_t count)
{
    Zyn::notYet();
}

void BattleResumeDatabase::startResume()
{
    Zyn::notYet();
}

ZynBattleData* BattleResumeDatabase::doResume(Zyn::Battle& battle)
{
    return Zyn::notYet<ZynBattleData*>(nullptr);
}

void BattleResumeDatabase::clearData()
{
    Zyn::notYet();
}
