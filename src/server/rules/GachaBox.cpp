/*
 * Works out what is in a player's box instead of storing it. The table "gachas" gives the number
 * of units of each rarity, and the count of refills decides where in the list of units a filling
 * begins. Only that count and the units taken since are in the store. loadBox() puts the two
 * together; takeFromBox() and refillBox() change the store alone, so a box loaded earlier doesn't
 * show their effect.
 */
#include "server/rules/GachaBox.h"

#include "server/rules/Gachas.h"

#include <algorithm>
#include <numeric>

namespace server {

namespace {

const StoreTables
    tables("gacha boxes",
           {
               "CREATE TABLE gacha_boxes (player INTEGER PRIMARY KEY, refills INTEGER NOT NULL)",
               "CREATE TABLE gacha_box_units (player INTEGER, unit INTEGER, taken INTEGER NOT NULL,"
               " PRIMARY KEY (player, unit))",
           });

/// The units of one rarity, each as often as they go around. Every filling begins where the last one ended.
void fill(GachaBox& box, const std::vector<const UnitKind*>& units, int64_t amount)
{
    // Also keeps the remainder below from dividing by zero.
    if (units.empty()) return;
    // The search for a repeated unit covers just the entries that this call adds.
    const size_t first = box.entries.size();
    for (int64_t i = 0; i < amount; ++i) {
        // With 5 units and an amount of 3, the first filling takes units 0, 1 and 2, the next one
        // 3, 4 and 0. With an amount of 7, two units are in it twice. The same box comes out at
        // each load only while the list, its order and the amount stay the same.
        const UnitKind* unit = units[static_cast<size_t>((box.refills * amount + i) % std::ssize(units))];
        const auto found =
            std::find_if(box.entries.begin() + static_cast<ptrdiff_t>(first), box.entries.end(),
                         [&](const GachaBox::Entry& entry) { return entry.unit == unit; });
        if (found == box.entries.end())
            box.entries.push_back({unit, 1});
        else
            ++found->all;
    }
}

} // namespace

int64_t GachaBox::size() const
{
    return std::accumulate(entries.begin(), entries.end(), int64_t{0},
                           [](int64_t sum, const Entry& entry) { return sum + entry.all; });
}

int64_t GachaBox::left() const
{
    return std::accumulate(entries.begin(), entries.end(), int64_t{0},
                           [](int64_t sum, const Entry& entry) { return sum + entry.left(); });
}

GachaBox loadBox(Account& account)
{
    const int64_t player = account.player.id;
    const ValueMediator amounts = account.tables.get("gachas").getValue("box");
    GachaBox box = {.refills =
                        account.store.number("SELECT refills FROM gacha_boxes WHERE player = ?", player)};
    // The order of these calls is the order of the entries, the rarest first.
    fill(box, gachaUnits(account.tables, UnitKind::kSSR), amounts.getValue("SSR").asInteger());
    fill(box, gachaUnits(account.tables, UnitKind::kSR), amounts.getValue("SR").asInteger());
    fill(box, gachaUnits(account.tables, UnitKind::kR), amounts.getValue("R").asInteger());

    Rows rows = account.store.rows("SELECT unit, taken FROM gacha_box_units WHERE player = ?", player);
    while (rows.next())
        for (GachaBox::Entry& entry : box.entries)
            if (entry.unit->number == rows.number("unit"))
                entry.taken = std::min(rows.number("taken"), entry.all);
    return box;
}

void takeFromBox(Account& account, const UnitKind& unit)
{
    // The first unit of a kind creates its row, later ones raise it.
    account.store.run("INSERT INTO gacha_box_units VALUES (?, ?, 1)"
                      " ON CONFLICT DO UPDATE SET taken = taken + 1",
                      account.player.id, unit.number);
}

void refillBox(Account& account)
{
    const int64_t player = account.player.id;
    // What was taken belongs to the old filling. If it stayed, units that are in both would be
    // missing from the new one.
    account.store.run("DELETE FROM gacha_box_units WHERE player = ?", player);
    // The first filling has no row and counts as 0, so the first refill stores 1.
    account.store.run("INSERT INTO gacha_boxes VALUES (?, 1) ON CONFLICT DO UPDATE SET refills = refills + 1",
                      player);
}

} // namespace server
