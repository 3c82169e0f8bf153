#include "server/rules/Materials.h"

namespace server {

bool isExchangeable(Account& account, const ItemKind& item)
{
    for (const ValueMediator offer : account.tables.get("item_exchange").getValue("offers"))
        if (account.tables.reward(offer.getValue("get"))->isSameThing({item.type, item.id})) return true;
    return false;
}

} // namespace server
