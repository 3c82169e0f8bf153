#pragma once

#include "battle/store/BattleGlobals.h"
#include "game/core/records/TutorialDatabase.h"

/// What `TutorialQuestInitScene` starts next: a wave of the very first battle, with a lesson. That comes in a
/// file for each unit which a player may have begun with; who has begun without one gets the first.
inline void chooseFirstBattle(int32_t lesson)
{
    constexpr int32_t kFirstStarter = 2;
    TutorialDatabase& tutorial = *TutorialDatabase::getInstance();
    if (tutorial.getFirstCardId() == 0) tutorial.setFirstCardId(kFirstStarter);
    Zyn::globals().sTutorialMode = lesson;
}
