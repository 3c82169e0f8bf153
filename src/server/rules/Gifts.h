#pragma once

#include "server/rules/Rewards.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

// The gift box, in which rewards wait until the player takes them.

namespace server {

struct Gift {
    int64_t id = 0;
    Reward reward;
    std::string title;   ///< on its row
    std::string message; ///< what the player reads on opening it; may be empty
    int64_t sentAt = 0;
    bool received = false;
};

/// Puts a reward into the box, however full that is. The player reads the message, and then what it is.
void sendGift(Account& account, const Reward& reward, const std::string& title,
              const std::string& message = "");

/// A message that brings nothing.
void sendLetter(Account& account, const std::string& title, const std::string& message);

/// All that wait, and of those that have been received the last few. The newest first.
std::vector<Gift> loadGifts(Account& account, int64_t received = 0);
/// Nothing when the player never had one of this id.
std::optional<Gift> findGift(Account& account, int64_t id);
int64_t countWaitingGifts(Account& account);

/// Whether another copy of the unit would only be a ring, once those that wait have been received.
bool becomesRing(Account& account, const Reward& copy);

/// Gives the player a gift whole. Nothing happens when it isn't theirs, has been received or doesn't fit.
std::optional<Given> receiveGift(Account& account, int64_t id);

} // namespace server
