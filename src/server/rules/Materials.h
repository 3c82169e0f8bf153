#pragma once

#include "server/rules/Account.h"

namespace server {

/// Whether other things can be given for one of these.
bool isExchangeable(Account& account, const ItemKind& item);

} // namespace server
