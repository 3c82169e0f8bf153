#pragma once

#include "engine/base/geometry.h"
#include "game/core/records/RewardInfo.h"

#include <cstdint>

/// The cells of a bingo card: five columns of five.
namespace BingoCells {

inline constexpr int kSide = 5;

/// As the server names them; others are neither drawn nor counted.
enum Status {
    kClosed = 0,
    kOpened = 1,
    kFree = 2, ///< open from the start
    kDue = 3,  ///< closed, and opened by the next break
};

/// The middle of a cell in the card's picture.
constexpr engine::Point placeOf(int column, int row)
{
    return {35.5f + 42 * static_cast<float>(column), 204.5f - 42 * static_cast<float>(row)};
}

bool mHasAlreadyBroken(int32_t status);
int countOpened(const BingoInfo& card);
int countClosed(const BingoInfo& card);

/// A line of the running card lacks a single cell.
bool mCheckCallBingo(const BingoInfo& card);

} // namespace BingoCells
