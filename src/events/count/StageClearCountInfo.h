#pragma once

#include "game/core/json/JSON.h"
#include "game/ui/gift/GiftUtil.h"

#include <cstdint>
#include <string>
#include <vector>

/// The event that counts won quests.
struct tStageClearCountInfo {
    int32_t clearCountEventId = 0; ///< also in the names of its pictures
    int64_t totalClearCount = 0;   ///< of all players
    int32_t userClearCount = 0;
    // "2026/01/10 12:00:00"
    std::string eventStartAt, eventEndAt;
    std::string rewardExpireAt;
};

struct StageClearCountRewardInfo {
    enum Type {
        kTotal = 1,     ///< for the count of all players
        kUser = 2,      ///< for the player's own
        kTotalLoop = 3, ///< again and again for the count of all players
    };
    enum class State { NotYet, Receivable, Finished };

    int32_t id = 0;
    int32_t rewardType = 0;
    int64_t clearCount = 0; ///< that earns it, the first time
    int32_t loopClearCount = 0;
    int64_t maxLoopClearCount = 0; ///< beyond it nothing more comes
    int64_t receivedCount = 0;
    GiftUtil::Gift gift;
    std::string text;

    bool isOfAll() const { return rewardType == kTotal || rewardType == kTotalLoop; }
    State state(const tStageClearCountInfo& event) const;
    /// The player has received whatever was due.
    void noteReceipt(const tStageClearCountInfo& event);

private:
    bool isReached(const tStageClearCountInfo& event) const;
    /// How often it has come.
    int64_t loops(int64_t count) const;
};

void readStageClearCount(JSON::Value answer, tStageClearCountInfo& event,
                         std::vector<StageClearCountRewardInfo>& rewards);
