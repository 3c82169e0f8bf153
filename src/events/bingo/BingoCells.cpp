/*
 * Counts a card's cells by state and tells whether a line is one cell short; free cells count as
 * opened, due ones as closed.
 */
#include "events/bingo/BingoCells.h"

#include <array>

namespace {

template <class Test>
int count(const BingoInfo& card, Test test)
{
    int found = 0;
    for (const auto& column : card.status)
        for (const int32_t status : column)
            found += test(status) ? 1 : 0;
    return found;
}

} // namespace

bool BingoCells::mHasAlreadyBroken(int32_t status)
{
    return status == kOpened || status == kFree;
}

int BingoCells::countOpened(const BingoInfo& card)
{
    return count(card, mHasAlreadyBroken);
}

int BingoCells::countClosed(const BingoInfo& card)
{
    return count(card, [](int32_t status) { return status == kClosed || status == kDue; });
}

bool BingoCells::mCheckCallBingo(const BingoInfo& card)
{
    if (!card.current) return false;
    std::array<int, kSide> columns{}, rows{};
    int falling = 0, rising = 0;
    for (int column = 0; column < kSide; ++column) {
        for (int row = 0; row < kSide; ++row) {
            if (!mHasAlreadyBroken(card.status.at(column).at(row))) continue;
            ++columns[column];
            ++rows[row];
            // Column 0 pairs with row 0 in one diagonal and with row 4 in the other.
            if (row == column) ++falling;
            if (row == kSide - 1 - column) ++rising;
        }
    }
    constexpr int kOneLeft = kSide - 1;
    // Exactly four of five are asked for: a full line has 5 and doesn't count, nor does one with
    // three.
    return std::ranges::count(columns, kOneLeft) + std::ranges::count(rows, kOneLeft) > 0 ||
           falling == kOneLeft || rising == kOneLeft;
}
