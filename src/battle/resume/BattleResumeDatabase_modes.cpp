#include "battle/resume/BattleResumeDatabase.h"

#include "battle/NotYet.h"

void BattleResumeDatabase::saveSentExecuteFlag(bool sent)
{
    Zyn::notYet();
}

bool BattleResumeDatabase::getSentExecuteFlag()
{
    return Zyn::notYet(false);
}

void BattleResumeDatabase::saveContinueTransaction(int64_t id)
{
    Zyn::notYet();
}

int64_t BattleResumeDatabase::getContinueTransaction()
{
    return Zyn::notYet(0);
}

void BattleResumeDatabase::saveBattleEndRequestKey(const std::string& key)
{
    Zyn::notYet();
}

std::string BattleResumeDatabase::loadBattleEndRequestKey()
{
    return Zyn::notYet(std::string{});
}

std::vector<int64_t> BattleResumeDatabase::getLimitBattleRepopUnits()
{
    return Zyn::notYet(std::vector<int64_t>{});
}

void BattleResumeDatabase::saveLimitBattleRepopUnitData(const std::vector<int64_t>& enemyIds)
{
    Zyn::notYet();
}

BattleResumeDatabase::Walls BattleResumeDatabase::getLimitBattleWalls()
{
    return Zyn::notYet(Walls{});
}

void BattleResumeDatabase::saveLimitBattleWallData(const Walls& walls)
{
    Zyn::notYet();
}

void BattleResumeDatabase::doResumeLimitBattleData()
{
    Zyn::notYet();
}

void BattleResumeDatabase::saveSoulPokerInitialInfo()
{
    Zyn::notYet();
}

void BattleResumeDatabase::saveSoulPokerMutableInfo(const Zyn::Constraints& constraints)
{
    Zyn::notYet();
}

void BattleResumeDatabase::loadSoulPokerMutableInfo(Zyn::Constraints& constraints)
{
    Zyn::notYet();
}

void BattleResumeDatabase::saveTimeAttackInfo()
{
    Zyn::notYet();
}

std::string BattleResumeDatabase::getBackgroundName()
{
    return Zyn::notYet(std::string{});
}

bool BattleResumeDatabase::getBackgroundFlip()
{
    return Zyn::notYet(false);
}

engine::Colour BattleResumeDatabase::getBackgroundColor()
{
    return Zyn::notYet(engine::kWhite);
}

void BattleResumeDatabase::clearBackgroundEffect()
{
    Zyn::notYet();
}
