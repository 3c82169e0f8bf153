// The player's units and teams.

#include "server/api/Route.h"
#include "server/rules/Calendar.h"
#include "server/rules/Teams.h"

namespace server {

namespace {

Answer units(Call& call)
{
    const int64_t today = Calendar::dayOf(Calendar::now());
    Array units, latest;
    for (const Unit& unit : loadUnits(call, call.option("since_update_at"))) {
        units.push_back(describe(unit));
        if (unit.obtainedDay == today) latest.push_back(unit.id);
    }
    Object answer = {{"user_cards", std::move(units)}, {"latest_card_ids", std::move(latest)}};
    if (call.option("deck_user_cards_option")) {
        const std::set<int64_t> inUse = unitsInUse(call);
        answer["deck_user_card_ids"] = Array(inUse.begin(), inUse.end());
    }
    return answer;
}

Answer teams(Call& call)
{
    Array teams;
    for (const Team& team : loadTeams(call))
        teams.push_back(describe(call, team));
    return Object{{"decks", std::move(teams)}};
}

const Routes routes = {
    {"GET", "/user_cards", units},
    {"GET", "/decks", teams},
};

} // namespace

} // namespace server
