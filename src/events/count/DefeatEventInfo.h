#pragma once

#include "game/core/json/JSON.h"
#include "game/core/records/UserCardInfo.h"
#include "game/ui/gift/GiftUtil.h"

#include <cstdint>
#include <string>
#include <vector>

/// The event that counts beaten enemies.
struct tDefeatEventInfo {
    int32_t defeatCountEventId = 0; ///< also in the names of its pictures
    int64_t totalDefeatCount = 0;   ///< of all players
    int32_t userDefeatCount = 0;
    // "2026/01/10 12:00:00"
    std::string startAt, endAt;
    std::string rewardExpireAt;
    std::vector<std::string> characterNames; ///< of the enemies that count
    std::vector<std::string> stageNames;     ///< where they count
};

struct DefeatEventRewardInfo {
    enum eRewardType { kTotal = 1, kUser = 2 };
    enum ReceiveStatus { kNotReached = 0, kReceivable = 1, kReceived = 2 };

    int32_t id = 0;
    int32_t rewardType = 0;
    GiftUtil::Gift gift;
    std::string text;
    int64_t defeatCount = 0;          ///< that earns it
    int32_t loopDefeatCountCycle = 0; ///< above 0: it comes again every so many
    int32_t receiveStatus = 0;
    UserCardInfo cardInfo; ///< of a unit

    bool isUnit() const { return gift.contentType == "Card"; }
};

void readDefeatEvent(JSON::Value answer, tDefeatEventInfo& event,
                     std::vector<DefeatEventRewardInfo>& rewards);

/// The rewards of one list, by their places in the answer: what was received comes last.
std::vector<size_t> orderOfRewards(const std::vector<DefeatEventRewardInfo>& rewards, int32_t rewardType);
