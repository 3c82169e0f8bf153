#pragma once

#include <cstdint>
#include <vector>

/// The soul poker of a quest: how far the player has come, and what that changes.
struct StageMapSoulPokerInfo {
    static constexpr int32_t kTurnsToRepop = 3;

    int32_t bestScore = 0;
    int32_t score = 0;
    int32_t waitCount = 0;             ///< turns since the enemies appeared
    int32_t rank = 0;                  ///< 0 to 3
    std::vector<int32_t> successRates; ///< for each rank, in percent: the chance to rise from it

    bool isBestScore() const { return bestScore < score; }

    /// Tries to rise; from the highest rank the way leads one down. False when it stays.
    bool updateRank();

    void updateWaitCount() { ++waitCount; }
    void resetWaitCount() { waitCount = 0; }
    int32_t getRestWaitCount() const { return kTurnsToRepop - waitCount; }
    /// The enemies come back now.
    bool isForceRepopTiming() const { return waitCount >= kTurnsToRepop; }
};
