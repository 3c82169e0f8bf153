#pragma once

#include "quest/map/StageMapInfo.h"

#include <string_view>

/// The first steps into a quest that the player has chosen.
namespace QuestEntry {

/// Begins a new session with it. `skipsFloorList`: a tower that was entered without its list of quests.
void setDungeonDataQuestInfo(const StageMapQuestInfo& quest, bool skipsFloorList = false);
/// Notes what the player has of the stage's drop targets and the quest's aims, to tell afterwards what is
/// new.
void noteProgress(const StageMapSpotInfo& spot);

/// A quest of a mode has a page of its own, which checks stamina and unit box itself.
bool belongsToMode(const StageMapQuestInfo& quest);
/// The name of the screen that follows the list.
std::string_view nextScreen(const StageMapQuestInfo& quest, bool hasScoringFile);

} // namespace QuestEntry
