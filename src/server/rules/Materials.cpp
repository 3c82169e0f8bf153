#include "server/rules/Materials.h"

#include "server/rules/SlotChanges.h"

#include <algorithm>

namespace server {

namespace {

bool changesSlots(const Reward& thing, const Unit& unit)
{
    for (const SlotChange* change : {&kVariableSlots, &kAssistSlot})
        if (change->fits(unit) && change->material(unit).isSameThing(thing)) return true;
    return false;
}

bool raisesRank(const UnitKind& food, const Unit& unit)
{
    return food.promotes(*unit.kind) && !unit.kind->isFood && unit.rank < UnitRules::kHighestRank;
}

} // namespace

bool isExchangeable(Account& account, const ItemKind& item)
{
    for (const ValueMediator offer : account.tables.get("item_exchange").getValue("offers"))
        if (account.tables.reward(offer.getValue("get"))->isSameThing({item.type, item.id})) return true;
    return false;
}

bool isUseless(Account& account, const Reward& thing)
{
    const UnitKind* unit = thing.type == ContentType::kUnit ? account.tables.unit(thing.id) : nullptr;
    const bool isPromotion = unit && unit->foodRanks > 0;
    if (!isPromotion && thing.type != ContentType::kPotion && thing.type != ContentType::kBook) return false;
    return std::ranges::none_of(loadUnits(account), [&](const Unit& own) {
        return isPromotion ? raisesRank(*unit, own) : changesSlots(thing, own);
    });
}

} // namespace server
