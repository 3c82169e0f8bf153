// The point event of the day: its points, and what they bring. The day's vote pays with the same points.

#include "server/rules/PointEvents.h"
#include "server/api/Route.h"
#include "server/routes/QuestFeatures.h"
#include "server/rules/Friends.h"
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

int64_t visit(Call& call, const PointEvent& event, const char* column)
{
    return call.store.number("SELECT " + std::string(column) +
                                 " FROM event_visits WHERE player = ? AND event = ?",
                             call.player.id, event.id);
}

void noteVisit(Call& call, const PointEvent& event, const char* column, int64_t value)
{
    const std::string name = column;
    call.store.run("INSERT INTO event_visits (player, event, " + name +
                       ") VALUES (?, ?, ?) ON CONFLICT DO UPDATE SET " + name + " = excluded." + name,
                   call.player.id, event.id, value);
}

/// The opening is shown once in each round.
int64_t effectToShow(Call& call, const PointEvent& event)
{
    const bool wasSeen = visit(call, event, "seen_effects") > event.round;
    return wasSeen ? 0 : event.line.getValue("opening").asInteger();
}

Answer rewards(Call& call)
{
    const PointEvent event = runningPointEvent(call);
    Object answer = describe(call, event);
    answer["effect_type"] = effectToShow(call, event);
    // Where a gift waits for the newcomer, that comes first, and the help with the next visit.
    const bool showsHelp =
        visit(call, event, "knows_help") == 0 && !event.line.getValue("gift_leads_away").asBoolean();
    answer["show_first_help"] = showsHelp;
    if (showsHelp) noteVisit(call, event, "knows_help", 1);
    answer["current_user"] = currentUser(call);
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
    if (call.numbers[0] == event.id) noteVisit(call, event, "seen_effects", event.round + 1);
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

void payPoints(Call& call, const Challenge& challenge, Answer& answer)
{
    const PointEvent event = runningPointEvent(call);
    const Quest& quest = *challenge.quest;
    const int64_t forStamina = quest.stamina *
                               call.tables.get("point_events").getValue("for_each_stamina").asInteger() *
                               quest.stage->line.getValue("event_points_factor").asInteger(1);
    if (forStamina < 1) return;
    const int64_t forHelpers = pointsOfHelpers(call, event, challenge);
    const int64_t forFriend = findFriendship(call, challenge.supporter)
                                  ? call.tables.get("point_events").getValue("for_friend").asInteger()
                                  : 0;
    const int64_t points = forStamina + forHelpers + forFriend;
    earnPoints(call, points);
    Object& body = answer.body.object();
    body["point_event"] = describeForResult(call, event);
    Object& result = body["result"].object();
    result["event_point"] = points;
    result["event_point_by_card"] = forHelpers;
    scoreInRanking(call, RankingKind::EventPoints, forStamina + forHelpers, body);
}

const RegisteredQuestFeature feature({.finish = payPoints});

const Routes routes = {
    {"GET", "/point_event_rewards", rewards},
    {"POST", "/user_point_event_rewards", receiveRewards},
    {"PUT", "/point_events/#/event_effects/#/invisible", didSeeEffect},
};

} // namespace

} // namespace server
