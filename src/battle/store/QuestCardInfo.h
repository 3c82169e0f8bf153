#pragma once

#include "game/core/json/JSON.h"
#include "game/core/records/UserCardInfo.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

/// A skill that protects a unit from areas, as its data file describes it.
struct AntiAreaSkillInfo {
    AntiAreaSkillInfo() = default;
    explicit AntiAreaSkillInfo(int32_t skillId);

    static std::optional<JSON::Parser> antiAreaSkillJson(int32_t skillId);

    int32_t id = 0;
    /// The last three digits of an id are the level. At level 0 the skill isn't learnt yet, and `id` is that
    /// of level 1.
    bool valid = false;
    int32_t iconNumber = 0;
    int32_t level = 0;
    std::string name;
    std::string ruby;
    std::string exponent;
    bool invalidState = false;
    int32_t resistType = 0;
    int32_t resistStateParam = 0;
    std::string resistStateParamExp;
};

/// A unit as the server describes it in a quest: a member of the team, the supporter, an enemy, or one that
/// was won. Known as `DungeonData::CardInfo`, and read by `DungeonData::setCardInfo`.
struct QuestCardInfo {
    /// What the player takes home.
    struct DropInfo {
        int32_t dropId = 0;
        std::string contentType;
        int32_t contentId = 0;
        std::string mainElement;
        int32_t rarity = 0;
        int32_t timingKind = 0;
        bool onlySupport = false;
        uint32_t ticketType = 0;
    };
    /// A gadget that may be left on the field.
    struct DropItemInfo {
        int32_t itemId = 0;
        int32_t sideId = 0;
        int32_t timingKind = 0;
        int32_t prospect = 0; ///< percent
    };
    /// An ability that is copied from another unit.
    struct ImitateSkill {
        SkillInfo skill;
    };
    /// The id of an imitated ability that hasn't been chosen.
    static constexpr int32_t kNoImitatedSkill = -100000;

    // Who it is.
    int64_t userCardId = 0;
    int32_t cardId = 0;
    int64_t enemyId = 0;
    int32_t number = 0; ///< its pictures
    std::string name;
    int32_t rarity = 0;
    std::string mainElement;
    int32_t mainElementNumber = 0;
    bool onlySupport = false;
    int32_t characterId = 0;
    std::vector<int32_t> allCharacterIds;
    int32_t characterType = 0;
    int32_t chapter = 0;
    std::string label;

    // How far it has grown.
    int32_t level = 0;
    int32_t maxLevel = 0;
    int32_t exp = 0;
    int32_t levelUpNeedExp = 0;
    int32_t currentLevelStartExp = 0;
    int32_t rank = 0;
    int32_t limitBreakCount = 0;
    int32_t limitBreakMaxCount = 0;
    std::string limitBreakBonus; ///< what the next limit break opens
    int32_t skillLimit = 0;
    int32_t abilitySlotTotalLevel = 0;
    int32_t cost = 0;

    // How it fights.
    int64_t hitPoint = 0;
    int64_t attack = 0;
    int64_t defense = 0;
    int32_t charm = 0;
    int32_t remainingCharm = 0;
    int32_t lifePoint = 0;
    int32_t currentLifePoint = 0;
    int32_t recoverHitPointAmount = 0; ///< percent that a life point heals
    int32_t reach = 0;
    int32_t realReach = 0;
    int32_t weight = 0;
    int32_t size = 0;
    int32_t initialVelocity = 0;
    bool throughShot = false;
    int32_t tapActionRange = 0;
    int32_t finishDirectionId = 0;

    // Its skills.
    SkillInfo leaderSkill; ///< or its link skill
    bool hasCommandSkill = false;
    std::vector<SkillInfo> commandSkills; ///< once read, at least one, which may be empty
    SkillInfo supportSkill;
    std::vector<SkillInfo> supportSkills;
    ImitateSkill imitateSupportSkill;
    std::vector<ImitateSkill> attachmentsImitateSupportSkills;
    bool hasAntiAreaSkill = false;
    std::vector<AntiAreaSkillInfo> antiAreaSkills;
    bool hasAreaSkill = false;
    int32_t areaSkillId = 0;

    // For enemies.
    bool boss = false;
    int32_t pedestalKind = 0;
    int32_t nicknameNumber = 0;
    int32_t aiType = 0;
    std::vector<int32_t> sequence; ///< the order of its actions
    int32_t actionInterval = 0;
    int32_t initialActionInterval = 0;
    int32_t comboLimit = 0;
    float propagationEnergy = 0;
    int32_t breakdownLimit = 0;
    bool weakPoint = false;
    std::vector<DropInfo> drops;
    std::vector<DropItemInfo> dropItems;

    /// As much of it as its pictures need.
    UserCardInfo toUserCard() const;

    /// "n", "r", "sr" or "ssr"; empty for any other rarity.
    std::string getRarityLabel() const { return rarityLabel(rarity); }
    static std::string rarityLabel(int32_t rarity);
};
