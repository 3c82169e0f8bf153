// The vote for everybody's favourite unit.

#include "server/rules/Vote.h"

#include "server/api/Route.h"
#include "server/routes/QuestFeatures.h"

namespace server {

namespace {

constexpr int kOver = 23000, kTooFewTickets = 23001;

Answer over()
{
    return fail(kOver, "投票は おわりました。");
}

Answer current(Call& call)
{
    const std::optional<Vote> vote = runningVote(call);
    return vote ? Answer(describe(call, *vote)) : over();
}

Answer castVote(Call& call)
{
    const std::optional<Vote> vote = runningVote(call);
    if (!vote || vote->id != call.numbers[0]) return over();
    Ballot ballot;
    const ValueMediator points = call.body.getValue("vote_event_candidate_ids_with_points");
    for (const std::string& id : points.getKeys())
        ballot[numberOf(id).value_or(0)] = points.getMember(id.c_str()).asInteger();
    if (!cast(call, *vote, ballot)) return fail(kTooFewTickets, "Sカウンターが たりません。");
    return describe(call, *runningVote(call));
}

const RegisteredQuestFeature
    feature({.finish = [](Call& call, const Challenge&, Answer&) { earnTickets(call); }});

const Routes routes = {
    {"GET", "/vote_events/current", current},
    {"PUT", "/vote_events/#", castVote},
};

} // namespace

} // namespace server
