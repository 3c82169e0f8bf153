#pragma once

#include "game/core/records/UserCardInfo.h"

#include <cstdint>
#include <string>
#include <vector>

/// What a mission, a bingo line or an exchange hands out.
struct RewardInfo {
    int32_t contentId = 0;
    std::string contentType; ///< "Card" for a unit
    int32_t number = 0;
    int32_t mainElement = 0;
    int32_t rarity = 0;
    std::string text;
    bool onlySupport = false;
    int32_t ticketType = 0;
    int32_t contentKind = 0;
};

/// A mission of the day, told by a card.
struct DailyMissionInfo {
    struct DailyMissionRewardInfo : RewardInfo {
        int32_t quantity = 0;
        UserCardInfo card; ///< when the reward is a unit
    };

    std::string expireAt;
    int64_t id = 0;
    std::string tarotCardName;
    int32_t tarotCardNumber = 0;
    std::string conditionMessage;
    int32_t status = 0;
    int32_t progress = 0;
    int32_t conditionAmount = 0;
    int32_t mode = 0;
};

/// A bingo card with what its lines earn.
struct BingoInfo {
    struct BingoRewardInfo {
        enum Status { kNotAchieved, kReceivable, kReceived };

        int64_t id = 0;
        int32_t number = 0;        ///< of lines that earn it
        int32_t receiveStatus = 0; ///< a Status
        RewardInfo content;
    };

    int64_t id = 0;
    int64_t startAt = 0;
    int64_t endAt = 0;
    int64_t rewardReceivableTime = 0;
    int32_t breakCount = 0;
    bool current = false;
    std::vector<std::vector<int32_t>> status; ///< column by column, each from its top
    std::vector<BingoRewardInfo> rewards;
};

/// What an exchange place takes and what it gives for it.
struct ExchangeItemRecipe {
    struct Material {
        int64_t id = 0;
        int64_t questExchangeItemId = 0;
        int32_t itemType = 0;
        int32_t quantity = 0;
    };

    int32_t exchangePlace = 0;
    int64_t id = 0;
    RewardInfo reward;
    UserCardInfo rewardCard; ///< for the exchange screens
    std::string warning;     ///< what the player should know before they pay; may be empty
    std::vector<Material> materials;
    int32_t exchangeableCount = 0;
    std::string tabType;
    int64_t nextReset = 0;  ///< 0 for none
    bool resetFlag = false; ///< whether the offer is renewed then, or ends
    bool allowsOne = false; ///< the player can have only one, ever
    bool isPossible = true; ///< false once the player has it

    /// What one exchange costs.
    int32_t price() const { return materials.empty() ? 0 : materials.front().quantity; }
};
