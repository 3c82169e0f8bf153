#include "server/rules/Materials.h"

namespace server {

bool isExchangeable(Account& account, const ItemKind& item)
{
    for (const ValueMediator offer : account.tables.get("item_exchange").getValue("offers")) {
        const Reward thing = *account.tables.reward(offer.getValue("get"));
        if (thing.type == item.type && thing.id == item.id) return true;
    }
    return false;
}

} // namespace server
