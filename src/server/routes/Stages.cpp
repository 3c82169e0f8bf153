// The maps of stages, and who comes along on a quest.

#include "server/api/Route.h"
#include "server/rules/Units.h"

#include <set>

namespace server {

namespace {

/// How a stage stands, as the stage list understands it.
constexpr int kNotYet = 1, kOpen = 11, kCleared = 12;

std::set<int64_t> clearedQuests(Call& call)
{
    std::set<int64_t> cleared;
    Rows rows = call.store.rows("SELECT quest FROM cleared_quests WHERE player = ?", call.player.id);
    while (rows.next())
        cleared.insert(rows.number("quest"));
    return cleared;
}

/// The stages of one table. Each opens when the one before it is cleared.
Object stageMap(Call& call, const char* part)
{
    const std::set<int64_t> cleared = clearedQuests(call);
    Array spots;
    bool open = true;
    for (const ValueMediator entry : call.tables.get("stages").getValue(part)) {
        Json spot = copyOf(entry);
        bool allCleared = true, questOpen = open;
        for (Json& quest : spot.object()["quests"].array()) {
            const bool done = cleared.contains(quest.object()["quest_id"].getInteger());
            quest.object()["stage_id"] = spot.object()["stage_id"];
            quest.object()["cleared"] = done;
            quest.object()["locked"] = !questOpen;
            quest.object()["stamina_reduce_coefficient"] = 1.0;
            questOpen = done;
            allCleared = allCleared && done;
        }
        spot.object()["visible"] = true;
        spot.object()["status"] = !open ? kNotYet : allCleared ? kCleared : kOpen;
        open = open && allCleared;
        spots.push_back(std::move(spot));
    }
    return {{"stage_map", Object{{"conditions", Array()}, {"spots", std::move(spots)}}}};
}

Answer storyStages(Call& call)
{
    return stageMap(call, "story");
}

Answer specialStages(Call& call)
{
    return stageMap(call, "special");
}

Answer ticketStages(Call& call)
{
    return stageMap(call, "ticket");
}

/// No random quest runs.
Answer randomStage(Call&)
{
    return Object{{"remaining_lottery_times", 0},
                  {"stage_map", Object{{"conditions", nullptr}, {"spots", nullptr}}}};
}

Array supportersOf(Call& call, const char* kind)
{
    // Their players and units aren't in the store; their ids are far from those that are.
    constexpr int64_t kFirstPlayer = 900'000'000;
    Array supporters;
    for (const ValueMediator entry : call.tables.get("supporters").getValue(kind)) {
        const int64_t id = entry.getValue("id").asInteger();
        const int level = static_cast<int>(entry.getValue("unit_level").asInteger());
        const UnitKind* unit = call.tables.unit(entry.getValue("unit").asInteger());
        if (!unit) continue;
        supporters.push_back(Object{
            {"supporter_id", id},
            {"user_id", kFirstPlayer + id},
            {"supporter_deck_id", id},
            {"nickname", entry.getValue("name").asString()},
            {"level", entry.getValue("level").asInteger()},
            {"add_point", 5},
            {"friendly", false},
            {"enable_leader_skill", true},
            {"card",
             describe(Unit{.id = kFirstPlayer + id, .kind = unit, .exp = UnitRules::expOfLevel(level)})},
        });
    }
    return supporters;
}

Answer supporters(Call& call)
{
    return Object{{"supporters", Object{
                                     {"is_friend_bonus", false},
                                     {"favorable_fellows", Array()},
                                     {"fellows", Array()},
                                     {"adventurers", supportersOf(call, "adventurers")},
                                     {"npc", supportersOf(call, "guests")},
                                     {"fixed_supporters", Array()},
                                 }}};
}

const StoreTables
    tables("stages", {
                         "CREATE TABLE cleared_quests (player INTEGER, quest INTEGER, times INTEGER NOT NULL,"
                         " PRIMARY KEY (player, quest))",
                     });

const Routes routes = {
    {"GET", "/stage_maps", storyStages},
    {"GET", "/stage_maps/special", specialStages},
    {"GET", "/stage_maps/ticket", ticketStages},
    {"GET", "/stage_maps/random_stage_and_lottery_times_info", randomStage},
    {"GET", "/supporters", supporters},
};

} // namespace

} // namespace server
