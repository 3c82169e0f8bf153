#pragma once

#include "game/core/json/JSON.h"
#include "game/core/records/RewardInfo.h"
#include "game/core/records/UserAction.h"

#include <cstdint>
#include <vector>

/// The day's cards. Each has a mission for each way in which it can lie.
struct DailyMissions {
    using Reward = DailyMissionInfo::DailyMissionRewardInfo;
    enum Status { kUnderWay = 0, kAchieved = 1, kReceived = 2 };
    enum Mode { kUpright = 0, kReversed = 1 };

    struct Entry {
        DailyMissionInfo mission;
        Reward reward;
    };

    int32_t helpId = 0;
    std::vector<Entry> entries;
    /// How the cards lie, from left to right.
    DailyMissionSelectCardDifficult cards;

    /// All cards lie upright.
    static DailyMissions read(JSON::Value answer);

    /// The mission of a card, as it lies or in that mode; null for a slot without a card.
    const Entry* find(const DailyMissionCard& card) const;
    Entry* find(const DailyMissionCard& card);
    const Entry* find(int64_t missionId) const;

    /// Lays the cards as they lay before. Those of another day don't count.
    void restore(const DailyMissionSelectCardDifficult& before);
    /// Reverses the upright cards whose reward waits on the other side. A card pays once: one that has paid
    /// stays, and so does one that the player has reversed, as the lesser reward would end what was chosen.
    void turnRewardsUp();
    /// Turns a card, and gives the mission that it then has.
    const Entry* turn(int32_t cardNumber);
};
