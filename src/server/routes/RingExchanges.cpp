// The two shops that take rings.

#include "server/api/Route.h"
#include "server/data/Levels.h"
#include "server/routes/Exchanges.h"
#include "server/rules/Rewards.h"

namespace server {

namespace {

enum Place { kRings = 7, kPlatinumRings = 8 };

const char* tabOf(const UnitKind* unit)
{
    if (!unit) return "item";
    return unit->isFood ? "frog" : "unit";
}

/// As it could become.
Object describeGrown(const UnitKind& kind)
{
    Unit grown = {.kind = &kind};
    grown.gainExp(UnitRules::expOfLevel(grown.lastLevel()));
    return overlaid(describe(Unit{.kind = &kind}),
                    Object{{"max_attack", grown.attack()}, {"max_hit_point", grown.hitPoint()}});
}

Object describe(Call& call, const Offer& offer)
{
    const UnitKind* unit =
        offer.thing.type == ContentType::kUnit ? call.tables.unit(offer.thing.id) : nullptr;
    Object described = describe(call.tables, offer.thing);
    described["id"] = offer.id;
    described["tab"] = tabOf(unit);
    described["item_name"] = described["text"];
    described["warning"] = warningBefore(call, offer.thing);
    described["ring_price"] = offer.price.quantity;
    described["month_max_count"] = offer.limit;
    described["month_exchange_count"] = offer.times;
    if (unit) {
        described["content"] = describeGrown(*unit);
        described["user_card"] = describe(Unit{.kind = unit});
    }
    return overlaid(std::move(described), copyOf(offer.line.getValue("row")));
}

template <Place place>
Answer shop(Call& call)
{
    Array items;
    for (const Offer& offer : offers(call))
        if (offer.place == place) items.push_back(describe(call, offer));
    const char* rings = place == kRings ? ContentType::kRing : ContentType::kPlatinumRing;
    const ValueMediator places = call.tables.get("exchange_places").getValue("places");
    return overlaid(Object{{"ring_quantity", owned(call, {rings})}, {"exchange_items", std::move(items)}},
                    copyOf(findById(places, place).getValue("shop")));
}

Answer buy(Call& call)
{
    return exchange(call, call.numbers[0]);
}

const Routes routes = {
    {"GET", "/ring_exchange_items/glim_rock", shop<kRings>},
    {"GET", "/ring_exchange_items/platinum", shop<kPlatinumRings>},
    {"POST", "/ring_exchange_items/#/exchange", buy},
};

} // namespace

} // namespace server
