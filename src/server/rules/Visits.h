#pragma once

#include "server/rules/Account.h"

#include <string>

namespace server {

/// Whoever registers from now on begins as this prepared player, not as the "newcomer" of the table
/// "service". False when there is none of this name.
bool chooseNewcomer(Store& store, const Tables& tables, const std::string& name);
/// Makes a new player. False when their file is faulty.
[[nodiscard]] bool welcome(Account& account, const std::string& installationKey);

/// The first visit of a game day counts as a login and brings the day's bonuses; the others change nothing.
void countVisit(Account& account);

/// The player's own record, as every "current_user" holds it: the game keeps it whole.
Object currentUser(Account& account);

/// The login bonuses that the player has to see, for the home screen. Empty without any.
Array bonusesToShow(Account& account);
void hideBonus(Account& account, int64_t campaign);

} // namespace server
