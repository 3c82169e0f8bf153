#include "server/rules/PointEvents.h"

#include "server/rules/Calendar.h"
#include "server/rules/Deeds.h"
#include "server/rules/Gifts.h"
#include "server/rules/Materials.h"
#include "server/rules/Progress.h"

#include <algorithm>
#include <cmath>

namespace server {

namespace {

const StoreTables tables("point_events",
                         {
                             "CREATE TABLE event_receipts (player INTEGER, reward INTEGER, round INTEGER,"
                             " times INTEGER NOT NULL, PRIMARY KEY (player, reward, round))",
                         });

/// What the table calls the kinds, in the order of their lists.
constexpr std::pair<EventReward::Kind, const char*> kLists[] = {
    {EventReward::kStart, "start"},
    {EventReward::kTogether, "together"},
    {EventReward::kOwn, "own"},
    {EventReward::kExchange, "exchange"},
};

Reward pointsOf(const PointEvent& event, int64_t quantity = 1)
{
    return {ContentType::kEventPoint, event.id, quantity};
}

Reward countOf(const PointEvent& event, int64_t quantity = 1)
{
    return {ContentType::kEventPointTotal, event.id, quantity};
}

/// The round in which it counts how often a reward was received. What all earn together, and most of what is
/// for sale, comes anew in each, and some may come only so many times. For the others it's always 0.
int64_t roundOf(const PointEvent& event, EventReward::Kind kind, ValueMediator line)
{
    const bool countsByRound =
        kind == EventReward::kTogether || kind == EventReward::kExchange || line.getValue("times");
    return countsByRound && !line.getValue("once").asBoolean() ? event.round : 0;
}

/// Fills in how often the points are enough for it.
void reach(EventReward& reward, int64_t points)
{
    if (points < reward.point) return;
    const int64_t times = reward.again > 0 ? (points - reward.point) / reward.again + 1 : 1;
    reward.available = std::max<int64_t>(times - reward.received, 0);
}

/// Finds where a reward that comes again comes next. What is more than this round allows waits for another.
void findNext(EventReward& reward, int64_t receivedInRound)
{
    reward.isUsedUp = reward.times > 0 && receivedInRound >= reward.times;
    if (reward.isUsedUp) {
        reward.available = 0;
        reward.point += (reward.received - 1) * reward.again; // where it came last
        return;
    }
    const int64_t due = reward.available;
    if (reward.times > 0) reward.available = std::min(due, reward.times - receivedInRound);
    // The game is told of the next time, as if the reward had never come before. From there up to the
    // player's points it counts how often to ask for it, so what has to wait is left out.
    reward.point += (reward.received + due - reward.available) * reward.again;
}

} // namespace

PointEvent runningPointEvent(const Account& account)
{
    const ValueMediator events = account.tables.get("point_events").getValue("events");
    const auto count = static_cast<int64_t>(events.getLength());
    if (count == 0) return {};
    const int64_t day = account.player.dayNumber();
    const ValueMediator line = events.getValue(day % count);
    const int64_t secretEvery = line.getValue("secret_every").asInteger();
    return {.line = line,
            .id = line.getValue("id").asInteger(),
            .round = Calendar::today(),
            .hidesTotal = secretEvery > 0 && day / count % secretEvery == secretEvery - 1};
}

ValueMediator findEventHelper(const PointEvent& event, const UnitKind& kind)
{
    for (const ValueMediator helper : event.line.getValue("helpers"))
        if (helper.getValue("unit").asInteger() == kind.number) return helper;
    return {};
}

int64_t pointsLeft(Account& account, const PointEvent& event)
{
    return owned(account, pointsOf(event));
}

int64_t pointsEarned(Account& account, const PointEvent& event)
{
    return owned(account, countOf(event));
}

int64_t doneByOthers(int64_t inADay)
{
    // Few play in the morning and at night.
    const double part = Calendar::partOfDay();
    return std::llround(static_cast<double>(inADay) * part * part * (3 - 2 * part));
}

int64_t pointsOfAll(Account& account, const PointEvent& event)
{
    if (!event.line.getValue("together")) return 0;
    return doneByOthers(event.line.getValue("others").asInteger()) + pointsEarned(account, event);
}

void earnPoints(Account& account, int64_t points)
{
    const PointEvent event = runningPointEvent(account);
    give(account, pointsOf(event, points));
    give(account, countOf(event, points));
}

std::vector<EventReward> loadEventRewards(Account& account, const PointEvent& event)
{
    constexpr int64_t kIdsPerEvent = 1000, kIdsPerKind = 100;
    const int64_t earned = pointsEarned(account, event), all = pointsOfAll(account, event);
    std::vector<EventReward> rewards;
    for (const auto& [kind, list] : kLists) {
        int64_t id = event.id * kIdsPerEvent + kind * kIdsPerKind;
        for (const ValueMediator line : event.line.getValue(list)) {
            EventReward& reward = rewards.emplace_back();
            reward = {.kind = kind,
                      .id = ++id,
                      .reward = account.tables.reward(line.getValue("reward")).value_or(Reward()),
                      .line = line,
                      .point = line.getValue(kind == EventReward::kExchange ? "price" : "at").asInteger(),
                      .again = line.getValue("again_every").asInteger(),
                      .times = line.getValue("times").asInteger(kind == EventReward::kExchange ? 1 : 0)};
            const int64_t inRound = account.store.number(
                "SELECT times FROM event_receipts WHERE player = ? AND reward = ? AND round = ?",
                account.player.id, id, roundOf(event, kind, line));
            // The player's own points stay, and so does what they have brought in earlier rounds.
            reward.received =
                kind == EventReward::kOwn
                    ? account.store.number(
                          "SELECT SUM(times) FROM event_receipts WHERE player = ? AND reward = ?",
                          account.player.id, id)
                    : inRound;
            if (kind == EventReward::kExchange)
                reward.available = std::max<int64_t>(reward.times - reward.received, 0);
            else if (kind != EventReward::kTogether || earned > 0)
                reach(reward, kind == EventReward::kTogether ? all : earned);
            if (reward.again > 0) findNext(reward, inRound);
        }
    }
    return rewards;
}

ReceiveEventReward receive(Account& account, const PointEvent& event, int64_t rewardId, int64_t times)
{
    const std::vector<EventReward> rewards = loadEventRewards(account, event);
    const auto reward = std::ranges::find(rewards, rewardId, &EventReward::id);
    if (reward == rewards.end() || times < 1 || times > reward->available)
        return ReceiveEventReward::NothingToReceive;
    if (const int64_t price = reward->price(); price > 0 && (times > pointsLeft(account, event) / price ||
                                                             !take(account, pointsOf(event, price * times))))
        return ReceiveEventReward::TooFewPoints;

    account.store.run("INSERT INTO event_receipts VALUES (?, ?, ?, ?)"
                      " ON CONFLICT DO UPDATE SET times = times + excluded.times",
                      account.player.id, rewardId, roundOf(event, reward->kind, reward->line), times);
    if (reward->kind == EventReward::kExchange) noteDeed(account, Deed::Exchange);
    Reward given = reward->reward;
    given.quantity *= times;
    if (reward->kind == EventReward::kStart)
        sendGift(account, given, event.line.getValue("title").asString());
    else
        give(account, given);
    return ReceiveEventReward::Done;
}

// --- What the game is told

namespace {

constexpr int kNotReached = 0, kReceivable = 1, kReceived = 2;

int statusOf(const EventReward& reward)
{
    if (reward.available > 0) return reward.kind == EventReward::kExchange ? kNotReached : kReceivable;
    const bool comesAgain = reward.again > 0 && !reward.isUsedUp;
    return reward.received > 0 && !comesAgain ? kReceived : kNotReached;
}

/// What was received comes last. So a unit, which isn't received with the rest, doesn't wait below it unseen.
std::vector<EventReward> inOrderOfList(std::vector<EventReward> rewards)
{
    std::ranges::stable_partition(rewards, [](const EventReward& reward) {
        return reward.kind == EventReward::kExchange || statusOf(reward) != kReceived;
    });
    return rewards;
}

Object describe(Account& account, const EventReward& reward)
{
    Object described = describeInDetail(account.tables, reward.reward);
    std::string name = described["name"].getString();
    if (reward.kind == EventReward::kExchange) {
        if (becomesRing(account, reward.reward)) name += "（リングに なります）";
        if (isUseless(account, reward.reward)) name += "（いま つかえません）";
    }
    if (reward.reward.quantity > 1) name += " x" + std::to_string(reward.reward.quantity);
    if (reward.again > 0 && reward.times > 0) name += "（1日 " + std::to_string(reward.times) + "回まで）";
    return overlaid(std::move(described),
                    Object{{"id", reward.id},
                           {"reward_type", int{reward.kind}},
                           {"text", std::move(name)},
                           {"point", reward.point},
                           {"loop_point", reward.again},
                           {"received_count", reward.received},
                           {"max_received_count", reward.received + reward.available},
                           {"receive_status", statusOf(reward)},
                           {"pick_up_content", reward.line.getValue("is_featured").asBoolean()},
                           {"campaign_only", reward.line.getValue("is_special").asBoolean()}});
}

Object describePoints(Account& account, const PointEvent& event)
{
    Object described = {{"user_event_point", pointsLeft(account, event)},
                        {"user_total_event_point", pointsEarned(account, event)},
                        {"total_event_point", pointsOfAll(account, event)},
                        {"total_event_point_goal", event.line.getValue("goal").asInteger()},
                        {"hide_info_for_total", event.hidesTotal}};
    return overlaid(std::move(described), copyOf(event.line.getValue("keys")));
}

std::string formatEnd()
{
    return Calendar::formatSlashed(Calendar::endOfDay());
}

/// The units that bring more points, with how many for a win.
Array describeHelpers(const Account& account, const PointEvent& event)
{
    Array helpers;
    for (const ValueMediator line : event.line.getValue("helpers"))
        if (const UnitKind* kind = account.tables.unit(line.getValue("unit").asInteger()))
            helpers.push_back(overlaid(
                describe(*kind), Object{{"event_point_card_type", whole(line.getValue("mark"))},
                                        {"event_point_bonus_point", line.getValue("points").asInteger()}}));
    return helpers;
}

} // namespace

Object describe(Account& account, const PointEvent& event)
{
    const std::string end = formatEnd();
    Array rewards;
    bool isNewcomer = false;
    for (const EventReward& reward : inOrderOfList(loadEventRewards(account, event))) {
        isNewcomer |= reward.kind == EventReward::kStart && reward.available > 0;
        rewards.push_back(describe(account, reward));
    }
    Object described = {
        {"point_event_id", event.id},
        {"event_start_at", Calendar::formatSlashed(Calendar::endOfDay() - Calendar::kDay)},
        {"event_end_at", end},
        {"event_total_end_at", end},
        {"reward_expire_at", end},
        {"within_stage_period", true},
        {"first_transaction", isNewcomer},
        {"custom_energy",
         owned(account,
               account.tables.reward(account.tables.get("custom").getValue("energy")).value_or(Reward()))},
        {"effective_cards", describeHelpers(account, event)},
        {"point_event_rewards", std::move(rewards)}};
    return overlaid(std::move(described), describePoints(account, event));
}

Object describeForResult(Account& account, const PointEvent& event)
{
    Object described = {{"id", event.id}, {"title", event.line.getValue("title").asString()}};
    return overlaid(std::move(described), describePoints(account, event));
}

Object describeEventButton(Account& account)
{
    constexpr int kPointEventPage = 15;
    const PointEvent event = runningPointEvent(account);
    if (event.id == 0 || !Progress(account).isCleared(Progress::kLastLesson)) return {};
    return {{"file_path", event.line.getValue("button").asString()},
            {"target_page", kPointEventPage},
            {"target_id", event.id},
            {"target_url", ""},
            {"info_schedule_type", 0},
            {"end_at", Calendar::format(Calendar::endOfDay())}};
}

} // namespace server
