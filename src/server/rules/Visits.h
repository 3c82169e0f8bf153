#pragma once

#include "server/data/Json.h"

namespace server {

struct Call;

/// Makes a new player and gives them what the table "newcomer" lists: a team, money, items.
void welcome(Call& call, const std::string& installationKey);

/// The first visit of a game day counts as a login and brings the day's bonuses; the others change nothing.
void countVisit(Call& call);

/// The player's own record, as every "current_user" holds it: the game keeps it whole.
Object currentUser(Call& call);

/// The login bonuses that the player has to see, for the home screen. Empty without any.
Array bonusesToShow(Call& call);
void hideBonus(Call& call, int64_t campaign);

} // namespace server
