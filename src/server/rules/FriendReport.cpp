/*
 * Compares each friendship's nights with those of the last report, pays friend points for the
 * difference and builds the home screen's message. reportHelp() walks through the adventurers, has
 * describeChange() tell of each who borrowed the leader since, and stores the new counts as the
 * base for the next report. rewardRanks() then pays for ranks reached for the first time. Two
 * tables keep this apart: friend_reports has a row for each friendship, friend_reward_ranks a
 * single highest rank for each player.
 */
#include "server/rules/FriendReport.h"

#include "server/rules/Rewards.h"
#include "server/rules/Supporters.h"

#include <algorithm>

namespace server {

namespace {

using FriendRules::rankOf;

const StoreTables
    tables("friend_report",
           {
               "CREATE TABLE friend_reports (player INTEGER, adventurer INTEGER, borrowed INTEGER,"
               " lent INTEGER, PRIMARY KEY (player, adventurer))",
               "CREATE TABLE friend_reward_ranks (player INTEGER PRIMARY KEY, rank INTEGER)",
           });

constexpr int64_t kPointsOfNight = 10;

/// How things stood at the last report.
Friendship lastReported(Account& account, int64_t adventurer)
{
    Rows row = account.store.rows("SELECT * FROM friend_reports WHERE player = ? AND adventurer = ?",
                                  account.player.id, adventurer);
    // A friend who was never reported starts from zero, so all their nights so far count as new.
    if (!row.next()) return {};
    return {.borrowed = row.number("borrowed"), .lent = row.number("lent")};
}

// The better of the two sides counts; they aren't added up.
int highestRank(const Friendship& friendship)
{
    return rankOf(std::max(friendship.borrowed, friendship.lent));
}

// The adventurer must have a friendship, which is read here without a check. The "from" ranks tell
// of nights lent, the "to" ranks of quests borrowed, and "pre" is how each stood at the last
// report.
Object describeChange(const Supporter& adventurer, const Friendship& before)
{
    // The values are sent as they are: 0, 1 and 2.
    enum { kNone, kSilver, kGold };
    const Friendship& now = *adventurer.friendship;
    const int rank = highestRank(now);
    const int badge = rank >= FriendRules::kHighestRank  ? kGold
                      : rank >= FriendRules::kSilverRank ? kSilver
                                                         : kNone;
    return {
        {"user_id", adventurer.userId},
        {"name", adventurer.name},
        {"from_pre_fellow_rank", rankOf(before.lent)},
        {"from_fellow_rank", rankOf(now.lent)},
        {"to_pre_fellow_rank", rankOf(before.borrowed)},
        {"to_fellow_rank", rankOf(now.borrowed)},
        {"fellow_badge_id", badge},
    };
}

/// Pays for all ranks up to this one that were never reached before, and tells what the next one brings.
void rewardRanks(Account& account, int rank, Object& report)
{
    const ValueMediator ranks = account.tables.get("friend_rewards").getValue("ranks");
    const int64_t paid =
        account.store.number("SELECT rank FROM friend_reward_ranks WHERE player = ?", account.player.id);
    Array rewards, next;
    // Entry i of the list belongs to rank i + 1. With rank 2 paid and rank 4 reached, entries 2
    // and 3 pay for ranks 3 and 4.
    for (int64_t i = paid; i < rank; ++i) {
        const std::optional<Reward> reward = account.tables.reward(ranks.getValue(i));
        if (!reward) continue;
        give(account, *reward);
        rewards.push_back(describe(account.tables, *reward));
    }
    // Never falls, even when the best friendship has ended. Otherwise the same ranks would be paid
    // again later.
    const int64_t reached = std::max<int64_t>(paid, rank);
    // Entry "reached" is the reward of the rank after it. Past the end of the rewards the list
    // stays empty.
    if (const std::optional<Reward> reward = account.tables.reward(ranks.getValue(reached)))
        next.push_back(describe(account.tables, *reward));
    account.store.run("INSERT OR REPLACE INTO friend_reward_ranks VALUES (?, ?)", account.player.id, reached);
    report["rewards"] = std::move(rewards);
    report["next_rewards"] = std::move(next);
    report["next_rank"] = reached + 1;
}

} // namespace

Object reportHelp(Account& account)
{
    constexpr int64_t kPointsOfDraw = 50;
    int64_t nights = 0, friends = 0, favourites = 0;
    int rank = 0;
    Array fellows;
    for (const Supporter& adventurer : loadSupporters(account, kAdventurers)) {
        if (!adventurer.friendship) continue;
        const Friendship& now = *adventurer.friendship;
        const Friendship before = lastReported(account, adventurer.id);
        // Comes before the check for new nights, so that a friend who didn't borrow this time, or
        // a rank gained by borrowed quests, counts too.
        rank = std::max(rank, highestRank(now));
        if (now.lent <= before.lent) continue;
        nights += now.lent - before.lent;
        ++(now.isFavourite ? favourites : friends);
        fellows.push_back(describeChange(adventurer, before));
        // Written only for friends with new nights. For the others the old row stays, and a change
        // in "borrowed" shows up with their next night.
        account.store.run("INSERT OR REPLACE INTO friend_reports VALUES (?, ?, ?, ?)", account.player.id,
                          adventurer.id, now.borrowed, now.lent);
    }
    // Ranks gained without any new night aren't lost: their rewards wait for the next report that
    // has one.
    if (nights == 0) return {};

    give(account, {ContentType::kFriendPoint, 0, nights * kPointsOfNight});
    Object report = {{"fellows", std::move(fellows)},
                     {"support_count", friends},
                     {"favorable_fellow_support_count", favourites},
                     {"support_point", nights * kPointsOfNight}};
    rewardRanks(account, rank, report);
    // Whole draws only: 120 points make 2. Read last, after the points and the rank rewards have
    // been given.
    report["gasha_exec_count"] = account.player.friendPoints / kPointsOfDraw;
    return report;
}

} // namespace server
