#pragma once

#include "game/core/records/UserCardInfo.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

/// A draw of units that the gacha offers.
struct GashaInfo {
    virtual ~GashaInfo() = default;

    int32_t id = 0;
    bool workable = false;
    std::string name;
    int32_t quantity = 0;
    std::string nonWorkableMessage;
    int32_t price = 0;
};

/// Paid with tickets.
struct TicketGashaInfo : GashaInfo {
    int32_t series = -1;
    int32_t ticketCount = 0;
    std::string endAt;
    int64_t endAtTimestamp = 0;
    bool plural = false;
};

/// Something on top of a paid draw.
struct GashaBonusResult {
    std::string contentType;
    int64_t contentId = 0;
    int64_t quantity = 0;
    std::string text;
};

/// Paid with the premium currency. Its bonuses depend on how often the player has drawn.
struct PaymentGashaInfo : GashaInfo {
    /// Units that a bonus promises.
    struct PromisedUnits {
        std::vector<int32_t> numbers;
        std::vector<std::string> labels;
        bool hasReachedLimit = false;
    };

    bool magnifyingGlassViewFlag = false;
    bool canDrawFree = false;
    int32_t times = 0; ///< draws so far; a free one begins anew
    int32_t polaroidEffect = 0;
    int32_t priority = 0; ///< its place on the screen
    bool invokedDiscount = false;
    std::string endAt;
    int64_t endAtTimestamp = 0;

    int32_t drawNumberCountBonus = 0;       ///< how often the player has drawn
    std::optional<int64_t> maxDrawableTime; ///< how often they may
    std::vector<int32_t> freeBonusCounts;   ///< the draws that are free

    bool enableDrawCountBonus = false;
    bool canInvokeFirstTimeRarityBonus = false;
    bool enableDrawNumberCountBonus = false;
    bool canDrawNumberCountBonus = false;
    bool amountNumberCountBonus = false;
    bool enableDrawRankupBonus = false;
    std::string numberCountBonusDescription;
    std::string numberCountBonusDescriptionDetail;
    std::vector<int64_t> itemBonusNumbers;
    std::vector<GashaBonusResult> gashaBonuses;

    PromisedUnits pickUpUnit;
    std::vector<int64_t> pickUpBonusContentsCount;
    std::vector<std::string> requiredPickUpBonusCounts;
    std::vector<int64_t> rarityBonusContentsCount;
    std::vector<std::string> requiredFixRarityBonusCounts;
    PromisedUnits eyeCatchUnit;
    int64_t eyeCatchBonusContentsCount = 0;
    std::string requiredEyeCatchBonusText; ///< as the server sends it
    std::vector<int32_t> requiredEyeCatchBonusCounts;

    bool isPickUpBonusAvailable() const;
    /// Whether the player may draw once more.
    bool isAbleByMaxDrawableLimit() const;
    /// Whether the next draw of this row is free.
    bool isContinuityGashaFree() const;
    /// Whether the next draw gives the eye-catch bonus.
    bool isRequiredEyeCatchBonus() const;
};

struct PaymentNarrowGashaInfo : PaymentGashaInfo {};

/// For players who have just begun.
struct PaymentGashaBeginnersInfo : PaymentGashaInfo {
    int64_t questExchangeItemNum = 0;
};

struct PaymentGashaBeginnersLimitedTimeInfo : PaymentGashaBeginnersInfo {
    bool hasGashaTermFinished = false;
    std::string endAtGashaMessage;
    std::string endAtExchangePlaceMessage;
    int64_t endAtExchangePlaceTimestamp = 0;
};

/// From a box that gets emptier.
struct BoxGashaInfo : PaymentGashaInfo {
    bool boxEnough = false;
};

/// The game of dice.
struct CeeLoInfo : PaymentGashaInfo {
    struct ExchangeItem {
        int32_t ticketType = 0;
        int32_t quantity = 0;
    };

    bool hasTermFinished = false;
    std::string endAtExchangePlace;
    std::vector<ExchangeItem> questExchangeItems;
};

/// A draw to look at before it's paid.
struct TrialPaymentGashaInfo : GashaInfo {
    std::vector<UserCardInfo> cards;
    std::string startAt;
    std::string endAt;
    int64_t endAtTimestamp = 0;
    std::string nextPeriodTrial;
    bool purchased = false;
};
