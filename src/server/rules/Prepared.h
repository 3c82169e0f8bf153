#pragma once

#include "server/rules/Account.h"

#include <string>
#include <string_view>

// Players who are made rather than played: the files in players/ of the tables, and the commands with which
// those and player scripts change a player. A text that is returned says what is wrong, and is empty when
// nothing is.

namespace server {

/// Makes the player of the account what the file of this name says.
std::string preparePlayer(Account& account, const std::string& name);

/// Changes the player by the game's own rules:
///
///     give TYPE [ID] N     a reward: "give coins 500", "give stone 2 3", "give unit 45 1"
///     send TYPE [ID] N     the same into the gift box
///     set TYPE [ID] N      exactly so many, of anything but units
///     set rank 12          also: stamina, capacity (of the unit box)
///     set cleared 1100203  a quest or a stage, and all that lead to it, without their rewards
///     set level 30         of every unit, as far as it can grow
///     set done win_quest 3 as if the player had done it so often, in the words of `Deeds`
///     set days_away 30     since the last visit
///     set ranking 900      the points in the ranking of the week of the last visit
///     set terms 0          the version of the terms that the player has agreed to
///     set tutorial 1       the player has all lessons before them
///     has TYPE [ID] N      only checks; also: stamina, rank, exp, gifts, and "has clears 1100201 1"
std::string runCommand(Account& account, std::string_view line);

/// Whoever registers from now on begins as this prepared player, not as the "newcomer" of the table
/// "service".
void chooseNewcomer(Store& store, const std::string& name);
/// Keeps a command for whoever registers next.
void keepForNewcomer(Store& store, std::string_view line);
/// Makes and stores a new player, who is the account's from then on.
std::string welcome(Account& account, const std::string& installationKey);

} // namespace server
