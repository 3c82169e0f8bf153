#include "server/rules/Prepared.h"

#include "framework/core/log/Log.h"
#include "server/rules/Bingo.h"
#include "server/rules/Calendar.h"
#include "server/rules/Deeds.h"
#include "server/rules/Gachas.h"
#include "server/rules/Gifts.h"
#include "server/rules/Progress.h"
#include "server/rules/Ranking.h"
#include "server/rules/Rewards.h"
#include "server/rules/Supporters.h"
#include "server/rules/Teams.h"
#include "server/rules/Towers.h"
#include "server/rules/Tutorial.h"
#include "server/rules/Visits.h"

#include <algorithm>

namespace server {

namespace {

const StoreTables tables("newcomers",
                         {
                             "CREATE TABLE newcomer (id INTEGER PRIMARY KEY, name TEXT NOT NULL)",
                             "CREATE TABLE newcomer_commands (line TEXT NOT NULL)",
                         });

constexpr int kHighestLevel = 999;

void setRank(Account& account, int64_t rank)
{
    Player& player = account.player;
    player.exp = 0;
    player.gainExp(PlayerRules::expOfLevel(static_cast<int>(rank)));
    formNewTeams(account);
}

void setStamina(Account& account, int64_t stamina)
{
    account.player.useStamina(account.player.staminaNow() - stamina);
}

void setCapacity(Account& account, int64_t places)
{
    account.player.unitCapacity = places;
}

void setLevel(Unit& unit, int level)
{
    unit.exp = 0;
    unit.gainExp(UnitRules::expOfLevel(level));
}

void setLevels(Account& account, int64_t level)
{
    for (Unit& unit : loadUnits(account)) {
        setLevel(unit, static_cast<int>(level));
        saveUnit(account, unit);
    }
}

void setTerms(Account& account, int64_t version)
{
    account.player.termsVersion = version;
}

/// On the card of the week in which the player was last here.
void setBingoBreaks(Account& account, int64_t times)
{
    const Player& player = account.player;
    const int64_t daysAway = player.loginDays > 0 ? Calendar::today() - player.lastDay : 0;
    giveBreaks(account, times, Calendar::now() - daysAway * Calendar::kDay);
}

void setClosed(Account& account, int64_t isClosed)
{
    closeService(account.store, isClosed != 0);
}

void setTutorial(Account& account, int64_t)
{
    beginTutorial(account);
}

struct Field {
    const char* name;
    int64_t least, most;
    void (*set)(Account& account, int64_t value);
};
constexpr Field kFields[] = {
    {"rank", 1, kHighestLevel, setRank},
    {"stamina", 0, 9999, setStamina},
    {"capacity", 1, PlayerRules::kLargestUnitCapacity, setCapacity},
    {"level", 1, kHighestLevel, setLevels},
    {"days_away", 0, 9999, setDaysAway},
    {"terms", 0, 9999, setTerms},
    {"ranking", 0, 9'999'999, setRankingPoints},
    {"bingo_breaks", 0, 25, setBingoBreaks},
    {"bonus_days", 0, 99, setBonusDays},
    {"closed", 0, 1, setClosed},
    {"tutorial", 1, 1, setTutorial},
};

std::string setDrawsOf(Account& account, const std::string& id, int64_t times)
{
    const std::optional<Gacha> gacha = findGacha(account.tables, numberOf(id).value_or(0));
    if (!gacha) return "there's no gacha " + id;
    setDraws(account, *gacha, times);
    return {};
}

std::string setFriend(Account& account, int64_t id)
{
    const std::vector<Supporter> adventurers = loadSupporters(account, kAdventurers);
    const auto found = std::ranges::find(adventurers, id, &Supporter::id);
    if (found == adventurers.end()) return "there's no adventurer " + std::to_string(id);
    befriend(account, id);
    return {};
}

std::string setCleared(Account& account, int64_t id)
{
    const Stage* stage = account.tables.stage(id);
    const Quest* quest = stage ? stage->lastQuest() : account.tables.quest(id);
    if (!quest) return "there is no quest or stage " + std::to_string(id);
    Progress(account).skipTo(*quest);
    climbTo(account, *quest);
    return {};
}

std::string setOwned(Account& account, const std::string& thing, int64_t quantity)
{
    std::optional<Reward> reward = account.tables.reward(thing + " 1");
    if (!reward || reward->type == ContentType::kUnit) return "there is no field or item \"" + thing + "\"";
    const int64_t more = quantity - owned(account, *reward);
    reward->quantity = std::abs(more);
    if (more < 0) return take(account, *reward) ? "" : "nobody has less than nothing";
    give(account, *reward);
    return {};
}

std::string setDone(Account& account, const std::string& word, int64_t times)
{
    const std::optional<Deed> deed = deedNamed(word);
    if (!deed) return "nobody counts \"" + word + "\"";
    noteDeed(account, *deed, times - countDeeds(account, *deed));
    return {};
}

/// A line about a unit that the player has changes that one.
Unit prepareUnit(Account& account, const UnitKind& kind, ValueMediator line)
{
    Unit unit = findUnit(account, kind.number).value_or(Unit{.kind = &kind});
    unit.rank = std::clamp(whole(line.getValue("rank"), unit.rank), 1, UnitRules::kHighestRank);
    unit.limitBreaks = std::min(whole(line.getValue("limit_breaks"), unit.limitBreaks), kind.limitBreaks);
    setLevel(unit, whole(line.getValue("level"), unit.level()));
    unit.spentLifePoints =
        std::min(whole(line.getValue("spent_life_points"), unit.spentLifePoints), unit.allLifePoints());
    if (unit.id == 0) return addUnit(account, unit);
    saveUnit(account, unit);
    return unit;
}

/// In the first team. Who stands elsewhere in it changes places; who isn't the player's yet joins them.
std::string setMember(Account& account, const std::string& place, int64_t number)
{
    Team team = loadTeam(account, 1).value_or(Team{.place = 1});
    const auto index = static_cast<size_t>(numberOf(place).value_or(0) - 1);
    const UnitKind* kind = account.tables.unit(number);
    if (index >= team.members.size() || !kind)
        return "there is no place " + place + " or no unit " + std::to_string(number);
    const int64_t id = prepareUnit(account, *kind, {}).id;
    const auto standing = std::ranges::find(team.members, id, &Member::unit);
    if (standing != team.members.end())
        std::swap(*standing, team.members[index]);
    else
        team.members[index] = {id};
    saveTeam(account, team);
    return {};
}

void prepareUnits(Account& account, ValueMediator file)
{
    Team team = loadTeam(account, 1).value_or(Team{.place = 1});
    for (const ValueMediator line : file.getValue("units")) {
        const UnitKind* kind = account.tables.unit(line.getValue("number").asInteger());
        if (!kind) continue;
        const int64_t id = prepareUnit(account, *kind, line).id;
        const int64_t place = line.getValue("place").asInteger();
        if (place >= 1 && place <= std::ssize(team.members)) team.members[place - 1] = {id};
    }
    saveTeam(account, team);
    for (const ValueMediator name : file.getValue("teams")) {
        team.name = name.asString();
        saveTeam(account, team);
        team = {.place = team.place + 1,
                .members = {team.members[0]}}; // the others begin with the same leader, alone
    }
    if (file.getValue("every_unit").asBoolean())
        for (const auto& [number, kind] : account.tables.units())
            prepareUnit(account, kind, {});
}

void prepareItems(Account& account, ValueMediator file)
{
    const int64_t ofEach = file.getValue("of_each_item").asInteger();
    for (const ItemKind& item : account.tables.items())
        if (item.id != 0)
            give(account,
                 {item.type, item.id, std::min(ofEach, item.most) - owned(account, {item.type, item.id})});
    for (const ValueMediator entry : file.getValue("give"))
        if (const std::optional<Reward> reward = account.tables.reward(entry)) give(account, *reward);
}

std::string giveByCommand(Account& account, std::string_view words)
{
    const std::optional<Reward> reward = account.tables.reward(words);
    if (!reward) return "there is no reward \"" + std::string(words) + "\"; it's TYPE [ID] N";
    give(account, *reward);
    return {};
}

std::string sendByCommand(Account& account, std::string_view words)
{
    const std::optional<Reward> reward = account.tables.reward(words);
    if (!reward) return "there is no reward \"" + std::string(words) + "\"; it's TYPE [ID] N";
    sendGift(account, *reward, describe(account.tables, *reward)["text"].getString());
    return {};
}

std::string setByCommand(Account& account, std::string_view line)
{
    const std::vector<std::string> words = wordsOf(line);
    const std::optional<int64_t> value =
        words.size() == 2 || words.size() == 3 ? numberOf(words.back()) : std::nullopt;
    if (!value || *value < 0) return "it's FIELD VALUE, with a value from 0 up";
    const std::string name = words.size() == 2 ? words[0] : words[0] + " " + words[1];
    if (name == "cleared") return setCleared(account, *value);
    if (name == "friend") return setFriend(account, *value);
    if (words[0] == "member" && words.size() == 3) return setMember(account, words[1], *value);
    if (words[0] == "done" && words.size() == 3) return setDone(account, words[1], *value);
    if (words[0] == "draws" && words.size() == 3) return setDrawsOf(account, words[1], *value);

    const auto field = std::ranges::find(kFields, name, &Field::name);
    if (field == std::end(kFields)) return setOwned(account, name, *value);
    if (*value < field->least || *value > field->most)
        return name + " lies between " + std::to_string(field->least) + " and " + std::to_string(field->most);
    field->set(account, *value);
    return {};
}

/// Nothing for a name that stands for nothing.
std::optional<int64_t> countOf(Account& account, const std::vector<std::string>& name)
{
    const bool hasId = name.size() == 2;
    if (name[0] == "stamina") return account.player.staminaNow();
    if (name[0] == "rank") return account.player.level();
    if (name[0] == "exp") return account.player.exp;
    if (name[0] == "gifts") return countWaitingGifts(account);
    if (name[0] == "clears" && hasId) {
        const Quest* quest = account.tables.quest(numberOf(name[1]).value_or(0));
        return quest ? std::optional(Progress(account).record(*quest).clears) : std::nullopt;
    }
    const std::optional<Reward> thing = account.tables.reward(name[0] + (hasId ? " " + name[1] : "") + " 1");
    return thing ? std::optional(owned(account, *thing)) : std::nullopt;
}

std::string checkByCommand(Account& account, std::string_view line)
{
    std::vector<std::string> words = wordsOf(line);
    const std::optional<int64_t> expected =
        words.size() == 2 || words.size() == 3 ? numberOf(words.back()) : std::nullopt;
    if (!expected) return "it's FIELD [ID] VALUE";
    words.pop_back();
    const std::optional<int64_t> count = countOf(account, words);
    if (!count) return "there is no such field or item";
    return count == expected ? "" : "the player has " + std::to_string(*count);
}

} // namespace

std::string preparePlayer(Account& account, const std::string& name)
{
    const ValueMediator file = account.tables.get("players/" + name);
    if (!file) return "there is no player \"" + name + "\"";
    if (const ValueMediator like = file.getValue("like"))
        if (std::string problem = preparePlayer(account, like.asString()); !problem.empty()) return problem;

    account.player.nickname = file.getValue("nickname").asString(account.player.nickname);
    prepareUnits(account, file);
    prepareItems(account, file);
    for (const ValueMediator words : file.getValue("set"))
        if (std::string problem = setByCommand(account, words.asString()); !problem.empty()) return problem;
    return {};
}

std::string runCommand(Account& account, std::string_view line)
{
    constexpr std::string_view kGive = "give ", kSend = "send ", kSet = "set ", kHas = "has ";
    if (line.starts_with(kGive)) return giveByCommand(account, line.substr(kGive.size()));
    if (line.starts_with(kSend)) return sendByCommand(account, line.substr(kSend.size()));
    if (line.starts_with(kSet)) return setByCommand(account, line.substr(kSet.size()));
    if (line.starts_with(kHas)) return checkByCommand(account, line.substr(kHas.size()));
    return "it's give or send TYPE [ID] N, set FIELD VALUE, or has FIELD VALUE";
}

void chooseNewcomer(Store& store, const std::string& name)
{
    store.run("INSERT OR REPLACE INTO newcomer VALUES (1, ?)", name);
}

void keepForNewcomer(Store& store, std::string_view line)
{
    store.run("INSERT INTO newcomer_commands VALUES (?)", line);
}

std::string welcome(Account& account, const std::string& installationKey)
{
    const ValueMediator service = account.tables.get("service");
    account.player = createPlayer(account.store, installationKey);
    account.player.termsVersion = service.getValue("terms_version").asInteger();
    Rows chosen = account.store.rows("SELECT name FROM newcomer");
    std::string problem =
        preparePlayer(account, chosen.next() ? chosen.text("name") : service.getValue("newcomer").asString());
    Rows commands = account.store.rows("SELECT line FROM newcomer_commands ORDER BY rowid");
    while (problem.empty() && commands.next())
        problem = runCommand(account, commands.text("line"));
    account.store.run("DELETE FROM newcomer_commands");
    savePlayer(account.store, account.player);
    if (!problem.empty()) GX_independence_log(kLogError, "Server", "the new player: %s", problem.c_str());
    return problem;
}

} // namespace server
