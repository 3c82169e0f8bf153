#pragma once

#include "server/rules/Tasks.h"

#include <cstdint>
#include <vector>

// The day's fortune: three cards, each with one mission when it lies upright and another when it's reversed.
// The player fulfils either of the two. The table "fortune_cards" has all cards.

namespace server {

struct FortuneMission {
    ValueMediator card; ///< its line
    ValueMediator line; ///< the mission's, in that
    int64_t id = 0;
    int64_t cardNumber = 0;
    bool isReversed = false;
    Task task;
    bool isReceived = false; ///< also when the card's other mission was

    bool isReceivable() const { return task.isDone() && !isReceived; }
};

/// Today's: first the three upright ones, then the reversed ones in the same order.
std::vector<FortuneMission> loadFortune(Account& account);

/// Sends the reward to the gift box. False, and nothing happens, for one that isn't receivable today.
bool receiveFortune(Account& account, int64_t id);

/// The player looks at the day's cards.
void noteFortuneSeen(Account& account);
/// The player was told of their first fulfilled card.
void noteFortuneTold(Account& account);

Object describe(Account& account, const FortuneMission& mission);
/// What the home screen knows of the cards.
Object describeFortuneState(Account& account);

} // namespace server
