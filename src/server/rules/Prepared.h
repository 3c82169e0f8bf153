#pragma once

#include "server/rules/Account.h"

#include <string>
#include <string_view>

// Players who are made rather than played: the files in players/ of the tables, and the commands with which
// those and player scripts change a player. All return what is wrong, or an empty text.

namespace server {

/// Makes the player of the account what the file of this name says.
std::string preparePlayer(Account& account, const std::string& name);

/// "TYPE [ID] N" gives a reward as the game would: "coins 500", "stone 2 3", "unit 45 1".
std::string giveByCommand(Account& account, std::string_view words);

/// "FIELD VALUE":
///
///     rank 12          stamina 0       capacity 10 (of the unit box)
///     cleared 1100203  a quest or a stage, and all that lead to it, without their rewards
///     level 30         of every unit, as far as it can grow
///     days_away 30     since the last visit
///     coins 0          exactly so many of anything that `give` takes, but units
std::string setByCommand(Account& account, std::string_view words);

} // namespace server
