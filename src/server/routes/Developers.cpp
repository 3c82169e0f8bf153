// What the developers' screens of the game ask for.

#include "server/api/Route.h"
#include "server/data/Pages.h"

namespace server {

namespace {

Answer cheat(Call& call)
{
    Answer answer = Object();
    answer.page = writePage(call.tables.get("pages").getValue("cheat"));
    return answer;
}

/// The story scenes of a stage's quests.
Array scenesOf(const Stage& stage)
{
    Array scenes;
    for (const Quest& quest : stage.quests)
        for (const std::string& scene : quest.scenes())
            scenes.push_back(Object{{"title", quest.title + " (" + scene.substr(scene.rfind('_') + 1) + ")"},
                                    {"scenario", scene},
                                    {"stage", quest.line.getValue("file/scenario_id").asInteger()}});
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
