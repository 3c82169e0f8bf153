/*
 * Runs the weekly ranking of one player against rivals from a table. scoreInRanking() adds points
 * to the player's row for the current Monday, and loadRanking() puts them among the rivals, whose
 * points aren't stored but computed from their id and the week. payRankings() rebuilds each
 * finished, unpaid week in the same way, sends its prizes as gifts and marks the row as paid. The
 * Monday is the key that joins all of this, so each day has to be turned into the Monday of its
 * week first.
 */
#include "server/rules/Ranking.h"

#include "server/rules/Calendar.h"
#include "server/rules/Gifts.h"

#include <algorithm>
#include <cmath>
#include <string>

namespace server {

namespace {

const StoreTables tables("rankings",
                         {"CREATE TABLE ranking_points (player INTEGER, monday INTEGER, points INTEGER,"
                          " paid INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (player, monday))"});

using Calendar::kDaysOfWeek;

ValueMediator kindOf(const Account& account, int64_t monday)
{
    const ValueMediator kinds = account.tables.get("rankings").getValue("kinds");
    const auto count = std::max<int64_t>(static_cast<int64_t>(kinds.getLength()), 1);
    // Counts back from the player's present week: in week 5, a Monday 14 days before the current
    // one belongs to week 3, which with two kinds takes the second (3 % 2 = 1). Weeks before the
    // player's first count as 0, so the index can't be negative.
    const int64_t week = account.player.weekNumber() - (Calendar::monday() - monday) / kDaysOfWeek;
    return kinds.getValue(std::max<int64_t>(week, 0) % count);
}

int64_t mondayOf(int64_t day)
{
    // Rounds up to whole weeks: 2 days before this Monday gives (2 + 6) / 7 = 1 week back, 7 days
    // also 1, and 8 days 2. Days from this Monday on give 0.
    const int64_t weeksAgo = (Calendar::monday() - day + kDaysOfWeek - 1) / kDaysOfWeek;
    return Calendar::monday() - std::max<int64_t>(weeksAgo, 0) * kDaysOfWeek;
}

/// The rivals take other places each week. What an hour of play brings is worth about the twentieth.
int64_t pointsOf(const Supporter& rival, const Ranking& ranking, int64_t rivals)
{
    constexpr double kStep = 1.1; // from one place to the next
    constexpr int64_t kPlaceOfAnHour = 19;
    constexpr double kFromTheStart = 0.7;
    const bool isOver = ranking.monday != Calendar::monday();
    // Depends on nothing but the id, the week and the number of rivals, so a rival keeps the place
    // through the week. With 20 rivals, id 3 and week 100 it is (51 + 2300) % 20 = 11. The next
    // week moves everyone by 23 places, modulo the number.
    const int64_t place = (rival.id * 17 + ranking.monday / kDaysOfWeek * 23) % std::max<int64_t>(rivals, 1);
    // Place 19 gets just what an hour brings, and lower places more: place 11 gets 1.1 to the 8th,
    // about 2.14 times as much. Places after 19 get less, as the exponent turns negative.
    const double atTheEnd = ranking.line.getValue("an_hour_brings").asDouble() *
                            std::pow(kStep, static_cast<double>(kPlaceOfAnHour - place));
    // In the running week the rivals begin with 70% of their final points and grow with the part
    // of the week that has passed. A week that is over counts in full.
    return std::llround(atTheEnd *
                        (kFromTheStart + (1 - kFromTheStart) * (isOver ? 1 : Calendar::partOfWeek())));
}

Ranking loadRanking(Account& account, int64_t monday)
{
    // At least 1, since both the player's and the rivals' groups are remainders of a division by
    // it.
    const int64_t groups =
        std::max<int64_t>(account.tables.get("rankings").getValue("groups").getLength(), 1);
    Ranking ranking = {
        .monday = monday,
        .line = kindOf(account, monday),
        .group = static_cast<int>(account.player.id % groups),
        .points = account.store.number("SELECT points FROM ranking_points WHERE player = ? AND monday = ?",
                                       account.player.id, monday)};
    // Added before the rivals, and only with points. Without them the player is in neither list,
    // and rankIn() gives 0.
    if (ranking.points > 0) ranking.inAll.push_back({ranking.points, ranking.group, std::nullopt});
    const std::vector<Supporter> rivals = loadSupporters(account, kRivals);
    for (const Supporter& rival : rivals)
        ranking.inAll.push_back(
            {pointsOf(rival, ranking, std::ssize(rivals)), static_cast<int>(rival.id % groups), rival});
    // Stable, so that the player, who was put in first, stands before rivals with equal points.
    // The copy below keeps the order, so the group needs no sorting of its own.
    std::ranges::stable_sort(ranking.inAll, std::greater(), &Ranked::points);
    std::ranges::copy_if(ranking.inAll, std::back_inserter(ranking.inGroup),
                         [&](const Ranked& one) { return one.group == ranking.group; });
    return ranking;
}

std::optional<Reward> prizeFor(const Tables& masters, ValueMediator borders, int rank)
{
    // The first border that suits decides, so an entry without "top" hides those after it and
    // belongs at the end.
    for (const ValueMediator border : borders)
        if (isWithin(border, rank)) return masters.reward(border.getValue("reward"));
    return std::nullopt;
}

} // namespace

bool isWithin(ValueMediator border, int rank)
{
    // Rank 0 means that the player isn't in the ranking. It must be turned away before the entry
    // without "top", which would otherwise take it.
    if (rank < 1) return false;
    return !border.getValue("top") ||
           (border.getValue("top").asInteger() <= rank && rank <= border.getValue("bottom").asInteger());
}

int rankIn(const std::vector<Ranked>& players)
{
    const auto player = std::ranges::find_if(players, [](const Ranked& one) { return !one.rival; });
    return player == players.end() ? 0 : static_cast<int>(player - players.begin()) + 1;
}

Ranking loadRanking(Account& account)
{
    return loadRanking(account, Calendar::monday());
}

RankingKind rankingKind(const Account& account)
{
    return RankingKind{whole(kindOf(account, Calendar::monday()).getValue("kind"))};
}

void scoreInRanking(Account& account, RankingKind kind, int64_t points, Object& answer)
{
    // Points of a kind that doesn't count this week are dropped, and the answer then gets no
    // "ranking_event".
    if (points <= 0 || kind != rankingKind(account)) return;
    const int64_t monday = Calendar::monday();
    // A clock that was ahead may have paid the week too early. The place that these points lead to pays again.
    account.store.run("INSERT INTO ranking_points (player, monday, points) VALUES (?, ?, ?) ON CONFLICT "
                      "(player, monday) DO UPDATE SET points = points + excluded.points, paid = 0",
                      account.player.id, monday, points);
    answer["ranking_event"] =
        Object{{"name", kindOf(account, monday).getValue("name").asString()},
               {"ranking_point", points},
               {"total_ranking_point",
                account.store.number("SELECT points FROM ranking_points WHERE player = ? AND monday = ?",
                                     account.player.id, monday)}};
}

void setRankingPoints(Account& account, int64_t points)
{
    const int64_t lastDay = account.player.lastDay;
    // Replaces the whole row. As `paid` isn't named, it falls back to 0, and the week can bring
    // prizes again once it is over.
    account.store.run("INSERT OR REPLACE INTO ranking_points (player, monday, points) VALUES (?, ?, ?)",
                      account.player.id, lastDay > 0 ? mondayOf(lastDay) : Calendar::monday(), points);
}

RankingPrizes payRankings(Account& account)
{
    const ValueMediator table = account.tables.get("rankings");
    // With 4 weeks to receive, Mondays from 28 days back up to the last one are paid; older weeks
    // are passed over. The current week is excluded by the query, as its places still change.
    const int64_t oldest = Calendar::monday() - table.getValue("weeks_to_receive").asInteger() * kDaysOfWeek;
    // Collected in full first, so that the updates of `paid` in the loop don't change the table
    // while it is being read.
    std::vector<int64_t> due;
    Rows rows = account.store.rows("SELECT monday FROM ranking_points WHERE player = ? AND paid = 0 AND "
                                   "monday >= ? AND monday < ? AND points > 0 ORDER BY monday",
                                   account.player.id, oldest, Calendar::monday());
    while (rows.next())
        due.push_back(rows.number("monday"));

    RankingPrizes prizes;
    for (const int64_t monday : due) {
        const Ranking ranking = loadRanking(account, monday);
        const auto pay = [&](ValueMediator borders, int rank, std::vector<Reward>& paid) {
            const std::optional<Reward> prize = prizeFor(account.tables, borders, rank);
            if (!prize) return;
            sendGift(account, *prize, "ランキングの ごほうび",
                     ranking.line.getValue("name").asString() + " " + std::to_string(rank) + "位");
            paid.push_back(*prize);
        };
        // Overwritten by each week. As the weeks come in order, the ranks that are returned are
        // those of the latest, while the prize lists hold the prizes of all.
        prizes.groupRank = rankIn(ranking.inGroup);
        prizes.wholeRank = rankIn(ranking.inAll);
        pay(table.getValue("groups").getValue(ranking.group).getValue("rewards"), prizes.groupRank,
            prizes.ofGroup);
        pay(table.getValue("whole"), prizes.wholeRank, prizes.ofAll);
        // Marked even when no border matched, so the week isn't worked out again at the next call.
        account.store.run("UPDATE ranking_points SET paid = 1 WHERE player = ? AND monday = ?",
                          account.player.id, monday);
    }
    return prizes;
}

} // namespace server
