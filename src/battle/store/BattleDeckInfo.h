#pragma once

#include "game/core/json/JSON.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

/// A unit of a team that is written out by numbered places, with the units attached to it.
struct BattleCardInfo {
    bool valid = false;
    int64_t userCardId = 0;
    int32_t cardId = 0;
    int32_t characterId = 0;
    int32_t characterType = 0;
    std::string name;
    std::string label;
    int32_t rarity = 0;
    int64_t hitPoint = 0;
    int64_t attack = 0;
    int32_t reach = 0;
    int32_t weight = 0;
    int32_t size = 0;
    int32_t defense = 0;
    int32_t technique = 0;
    int32_t luck = 0;
    int32_t charm = 0;
    int32_t remainingCharm = 0;
    int32_t skillLimit = 0;
    int32_t rank = 0;
    int32_t limitBreakCount = 0;
    int32_t maxLevel = 0;
    int32_t level = 0;
    int32_t exp = 0;
    int32_t skillId = 0;
    std::string skillName;
    std::vector<BattleCardInfo> attachments;
    int32_t finishDirectionId = 0;

    /// What is no unit only makes it invalid.
    void setBattleCardInfo(JSON::Value json);
};

struct BattleDeckInfo {
    int64_t deckId = 0;
    int32_t totalCost = 0;
    std::array<BattleCardInfo, 5> cards;

    void setBattleDeckInfo(JSON::Value json);
};
