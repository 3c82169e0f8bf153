#include "server/rules/FestivalBattle.h"

#include <algorithm>

namespace server {

namespace {

const StoreTables tables("festivals",
                         {"CREATE TABLE festival_fighters (player INTEGER, festival INTEGER, unit INTEGER)",
                          "CREATE TABLE festival_wins (player INTEGER, festival INTEGER, monday INTEGER,"
                          " wins INTEGER NOT NULL, PRIMARY KEY (player, festival, monday))",
                          // Whether the unit has paid for the try that is being fought.
                          "ALTER TABLE festival_fighters ADD COLUMN has_paid INTEGER NOT NULL DEFAULT 0"});

} // namespace

void beginFestivalBattle(Account& account, int64_t festival, const std::vector<Unit>& fighters)
{
    leaveFestivalBattle(account);
    for (const Unit& unit : fighters)
        account.store.run("INSERT INTO festival_fighters VALUES (?, ?, ?, 0)", account.player.id, festival,
                          unit.id);
}

std::vector<Unit> festivalFighters(Account& account, int64_t festival)
{
    std::vector<Unit> fighters;
    Rows rows = account.store.rows("SELECT unit FROM festival_fighters WHERE player = ? AND festival = ?",
                                   account.player.id, festival);
    while (rows.next())
        if (const std::optional<Unit> unit = loadUnit(account, rows.number("unit")))
            fighters.push_back(*unit);
    return fighters;
}

bool payForFestivalTry(Account& account, int64_t festival)
{
    std::vector<Unit> fighters = festivalFighters(account, festival);
    for (Unit& unit : fighters) {
        const bool pays = unit.lifePoints() > 0;
        account.store.run("UPDATE festival_fighters SET has_paid = ? WHERE player = ? AND unit = ?", pays,
                          account.player.id, unit.id);
        if (!pays) continue;
        ++unit.spentLifePoints;
        saveUnit(account, unit);
    }
    return std::ranges::any_of(fighters, [](const Unit& unit) { return unit.lifePoints() > 0; });
}

void endFestivalBattle(Account& account)
{
    account.store.run("DELETE FROM festival_fighters WHERE player = ?", account.player.id);
}

void leaveFestivalBattle(Account& account)
{
    Rows paid = account.store.rows("SELECT unit FROM festival_fighters WHERE player = ? AND has_paid",
                                   account.player.id);
    while (paid.next())
        returnLifePoints(account, paid.number("unit"), 1);
    endFestivalBattle(account);
}

} // namespace server
