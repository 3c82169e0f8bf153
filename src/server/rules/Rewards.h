#pragma once

#include "server/data/Json.h"

#include <cstdint>
#include <string>

namespace server {

struct Call;

/// Something to be given: money, diamonds, a unit, an item.
struct Reward {
    std::string type;     ///< "GiftItem::Money", "Card", "LimitBreaker"...
    int64_t id = 0;       ///< of a unit its number
    int64_t quantity = 1; ///< of units, too
};

/// From an entry of a table with "content_type", "content_id" and "quantity".
Reward readReward(ValueMediator entry);
/// Lets the player of the call have it at once. Unknown types are kept as items.
void give(Call& call, const Reward& reward);

} // namespace server
