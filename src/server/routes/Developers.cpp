// What the developers' screens of the game ask for.

#include "server/api/Route.h"
#include "server/data/Pages.h"

#include <array>

namespace server {

namespace {

Answer cheat(Call& call)
{
    Answer answer = Object();
    answer.page = writePage(call.tables.get("pages").getValue("cheat"));
    return answer;
}

/// The story scenes of a stage's quests, by the names of their scripts.
Array scenesOf(const Stage& stage)
{
    constexpr std::array kMoments = {std::pair("opening_event", "op"), std::pair("boss_before_event", "boss"),
                                     std::pair("boss_after_event", "end")};
    Array scenes;
    for (const Quest& quest : stage.quests) {
        const ValueMediator file = quest.line.getValue("file");
        const int64_t id = file.getValue("scenario_id").asInteger();
        for (const auto& [key, ending] : kMoments)
            if (file.getValue(key).asBoolean())
                scenes.push_back(Object{{"title", quest.title + " (" + ending + ")"},
                                        {"scenario", "quest_" + std::to_string(id) + "_" + ending},
                                        {"stage", id}});
    }
    return scenes;
}

Answer chapters(Call& call)
{
    Array list;
    for (const Stage& stage : call.tables.stages())
        if (!scenesOf(stage).empty())
            list.push_back(
                Object{{"title", stage.title}, {"scenario", std::to_string(stage.id)}, {"stage", 0}});
    return Object{{"list", list}};
}

Answer scenes(Call& call)
{
    const Stage* stage = call.tables.stage(call.numbers[0]);
    if (!stage) return notFound();
    return Object{{"list", scenesOf(*stage)}};
}

const Routes routes = {
    {"GET", "/cheat", cheat},
    {"GET", "/debug/scenario/scenario_list.json", chapters, Access::Anybody},
    {"GET", "/debug/scenario/#", scenes, Access::Anybody},
};

} // namespace

} // namespace server
