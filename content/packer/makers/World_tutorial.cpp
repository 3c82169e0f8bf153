// The very first battle. The game comes with it, one for each unit that the player may choose.

#include "makers/World.h"

#include "server/data/Descriptions.h"
#include "server/rules/Battles.h"
#include "server/rules/Units.h"

namespace content {

using server::Array;
using server::Object;
using server::Tables;
using server::UnitKind;
using server::ValueMediator;

namespace {

/// The starter leads, and those who come along take the places after it.
Object describeTeam(const Tables& tables, const UnitKind& starter)
{
    constexpr const char* kPlaces[] = {"main_1", "main_2", "sub_1"};
    std::vector<const UnitKind*> members = {&starter};
    for (const ValueMediator number : tables.get("tutorial").getValue("company"))
        members.push_back(tables.unit(number.asInteger()));

    Object team = {{"deck_id", 1}, {"deck_name", "チーム1"}};
    for (size_t i = 0; i < std::min(members.size(), std::size(kPlaces)); ++i)
        team[kPlaces[i]] = describe(server::Unit{.id = static_cast<int64_t>(i) + 1, .kind = members[i]});
    return team;
}

} // namespace

void addFirstBattles(const Tables& tables, std::vector<Product>& products)
{
    const ValueMediator tutorial = tables.get("tutorial");
    const server::Quest* quest = tables.quest(tutorial.getValue("first_battle").asInteger());
    if (!quest) return;
    constexpr bool kWithLessons = true;
    const Array waves = describeBattles(tables, {.quest = quest}, kWithLessons);
    for (const ValueMediator starter : tutorial.getValue("starters"))
        if (const UnitKind* unit = tables.unit(starter.getValue("unit").asInteger()))
            addFile(products, "DATA", "tutorial_%lld.json", unit->number,
                    {{"challenge_id", 0},
                     {"quest", describe(tables, *quest)},
                     {"decks", Array{describeTeam(tables, *unit)}},
                     {"battles", waves}});
}

} // namespace content
