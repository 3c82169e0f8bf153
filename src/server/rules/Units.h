#pragma once

#include "server/data/Json.h"
#include "server/data/Store.h"
#include "server/data/Tables.h"

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace server {

/// One unit that somebody owns.
struct Unit {
    int64_t id = 0;
    const UnitKind* kind = nullptr; ///< never null
    int64_t exp = 0;
    int limitBreaks = 0;
    int64_t updatedAt = 0;
    int64_t obtainedDay = 0; ///< 0 for the ones that a player starts with

    int level() const;
};

/// A team of four, the leader first; 0 where nobody stands.
struct Team {
    int64_t place = 0; ///< from 1
    std::string name;
    std::array<int64_t, 4> units = {};
};

namespace UnitRules {
/// The whole experience that a unit of this level has at least.
int64_t expOfLevel(int level);
} // namespace UnitRules

/// Gives the player a new unit and returns its id; 0 for a number that no unit has.
int64_t addUnit(Store& store, const Tables& tables, int64_t player, int64_t number, int level = 1,
                int64_t obtainedDay = 0);
/// The player's units that have changed since that time.
std::vector<Unit> loadUnits(Store& store, const Tables& tables, int64_t player, int64_t since = 0);

std::vector<Team> loadTeams(Store& store, int64_t player);
void saveTeam(Store& store, int64_t player, const Team& team);

/// The unit as every screen reads it.
Object describe(const Unit& unit);

} // namespace server
