#pragma once

#include "server/rules/Account.h"

namespace server {

/// The first visit of a game day counts as a login and brings the day's bonuses; the others change nothing.
/// True when it has also brought soul chips back.
bool countVisit(Account& account);

/// As if the player had last come so many days ago.
void setDaysAway(Account& account, int64_t days);
/// As if the player had come on so many days of each login bonus, without what they bring.
void setBonusDays(Account& account, int64_t days);

/// Whether the game has ended for good, for all players. Who still has bought diamonds gets a number then
/// with which their price comes back.
bool isServiceClosed(Store& store);
void closeService(Store& store, bool isClosed);

/// The player's own record, as every "current_user" holds it: the game keeps it whole.
Object currentUser(Account& account);

/// What the home screen tells a player who has come back after a long time, once for each of the gifts. Empty
/// for all others.
Object describeComeback(Account& account);

/// The login bonuses that the player has to see, for the home screen. Empty without any.
Array bonusesToShow(Account& account);
void hideBonus(Account& account, int64_t campaign);

} // namespace server
