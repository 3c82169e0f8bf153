#pragma once

#include "game/core/records/UserDeckData.h"

/// What lies behind the rows of the units' menu. Missions lead there, too.
namespace UnitRows {

/// By the rows' tags.
enum Row {
    kUnitList = 4,
    kItems = 5,
    kFusion = 6,
    kLimitBreak = 7,
    kAbilitySlots = 8,
    kTeams = 9,
    kCharacterBattle = 10,
    kUnitSale = 11,
    kBreakSkills = 12,
    kVariableSlots = 13,
    kAssistSlots = 14,
};

/// Covers the menu. The first visit of some screens is a lesson. The lists show all units then; only those of
/// variable and assist slots keep the filter that the player has set there.
void open(int row);
/// The same for the teams of this kind.
void openTeams(UserDeckData::Kind kind);

} // namespace UnitRows
