#include "server/rules/Units.h"

#include "server/rules/Calendar.h"
#include "server/rules/Customisation.h"
#include "server/rules/PointEvents.h"
#include "server/rules/Teams.h"

#include <algorithm>

namespace server {

using namespace UnitRules;

namespace {

const StoreTables
    tables("units",
           {
               "CREATE TABLE units (id INTEGER PRIMARY KEY AUTOINCREMENT, player INTEGER NOT NULL,"
               " number INTEGER NOT NULL, obtained_day INTEGER NOT NULL, updated_at INTEGER,"
               " exp INTEGER, command_exp INTEGER, rank INTEGER, limit_breaks INTEGER,"
               " spent_life_points INTEGER, break_skill_1 INTEGER, break_skill_2 INTEGER,"
               " slot_1 INTEGER, slot_2 INTEGER, slot_3 INTEGER, slot_4 INTEGER,"
               " variable_slots INTEGER, assist_slot INTEGER)",
               "CREATE INDEX units_of_player ON units (player, updated_at)",
               "CREATE TABLE met_units (player INTEGER, number INTEGER, PRIMARY KEY (player, number))",
           });

/// How much a unit gains from the first to its last level, in parts of where it began.
constexpr int64_t kGrowth = 2;
constexpr int kPercentPerRank = 5;
constexpr int kPercentPerBreak = 3;
/// Levels that each limit break adds to the last one.
constexpr int kLevelsPerBreak = 5;

int64_t grown(int64_t begin, const Unit& unit)
{
    const int64_t byLevel =
        begin + begin * kGrowth * (unit.level() - 1) / std::max(unit.kind->maxLevel - 1, 1);
    const int bonus = kPercentPerRank * (unit.rank - 1) + kPercentPerBreak * unit.limitBreaks;
    return byLevel * (100 + bonus) / 100;
}

int levelAt(int64_t exp, int last, int64_t (*expOf)(int level))
{
    int level = 1;
    while (level < last && expOf(level + 1) <= exp)
        ++level;
    return level;
}

std::vector<Unit> readUnits(Account& account, Rows rows)
{
    const auto small = [&](const char* column) { return static_cast<int>(rows.number(column)); };
    std::vector<Unit> units;
    while (rows.next()) {
        const UnitKind* kind = account.tables.unit(rows.number("number"));
        if (!kind) continue; // it has left the game
        units.push_back(
            {.id = rows.number("id"),
             .kind = kind,
             .exp = rows.number("exp"),
             .commandExp = rows.number("command_exp"),
             .rank = small("rank"),
             .limitBreaks = small("limit_breaks"),
             .spentLifePoints = small("spent_life_points"),
             .breakSkillLevels = {small("break_skill_1"), small("break_skill_2")},
             .slotLevels = {0, small("slot_1"), small("slot_2"), small("slot_3"), small("slot_4")},
             .hasVariableSlots = rows.flag("variable_slots"),
             .hasAssistSlot = rows.flag("assist_slot"),
             .updatedAt = Calendar::notAhead(rows.number("updated_at")),
             .obtainedDay = rows.number("obtained_day")});
    }
    const PointEvent event = runningPointEvent(account);
    for (Unit& unit : units)
        unit.eventMark = whole(findEventHelper(event, *unit.kind).getValue("mark"));
    for (Unit& unit : units)
        if (isCustom(account.tables, *unit.kind))
            unit.extra = extraOf(account.tables, loadCustomisation(account, unit));
    return units;
}

std::optional<Unit> first(const std::vector<Unit>& units)
{
    return units.empty() ? std::nullopt : std::optional(units.front());
}

} // namespace

int UnitRules::inheritanceRate(int slotLevel)
{
    constexpr int kPercentPerLevel = 2;
    return kPercentPerLevel * slotLevel;
}

int UnitRules::slotCost(int slotLevel)
{
    constexpr int kLevelsPerPoint = 5;
    return slotLevel / kLevelsPerPoint;
}

int Unit::level() const
{
    return levelAt(exp, lastLevel(), expOfLevel);
}

int Unit::lastLevel() const
{
    return kind->maxLevel + kLevelsPerBreak * limitBreaks;
}

int Unit::commandLevel() const
{
    return levelAt(commandExp, lastCommandLevel(), commandExpOfLevel);
}

int Unit::lastCommandLevel() const
{
    return kind->command ? kind->command->levels : 1;
}

int64_t Unit::hitPoint() const
{
    return grown(kind->hitPoint, *this) + extra.hitPoint;
}

int64_t Unit::attack() const
{
    return grown(kind->attack, *this) + extra.attack;
}

int Unit::cost() const
{
    int cost = kind->cost;
    for (const int level : slotLevels)
        cost += slotCost(level);
    return cost;
}

int Unit::allLifePoints() const
{
    return kLifePoints + (level() >= kLevelOfLifePoint) + (rank >= kHighestRank);
}

bool Unit::hasAbility() const
{
    return kind->ability && (limitBreaks > 0 || kind->onlySupport);
}

int Unit::abilityCost() const
{
    return hasAbility() ? whole(kind->ability->line.getValue("rules/cost")) : 0;
}

bool Unit::imitates() const
{
    return hasAbility() && kind->ability->line.getValue("imitates").asBoolean();
}

int Unit::imitationCapacity() const
{
    return imitates() ? whole(kind->ability->line.getValue("rules/damage_calc_param")) : 0;
}

bool Unit::hasSlot(int slot) const
{
    if (slot == kLastSlot) return kind->hasSpecialSlot || hasAssistSlot;
    return slot >= 1 && slot < kind->limitBreaks;
}

bool Unit::isSlotOpen(int slot) const
{
    if (slot == kLastSlot) return isSpecialSlotOpen() || hasAssistSlot;
    return slot >= 1 && slot < limitBreaks;
}

bool Unit::isSpecialSlotOpen() const
{
    return kind->hasSpecialSlot && limitBreaks >= kind->limitBreaks;
}

void Unit::gainExp(int64_t amount)
{
    exp = std::min(exp + amount, expOfLevel(lastLevel()));
}

void Unit::gainCommandExp(int64_t amount)
{
    commandExp = std::min(commandExp + amount, commandExpOfLevel(lastCommandLevel()));
}

Unit addUnit(Account& account, Unit unit)
{
    account.store.run("INSERT OR IGNORE INTO met_units VALUES (?, ?)", account.player.id, unit.kind->number);
    account.store.run("INSERT INTO units (player, number, obtained_day) VALUES (?, ?, ?)", account.player.id,
                      unit.kind->number, unit.obtainedDay);
    unit.id = account.store.newId();
    saveUnit(account, unit);
    return unit;
}

void saveUnit(Account& account, Unit& unit)
{
    unit.updatedAt = Calendar::now();
    const BySlot<int>& slots = unit.slotLevels;
    account.store.run(
        "UPDATE units SET updated_at = ?, exp = ?, command_exp = ?, rank = ?, limit_breaks = ?,"
        " spent_life_points = ?, break_skill_1 = ?, break_skill_2 = ?, slot_1 = ?, slot_2 = ?,"
        " slot_3 = ?, slot_4 = ?, variable_slots = ?, assist_slot = ? WHERE id = ? AND player = ?",
        unit.updatedAt, unit.exp, unit.commandExp, unit.rank, unit.limitBreaks, unit.spentLifePoints,
        unit.breakSkillLevels[0], unit.breakSkillLevels[1], slots[1], slots[2], slots[3], slots[4],
        unit.hasVariableSlots, unit.hasAssistSlot, unit.id, account.player.id);
}

std::optional<Unit> loadUnit(Account& account, int64_t id)
{
    if (id == 0) return std::nullopt;
    return first(readUnits(account, account.store.rows("SELECT * FROM units WHERE player = ? AND id = ?",
                                                       account.player.id, id)));
}

std::optional<Unit> findUnit(Account& account, int64_t number)
{
    return first(readUnits(
        account, account.store.rows("SELECT * FROM units WHERE player = ? AND number = ? ORDER BY id LIMIT 1",
                                    account.player.id, number)));
}

std::vector<Unit> loadUnits(Account& account, int64_t since)
{
    return readUnits(
        account, account.store.rows("SELECT * FROM units WHERE player = ? AND updated_at >= ? ORDER BY id",
                                    account.player.id, since));
}

bool recoverLifePoints(Account& account)
{
    bool hasRecovered = false;
    for (Unit& unit : loadUnits(account)) {
        if (unit.spentLifePoints == 0) continue;
        unit.spentLifePoints = 0;
        saveUnit(account, unit);
        hasRecovered = true;
    }
    return hasRecovered;
}

void returnLifePoints(Account& account, int64_t id, int64_t chips)
{
    std::optional<Unit> unit = loadUnit(account, id);
    if (!unit) return;
    unit->spentLifePoints = std::max(unit->spentLifePoints - static_cast<int>(chips), 0);
    saveUnit(account, *unit);
}

int64_t countUnits(Account& account)
{
    return account.store.number("SELECT COUNT(*) FROM units WHERE player = ?", account.player.id);
}

bool hasMet(Account& account, int64_t number)
{
    return account.store.number("SELECT 1 FROM met_units WHERE player = ? AND number = ?", account.player.id,
                                number) != 0;
}

std::optional<std::vector<Unit>> spendUnits(Account& account, const std::vector<int64_t>& ids)
{
    std::set<int64_t> barred = unitsInUse(account);
    std::vector<Unit> units;
    for (const int64_t id : ids) {
        const std::optional<Unit> unit = loadUnit(account, id);
        if (!unit || isCustom(account.tables, *unit->kind) || !barred.insert(id).second) return std::nullopt;
        units.push_back(*unit);
    }
    for (const int64_t id : ids)
        account.store.run("DELETE FROM units WHERE id = ?", id);
    return units;
}

} // namespace server
