#include "battle/resume/BattleResumeDatabase.h"

#include "battle/NotYet.h"
#include "battle/store/ResumeHooks.h"
#include "game/core/app/AppStep.h"

static const AppStep savesStarts(AppMoment::Launch, [] {
    Zyn::resumeHooks().saveStart = [](const std::string& answer, const DungeonData& session,
                                      const std::string& mtime) {
        BattleResumeDatabase::getInstance()->saveBattleStartData(answer, session, mtime);
    };
});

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

BattleResumeDatabase::Tower BattleResumeDatabase::GetTowerBattle()
{
    return Zyn::notYet(Tower());
}
