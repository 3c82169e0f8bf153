#pragma once

#include "server/api/Call.h"
#include "server/data/Reward.h"

#include <algorithm>
#include <string>
#include <vector>

namespace server {

// Rings and friend points have shops with answers of their own. Their routes ask these.

/// A line of the table "exchange_places", as one player finds it.
struct Offer {
    static constexpr int64_t kNever = 0;
    /// For screens that count what is left of an offer without a limit.
    static constexpr int64_t kMany = 99;

    int64_t id = 0;
    int64_t place = 0;
    Reward thing;
    Reward price;
    int64_t limit = 0; ///< how often a player may have it; 0 for any number of times
    int64_t times = 0; ///< how often this one has had it
    int64_t renewedAt = kNever;
    bool isOnlyOne = false; ///< the game then says that the player has it, not that it's sold out
    ValueMediator line;

    int64_t left() const { return limit == 0 ? kMany : std::max<int64_t>(limit - times, 0); }
};

std::vector<Offer> offers(Call& call);

/// What the player should know before they pay for what may bring them little; empty for all else.
std::string warningBefore(Call& call, const Reward& thing);

/// Takes the price and gives the thing, once. A unit waits in the gift box. An open shop isn't asked for its
/// offers again, so it hears at once what to say before the next one.
Answer exchange(Call& call, int64_t offerId);

} // namespace server
