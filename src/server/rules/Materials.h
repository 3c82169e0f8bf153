#pragma once

#include "server/rules/Account.h"

namespace server {

/// Whether other things can be given for one of these.
bool isExchangeable(Account& account, const ItemKind& item);

/// Whether it's a potion or book that none of the player's units can take now, or a promotion that would raise
/// nobody's rank.
bool isUseless(Account& account, const Reward& thing);

} // namespace server
