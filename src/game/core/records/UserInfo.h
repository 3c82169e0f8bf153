#pragma once

#include <cstdint>
#include <string>
#include <vector>

/// A ticket that opens a quest for a while.
struct QuestTicketInfo {
    /// The type that opens its stage for a while; the others are good for one quest.
    static constexpr int32_t kForAPeriod = 2;

    int32_t questTicketId = 0;
    int32_t stageId = 0;
    int32_t cardNumber = 0;
    int32_t limit = 0;
    std::string expiration;
    std::string expirationString; ///< as players read it
    int32_t ticketType = 0;
    int32_t ticketImageType = 0;
    int32_t quantity = 0;
    std::string lastValidPeriod;
};

/// The player, as the server last told.
struct UserInfo {
    int64_t userId = 0;
    std::string nickname;
    int32_t level = 0;
    int64_t exp = 0;
    int64_t minExp = 0; ///< where the level began
    int64_t maxExp = 0; ///< where it ends
    int32_t stamina = 0;
    int32_t maxStamina = 0;
    int32_t attack = 0; ///< attack points, which come back with time as stamina does
    int32_t maxAttack = 0;
    int32_t maxCost = 0; ///< of a team
    int32_t staminaFullRecoverSecond = 0;
    int32_t staminaRecoverySecond = 0;
    int32_t attackRecoverySecond = 0;
    int32_t dpoint = 0; ///< the premium currency
    int32_t dpointPaid = 0;
    int32_t currentMoney = 0;
    int32_t maxMoney = 0;
    int32_t cardCount = 0; ///< units, and how many fit the box
    int32_t cardCapacity = 0;
    int32_t maxCardCapacity = 0;
    int32_t maxUserKeptDeckCount = 0;
    int32_t maxUserKeptDeckCapacity = 0;
    bool tutee = false; ///< still in the tutorial
    bool tuteeTutorialQuest = false;
    int32_t totalLogin = 0; ///< days
    bool disablePayment = false;
    std::string refundId;
    bool serviceClosed = false;
    bool isLoaded = false; ///< this came from the server
    std::vector<QuestTicketInfo> questTickets;
};
