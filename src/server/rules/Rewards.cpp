/*
 * Moves things into and out of a player's possession. Money, diamonds and friend points are
 * counters in the player's record, units have their own table, and all else lies in the table
 * "items". give() works out the room, adds what fits and sends the rest to the gift box; take()
 * compares the price with what is owned before it subtracts. The counters are changed only in the
 * Player in memory; nothing here writes that record to the store.
 */
#include "server/rules/Rewards.h"

#include "server/rules/Calendar.h"
#include "server/rules/Gifts.h"

#include <algorithm>

namespace server {

using namespace ContentType;

namespace {

const StoreTables
    tables("items",
           {
               "CREATE TABLE items (player INTEGER, type TEXT, item INTEGER, quantity INTEGER NOT NULL,"
               " PRIMARY KEY (player, type, item))",
           });

const char kDidNotFit[] = "もちきれなかった おくりもの";

/// Where the player's own record counts the type; null for what lies among the items.
int64_t* counterOf(Player& player, std::string_view type)
{
    if (type == kMoney) return &player.money;
    if (type == kDiamond) return &player.freeDiamonds;
    if (type == kBoughtDiamond) return &player.paidDiamonds;
    if (type == kFriendPoint) return &player.friendPoints;
    return nullptr;
}

// Checks nothing: give() has limited the amount to the room, and take() passes a negative one
// after looking at what is owned. The first item of a kind makes a row, later ones add to it.
void change(Account& account, const Reward& thing, int64_t amount)
{
    if (int64_t* counter = counterOf(account.player, thing.type))
        *counter += amount;
    else
        account.store.run("INSERT INTO items VALUES (?, ?, ?, ?)"
                          " ON CONFLICT DO UPDATE SET quantity = quantity + excluded.quantity",
                          account.player.id, thing.type, thing.id, amount);
}

/// How many more of it the player can have. Of what the tables don't know, none.
int64_t roomFor(Account& account, const Reward& reward)
{
    if (reward.type != kUnit) {
        const ItemKind* item = account.tables.item(reward.type, reward.id);
        // With at most 999 and 990 owned there is room for 9. Owning more than the limit gives 0,
        // not a negative room.
        return item ? std::max<int64_t>(item->most - owned(account, reward), 0) : 0;
    }
    const UnitKind* kind = account.tables.unit(reward.id);
    if (!kind) return 0;
    // A box for 100 that holds 98 takes 2 more pieces of food, but any number of copies of one
    // fighter. When it is full, only copies of fighters that the player already has still fit.
    const int64_t places = std::max<int64_t>(account.player.unitCapacity - countUnits(account), 0);
    // All copies of a fighter share one place.
    return !kind->isFood && (places > 0 || findUnit(account, kind->number)) ? INT64_MAX : places;
}

Arrival merge(Account& account, const Unit& first)
{
    // `before` stays as it was, and only `unit` is raised, so describe() can tell the difference.
    // At the highest rank the two remain equal.
    Arrival arrival = {first, first, false, first.rank >= UnitRules::kHighestRank};
    if (arrival.becameRing) {
        // Through give(), so that a ring that finds no room goes to the gift box like any other
        // reward.
        give(account, {kRing});
    } else {
        ++arrival.unit.rank;
        saveUnit(account, arrival.unit);
    }
    return arrival;
}

Arrival receive(Account& account, const UnitKind& kind)
{
    if (const std::optional<Unit> first = findUnit(account, kind.number); first && !kind.isFood)
        return merge(account, *first);
    // Asked before the unit is added, so that the unit itself can't count as the earlier meeting.
    const bool isNew = !hasMet(account, kind.number);
    const Unit unit = addUnit(account, {.kind = &kind, .obtainedDay = Calendar::today()});
    return {unit, unit, isNew};
}

} // namespace

int64_t owned(Account& account, const Reward& thing)
{
    // Must come before counterOf(), which knows only the free diamonds under this type; here free
    // and bought ones count together.
    if (thing.type == kDiamond) return account.player.diamonds();
    if (const int64_t* counter = counterOf(account.player, thing.type)) return *counter;
    if (thing.type == kUnit)
        return account.store.number("SELECT COUNT(*) FROM units WHERE player = ? AND number = ?",
                                    account.player.id, thing.id);
    return account.store.number("SELECT quantity FROM items WHERE player = ? AND type = ? AND item = ?",
                                account.player.id, thing.type, thing.id);
}

bool fits(Account& account, const Reward& reward)
{
    return reward.quantity <= roomFor(account, reward);
}

Given give(Account& account, const Reward& reward)
{
    if (reward.quantity < 1) return {};
    // Of 5 with room for 3, 3 are added and 2 wait. An id that the tables don't know has no room,
    // so all of it waits.
    const int64_t fitting = std::min(reward.quantity, roomFor(account, reward));
    Given given = {.waiting = reward.quantity - fitting};
    if (reward.type != kUnit) {
        change(account, reward, fitting);
    } else if (const UnitKind* kind = account.tables.unit(reward.id)) {
        const Unit waiting = {.kind = kind};
        // One after the other, as each copy changes what the next one meets: of three copies of a
        // new fighter, the first is added and the other two merge into it. Those that don't fit
        // are listed too, with id 0.
        for (int64_t i = 0; i < reward.quantity; ++i)
            given.units.push_back(i < fitting ? receive(account, *kind) : Arrival{waiting, waiting});
    }
    if (given.waiting > 0) sendGift(account, {reward.type, reward.id, given.waiting}, kDidNotFit);
    return given;
}

bool take(Account& account, const Reward& price)
{
    if (price.type == kDiamond) return account.player.payDiamonds(price.quantity);
    // A negative price is refused because subtracting it would add to what the player has.
    if (price.type == kUnit || price.quantity < 0 || price.quantity > owned(account, price)) return false;
    change(account, price, -price.quantity);
    return true;
}

Object describeInDetail(const Tables& tables, const Reward& reward)
{
    Object described = describe(tables, reward);
    // The type is checked as well, because an item may have the same id as a unit.
    if (const UnitKind* kind = tables.unit(reward.id); kind && reward.type == ContentType::kUnit)
        described["card_info"] = describe(Unit{.kind = kind}); // as it comes
    return described;
}

Object describe(const Arrival& arrival)
{
    // The rank gained is the number of merges: 1 for a copy that merged, 0 for a new unit or one
    // that became a ring.
    return overlaid(describe(arrival.unit),
                    Object{{"new_card", arrival.isNew},
                           {"auto_composition_times", arrival.unit.rank - arrival.before.rank},
                           {"changes", describeChanges(arrival.before, arrival.unit)}});
}

} // namespace server
