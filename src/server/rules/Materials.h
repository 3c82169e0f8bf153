#pragma once

#include "server/data/Descriptions.h"
#include "server/rules/Account.h"

namespace server {

/// Whether other things can be given for one of these.
bool isExchangeable(Account& account, const ItemKind& item);

} // namespace server
