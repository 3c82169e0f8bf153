// Battles that the game brings along: the very first one, for each unit that the player may choose, and those
// that the developers' screens start.

#include "makers/World.h"

#include "server/data/Descriptions.h"
#include "server/data/Levels.h"
#include "server/rules/Battles.h"
#include "server/rules/Units.h"

namespace content {

using server::Array;
using server::Object;
using server::Tables;
using server::UnitKind;
using server::ValueMediator;

namespace {

Object describeMember(size_t id, const UnitKind& kind, int level)
{
    return describe(server::Unit{
        .id = static_cast<int64_t>(id), .kind = &kind, .exp = server::UnitRules::expOfLevel(level)});
}

/// The starter leads, and those who come along take the places after it.
Object describeTeam(const Tables& tables, const UnitKind& starter, int level)
{
    constexpr const char* kPlaces[] = {"main_1", "main_2", "sub_1"};
    std::vector<const UnitKind*> members = {&starter};
    for (const ValueMediator number : tables.get("tutorial").getValue("company"))
        members.push_back(tables.unit(number.asInteger()));

    Object team = {{"deck_id", 1}, {"deck_name", "チーム1"}};
    for (size_t i = 0; i < std::min(members.size(), std::size(kPlaces)); ++i)
        team[kPlaces[i]] = describeMember(i + 1, *members[i], level);
    return team;
}

/// The guest who comes along while a player still learns, and shows how a skill is used.
const UnitKind* findTeacher(const Tables& tables)
{
    for (const ValueMediator guest : tables.get("supporters").getValue("guests"))
        if (guest.getValue("teaches").asBoolean()) return tables.unit(guest.getValue("unit").asInteger());
    return nullptr;
}

/// The answer to the start of a quest that the server never hears of.
Object describeStart(const Tables& tables, const server::Quest& quest, Object team)
{
    constexpr bool kWithLessons = true;
    return {{"challenge_id", 0},
            {"quest", describe(tables, quest)},
            {"decks", Array{std::move(team)}},
            {"battles", describeBattles(tables, {.quest = &quest}, kWithLessons)}};
}

} // namespace

void addFirstBattles(const Tables& tables, std::vector<Product>& products)
{
    constexpr int kTestLevel = 20, kIdOfGuest = 9;
    const ValueMediator tutorial = tables.get("tutorial");
    const server::Quest* first = tables.quest(tutorial.getValue("first_battle").asInteger());
    const UnitKind* starter = nullptr;
    for (const ValueMediator one : tutorial.getValue("starters")) {
        starter = tables.unit(one.getValue("unit").asInteger());
        if (first && starter)
            addFile(products, "DATA", "tutorial_%lld.json", starter->number,
                    describeStart(tables, *first, describeTeam(tables, *starter, 1)));
    }
    if (!starter) return;

    Object team = describeTeam(tables, *starter, kTestLevel);
    if (const UnitKind* teacher = findTeacher(tables))
        team["supporter"] = describeMember(kIdOfGuest, *teacher, kTestLevel);
    for (const char* name : {"tutorial_quest", "tutorial_quest_skill"})
        if (const server::Quest* quest = tables.quest(tutorial.getValue(name).asInteger()))
            addFile(products, "DATA", (std::string(name) + ".json").c_str(), 0,
                    describeStart(tables, *quest, team));
}

} // namespace content
