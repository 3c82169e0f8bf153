/*
 * Keeps a player's fountain in the store and works out its frogs from the clock. No job runs in
 * between: loadFountain() reads "since" and the sizes, lets welcome() add the frogs that have
 * become due, and saves the result at once. "since" and the number of frogs belong together, so
 * welcome() and remove() change both. rewardsOf() and describe() only read a fountain that was
 * brought up to date before.
 */
#include "server/rules/Fountain.h"

#include "server/data/Descriptions.h"
#include "server/rules/Calendar.h"

#include <algorithm>

namespace server {

namespace {

// The frogs have no column for their age. Their rowids hold the order, the oldest first.
const StoreTables tables("fountain", {"CREATE TABLE fountains (player INTEGER PRIMARY KEY, since INTEGER)",
                                      "CREATE TABLE fountain_frogs (player INTEGER, size INTEGER)"});

constexpr int kFountainEvent = 2; // its type
constexpr int64_t kFirstFrogs = 3;

ValueMediator rules(const Tables& tables)
{
    return tables.get("fountain");
}

} // namespace

void Fountain::welcome(int64_t now)
{
    // Nobody queues for a place, and whoever is here has come, even if the clock was turned back.
    const auto before = [&](size_t frogs) { return now - static_cast<int64_t>(frogs) * kInterval; };
    // Needs at most kRoom frogs, or the bounds would cross. The lower bound drops waiting time
    // beyond a full fountain, the upper one keeps the count below from shrinking.
    since = std::clamp(since, before(kRoom), before(sizes.size()));
    // Newcomers start at size 1. With "since" 10 hours ago, 10 / 3 gives 3 frogs; 20 hours are cut
    // to 15 above and give 5.
    sizes.resize(static_cast<size_t>((now - since) / kInterval), 1);
}

void Fountain::remove(size_t frogs)
{
    frogs = std::min(frogs, sizes.size());
    sizes.erase(sizes.begin(), sizes.begin() + static_cast<ptrdiff_t>(frogs));
    // Moves on with the frogs that left, so that those who stay keep their times and the next one
    // comes no sooner or later.
    since += static_cast<int64_t>(frogs) * kInterval;
}

size_t Fountain::countGrowing() const
{
    return sizes.size() - static_cast<size_t>(std::ranges::count(sizes, kFullyGrown));
}

Fountain loadFountain(Account& account)
{
    const int64_t now = Calendar::now(), player = account.player.id;
    Fountain fountain;
    Rows row = account.store.rows("SELECT since FROM fountains WHERE player = ?", player);
    // Nine hours back, so that welcome() finds three frogs due.
    fountain.since = row.next() ? row.number("since") : now - kFirstFrogs * Fountain::kInterval;
    Rows frogs =
        account.store.rows("SELECT size FROM fountain_frogs WHERE player = ? ORDER BY rowid", player);
    while (frogs.next())
        fountain.sizes.push_back(static_cast<int>(frogs.number("size")));
    fountain.welcome(now);
    // Without this a new player's "since" would be set afresh at each load, and no fourth frog
    // would ever come.
    saveFountain(account, fountain);
    return fountain;
}

void saveFountain(Account& account, const Fountain& fountain)
{
    const int64_t player = account.player.id;
    account.store.run("INSERT OR REPLACE INTO fountains VALUES (?, ?)", player, fountain.since);
    // All rows are written anew in the order of the vector, which loadFountain() reads back by
    // rowid.
    account.store.run("DELETE FROM fountain_frogs WHERE player = ?", player);
    for (const int size : fountain.sizes)
        account.store.run("INSERT INTO fountain_frogs VALUES (?, ?)", player, size);
}

std::vector<Reward> rewardsOf(const Tables& tables, const Fountain& fountain)
{
    std::vector<Reward> rewards;
    // Sizes count from 1 and the list "brings" from 0. A size without a reward there adds nothing.
    for (const int size : fountain.sizes)
        if (const auto reward = tables.reward(rules(tables).getValue("brings").getValue(size - 1)))
            rewards.push_back(*reward);
    return rewards;
}

Object describe(const Account& account, const Fountain& fountain)
{
    Array sizes, rewards;
    for (const int size : fountain.sizes)
        sizes.push_back(size);
    // Equal rewards are added up, so the screen gets one line for each kind of thing.
    std::vector<Reward> sums;
    for (const Reward& reward : rewardsOf(account.tables, fountain)) {
        const auto same =
            std::ranges::find_if(sums, [&](const Reward& sum) { return sum.isSameThing(reward); });
        if (same == sums.end())
            sums.push_back(reward);
        else
            same->quantity += reward.quantity;
    }
    for (const Reward& sum : sums)
        rewards.push_back(
            Object{{"name", describe(account.tables, sum)["name"]}, {"quantity", sum.quantity}});

    Object data = {{"frog_need_money", rules(account.tables).getValue("growth_price").asInteger()},
                   {"money", account.player.money},
                   {"effect_numbers", std::move(sizes)},
                   {"rewards", std::move(rewards)}};
    // Nobody is on the way to a full fountain.
    if (!fountain.isFull()) data["elapsed_time"] = Calendar::now() - fountain.since;
    return {{"id", rules(account.tables).getValue("event").asInteger()},
            {"event_type", kFountainEvent},
            {"data", std::move(data)}};
}

} // namespace server
