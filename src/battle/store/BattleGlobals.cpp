#include "battle/store/BattleGlobals.h"

#include "battle/store/BattleRandom.h"
#include "battle/store/DungeonData.h"
#include "battle/store/MasterTables.h"
#include "battle/store/ResumeHooks.h"
#include "battle/store/TimeMeasure.h"

namespace Zyn {

void BattleGlobals::sAddFrequencyRatio()
{
    constexpr float kStep = 0.03f;
    if (sFrequencyRatio >= sFrequencyBase) return;
    sFrequencyRatio += kStep;
    sFrequencyValue = sFrequencySetting / sFrequencyRatio;
}

void BattleGlobals::sResetFrequencyRatio()
{
    sFrequencyRatio = 1;
    sFrequencyValue = sFrequencySetting;
}

BattleGlobals& globals()
{
    static BattleGlobals values;
    return values;
}

void forgetBattle()
{
    globals() = {};
    DungeonData::deleteData();
    DungeonData::forgetChoice();
    gFinalFinishData();
    gGetBattleZNFData().clear();
    forgetRandom();
    BattleScene_TimeMeasure::getInstance()->reset();
    if (resumeHooks().forgetCache) resumeHooks().forgetCache();
}

} // namespace Zyn
