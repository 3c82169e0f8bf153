// The floors of a tower. The team that has cleared one is locked; to change it, the player gives the floor
// up.

#include "server/rules/Towers.h"

#include "server/api/Route.h"
#include "server/routes/QuestFeatures.h"
#include "server/rules/Teams.h"

namespace server {

namespace {

constexpr int kCannotStart = 2001;

void listQuest(Call& call, const Quest& quest, Object& listing)
{
    if (!isTowerFloor(quest)) return;
    listing["cleared"] = isFloorCleared(call, quest);
    if (!isFloorOpen(call, quest)) listing["locked"] = true;
}

void start(Call& call, const Challenge& challenge, Answer& answer)
{
    if (isTowerFloor(*challenge.quest) && !isFloorOpen(call, *challenge.quest))
        answer = fail(kCannotStart, "このフロアは まだ ひらいていません。");
}

void finish(Call& call, const Challenge& challenge, Answer&)
{
    if (isTowerFloor(*challenge.quest)) clearFloor(call, *challenge.quest);
}

Answer unlock(Call& call)
{
    const Quest* floor = call.tables.quest(call.numbers[0]);
    if (!floor || !isTowerFloor(*floor)) return notFound();
    giveUpFrom(call, *floor);
    return Object{{"deck", describe(call, *loadTeam(call, floor->id))}};
}

const RegisteredQuestFeature feature({.listQuest = listQuest, .start = start, .finish = finish});
const Routes routes = {{"PUT", "/decks/#/unlock", unlock}};

} // namespace

} // namespace server
