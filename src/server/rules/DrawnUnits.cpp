#include "server/rules/DrawnUnits.h"

#include "server/rules/Rewards.h"

namespace server {

namespace {

/// The game tells of its ring then, too.
Object breakLimit(Account& account, const Unit& before)
{
    Unit after = before;
    ++after.limitBreaks;
    saveUnit(account, after);
    return {{"before_master_user_card", describe(before)},
            {"after_master_user_card", describe(after)},
            {"got_ring_quantity", 1},
            {"materials", Array()}};
}

} // namespace

DrawnUnits giveDrawn(Account& account, const std::vector<const UnitKind*>& units)
{
    DrawnUnits drawn;
    for (const UnitKind* unit : units) {
        for (const Arrival& arrival : give(account, {ContentType::kUnit, unit->number}).units) {
            Object card = describe(arrival);
            card["did_not_have"] = arrival.isNew;
            if (arrival.becameRing && arrival.unit.limitBreaks < arrival.unit.kind->limitBreaks)
                card["limit_break_changes"] = breakLimit(account, arrival.unit);
            else if (arrival.becameRing)
                ++drawn.rings;
            drawn.cards.push_back(std::move(card));
        }
    }
    return drawn;
}

} // namespace server
