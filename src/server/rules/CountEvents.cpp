#include "server/rules/CountEvents.h"

#include "server/rules/Calendar.h"
#include "server/rules/Deeds.h"
#include "server/rules/Gifts.h"

#include <algorithm>
#include <cmath>

namespace server {

namespace {

const StoreTables tables("count_events",
                         {"CREATE TABLE count_receipts (player INTEGER, reward INTEGER, monday INTEGER,"
                          " times INTEGER NOT NULL, PRIMARY KEY (player, reward, monday))"});

CountEvent load(Account& account, const char* name, Deed deed)
{
    const ValueMediator line = account.tables.get("count_events").getValue(name);
    const int64_t own = countDeeds(account, deed, Calendar::monday());
    const double others = line.getValue("others").asDouble() * Calendar::partOfWeek();
    return {line, own, std::llround(others) + own};
}

int64_t timesReached(const CountReward& reward, int64_t count)
{
    if (count < reward.at) return 0;
    if (reward.again < 1) return 1;
    if (reward.until > 0) count = std::min(count, reward.until);
    return (count - reward.at) / reward.again + 1;
}

} // namespace

CountEvent clearCountEvent(Account& account)
{
    return load(account, "clears", Deed::WinQuest);
}

CountEvent defeatCountEvent(Account& account)
{
    return load(account, "defeats", Deed::WakeSleeper);
}

std::vector<CountReward> loadCountRewards(Account& account, const CountEvent& event)
{
    std::vector<CountReward> rewards;
    for (const bool isTogether : {true, false})
        for (const ValueMediator line : event.line.getValue(isTogether ? "together" : "own")) {
            CountReward& reward = rewards.emplace_back();
            reward = {.id = event.line.getValue("first_id").asInteger() + std::ssize(rewards) - 1,
                      .isTogether = isTogether,
                      .reward = account.tables.reward(line.getValue("reward")).value_or(Reward()),
                      .at = line.getValue("at").asInteger(),
                      .again = line.getValue("again_every").asInteger(),
                      .until = line.getValue("until").asInteger()};
            reward.received = account.store.number(
                "SELECT times FROM count_receipts WHERE player = ? AND reward = ? AND monday = ?",
                account.player.id, reward.id, Calendar::monday());
            if (!isTogether || event.own > 0)
                reward.reached = timesReached(reward, isTogether ? event.all : event.own);
        }
    return rewards;
}

bool receive(Account& account, CountReward& reward, bool asGift)
{
    if (reward.due() == 0) return false;
    account.store.run("INSERT OR REPLACE INTO count_receipts VALUES (?, ?, ?, ?)", account.player.id,
                      reward.id, Calendar::monday(), reward.reached);
    Reward given = reward.reward;
    given.quantity *= reward.due();
    reward.received = reward.reached;
    if (asGift)
        sendGift(account, given, "イベントの ごほうび");
    else
        give(account, given);
    return true;
}

} // namespace server
