#include "server/rules/Towers.h"

#include "server/rules/Calendar.h"

#include <algorithm>

namespace server {

namespace {

const StoreTables
    tables("towers",
           {"CREATE TABLE tower_floors (player INTEGER, quest INTEGER, PRIMARY KEY (player, quest))",
            "ALTER TABLE tower_floors ADD COLUMN unaided INTEGER NOT NULL DEFAULT 0",
            "CREATE TABLE tower_tries (player INTEGER, quest INTEGER, PRIMARY KEY (player, quest))",
            "CREATE TABLE tower_climbs (player INTEGER, stage INTEGER, area INTEGER, best INTEGER,"
            " moved_back_at INTEGER, PRIMARY KEY (player, stage))",
            "CREATE TABLE tower_resting (player INTEGER, stage INTEGER, number INTEGER)"});

/// The weeks of the requiem tower begin with the game's Saturdays.
int64_t weekOf(int64_t time)
{
    constexpr int64_t kFirstSaturday = 2;
    return (Calendar::dayOf(time) - kFirstSaturday) / 7;
}

} // namespace

// --- A tower of floors

bool isTowerFloor(const Quest& quest)
{
    return quest.stage->teams() == Stage::Teams::OnePerFloor;
}

bool isFloorCleared(Account& account, const Quest& floor)
{
    return account.store.number("SELECT COUNT(*) FROM tower_floors WHERE player = ? AND quest = ?",
                                account.player.id, floor.id) > 0;
}

bool isFloorClearedUnaided(Account& account, const Quest& floor)
{
    return account.store.number("SELECT unaided FROM tower_floors WHERE player = ? AND quest = ?",
                                account.player.id, floor.id) > 0;
}

bool isFloorOpen(Account& account, const Quest& floor)
{
    return floor.number == 1 || isFloorCleared(account, floor.stage->quests.at(floor.number - 2));
}

void clearFloor(Account& account, const Quest& floor, bool unaided)
{
    account.store.run("INSERT OR REPLACE INTO tower_floors VALUES (?, ?, ?)", account.player.id, floor.id,
                      unaided);
}

void giveUpFrom(Account& account, const Quest& floor)
{
    for (const Quest& each : floor.stage->quests)
        if (each.number >= floor.number)
            account.store.run("DELETE FROM tower_floors WHERE player = ? AND quest = ?", account.player.id,
                              each.id);
}

bool hasTried(Account& account, const Quest& floor)
{
    return account.store.number("SELECT COUNT(*) FROM tower_tries WHERE player = ? AND quest = ?",
                                account.player.id, floor.id) > 0;
}

bool beginFirstTry(Account& account, const Quest& floor)
{
    if (hasTried(account, floor)) return false;
    account.store.run("INSERT INTO tower_tries VALUES (?, ?)", account.player.id, floor.id);
    return true;
}

void climbTo(Account& account, const Quest& quest)
{
    if (isTowerFloor(quest))
        for (int number = 1; number <= quest.number; ++number)
            clearFloor(account, quest.stage->quests.at(number - 1), true);
    if (isRequiemTower(*quest.stage))
        saveClimb(account, *quest.stage, {.area = quest.number + 1, .best = quest.number});
}

// --- The requiem tower

bool isRequiemTower(const Stage& stage)
{
    return stage.teams() == Stage::Teams::OneForAll;
}

bool Climb::mayMoveBack() const
{
    return weekOf(movedBackAt) != weekOf(Calendar::now());
}

int64_t areaInterval(const Stage& tower)
{
    return std::max<int64_t>(tower.line.getValue("area_interval").asInteger(), 1);
}

bool Climb::canReturnTo(int64_t earlier, const Stage& tower) const
{
    return earlier >= 1 && earlier < area && (earlier == 1 || earlier % areaInterval(tower) == 0);
}

Climb loadClimb(Account& account, const Stage& tower)
{
    Rows row = account.store.rows("SELECT * FROM tower_climbs WHERE player = ? AND stage = ?",
                                  account.player.id, tower.id);
    return row.next() ? Climb{row.number("area"), row.number("best"), row.number("moved_back_at")} : Climb();
}

void saveClimb(Account& account, const Stage& tower, const Climb& climb)
{
    account.store.run("INSERT OR REPLACE INTO tower_climbs VALUES (?, ?, ?, ?, ?)", account.player.id,
                      tower.id, climb.area, climb.best, climb.movedBackAt);
}

const Quest& areaOf(const Climb& climb, const Stage& tower)
{
    return tower.quests.at(std::min(static_cast<size_t>(climb.area), tower.quests.size()) - 1);
}

std::set<int64_t> loadResting(Account& account, const Stage& tower)
{
    std::set<int64_t> numbers;
    Rows rows = account.store.rows("SELECT number FROM tower_resting WHERE player = ? AND stage = ?",
                                   account.player.id, tower.id);
    while (rows.next())
        numbers.insert(rows.number("number"));
    return numbers;
}

void saveResting(Account& account, const Stage& tower, const std::set<int64_t>& numbers)
{
    account.store.run("DELETE FROM tower_resting WHERE player = ? AND stage = ?", account.player.id,
                      tower.id);
    for (const int64_t number : numbers)
        account.store.run("INSERT INTO tower_resting VALUES (?, ?, ?)", account.player.id, tower.id, number);
}

} // namespace server
