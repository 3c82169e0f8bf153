#include "battle/flow/Moments.h"

namespace Zyn {

void MoveMoment::restart()
{
    restartFrames();
    renewSmashes();
    taps = stateSkillTaps = smashPopsDue = 0;
    linkFiredOnce = autoSmash = skillMissShown = false;
    forcedSmashTarget = nullptr;
    endedSkills.clear();
    enemyTapBlocked = enemyTapAnswered = false;
}

void MoveMoment::renewSmashes()
{
    tapUsed = smashStopped = comboSmashArmed = smashCostDue = false;
    moreSmashes = comboSmashes = costSmashes = 0;
}

void ActionMoment::mAddActionDeathCount(kBattleSideId side)
{
    if (const auto index = static_cast<size_t>(side); index < deaths_.size()) ++deaths_[index];
}

int ActionMoment::mGetActionDeathCount(kBattleSideId side) const
{
    const auto index = static_cast<size_t>(side);
    return index < deaths_.size() ? deaths_[index] : 0;
}

void ActionMoment::resetCounts()
{
    mCountData.mInit();
    mActionDamageTotal = 0;
}

void ActionMoment::resetAllCounts()
{
    resetCounts();
    stops = evasions = comboStep = 0;
    comboModSkills.clear();
}

void ActionMoment::forgetHits()
{
    skillHits.clear();
    plainHitUnits.clear();
}

void ActionMoment::forgetSkills()
{
    forgetHits();
    usedSkills.clear();
    skillUses.clear();
    shownSkillNames.clear();
    shownCutins.clear();
}

void ActionMoment::allowStopAgain()
{
    allowAgain(Once::MoveStop);
    allowAgain(Once::BeforeActionEnd);
    stops = 0;
}

void TurnMoment::advance()
{
    allowAllAgain();
    mTurnFirstActors.clear();
    ++mTurnNumber;
    previousKills = kills;
    kills = actionsAlone = 0;
}

} // namespace Zyn
