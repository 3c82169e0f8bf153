// The player's teams, and how they change. A unit that joins a team in a new role leaves the old one.

#include "server/rules/Teams.h"
#include "server/api/Route.h"
#include "server/rules/Deeds.h"
#include "server/rules/Supporters.h"
#include "server/rules/Towers.h"

#include <algorithm>

namespace server {

using UnitRules::kLastSlot;

namespace {

enum RefusalCode {
    kIsFixed = 24010,
    kUnitIsGone = 24011,
    kTooCostly = 24012,
    kBadName = 24013,
    kNoRoom = 24014
};

/// Tells the units of another player's team apart.
constexpr int64_t kFirstOfNextPlace = 1'000'000'000;

/// A change that can't be; nothing when all is well.
using Refusal = std::optional<Answer>;

Answer describeAll(Call& call, const std::vector<Team>& teams)
{
    Array described;
    for (const Team& team : teams)
        described.push_back(describe(call, team));
    return Object{{"decks", std::move(described)}};
}

Answer teams(Call& call)
{
    if (call.optionText("event_character_battle") == "true") {
        for (const Stage& stage : call.tables.stages())
            if (stage.teams() == Stage::Teams::OnePerRank) return describeAll(call, loadTeams(call, stage));
        return notFound();
    }
    if (const int64_t tower = call.option("stage_id")) {
        const Stage* stage = call.tables.stage(tower);
        return stage ? describeAll(call, loadTeams(call, *stage)) : notFound();
    }
    return describeAll(call, loadTeams(call));
}

/// Another player's. Who lends a unit leads with it; the others follow from the player's id. That is also the
/// team's, so that no change of it can mean one of the player's own.
Answer teamsOfPlayer(Call& call)
{
    const std::optional<Supporter> player = findSupporter(call, call.numbers[0]);
    if (!player) return notFound();
    std::vector<const UnitKind*> fighters;
    for (const auto& [number, kind] : call.tables.units())
        if (kind.command && !kind.isFood && !kind.onlySupport && !kind.enemySkill) fighters.push_back(&kind);

    Team team = {.place = player->userId};
    team.members[0].lent = player->unit;
    for (size_t i = 1; i < team.members.size() && !fighters.empty(); ++i) {
        Unit unit = player->unit;
        unit.id += static_cast<int64_t>(i) * kFirstOfNextPlace;
        unit.kind = fighters[(static_cast<size_t>(player->id) * 7 + i * 11) % fighters.size()];
        team.members[i].lent = unit;
    }
    return describeAll(call, {team});
}

/// Loads the team that the path names, and stores what `change` has left of it unless it refuses.
template <class Change>
Answer changeTeam(Call& call, const Change& change)
{
    std::optional<Team> team = loadTeam(call, call.numbers[0]);
    if (!team) return notFound();
    if (team->isLocked) return fail(kIsFixed, "このフロアの チームは ロックされています。");
    if (const Refusal refusal = change(*team)) return *refusal;
    saveTeam(call, *team);
    return Object{{"deck", describe(call, *team)}};
}

// --- Who stands where

/// It has cleared a floor below the one whose team this is, or the last area of the requiem tower.
bool hasFought(Call& call, const Team& team, const Unit& unit)
{
    const Quest* quest = call.tables.quest(team.place);
    if (!quest) return false;
    return unitsBelow(call, *quest).contains(unit.id) ||
           (isRequiemTower(*quest->stage) && loadResting(call, *quest->stage).contains(unit.kind->number));
}

bool isLinkFor(Call& call, const Team& team, int64_t link)
{
    const std::optional<Unit> leader = unitOf(call, team.members[0]);
    const std::optional<Unit> unit = loadUnit(call, link);
    return leader && unit && unit->linkSkill() && unit->kind->element == leader->kind->element;
}

/// One that was too costly already may get cheaper.
Refusal checkCost(Call& call, const Team& team, int64_t costBefore)
{
    if (!hasCostLimit(call, team)) return std::nullopt;
    const int64_t cost = costOf(call, team);
    if (cost <= call.player.maxTeamCost() || cost < costBefore) return std::nullopt;
    return fail(kTooCostly, "チームの コストが 上限を こえています。");
}

/// Whether its own ability and those in its slots fit into the member's capacity.
bool canCarry(Call& call, const Member& member)
{
    const std::optional<Unit> unit = loadUnit(call, member.unit);
    if (!unit) return true;
    int cost = unit->abilityCost();
    for (const int64_t id : member.attached)
        if (const std::optional<Unit> giver = loadUnit(call, id)) cost += giver->abilityCost();
    return cost <= unit->capacity();
}

/// Why the unit can't serve the team in any role; nothing when it can.
Refusal checkFree(Call& call, const Team& team, int64_t id)
{
    const std::optional<Unit> unit = loadUnit(call, id);
    if (!unit) return fail(kUnitIsGone, "そのユニットは もう いません。");
    if (hasFought(call, team, *unit))
        return fail(kIsFixed, "このユニットは いま この チームには 入れません。");
    return std::nullopt;
}

/// Why the unit can't be a member; nothing when it can.
Refusal checkNewcomer(Call& call, const Team& team, int64_t id)
{
    if (const Refusal refusal = checkFree(call, team, id)) return refusal;
    const std::optional<Unit> unit = loadUnit(call, id);
    if (unit->kind->onlySupport)
        return fail(kNoRoom, "このユニットは 仲間を たすけるだけで、チームには 入れません。");
    const bool hasTwin = std::ranges::any_of(
        team.members, [&](const Member& member) { return member.lent && member.lent->kind == unit->kind; });
    if (hasTwin) return fail(kIsFixed, "このユニットは いま この チームには 入れません。");
    return std::nullopt;
}

Refusal putMembers(Call& call, Team& team, ValueMediator places)
{
    std::array<std::optional<Member>, 4> joining;
    for (size_t i = 0; i < joining.size(); ++i) {
        const ValueMediator id = places.getMember("card_" + std::to_string(i + 1));
        if (!id) continue;
        if (team.members[i].isFixed()) return fail(kIsFixed, "このメンバーは かえられません。");
        const int64_t unit = id.asInteger();
        if (unit > 0)
            if (const Refusal refusal = checkNewcomer(call, team, unit)) return refusal;
        joining[i] = unit > 0 ? takeOut(team, unit) : Member();
    }
    for (size_t i = 0; i < joining.size(); ++i)
        if (joining[i]) team.members[i] = *joining[i];
    // Some may have come with an ability of another of them, who is a member now and lends nothing.
    for (Member& member : team.members)
        if (const int64_t unit = member.unit) member = takeOut(team, unit);
    if (!isLinkFor(call, team, team.link)) team.link = 0;
    return std::nullopt;
}

Answer changeMembers(Call& call)
{
    noteDeed(call, Deed::EditTeam); // a refusal undoes it
    return changeTeam(call, [&](Team& team) {
        const int64_t costBefore = costOf(call, team);
        const Refusal refusal = putMembers(call, team, call.body.getValue("deck"));
        return refusal ? refusal : checkCost(call, team, costBefore);
    });
}

Answer resetTeam(Call& call)
{
    return changeTeam(call, [](Team& team) {
        for (Member& member : team.members)
            if (!member.isFixed()) member = {};
        team.link = 0;
        return Refusal();
    });
}

// --- What the members and the team are lent

/// `giver` copies the ability of the unit, or of nobody.
Refusal imitate(Call& call, Team& team, const Unit& giver, int64_t id, int64_t& imitated)
{
    if (id <= 0) return std::nullopt;
    if (const Refusal refusal = checkFree(call, team, id)) return refusal;
    const std::optional<Unit> unit = loadUnit(call, id);
    if (!giver.imitates() || !unit->hasAbility() || idsIn(team).contains(id)) return badRequest();
    if (unit->abilityCost() > giver.imitationCapacity()) return fail(kNoRoom, "キャパが たりません。");
    imitated = id;
    return std::nullopt;
}

/// "attachments" counts the open slots only, "imitate_attachments" all. What was attached before is replaced.
Refusal fillSlots(Call& call, Team& team, Member& member)
{
    const std::optional<Unit> unit = loadUnit(call, member.unit);
    if (!unit) return notFound();
    member = {.unit = unit->id};

    BySlot<std::optional<Unit>> givers = {unit};
    size_t index = 0;
    for (int slot = 1; slot <= kLastSlot; ++slot) {
        if (!unit->isSlotOpen(slot)) continue;
        const int64_t id = call.body.getValue("attachments").getValue(index++).asInteger();
        if (id <= 0) continue;
        if (const Refusal refusal = checkFree(call, team, id)) return refusal;
        givers[slot] = loadUnit(call, id);
        if (!givers[slot]->hasAbility() || std::ranges::count(team.members, id, &Member::unit) > 0)
            return badRequest();
        takeOut(team, id);
        member.attached[slot] = id;
        noteDeed(call, Deed::SetAbility);
    }
    if (!canCarry(call, member)) return fail(kNoRoom, "キャパが たりません。");

    for (int slot = 0; slot <= kLastSlot; ++slot) {
        if (!givers[slot]) continue;
        const ValueMediator id =
            slot == 0 ? call.body.getValue("imitate_own_support_skill_id")
                      : call.body.getValue("imitate_attachments").getValue(static_cast<size_t>(slot - 1));
        if (const Refusal refusal = imitate(call, team, *givers[slot], id.asInteger(), member.imitated[slot]))
            return refusal;
    }
    return std::nullopt;
}

Answer attach(Call& call)
{
    const int64_t position = call.numbers[1];
    if (position < 1 || position > 4) return notFound();
    return changeTeam(call, [&](Team& team) {
        return fillSlots(call, team, team.members[static_cast<size_t>(position - 1)]);
    });
}

Answer link(Call& call)
{
    const int64_t unit = call.body.getValue("link_slot_user_card_id").asInteger();
    return changeTeam(call, [&](Team& team) -> Refusal {
        if (unit > 0) {
            if (const Refusal refusal = checkFree(call, team, unit)) return refusal;
            if (!isLinkFor(call, team, unit)) return badRequest();
            takeOut(team, unit);
        }
        team.link = unit;
        return std::nullopt;
    });
}

// --- Names

bool takeName(const Call& call, Team& team)
{
    constexpr auto kLongest = 10;
    team.name = call.body.getValue("deck_name").asString();
    const auto length = std::ranges::count_if(team.name, [](char c) { return (c & 0xC0) != 0x80; });
    return length >= 1 && length <= kLongest;
}

Refusal rename(const Call& call, Team& team)
{
    if (takeName(call, team)) return std::nullopt;
    return fail(kBadName, "チーム名は 1文字から 10文字までです。");
}

Answer renameTeam(Call& call)
{
    return changeTeam(call, [&](Team& team) { return rename(call, team); });
}

// --- Teams that are kept for later: the player has some slots, each with a copy

/// When its leader has left the player, the next one leads: the game takes a copy without a leader for an
/// empty slot.
std::optional<Team> loadKept(Call& call, int64_t slot)
{
    std::optional<Team> team = loadTeam(call, -slot);
    if (!team) return std::nullopt;
    const auto isHere = [&](const Member& member) { return unitOf(call, member).has_value(); };
    const auto leader = std::ranges::find_if(team->members, isHere);
    if (leader != team->members.end()) std::swap(team->members.front(), *leader);
    return team;
}

Answer keptTeams(Call& call)
{
    Array teams;
    for (int64_t slot = 1; slot <= call.player.keptTeams; ++slot) {
        const Team team = loadKept(call, slot).value_or(Team());
        teams.push_back(overlaid(describe(call, team), Object{{"id", slot}, {"name", team.name}}));
    }
    return Object{{"decks", std::move(teams)}};
}

bool hasKeepingSlot(const Call& call, int64_t slot)
{
    return slot >= 1 && slot <= call.player.keptTeams;
}

Answer keepTeam(Call& call)
{
    std::optional<Team> team = loadTeam(call, call.body.getValue("user_deck_id").asInteger());
    if (!team || !hasKeepingSlot(call, call.numbers[0])) return notFound();
    team->place = -call.numbers[0];
    saveTeam(call, *team);
    return keptTeams(call);
}

Answer forgetTeam(Call& call)
{
    if (!hasKeepingSlot(call, call.numbers[0])) return notFound();
    saveTeam(call, {.place = -call.numbers[0]});
    return keptTeams(call);
}

Answer renameKeptTeam(Call& call)
{
    std::optional<Team> team = loadTeam(call, -call.numbers[0]);
    if (!team) return notFound();
    if (const Refusal refusal = rename(call, *team)) return *refusal;
    saveTeam(call, *team);
    return keptTeams(call);
}

/// The kept member with all that can come along: nobody whom the player doesn't have any more or who has
/// fought below, and no abilities that have become too much for a unit that was built anew.
Member bringBack(Call& call, const Team& team, Member member)
{
    if (checkNewcomer(call, team, member.unit)) return {};
    for (BySlot<int64_t>* givers : {&member.attached, &member.imitated})
        for (int64_t& giver : *givers)
            if (checkFree(call, team, giver)) giver = 0;
    return canCarry(call, member) ? member : Member{.unit = member.unit};
}

Answer bringBackTeam(Call& call)
{
    const std::optional<Team> kept = loadKept(call, call.body.getValue("user_kept_deck_id").asInteger());
    if (!kept) return notFound();
    noteDeed(call, Deed::EditTeam); // a refusal undoes it
    bool isWhole = true;
    Answer answer = changeTeam(call, [&](Team& team) {
        const int64_t costBefore = costOf(call, team);
        for (size_t i = 0; i < team.members.size(); ++i)
            if (!team.members[i].isFixed()) team.members[i] = bringBack(call, team, kept->members[i]);
        const bool hasLink = !checkFree(call, team, kept->link) && isLinkFor(call, team, kept->link);
        team.link = hasLink ? kept->link : 0;
        isWhole = idsIn(team) == idsIn(*kept);
        return checkCost(call, team, costBefore);
    });
    if (answer.isSuccess() && !isWhole)
        answer.body.object()["message"] = "いまは 入れない ユニットが います。";
    return answer;
}

const Routes routes = {
    {"GET", "/decks", teams},
    {"GET", "/users/#/decks", teamsOfPlayer},
    {"POST", "/decks/#", changeMembers},
    {"POST", "/decks/#/reset", resetTeam},
    {"PUT", "/decks/#/update_name", renameTeam},
    {"POST", "/decks/#/position/#/attach", attach},
    {"PUT", "/decks/#/link_skill", link},
    {"POST", "/decks/#/load", bringBackTeam},
    {"GET", "/user_kept_decks", keptTeams},
    {"POST", "/user_kept_decks/#", keepTeam},
    {"POST", "/user_kept_decks/#/reset", forgetTeam},
    {"PUT", "/user_kept_decks/#/update_name", renameKeptTeam},
};

} // namespace

} // namespace server
