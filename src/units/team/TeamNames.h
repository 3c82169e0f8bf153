#pragma once

#include "game/core/records/UserDeckInfo.h"

#include <string>

/// What the screens call a team.
namespace TeamNames {

/// One that the player hasn't named is called by its number, from 1.
std::string nameOf(const UserDeckInfo& team, int number);
std::string convertCharacterBattleDeckName(std::string rank);

} // namespace TeamNames
