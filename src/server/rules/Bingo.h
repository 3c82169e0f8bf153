#pragma once

#include "server/rules/Account.h"

#include <cstdint>
#include <string>
#include <vector>

namespace server {

/// A bingo card has five columns of five cells. The first win of a week brings a new card, and every win a
/// break: a cell of the card is due, and the player smashes it on the bingo's screen. Whole lines earn
/// rewards.
struct BingoCard {
    static constexpr size_t kSide = 5;
    /// As the game knows them.
    enum Cell : char { kClosed = '0', kOpen = '1', kFree = '2', kDue = '3' };

    int64_t id = 0;    ///< the end of its week, in seconds since 1970
    std::string cells; ///< column by column

    bool isCurrent() const;
    int64_t count(Cell cell) const;
    /// Rows, columns and diagonals without a closed cell.
    int64_t countLines() const;
    /// Smashes all cells that are due.
    void openDue();
};

/// Those whose rewards can still be received, the newest first. Who has none gets that of this week.
std::vector<BingoCard> loadBingoCards(Account& account);
void saveBingoCard(Account& account, const BingoCard& card);

/// On the card of the week of that time. A full card takes no more.
void giveBreaks(Account& account, int64_t times, int64_t time);

struct BingoReward {
    enum Status { kUnderWay, kAchieved, kReceived };

    int64_t id = 0;
    int64_t lines = 0; ///< so many earn it
    Reward reward;
    Status status = kUnderWay;
};
std::vector<BingoReward> rewardsOf(Account& account, const BingoCard& card);
/// Units go to the gift box. To be called for an achieved one.
void receive(Account& account, const BingoReward& reward);

Object describe(Account& account, const BingoCard& card);

} // namespace server
