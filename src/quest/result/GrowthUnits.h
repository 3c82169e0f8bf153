#pragma once

#include "battle/store/DungeonData.h"

/// What the quest did for the members of the team, ready to be shown.
namespace GrowthUnits {

using Unit = DungeonData::GrowthUnit;

/// In the team's order, with what the team knows of each.
std::vector<Unit> setGrowthUnitsData(DungeonData& session);

/// One kind of a character's lines; one empty line when it has none.
std::vector<std::string> serifsOf(int32_t characterId, const char* kind = "offense_serifs");
const std::string& anyOf(const std::vector<std::string>& serifs);

inline bool isLevelUp(const Unit& unit)
{
    return unit.level.after > unit.level.before;
}

inline bool isCommandSkillLevelUp(const Unit& unit)
{
    return unit.commandSkillLevel.after > unit.commandSkillLevel.before;
}

} // namespace GrowthUnits
