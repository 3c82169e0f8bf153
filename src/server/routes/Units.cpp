// The player's units.

#include "server/api/Route.h"
#include "server/rules/Calendar.h"
#include "server/rules/Teams.h"
#include "server/rules/Visits.h"

namespace server {

namespace {

/// Who stands in the player's teams, by what they do there.
void describeUses(Call& call, Object& answer)
{
    std::set<int64_t> members, attached, imitated, links;
    for (const Team& team : loadAllTeams(call)) {
        links.insert(team.link);
        for (const Member& member : team.members) {
            members.insert(member.unit);
            attached.insert(member.attached.begin(), member.attached.end());
            imitated.insert(member.imitated.begin(), member.imitated.end());
        }
    }
    const auto describe = [&](const char* key, std::set<int64_t>& ids) {
        ids.erase(0);
        answer[key] = Array(ids.begin(), ids.end());
    };
    describe("deck_user_card_ids", members);
    describe("support_user_card_ids", attached);
    describe("imitate_support_user_card_ids", imitated);
    describe("link_slot_user_card_ids", links);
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
    Array units, latest;
    for (const Unit& unit : loadUnits(call, call.option("since_update_at"))) {
        units.push_back(describe(unit));
        if (unit.obtainedDay == today) latest.push_back(unit.id);
    }
    Object answer = {{"user_cards", std::move(units)},
                     {"latest_card_ids", std::move(latest)},
                     {"current_user", currentUser(call)}};
    if (call.option("deck_user_cards_option")) {
        describeUses(call, answer);
        answer["variable_ability_white_list"] = kindsForVariableSlots(call);
    }
    return answer;
}

const Routes routes = {
    {"GET", "/user_cards", units},
};

} // namespace

} // namespace server
