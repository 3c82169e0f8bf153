// The week's events that count won quests and woken sleepers.

#include "server/rules/CountEvents.h"
#include "server/api/Route.h"
#include "server/routes/QuestFeatures.h"
#include "server/rules/Calendar.h"
#include "server/rules/Progress.h"
#include "server/rules/Victory.h"
#include "server/rules/Visits.h"

#include <algorithm>
#include <limits>

namespace server {

namespace {

// They stand in the names of the pictures.
constexpr int kClearEvent = 11, kDefeatEvent = 1;

/// Null when there is no such reward.
CountReward* findReward(std::vector<CountReward>& rewards, ValueMediator id)
{
    const auto found = std::ranges::find(rewards, id.asInteger(), &CountReward::id);
    return found == rewards.end() ? nullptr : &*found;
}

// --- Won quests

constexpr int kReceivedAlready = 14000, kTooLate = 14001;

Object describeClearReward(const Tables& tables, const CountReward& reward)
{
    constexpr int kTogether = 1, kOwn = 2, kTogetherAgain = 3;
    constexpr int64_t kForEver = std::numeric_limits<int32_t>::max();
    const int ofAll = reward.again > 0 ? kTogetherAgain : kTogether;
    // Beyond the end the game takes for finished what was received once. So none is told while more is due.
    const bool tellsEnd = reward.until > 0 && reward.due() == 0;
    return overlaid(describe(tables, reward.reward),
                    Object{{"id", reward.id},
                           {"reward_type", reward.isTogether ? ofAll : kOwn},
                           {"clear_count", reward.at},
                           {"loop_clear_count", reward.again},
                           {"max_loop_clear_count", tellsEnd ? reward.until : kForEver},
                           {"received_count", reward.received}});
}

Answer clearCounts(Call& call)
{
    const CountEvent event = clearCountEvent(call);
    Array rewards;
    for (const CountReward& reward : loadCountRewards(call, event))
        rewards.push_back(describeClearReward(call.tables, reward));
    const int64_t end = Calendar::endOfWeek();
    // The game shows its date alone, and on that of the end all is over at four in the morning.
    const int64_t lastWholeDay = end - Calendar::kDay;
    return Object{{"clear_count_event_id", kClearEvent},
                  {"total_clear_count", event.all},
                  {"user_clear_count", event.own},
                  {"event_start_at", Calendar::formatSlashed(end - Calendar::kWeek)},
                  {"event_end_at", Calendar::formatSlashed(end)},
                  {"reward_expire_at", Calendar::formatSlashed(lastWholeDay)},
                  {"stage_clear_count_rewards", std::move(rewards)}};
}

Answer receiveClearRewards(Call& call)
{
    std::vector<CountReward> rewards = loadCountRewards(call, clearCountEvent(call));
    for (const ValueMediator id : call.body.getValue("stage_clear_count_reward_ids")) {
        CountReward* reward = findReward(rewards, id);
        if (!reward) return notFound();
        if (receive(call, *reward, true)) continue;
        return reward->received > 0 ? fail(kReceivedAlready, "もう 受け取っています。")
                                    : fail(kTooLate, "受け取り期間が 過ぎています。");
    }
    return Object();
}

/// Whatever comes again and again, as often as it was due when the player looked.
Answer receiveAgain(Call& call)
{
    CountEvent event = clearCountEvent(call);
    event.all = std::min(event.all, call.body.getValue("total_clear_count").asInteger());
    bool wasDue = false;
    for (CountReward& reward : loadCountRewards(call, event))
        if (reward.isTogether && reward.again > 0) wasDue |= receive(call, reward, true);
    return wasDue ? Answer(Object()) : fail(kReceivedAlready, "もう 受け取っています。");
}

// --- Woken sleepers

constexpr int kNothingDue = 25001;

Object describeDefeatReward(const Tables& tables, const CountReward& reward)
{
    constexpr int kTogether = 1, kOwn = 2;
    constexpr int kNotReached = 0, kReceivable = 1, kReceived = 2;
    const int status = reward.due() > 0                           ? kReceivable
                       : reward.received > 0 && reward.again == 0 ? kReceived
                                                                  : kNotReached;
    return overlaid(describeInDetail(tables, reward.reward),
                    Object{{"id", reward.id},
                           {"reward_type", reward.isTogether ? kTogether : kOwn},
                           {"defeat_count", reward.at},
                           {"loop_defeat_count_cycle", reward.again},
                           {"max_loop_defeat_count", reward.until},
                           {"receive_status", status}});
}

Array sleeperNames(const Tables& tables)
{
    Array names;
    for (const auto& [number, kind] : tables.units())
        if (kind.line.getValue("role").asString() == "sleeper") names.push_back(kind.name);
    return names;
}

Answer defeatCounts(Call& call)
{
    const CountEvent event = defeatCountEvent(call);
    Array rewards;
    for (const CountReward& reward : loadCountRewards(call, event))
        rewards.push_back(describeDefeatReward(call.tables, reward));
    const int64_t end = Calendar::endOfWeek();
    return Object{{"defeat_count_event_id", kDefeatEvent},
                  {"total_defeat_count", event.all},
                  {"user_defeat_count", event.own},
                  {"start_at", Calendar::formatSlashed(end - Calendar::kWeek)},
                  {"end_at", Calendar::formatSlashed(end)},
                  {"reward_expire_at", Calendar::formatSlashed(end)},
                  {"character_names", sleeperNames(call.tables)},
                  {"stage_names", copyOf(event.line.getValue("stages"))},
                  {"defeat_count_event_rewards", std::move(rewards)},
                  {"current_user", currentUser(call)}};
}

/// Units come with a letter, everything else at once.
Answer receiveDefeatRewards(Call& call)
{
    std::vector<CountReward> rewards = loadCountRewards(call, defeatCountEvent(call));
    for (const ValueMediator id : call.body.getValue("defeat_count_event_reward_ids")) {
        CountReward* reward = findReward(rewards, id);
        if (!reward) return notFound();
        if (!receive(call, *reward, reward->reward.type == ContentType::kUnit))
            return fail(kNothingDue, "もう 受け取れません。");
    }
    return Object();
}

void tellOfDefeats(Call& call, const Challenge& challenge, Answer& answer)
{
    if (!Progress(call).isCleared(Progress::kLastLesson)) return;
    const CountEvent event = defeatCountEvent(call);
    answer.body.object()["result"].object()["defeat_count_event"] =
        Object{{"name", event.line.getValue("name").asString()},
               {"defeat_count", countWokenSleepers(*challenge.quest, call.body.getValue("quest"))},
               {"user_defeat_count", event.own},
               {"total_defeat_count", event.all}};
}

const RegisteredQuestFeature feature({.finish = tellOfDefeats});

const Routes routes = {
    {"GET", "/stage_clear_count_rewards", clearCounts},
    {"POST", "/user_stage_clear_count_rewards", receiveClearRewards},
    {"POST", "/user_stage_clear_count_rewards/loop", receiveAgain},
    {"GET", "/defeat_count_event_rewards", defeatCounts},
    {"POST", "/user_defeat_count_event_rewards", receiveDefeatRewards},
};

} // namespace

} // namespace server
