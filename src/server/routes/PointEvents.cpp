// The point event of the day: its points, and what they bring. The day's vote pays with the same points.

#include "server/rules/PointEvents.h"
#include "server/api/Route.h"
#include "server/routes/QuestFeatures.h"
#include "server/rules/Friends.h"
#include "server/rules/Progress.h"
#include "server/rules/Ranking.h"
#include "server/rules/Units.h"
#include "server/rules/Visits.h"

namespace server {

namespace {

// The game has its own texts for the first two, and shows the message of the third.
constexpr int kReceivedAlready = 15000, kTooLate = 15001, kTooFewPoints = 15002;

const StoreTables
    tables("event_visits",
           {"CREATE TABLE event_visits (player INTEGER, event INTEGER, knows_help INTEGER NOT NULL DEFAULT 0,"
            " seen_effects INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (player, event))"});

/// What the player has seen of an event.
struct Visited {
    bool help = false;
    int64_t opening = 0; ///< the round whose opening they have seen
};

Visited loadVisited(Call& call, const PointEvent& event)
{
    Rows rows = call.store.rows("SELECT * FROM event_visits WHERE player = ? AND event = ?", call.player.id,
                                event.id);
    return rows.next() ? Visited{rows.flag("knows_help"), rows.number("seen_effects")} : Visited();
}

void saveVisited(Call& call, const PointEvent& event, const Visited& visited)
{
    call.store.run("INSERT OR REPLACE INTO event_visits VALUES (?, ?, ?, ?)", call.player.id, event.id,
                   int64_t{visited.help}, visited.opening);
}

Answer rewards(Call& call)
{
    const PointEvent event = runningPointEvent(call);
    Object answer = describe(call, event);
    const Visited visited = loadVisited(call, event);
    answer["effect_type"] = visited.opening == event.round ? 0 : event.line.getValue("opening").asInteger();
    // Where the first gift leads away from the screen, nothing else comes by itself.
    answer["show_first_help"] = !visited.help && !event.line.getValue("gift_leads_away").asBoolean();
    answer["current_user"] = currentUser(call);
    // Only the event's own screen shows it, and asks with a key: so the answer arrives, too.
    if (!call.optionText("request_key").empty())
        saveVisited(call, event, {.help = true, .opening = visited.opening});
    return answer;
}

Answer receiveRewards(Call& call)
{
    const PointEvent event = runningPointEvent(call);
    if (call.body.getValue("point_event_id").asInteger() != event.id)
        return fail(kTooLate, "受け取り期間が 過ぎています。");
    for (const ValueMediator pair : call.body.getValue("point_event_reward_ids_with_counts")) {
        switch (receive(call, event, pair.getValue(0).asInteger(), pair.getValue(1).asInteger())) {
        case ReceiveEventReward::Done: break;
        case ReceiveEventReward::NothingToReceive: return fail(kReceivedAlready, "もう 受け取っています。");
        case ReceiveEventReward::TooFewPoints: return fail(kTooFewPoints, "ポイントが たりません。");
        }
    }
    return Object{{"current_user", currentUser(call)}};
}

Answer didSeeEffect(Call& call)
{
    const PointEvent event = runningPointEvent(call);
    if (call.numbers[0] == event.id) saveVisited(call, event, {.help = true, .opening = event.round});
    return Object();
}

// --- What a won quest pays

/// Each helper in the team brings points of its own.
int64_t pointsOfHelpers(Call& call, const PointEvent& event, const Challenge& challenge)
{
    int64_t points = 0;
    for (const int64_t id : challenge.members)
        if (const std::optional<Unit> unit = loadUnit(call, id))
            points += findEventHelper(event, *unit->kind).getValue("points").asInteger();
    return points;
}

/// The list of supporters marks a friend with "pt UP", and a favourite with more.
int64_t pointsOfFriend(Call& call, const Challenge& challenge)
{
    const std::optional<Friendship> friendship = findFriendship(call, challenge.supporter);
    if (!friendship) return 0;
    return call.tables.get("point_events")
        .getValue(friendship->isFavourite ? "for_favourite" : "for_friend")
        .asInteger();
}

void payPoints(Call& call, const Challenge& challenge, Answer& answer)
{
    if (!Progress(call).isCleared(Progress::kLastLesson)) return;
    const PointEvent event = runningPointEvent(call);
    const Quest& quest = *challenge.quest;
    const int64_t forStamina = quest.stamina *
                               call.tables.get("point_events").getValue("for_each_stamina").asInteger() *
                               quest.stage->line.getValue("event_points_factor").asInteger(1);
    if (forStamina < 1) return;
    const int64_t forHelpers = pointsOfHelpers(call, event, challenge);
    const int64_t forFriend = pointsOfFriend(call, challenge);
    const int64_t points = forStamina + forHelpers + forFriend;
    earnPoints(call, points);
    Object& body = answer.body.object();
    body["point_event"] = describeForResult(call, event);
    Object& result = body["result"].object();
    result["event_point"] = points;
    result["event_point_by_card"] = forHelpers;
    scoreInRanking(call, RankingKind::EventPoints, points, body);
}

const RegisteredQuestFeature feature({.finish = payPoints});

const Routes routes = {
    {"GET", "/point_event_rewards", rewards},
    {"POST", "/user_point_event_rewards", receiveRewards},
    {"PUT", "/point_events/#/event_effects/#/invisible", didSeeEffect},
};

} // namespace

} // namespace server
