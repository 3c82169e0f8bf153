// The player's units.

#include "server/api/Route.h"
#include "server/rules/Calendar.h"
#include "server/rules/Teams.h"
#include "server/rules/Visits.h"

namespace server {

namespace {

/// Who stands in the player's teams, by what they do there.
struct Uses {
    std::set<int64_t> members, attached, imitated, links;

    bool contain(int64_t unit) const
    {
        return members.contains(unit) || attached.contains(unit) || imitated.contains(unit) ||
               links.contains(unit);
    }
};

Uses usesIn(const std::vector<Team>& teams)
{
    Uses uses;
    for (const Team& team : teams) {
        uses.links.insert(team.link);
        for (const Member& member : team.members) {
            uses.members.insert(member.unit);
            uses.attached.insert(member.attached.begin(), member.attached.end());
            uses.imitated.insert(member.imitated.begin(), member.imitated.end());
        }
    }
    return uses;
}

void describe(const Uses& uses, Object& answer)
{
    const auto add = [&](const char* key, std::set<int64_t> ids) {
        ids.erase(0);
        answer[key] = Array(ids.begin(), ids.end());
    };
    add("deck_user_card_ids", uses.members);
    add("support_user_card_ids", uses.attached);
    add("imitate_support_user_card_ids", uses.imitated);
    add("link_slot_user_card_ids", uses.links);
}

/// Kinds of units whose ability fits a variable slot, though their element isn't that of the slot's owner.
Array kindsForVariableSlots(Call& call)
{
    Array numbers;
    for (const auto& [number, kind] : call.tables.units())
        if (kind.ability) numbers.push_back(number);
    return numbers;
}

Answer units(Call& call)
{
    const int64_t today = Calendar::today();
    const Uses uses = usesIn(loadAllTeams(call));
    Array units, latest;
    for (const Unit& unit : loadUnits(call, call.option("since_update_at")))
        units.push_back(describe(unit));
    // All of today's, also those that the game knows: it forgets the marks of the last answer. Lists have
    // room for one mark: who has a place already isn't marked as new.
    for (const Unit& unit : loadUnits(call, Calendar::endOfDay() - Calendar::kDay))
        if (unit.obtainedDay == today && !uses.contain(unit.id)) latest.push_back(unit.id);
    Object answer = {{"user_cards", std::move(units)},
                     {"latest_card_ids", std::move(latest)},
                     {"current_user", currentUser(call)}};
    if (call.option("deck_user_cards_option")) {
        describe(uses, answer);
        answer["variable_ability_white_list"] = kindsForVariableSlots(call);
    }
    return answer;
}

const Routes routes = {
    {"GET", "/user_cards", units},
};

} // namespace

} // namespace server
