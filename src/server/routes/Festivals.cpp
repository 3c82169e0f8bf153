// The festivals: bosses that players fight for one another, with three units and as long as these have soul
// chips. Every victory puts something into a box that all share, and brings the player a reward.

#include "server/api/Route.h"
#include "server/rules/Battles.h"
#include "server/rules/Calendar.h"
#include "server/rules/FestivalBattle.h"
#include "server/rules/Rewards.h"
#include "server/rules/Teams.h"
#include "server/rules/Visits.h"

#include <algorithm>
#include <cmath>

namespace server {

namespace {

enum RefusalCode { kIsOver = 24001, kCannotStart = 24002 };

constexpr size_t kMostFighters = 3;

using Refusal = std::optional<Answer>;

ValueMediator festivalsOf(const Account& account)
{
    return account.tables.get("festivals").getValue("festivals");
}

// --- The list

int64_t winsOfWeek(Account& account, ValueMediator festival)
{
    return account.store.number(
        "SELECT wins FROM festival_wins WHERE player = ? AND festival = ? AND monday = ?", account.player.id,
        festival.getValue("id").asInteger(), Calendar::monday());
}

Object describeFestival(Account& account, ValueMediator festival)
{
    const int64_t holds = festival.getValue("holds").asInteger();
    const double others = festival.getValue("others").asDouble() * Calendar::partOfWeek();
    const int64_t inside = std::llround(others) + winsOfWeek(account, festival);
    return {{"festival_id", festival.getValue("id").asInteger()},
            {"title", festival.getValue("title").asString()},
            {"summary", festival.getValue("summary").asString()},
            {"code", festival.getValue("code").asString()},
            {"remaining_time", Calendar::endOfWeek() - Calendar::now()},
            {"box_item_count", std::min(holds, inside)},
            {"box_max_count", holds}};
}

Answer festivals(Call& call)
{
    Array described;
    for (const ValueMediator festival : festivalsOf(call))
        described.push_back(describeFestival(call, festival));
    return Object{{"festivals", std::move(described)}};
}

/// An answer without a festival: there is none with that code.
Answer search(Call& call)
{
    for (const ValueMediator festival : festivalsOf(call))
        if (festival.getValue("code").asString() == call.optionText("code"))
            return Object{{"festival", describeFestival(call, festival)}};
    return Object();
}

// --- The battle

/// A unit for one more role in the team; nothing when it isn't the player's, or has a role there already.
std::optional<Unit> findFree(Call& call, const Team& team, int64_t id)
{
    return idsIn(team).contains(id) ? std::nullopt : loadUnit(call, id);
}

/// Fills the member's open slots in their order; `ids` is a list written as text. False when somebody can't
/// lend an ability there.
bool attach(Call& call, Team& team, Member& member, const Unit& unit, const std::string& ids)
{
    gorvanBase::Data::yajlJson::Parser list;
    list.parse(ids);
    int slot = 0, cost = unit.abilityCost();
    for (const ValueMediator id : list.getRoot()) {
        do {
            if (++slot > UnitRules::kLastSlot) return false;
        } while (!unit.isSlotOpen(slot));
        const std::optional<Unit> giver = findFree(call, team, id.asInteger());
        if (!giver || !giver->hasAbility()) return false;
        member.attached[static_cast<size_t>(slot)] = giver->id;
        cost += giver->abilityCost();
    }
    return cost <= unit.capacity();
}

/// The "deck" of the request, closed up. Who comes first leads.
Refusal readTeam(Call& call, Team& team)
{
    const ValueMediator deck = call.body.getValue("deck");
    size_t members = 0;
    for (size_t place = 1; place <= kMostFighters; ++place) {
        const std::string key = "card_" + std::to_string(place);
        const int64_t id = deck.getValue(key).asInteger();
        if (id == 0) continue;
        const std::optional<Unit> unit = findFree(call, team, id);
        if (!unit || unit->kind->onlySupport) return fail(kCannotStart, "そのユニットは たたかえません。");
        if (unit->lifePoints() < 1) return fail(kCannotStart, "魂チップの ない ユニットが います。");
        Member& member = team.members[members++];
        member.unit = id;
        if (!attach(call, team, member, *unit, deck.getValue(key + "_attachments").asString()))
            return fail(kCannotStart, "アビリティを つけられません。");
    }
    if (members == 0) return fail(kCannotStart, "ユニットが えらばれていません。");
    if (costOf(call, team) > call.player.maxTeamCost())
        return fail(kCannotStart, "チームの コストが 上限を こえています。");
    return std::nullopt;
}

Answer isOver()
{
    return fail(kIsOver, "この たたかいは もう おわっています。");
}

/// The piece that has begun at the entrance goes on, so this is its number in the list of music files.
constexpr int kMusic = 32;

/// Nothing is paid. Only the last wave of the festival's quest is fought: its boss.
Answer start(Call& call)
{
    const ValueMediator festival = findById(festivalsOf(call), call.numbers[0]);
    const Quest* quest = call.tables.quest(festival.getValue("quest").asInteger());
    if (!quest) return isOver();
    Team team;
    if (const Refusal refusal = readTeam(call, team)) return *refusal;

    beginFestivalBattle(call, call.numbers[0], membersOf(call, team));
    Json boss = describeBattles(call.tables, {.quest = quest}, false).back();
    boss.object()["number"] = 1;
    boss.object()["background_music"] = kMusic;
    return Object{{"decks", Array{describeForBattle(call, team, nullptr)}},
                  {"battles", Array{std::move(boss)}}};
}

/// The player escapes, or tries again for a soul chip of each unit.
Answer defeat(Call& call)
{
    if (festivalFighters(call, call.numbers[0]).empty()) return isOver();
    if (call.body.getValue("escape").asInteger())
        endFestivalBattle(call);
    else if (!payForFestivalTry(call, call.numbers[0]))
        return fail(kCannotStart, "魂チップが たりません。");
    return Object{{"current_user", currentUser(call)}};
}

/// The first victory of a week brings more than the others.
Answer victory(Call& call)
{
    const ValueMediator festival = findById(festivalsOf(call), call.numbers[0]);
    if (!festival || festivalFighters(call, call.numbers[0]).empty()) return isOver();
    endFestivalBattle(call);
    const int64_t wins = winsOfWeek(call, festival);
    call.store.run("INSERT OR REPLACE INTO festival_wins VALUES (?, ?, ?, ?)", call.player.id,
                   call.numbers[0], Calendar::monday(), wins + 1);
    const std::optional<Reward> reward = call.tables.reward(festival.getValue(wins == 0 ? "first" : "again"));
    if (!reward) return Object{{"current_user", currentUser(call)}};
    give(call, *reward);
    return Object{{"reward", describe(call.tables, *reward)}, {"current_user", currentUser(call)}};
}

const Routes routes = {
    {"GET", "/festivals", festivals},
    {"GET", "/festivals/search", search},
    {"POST", "/fierce_battles/#/start", start},
    {"POST", "/fierce_battles/#/defeat", defeat},
    {"POST", "/fierce_battles/#/victory", victory},
};

} // namespace

} // namespace server
