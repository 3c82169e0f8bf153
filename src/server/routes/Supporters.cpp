// Who comes along on a quest.

#include "server/rules/Supporters.h"
#include "server/api/Route.h"
#include "server/rules/Calendar.h"
#include "server/rules/PointEvents.h"
#include "server/rules/Progress.h"

namespace server {

namespace {

constexpr int kSupporterIsGone = 1;

Answer supporters(Call& call)
{
    Array favourites, friends, strangers, guests, companions;
    if (Progress(call).isCleared(Progress::kLastLesson)) // until then only a teacher comes
        for (const Supporter& adventurer : loadSupporters(call, kAdventurers)) {
            const std::optional<Friendship>& friendship = adventurer.friendship;
            Array& list = !friendship ? strangers : friendship->isFavourite ? favourites : friends;
            list.push_back(describe(adventurer));
        }
    for (const Supporter& guest : loadSupporters(call, kGuests))
        guests.push_back(describe(guest));
    for (const Supporter& companion : loadSupporters(call, kCompanions))
        companions.push_back(describe(companion));
    return Object{{"supporters",
                   Object{
                       {"is_friend_bonus", true},
                       {"favorable_fellows", std::move(favourites)},
                       {"fellows", std::move(friends)},
                       {"adventurers", std::move(strangers)},
                       {"npc", std::move(guests)},
                       {"fixed_supporters", std::move(companions)},
                   }},
                  // While it runs, friends are marked, because they bring points to it.
                  {"point_event", Object{{"event_id", runningPointEvent(call).id},
                                         {"event_end_at", Calendar::formatPlain(Calendar::endOfDay())}}}};
}

/// For a quest to which no other player comes: the one guest that it names, or all who may enter.
Answer supportersOfQuest(Call& call)
{
    const Quest* quest = call.tables.quest(call.option("quest_id"));
    if (!quest) return notFound();
    const ValueMediator named = quest->line.getValue("guest");
    Array guests;
    for (const Supporter& guest : loadSupporters(call, kGuests))
        if (named ? guest.id == named.asInteger() : quest->admits(*guest.unit.kind))
            guests.push_back(describe(guest));
    return Object{{"supporters", Object{{"npc", std::move(guests)}}}};
}

Answer leaderCard(Call& call)
{
    const std::optional<Supporter> supporter =
        findSupporter(call, call.body.getValue("supporter_id").asInteger());
    if (!supporter) return fail(kSupporterIsGone, "この助っ人は もう いません。");
    return Object{{"user", overlaid(describe(*supporter), Object{{"is_reload_card", true}})}};
}

const Routes routes = {
    {"GET", "/supporters", supporters},
    {"GET", "/supporters/quest", supportersOfQuest},
    {"POST", "/users/leader_card", leaderCard},
};

} // namespace

} // namespace server
