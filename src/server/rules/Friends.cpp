/*
 * Stores who the player's friends are, how far each friendship has come, and which adventurers
 * have asked for one. A friendship is a row with two growing counters, raised by noteQuestWith()
 * and spendNights(); ranks and the bonus are worked out from them when needed and never stored.
 * Requests arise when they are read: loadFriendRequests() first adds those that are due and then
 * lists the open ones. An answered request keeps its row, which stops the same adventurer from
 * asking again.
 */
#include "server/rules/Friends.h"

#include "server/rules/Calendar.h"
#include "server/rules/Progress.h"

#include <algorithm>

namespace server {

namespace {

// The last statement reads "friend_reports", which other rules create, so that table has to exist
// by then. A friend without a report would yield NULL there, which the column forbids, hence the
// 0.
const StoreTables
    tables("friends",
           {
               "CREATE TABLE friends (player INTEGER, supporter INTEGER, PRIMARY KEY (player, supporter))",
               "ALTER TABLE friends ADD COLUMN is_favourite INTEGER NOT NULL DEFAULT 0",
               "ALTER TABLE friends ADD COLUMN quests INTEGER NOT NULL DEFAULT 0",
               "ALTER TABLE friends ADD COLUMN since_day INTEGER NOT NULL DEFAULT 0",
               "CREATE TABLE friend_requests (player INTEGER, adventurer INTEGER, sent_at INTEGER NOT NULL,"
               " is_answered INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (player, adventurer))",
               // Nights are counted one by one since then, and no longer from the first day.
               "ALTER TABLE friends DROP COLUMN since_day",
               "ALTER TABLE friends ADD COLUMN lent INTEGER NOT NULL DEFAULT 0",
               "UPDATE friends SET lent = COALESCE((SELECT lent FROM friend_reports AS report"
               " WHERE report.player = friends.player AND adventurer = supporter), 0)",
           });

bool hasClearedStage(Account& account, const Progress& progress, int64_t id)
{
    const Stage* stage = account.tables.stage(id);
    // A stage that isn't in the tables counts as not cleared, so an adventurer who names one never
    // asks.
    return stage && progress.isCleared(*stage);
}

void sendDueRequests(Account& account)
{
    const Progress progress(account);
    for (const ValueMediator line : account.tables.get("supporters").getValue("adventurers")) {
        const int64_t id = line.getValue("id").asInteger();
        // Friends don't ask. For the others the primary key makes OR IGNORE skip whoever has asked
        // before, answered or not, and the first "sent_at" stays.
        if (hasClearedStage(account, progress, line.getValue("asks_after").asInteger()) &&
            !findFriendship(account, id))
            account.store.run(
                "INSERT OR IGNORE INTO friend_requests (player, adventurer, sent_at) VALUES (?, ?, ?)",
                account.player.id, id, Calendar::now());
    }
}

} // namespace

// --- Friendships

int64_t FriendRules::questsOfRank(int rank)
{
    // Each rank takes one quest more than the one before: 1, 3, 6, 10 and so on, up to 55 for rank
    // 10.
    return int64_t{rank} * (rank + 1) / 2;
}

// Climbs while the next rank's total is reached: 5 quests give rank 2, since rank 3 takes 6. More
// than 55 still give rank 10.
int FriendRules::rankOf(int64_t quests)
{
    int rank = 0;
    while (rank < kHighestRank && questsOfRank(rank + 1) <= quests)
        ++rank;
    return rank;
}

// Half a percent for each rank of both sides. With 3 borrowed and 10 lent the ranks are 2 and 4,
// which makes 0.03; two full ranks make 0.1, the most there is.
double Friendship::bonus() const
{
    constexpr double kPerRank = 0.005;
    return kPerRank * (FriendRules::rankOf(borrowed) + FriendRules::rankOf(lent));
}

// No value means no friend, which differs from a new friend whose counters are zero. The column
// "quests" is the borrowed side.
std::optional<Friendship> findFriendship(Account& account, int64_t adventurer)
{
    Rows row = account.store.rows("SELECT * FROM friends WHERE player = ? AND supporter = ?",
                                  account.player.id, adventurer);
    if (!row.next()) return std::nullopt;
    return Friendship{.isFavourite = row.flag("is_favourite"),
                      .borrowed = row.number("quests"),
                      .lent = row.number("lent")};
}

int64_t countFriends(Account& account)
{
    return account.store.number("SELECT COUNT(*) FROM friends WHERE player = ?", account.player.id);
}

int64_t countFavourites(Account& account)
{
    return account.store.number("SELECT COUNT(*) FROM friends WHERE player = ? AND is_favourite = 1",
                                account.player.id);
}

void befriend(Account& account, int64_t adventurer)
{
    // An existing row is left alone with its counters and its favourite mark. A new one starts
    // from the columns' defaults, all zero.
    account.store.run("INSERT OR IGNORE INTO friends (player, supporter) VALUES (?, ?)", account.player.id,
                      adventurer);
    // A friend's request must not stay open in the list. Where there was none, this changes
    // nothing.
    endFriendRequest(account, adventurer);
}

// Raises all the player's friends at once. One who is befriended afterwards has no share in these
// nights. reportHelp() later pays for the increase.
void spendNights(Account& account, int64_t nights)
{
    account.store.run("UPDATE friends SET lent = lent + ? WHERE player = ?", nights, account.player.id);
}

void endFriendship(Account& account, int64_t adventurer)
{
    account.store.run("DELETE FROM friends WHERE player = ? AND supporter = ?", account.player.id,
                      adventurer);
    // Should they become friends again, they begin anew.
    account.store.run("DELETE FROM friend_reports WHERE player = ? AND adventurer = ?", account.player.id,
                      adventurer);
}

// Doesn't look at kMostFavourites; countFavourites() gives the number to hold against it. For
// someone who is no friend no row matches and nothing happens.
void makeFavourite(Account& account, int64_t adventurer)
{
    account.store.run("UPDATE friends SET is_favourite = 1 WHERE player = ? AND supporter = ?",
                      account.player.id, adventurer);
}

// Only friends have a row to count in, so quests with others' units leave no trace here.
void noteQuestWith(Account& account, int64_t adventurer)
{
    account.store.run("UPDATE friends SET quests = quests + 1 WHERE player = ? AND supporter = ?",
                      account.player.id, adventurer);
}

// --- Requests

std::vector<FriendRequest> loadFriendRequests(Account& account)
{
    // Has to come before the query, or a request that became due just now would be missing from
    // the list. Its time is thus that of the first look after the stage was cleared.
    sendDueRequests(account);
    std::vector<FriendRequest> requests;
    Rows row = account.store.rows("SELECT adventurer, sent_at FROM friend_requests"
                                  " WHERE player = ? AND is_answered = 0 ORDER BY sent_at, adventurer",
                                  account.player.id);
    while (row.next())
        requests.push_back({row.number("adventurer"), row.number("sent_at")});
    return requests;
}

// Accepting and refusing end a request alike. The row is marked and not deleted, because
// sendDueRequests() would otherwise send it again.
void endFriendRequest(Account& account, int64_t adventurer)
{
    account.store.run("UPDATE friend_requests SET is_answered = 1 WHERE player = ? AND adventurer = ?",
                      account.player.id, adventurer);
}

} // namespace server
