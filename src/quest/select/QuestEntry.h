#pragma once

#include "quest/map/StageMapInfo.h"

#include <string_view>

/// The first steps into a quest that the player has chosen.
namespace QuestEntry {

/// Begins a new session with it. `skipsFloorList`: a tower that was entered without its list of quests.
void setDungeonDataQuestInfo(const StageMapQuestInfo& quest, bool skipsFloorList = false);
/// Notes which of the stage's drop targets the player has, to tell afterwards which is new. The start of the
/// quest does the same for its aims.
void noteProgress(const StageMapSpotInfo& spot);

/// A quest of a mode has a page of its own, which checks stamina and unit box itself.
bool belongsToMode(const StageMapQuestInfo& quest);
/// The name of the screen that follows the list.
std::string_view nextScreen(const StageMapQuestInfo& quest, bool hasScoringFile);

} // namespace QuestEntry
