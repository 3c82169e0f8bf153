#include "server/rules/Gifts.h"

#include "server/rules/Calendar.h"
#include "server/rules/Deeds.h"

namespace server {

namespace {

const StoreTables tables(
    "gifts",
    {
        "CREATE TABLE gifts (id INTEGER PRIMARY KEY AUTOINCREMENT, player INTEGER NOT NULL,"
        " type TEXT NOT NULL,"
        " item INTEGER NOT NULL, quantity INTEGER NOT NULL, title TEXT NOT NULL, sent_at INTEGER NOT NULL,"
        " received INTEGER NOT NULL)",
        "CREATE INDEX gifts_of_player ON gifts (player)",
        "ALTER TABLE gifts ADD COLUMN message TEXT NOT NULL DEFAULT ''",
        // Nearly all that a player ever got has been received.
        "CREATE INDEX gifts_by_state ON gifts (player, received)",
        "DROP INDEX gifts_of_player",
    });

std::vector<Gift> readGifts(Rows rows)
{
    std::vector<Gift> gifts;
    while (rows.next())
        gifts.push_back({.id = rows.number("id"),
                         .reward = {rows.text("type"), rows.number("item"), rows.number("quantity")},
                         .title = rows.text("title"),
                         .message = rows.text("message"),
                         .sentAt = rows.number("sent_at"),
                         .received = rows.flag("received")});
    return gifts;
}

} // namespace

void sendGift(Account& account, const Reward& reward, const std::string& title, const std::string& message)
{
    account.store.run("INSERT INTO gifts VALUES (NULL, ?, ?, ?, ?, ?, ?, 0, ?)", account.player.id,
                      reward.type, reward.id, reward.quantity, title, Calendar::now(), message);
}

void sendLetter(Account& account, const std::string& title, const std::string& message)
{
    sendGift(account, {ContentType::kNothing, 0, 0}, title, message);
}

std::vector<Gift> loadGifts(Account& account, int64_t received)
{
    const int64_t player = account.player.id;
    return readGifts(account.store.rows(
        "SELECT * FROM gifts WHERE player = ? AND received = 0 UNION ALL SELECT * FROM"
        " (SELECT * FROM gifts WHERE player = ? AND received = 1 ORDER BY id DESC LIMIT ?) ORDER BY id DESC",
        player, player, received));
}

std::optional<Gift> findGift(Account& account, int64_t id)
{
    const std::vector<Gift> found = readGifts(
        account.store.rows("SELECT * FROM gifts WHERE player = ? AND id = ?", account.player.id, id));
    return found.empty() ? std::nullopt : std::optional(found.front());
}

int64_t countWaitingGifts(Account& account)
{
    return account.store.number("SELECT COUNT(*) FROM gifts WHERE player = ? AND received = 0",
                                account.player.id);
}

bool becomesRing(Account& account, const Reward& copy)
{
    const UnitKind* kind = copy.type == ContentType::kUnit ? account.tables.unit(copy.id) : nullptr;
    if (!kind || kind->isFood) return false;
    const std::optional<Unit> own = findUnit(account, kind->number);
    int64_t rank = own ? own->rank : 0;
    for (const Gift& gift : loadGifts(account))
        if (gift.reward.isSameThing(copy)) rank += gift.reward.quantity;
    return rank >= UnitRules::kHighestRank;
}

std::optional<Given> receiveGift(Account& account, int64_t id)
{
    const std::optional<Gift> gift = findGift(account, id);
    if (!gift || gift->received || !fits(account, gift->reward)) return std::nullopt;
    account.store.run("UPDATE gifts SET received = 1 WHERE id = ?", id);
    noteDeed(account, Deed::ReceiveGift);
    return give(account, gift->reward);
}

} // namespace server
