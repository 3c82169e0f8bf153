#include "server/rules/Tutorial.h"

#include "server/rules/Gifts.h"
#include "server/rules/Rewards.h"
#include "server/rules/Teams.h"

namespace server {

namespace {

/// Only those who are learning have a row.
const StoreTables tables("tutorial", {
                                         "CREATE TABLE tutorials (player INTEGER PRIMARY KEY, starter INTEGER"
                                         " NOT NULL DEFAULT 0, has_won INTEGER NOT NULL DEFAULT 0,"
                                         " has_fused INTEGER NOT NULL DEFAULT 0)",
                                     });

ValueMediator rules(const Account& account)
{
    return account.tables.get("tutorial");
}

const UnitKind* starterOf(const Account& account, int64_t number)
{
    for (const ValueMediator starter : rules(account).getValue("starters"))
        if (starter.getValue("unit").asInteger() == number) return account.tables.unit(number);
    return nullptr;
}

std::optional<Unit> chosenStarter(Account& account)
{
    return findUnit(
        account, account.store.number("SELECT starter FROM tutorials WHERE player = ?", account.player.id));
}

std::optional<Unit> firstLeader(Account& account)
{
    const std::optional<Team> team = loadTeam(account, 1);
    return team ? unitOf(account, team->members[0]) : std::nullopt;
}

/// False when the player has done it before, or isn't learning.
bool isFirstTime(Account& account, const char* mark)
{
    const std::string column = mark;
    if (!account.store.number("SELECT 1 FROM tutorials WHERE player = ? AND NOT " + column,
                              account.player.id))
        return false;
    account.store.run("UPDATE tutorials SET " + column + " = 1 WHERE player = ?", account.player.id);
    return true;
}

/// The first team has them all; the others begin with the same leader, alone.
void formTeams(Account& account, const UnitKind& starter)
{
    const int64_t leader = addUnit(account, {.kind = &starter}).id;
    for (int64_t place = 2; place <= account.player.maxTeams(); ++place)
        saveTeam(account,
                 {.place = place, .name = "チーム" + std::to_string(place), .members = {{{leader}}}});
    Team team = {.place = 1, .name = "チーム1", .members = {{{leader}}}};
    size_t place = 1;
    for (const ValueMediator number : rules(account).getValue("company"))
        if (const UnitKind* kind = account.tables.unit(number.asInteger());
            kind && place < team.members.size())
            team.members[place++].unit = addUnit(account, {.kind = kind}).id;
    saveTeam(account, team);
}

} // namespace

void beginTutorial(Account& account)
{
    account.store.run("INSERT OR IGNORE INTO tutorials (player) VALUES (?)", account.player.id);
}

bool isInTutorial(Account& account)
{
    return account.store.number("SELECT 1 FROM tutorials WHERE player = ?", account.player.id) != 0;
}

bool chooseStarter(Account& account, int64_t number)
{
    const UnitKind* kind = starterOf(account, number);
    if (!kind) return false;
    if (!account.store.number("SELECT 1 FROM tutorials WHERE player = ? AND NOT has_won", account.player.id))
        return true;
    if (const std::optional<Unit> former = chosenStarter(account)) {
        if (former->kind == kind) return true;
        const int64_t leader = addUnit(account, {.kind = kind}).id;
        for (Team& team : loadTeams(account)) {
            for (Member& member : team.members)
                if (member.unit == former->id) member.unit = leader;
            saveTeam(account, team);
        }
        if (!spendUnits(account, {former->id})) return false;
    } else {
        formTeams(account, *kind);
    }
    account.store.run("UPDATE tutorials SET starter = ? WHERE player = ?", number, account.player.id);
    return true;
}

void rewardFirstWin(Account& account)
{
    const std::optional<Unit> starter = chosenStarter(account);
    if (!starter || !isFirstTime(account, "has_won")) return;
    if (const std::optional<Reward> reward = account.tables.reward(rules(account).getValue("first_win")))
        give(account, *reward);
    const ValueMediator gift = rules(account).getValue("gift");
    sendGift(account, {ContentType::kUnit, starter->kind->number}, gift.getValue("title").asString(),
             gift.getValue("message").asString());
}

std::optional<FirstFusion> fuseFirst(Account& account)
{
    const bool isLearning = isInTutorial(account);
    const std::optional<Unit> starter = isLearning ? chosenStarter(account) : firstLeader(account);
    const UnitKind* fed = account.tables.unit(rules(account).getValue("fed").asInteger());
    if (!starter || !fed) return std::nullopt;
    Unit grown = *starter;
    grown.gainExp(Unit{.kind = fed}.foodExp());
    if (isFirstTime(account, "has_fused"))
        saveUnit(account, grown);
    else if (isLearning)
        grown = *starter; // it has grown before
    return FirstFusion{*starter, grown};
}

void endTutorial(Account& account)
{
    if (!isInTutorial(account)) return;
    fuseFirst(account); // the game goes on from that lesson also when the request for it got lost
    // Who leaves out the lessons has chosen nobody, but can't play without a team.
    const int64_t first = rules(account).getValue("starters").getValue(0).getValue("unit").asInteger();
    if (!chosenStarter(account) && !chooseStarter(account, first)) return;
    account.store.run("DELETE FROM tutorials WHERE player = ?", account.player.id);
    for (const ValueMediator entry : rules(account).getValue("end"))
        if (const std::optional<Reward> reward = account.tables.reward(entry)) give(account, *reward);
    account.store.syncAtCommit(); // there's no copy of the store yet, which is made at each later start
}

} // namespace server
