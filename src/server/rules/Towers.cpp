#include "server/rules/Towers.h"

namespace server {

namespace {

const StoreTables
    tables("towers",
           {"CREATE TABLE tower_floors (player INTEGER, quest INTEGER, PRIMARY KEY (player, quest))"});

} // namespace

bool isTowerFloor(const Quest& quest)
{
    return quest.stage->teams() == Stage::Teams::OnePerFloor;
}

bool isFloorCleared(Account& account, const Quest& floor)
{
    return account.store.number("SELECT COUNT(*) FROM tower_floors WHERE player = ? AND quest = ?",
                                account.player.id, floor.id) > 0;
}

bool isFloorOpen(Account& account, const Quest& floor)
{
    return floor.number == 1 || isFloorCleared(account, floor.stage->quests.at(floor.number - 2));
}

void clearFloor(Account& account, const Quest& floor)
{
    account.store.run("INSERT OR REPLACE INTO tower_floors VALUES (?, ?)", account.player.id, floor.id);
}

void giveUpFrom(Account& account, const Quest& floor)
{
    for (const Quest& each : floor.stage->quests)
        if (each.number >= floor.number)
            account.store.run("DELETE FROM tower_floors WHERE player = ? AND quest = ?", account.player.id,
                              each.id);
}

} // namespace server
