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
    std::string title;
    int64_t sentAt = 0;
    bool received = false;
};

void sendGift(Account& account, const Reward& reward, const std::string& title);

/// The newest first, also those that have been received.
std::vector<Gift> loadGifts(Account& account);
int64_t countWaitingGifts(Account& account);

/// Gives the player a gift whole. Nothing happens when it isn't theirs, has been received or doesn't fit.
std::optional<Given> receiveGift(Account& account, int64_t id);

} // namespace server
