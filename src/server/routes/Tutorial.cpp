// What a new player's lessons ask for.

#include "server/rules/Tutorial.h"
#include "server/api/Route.h"
#include "server/rules/Visits.h"

namespace server {

namespace {

Answer starters(Call& call)
{
    Array cards;
    for (const ValueMediator line : call.tables.get("tutorial").getValue("starters")) {
        const UnitKind* kind = call.tables.unit(line.getValue("unit").asInteger());
        if (!kind) continue;
        const Unit unit = {.kind = kind};
        cards.push_back(Object{{"card_id", kind->number},
                               {"name", line.getValue("name").asString(kind->name)},
                               {"number", kind->number},
                               {"hit_point", unit.hitPoint()},
                               {"attack", unit.attack()},
                               {"text", line.getValue("text").asString()}});
    }
    return Object{{"cards", std::move(cards)}};
}

Answer choose(Call& call)
{
    return chooseStarter(call, call.body.getValue("card_id").asInteger()) ? Answer(Object()) : badRequest();
}

Answer didWin(Call& call)
{
    rewardFirstWin(call);
    return Object{{"current_user", currentUser(call)}};
}

Answer fuse(Call& call)
{
    const std::optional<FirstFusion> fusion = fuseFirst(call);
    if (!fusion) return badRequest();
    return Object{{"before_user_card", describe(fusion->before)},
                  {"after_user_card", describe(fusion->after)}};
}

Answer finish(Call& call)
{
    endTutorial(call);
    return Object{{"current_user", currentUser(call)}};
}

const Routes routes = {
    {"GET", "/tutorials/card_list", starters},        {"POST", "/tutorials/select_card", choose},
    {"POST", "/tutorials/quest_clear_bonus", didWin}, {"POST", "/tutorials/composition_execute", fuse},
    {"POST", "/tutorials/finish_tutee", finish},
};

} // namespace

} // namespace server
