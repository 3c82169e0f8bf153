// The player's units and teams.

#include "server/rules/Units.h"
#include "server/api/Route.h"
#include "server/rules/Calendar.h"

#include <algorithm>

namespace server {

namespace {

Answer units(Call& call)
{
    const int64_t today = Calendar::dayOf(Calendar::now());
    Array units, latest;
    for (const Unit& unit :
         loadUnits(call.store, call.tables, call.player.id, call.option("since_update_at"))) {
        units.push_back(describe(unit));
        if (unit.obtainedDay == today) latest.push_back(unit.id);
    }
    Object answer = {{"user_cards", std::move(units)}, {"latest_card_ids", std::move(latest)}};
    if (call.option("deck_user_cards_option")) {
        Array inTeams;
        for (const Team& team : loadTeams(call.store, call.player.id))
            std::ranges::copy_if(team.units, std::back_inserter(inTeams), [](int64_t id) { return id != 0; });
        answer["deck_user_card_ids"] = std::move(inTeams);
    }
    return answer;
}

/// A team with its members whole; an empty place has a null.
Object describe(const Team& team, const std::vector<Unit>& units)
{
    Object described = {{"deck_id", team.place}, {"deck_name", team.name}, {"locked", false}};
    int64_t cost = 0;
    for (size_t i = 0; i < team.units.size(); ++i) {
        Json& member = described["card_" + std::to_string(i + 1)] = nullptr;
        const auto unit = std::ranges::find(units, team.units[i], &Unit::id);
        if (unit == units.end()) continue;
        member = describe(*unit);
        cost += unit->kind->cost;
    }
    described["total_cost"] = cost;
    return described;
}

Answer teams(Call& call)
{
    const std::vector<Unit> units = loadUnits(call.store, call.tables, call.player.id);
    Array teams;
    for (const Team& team : loadTeams(call.store, call.player.id))
        teams.push_back(describe(team, units));
    return Object{{"decks", std::move(teams)}};
}

const Routes routes = {
    {"GET", "/user_cards", units},
    {"GET", "/decks", teams},
};

} // namespace

} // namespace server
