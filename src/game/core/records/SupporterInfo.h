#pragma once

#include "game/core/json/JSON.h"
#include "game/core/records/UserCardInfo.h"

#include <cstdint>
#include <string>
#include <vector>

class HttpConnector;

/// The plate with a player's title.
struct HonorInfo {
    int32_t id = 0;
    int32_t frameType = 0;
    std::string title;

    static bool createHonorInfo(JSON::Value json, HonorInfo& honor);
};

HonorInfo GetParsedHonorInfo(JSON::Value json);
/// Empty when the answer can't be read.
HonorInfo GetParsedHonorInfo(const HttpConnector& connector);

/// How the player and a friend get on, and what it brings.
struct Friendship {
    int32_t goldBadgeCount = 0;
    int32_t silverBadgeCount = 0;

    // Seen from both sides.
    int32_t fromFellowRank = 0;
    int32_t toFellowRank = 0;
    int32_t fromFellowQuestCount = 0;
    int32_t toFellowQuestCount = 0;
    int32_t fellowRankupQuestCount = 0;
    int32_t fellowMinQuestCount = 0;
    float goldBonus = 0;
    float expBonus = 0;
    float statusBonus = 0;

    /// How far it is on its way to the next rank.
    float rankUpPercent() const;
};

/// A unit that a friend, another player or nobody in particular lends for a quest.
struct SupporterInfo : Friendship {
    std::string nickname;
    int32_t level = 0;    ///< of the player
    int32_t addPoint = 0; ///< friend points for taking it
    int64_t supporterId = 0;
    bool friendly = true;
    bool enableLeaderSkill = false;
    bool favorite = false;
    int64_t userId = 0;
    int64_t supporterDeckId = 0;
    int32_t iconNumber = 0;

    UserCardInfo card;
    std::string imageFileS1;
    std::string imageFileL1;
    std::vector<int32_t> supportSkillIds;
    std::vector<int64_t> attachedUserCardIds;
    std::vector<bool> attachmentSlotSpecialFlags;

    HonorInfo honor;

    int64_t totalPower() const { return card.hitPoint + card.attack; }
};
