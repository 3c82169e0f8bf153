#pragma once

#include "battle/store/DungeonData.h"

#include <string>

/// What the start button decides.
namespace StartRules {

/// The scene of the story that comes before the quest; empty for none.
std::string sceneBefore(const DungeonData::QuestInfo& quest);

} // namespace StartRules
