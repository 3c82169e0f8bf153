#include "server/rules/Rewards.h"

#include "server/api/Call.h"
#include "server/rules/Calendar.h"
#include "server/rules/Units.h"

namespace server {

const StoreTables
    itemTables("items",
               {
                   "CREATE TABLE items (player INTEGER, type TEXT, item INTEGER, quantity INTEGER NOT NULL,"
                   " PRIMARY KEY (player, type, item))",
               });

Reward readReward(ValueMediator entry)
{
    return {.type = entry.getValue("content_type").asString(),
            .id = entry.getValue("content_id").asInteger(),
            .quantity = entry.getValue("quantity").asInteger(1)};
}

void give(Call& call, const Reward& reward)
{
    Player& player = call.player;
    if (reward.type == "GiftItem::Money") {
        player.earnMoney(reward.quantity);
    } else if (reward.type == "GiftItem::FreeDiamond") {
        player.freeDiamonds += reward.quantity;
    } else if (reward.type == "GiftItem::FriendPoint") {
        player.friendPoints += reward.quantity;
    } else if (reward.type == "Card") {
        for (int64_t i = 0; i < reward.quantity; ++i)
            addUnit(call.store, call.tables, player.id, reward.id, 1, Calendar::dayOf(Calendar::now()));
    } else {
        call.store.run("INSERT INTO items VALUES (?, ?, ?, ?)"
                       " ON CONFLICT DO UPDATE SET quantity = quantity + excluded.quantity",
                       player.id, reward.type, reward.id, reward.quantity);
    }
}

} // namespace server
