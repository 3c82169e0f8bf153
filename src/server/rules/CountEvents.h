#pragma once

#include "server/rules/Rewards.h"

#include <cstdint>
#include <vector>

// Two events of each week count won quests and woken sleepers, of all players together and of each alone. The
// table "count_events" has what that brings.

namespace server {

struct CountEvent {
    ValueMediator line; ///< in the table
    int64_t own = 0;
    int64_t all = 0; ///< with the player's own
};

struct CountReward {
    int64_t id = 0;
    bool isTogether = false; ///< for what all have done, if the player has done some of it
    Reward reward;
    int64_t at = 0;
    int64_t again = 0;                 ///< it comes again every so many; 0: only once
    int64_t until = 0;                 ///< and then no more; 0: for ever
    int64_t reached = 0, received = 0; ///< how often

    int64_t due() const { return reached > received ? reached - received : 0; }
};

CountEvent clearCountEvent(Account& account);
CountEvent defeatCountEvent(Account& account);

/// In the order in which the game lists them.
std::vector<CountReward> loadCountRewards(Account& account, const CountEvent& event);
/// Gives what is due of it, and then nothing is. False, and nothing happens, when nothing was.
[[nodiscard]] bool receive(Account& account, CountReward& reward, bool asGift);

} // namespace server
