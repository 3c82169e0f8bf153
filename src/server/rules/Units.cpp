#include "server/rules/Units.h"

#include "server/rules/Calendar.h"

#include <algorithm>

namespace server {

const StoreTables unitTables(
    "units",
    {
        "CREATE TABLE units (id INTEGER PRIMARY KEY, player INTEGER NOT NULL, number INTEGER NOT NULL,"
        " exp INTEGER NOT NULL, limit_breaks INTEGER NOT NULL, updated_at INTEGER NOT NULL,"
        " obtained_day INTEGER NOT NULL)",
        "CREATE INDEX units_of_player ON units (player, updated_at)",
        "CREATE TABLE teams (player INTEGER, place INTEGER, name TEXT, unit_1 INTEGER, unit_2 INTEGER,"
        " unit_3 INTEGER, unit_4 INTEGER, PRIMARY KEY (player, place))",
    });

namespace {

/// How much a unit gains from the first to its last level, in parts of where it began.
constexpr int64_t kGrowth = 2;
/// Levels that each limit break adds to the last one.
constexpr int kLevelsPerBreak = 5;
constexpr int kLifePoints = 3;
constexpr int64_t kMoneyPerLifePoint = 500;

int lastLevel(const Unit& unit)
{
    return unit.kind->maxLevel + kLevelsPerBreak * unit.limitBreaks;
}

int64_t grown(int64_t begin, const Unit& unit)
{
    return begin + begin * kGrowth * (unit.level() - 1) / std::max(unit.kind->maxLevel - 1, 1);
}

} // namespace

int64_t UnitRules::expOfLevel(int level)
{
    constexpr int64_t kStep = 60;
    return kStep * level * (level - 1) / 2;
}

int Unit::level() const
{
    int level = 1;
    while (level < lastLevel(*this) && UnitRules::expOfLevel(level + 1) <= exp)
        ++level;
    return level;
}

int64_t addUnit(Store& store, const Tables& tables, int64_t player, int64_t number, int level,
                int64_t obtainedDay)
{
    if (!tables.unit(number)) return 0;
    store.run("INSERT INTO units (player, number, exp, limit_breaks, updated_at, obtained_day)"
              " VALUES (?, ?, ?, 0, ?, ?)",
              player, number, UnitRules::expOfLevel(level), Calendar::now(), obtainedDay);
    return store.newId();
}

std::vector<Unit> loadUnits(Store& store, const Tables& tables, int64_t player, int64_t since)
{
    std::vector<Unit> units;
    Rows rows =
        store.rows("SELECT * FROM units WHERE player = ? AND updated_at >= ? ORDER BY id", player, since);
    while (rows.next()) {
        const UnitKind* kind = tables.unit(rows.number("number"));
        if (!kind) continue; // it has left the game
        units.push_back({.id = rows.number("id"),
                         .kind = kind,
                         .exp = rows.number("exp"),
                         .limitBreaks = static_cast<int>(rows.number("limit_breaks")),
                         .updatedAt = rows.number("updated_at"),
                         .obtainedDay = rows.number("obtained_day")});
    }
    return units;
}

std::vector<Team> loadTeams(Store& store, int64_t player)
{
    std::vector<Team> teams;
    Rows rows = store.rows("SELECT * FROM teams WHERE player = ? ORDER BY place", player);
    while (rows.next())
        teams.push_back({.place = rows.number("place"),
                         .name = rows.text("name"),
                         .units = {rows.number("unit_1"), rows.number("unit_2"), rows.number("unit_3"),
                                   rows.number("unit_4")}});
    return teams;
}

void saveTeam(Store& store, int64_t player, const Team& team)
{
    const auto& units = team.units;
    store.run("INSERT OR REPLACE INTO teams VALUES (?, ?, ?, ?, ?, ?, ?)", player, team.place, team.name,
              units[0], units[1], units[2], units[3]);
}

Object describe(const Unit& unit)
{
    const UnitKind& kind = *unit.kind;
    const int level = unit.level();
    return {
        {"user_card_id", unit.id},
        {"card_id", kind.number},
        {"number", kind.number},
        {"name", kind.name},
        {"full_name", kind.name},
        {"main_element", kind.element},
        {"main_element_number", kind.elementNumber},
        {"rarity", kind.rarity * 100},
        {"rank", 1},
        {"cost", kind.cost},
        {"character", Object{{"character_id", kind.number}, {"chapter", 1}}},

        {"level", level},
        {"max_level", lastLevel(unit)},
        {"exp", unit.exp},
        {"current_level_start_exp", UnitRules::expOfLevel(level)},
        {"level_up_need_exp", UnitRules::expOfLevel(level + 1)},
        {"limit_break_count", unit.limitBreaks},
        {"limit_break_max_count", kind.limitBreaks},

        {"hit_point", grown(kind.hitPoint, unit)},
        {"attack", grown(kind.attack, unit)},
        {"reach", kind.reach},
        {"tap_action_range", kind.tapActionRange},
        {"life_point", kLifePoints},
        {"current_life_point", kLifePoints},
        {"recover_life_point_money", kMoneyPerLifePoint},
        {"full_recover_life_point_money", kLifePoints * kMoneyPerLifePoint},

        {"disposal_money", kind.price * level},
        {"updated_day", unit.updatedAt},
    };
}

} // namespace server
