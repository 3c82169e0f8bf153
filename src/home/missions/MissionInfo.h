#pragma once

#include "game/core/json/JSON.h"
#include "game/ui/gift/GiftUtil.h"

#include <cstdint>
#include <string>
#include <vector>

/// Something that the player is asked to do, and what it brings.
struct MissionInfo {
    enum Status { kUnderWay = 0, kAchieved = 1, kReceived = 2 };
    /// The tabs. Each mission is on one from `kQuest` on; the recommended ones also on the first.
    enum Tab { kRecommended = 1, kQuest = 2, kComposition = 3, kAbility = 4, kOther = 5 };
    static constexpr int32_t kNotCounted = -1;

    int64_t id = 0;
    std::string type;
    int32_t tabType = 0;
    bool recommended = false;
    std::string title;
    std::string description;
    int32_t status = kUnderWay;
    GiftUtil::Gift reward;
    int32_t quantity = 0;
    std::string text; ///< the reward's
    int32_t destination = 0;
    int64_t parentMissionId = 0; ///< whose reward must be received first; 0 for none
    int32_t progress = kNotCounted;
    int32_t conditionAmount = kNotCounted;
    std::string endAtMessage; ///< of one that ends
    int32_t priority = 0;

    bool hasReward() const { return reward.contentType != "GiftItem::Empty"; }
    bool isCounted() const { return progress != kNotCounted && conditionAmount != kNotCounted; }
    /// The picture of the tag on its row; empty for a mission of no tab.
    std::string tagPicture() const;
};

using MissionIndexInfo = std::vector<MissionInfo>;

/// Reads "missions" of an answer, whose order stays.
MissionIndexInfo readMissionInfo(JSON::Value answer);
/// Whether a tab lists the mission.
bool isMissionShown(const MissionIndexInfo& missions, const MissionInfo& mission, int tab);
