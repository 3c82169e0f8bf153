#pragma once

#include "game/core/records/UserCardInfo.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

/// A stand-in in a team that copies another unit's skill.
struct ImitateUserCardInfo {
    int64_t userCardId = -1; ///< the copied unit
    int32_t skillId = -1;
    int32_t level = 0;
    int32_t cost = 0;
    int32_t iconNumber = 0;
    std::string name;
    std::string description;

    /// Whether the player has chosen what it copies.
    bool imitates() const { return userCardId > 0 && skillId > 0; }
    /// What the skill does, with its reserved words replaced.
    std::string getDescription() const { return SkillInfo::exponentOf(skillId, description); }
};

/// One team as the server sends it: four units, the first is the leader.
struct UserDeckInfo {
    static constexpr size_t kMembers = 4;

    struct Member {
        UserCardInfo card; ///< without a userCardId when the place is empty
        ImitateUserCardInfo imitateCard;
        std::vector<UserCardInfo> attachments;
        std::vector<ImitateUserCardInfo> imitateAttachments;
    };

    int64_t deckId = 0;
    int32_t totalCost = 0;
    std::string deckName;
    std::string characterBattleRank;
    int32_t characterBattleQuestId = 0;
    int64_t towerBattleQuestId = 0;
    bool locked = false;
    UserCardInfo linkSkillCard; ///< whose link skill the team uses
    std::array<Member, kMembers> members;
};
