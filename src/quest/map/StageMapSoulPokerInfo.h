#pragma once

#include "game/core/records/RewardInfo.h"
#include "quest/map/BattleConstraintData.h"

#include <array>
#include <cstdint>
#include <map>
#include <utility>
#include <vector>

/// What soul poker pays for a number of chips.
struct SoulPokerRewardInfo {
    int32_t chips = 0;
    bool loop = false; ///< is paid again for each further `loopInterval` chips
    int32_t loopInterval = 0;
    std::vector<RewardInfo> rewards;
};

/// One unit's share of the bet; all 0 for an empty place in the team.
struct BetInfo {
    int32_t cardId = 0;
    int64_t userCardId = 0;
    int32_t maxLifePoint = 0;
    int32_t currentLifePoint = 0;
    int32_t bet = 0;
};

/// The soul poker of a quest: its rules, the bet, and how far the player has come.
struct StageMapSoulPokerInfo {
    static constexpr int32_t kTurnsToRepop = 3;
    template <class T>
    using ByRank = std::vector<std::vector<T>>;

    // From the quest's file
    int32_t wallsNum = 0;
    std::map<int32_t, int32_t> wallTypes;
    std::vector<SoulPokerRewardInfo> chipRewards;
    std::vector<SoulPokerRewardInfo> totalChipRewards;
    std::vector<BattleConstraintData> constraints;

    // From the start of the quest
    int32_t mediumBossCount = 0;
    int32_t mediumBossFirstPlace = 0;
    int32_t mediumBossInterval = 0;
    int32_t enemyCountMax = 0;
    ByRank<std::pair<int64_t, int32_t>> enemiesByDifficulties; ///< enemy and weight
    std::vector<int32_t> successRates; ///< for each rank, in percent: the chance to rise from it
    ByRank<int32_t> constraintStrengthThresholds;
    ByRank<int32_t> constraintRankWeights;
    ByRank<std::pair<int32_t, int32_t>> constraintWeights; ///< constraint and weight

    std::array<BetInfo, 4> bets; ///< the leader's first
    int32_t betTotal = 0;        ///< their sum

    int32_t bestScore = 0;
    int32_t score = 0;
    int32_t waitCount = 0; ///< turns since the enemies appeared
    int32_t rank = 0;      ///< 0 to 3

    // What the latest run has won
    std::vector<SoulPokerRewardInfo> wonChipRewards;
    std::vector<SoulPokerRewardInfo> wonTotalChipRewards;

    bool isBestScore() const { return bestScore < score; }

    /// Tries to rise; from the highest rank the way leads one down. False when it stays.
    bool updateRank();

    void updateWaitCount() { ++waitCount; }
    void resetWaitCount() { waitCount = 0; }
    int32_t getRestWaitCount() const { return kTurnsToRepop - waitCount; }
    /// The enemies come back now.
    bool isForceRepopTiming() const { return waitCount >= kTurnsToRepop; }
};
