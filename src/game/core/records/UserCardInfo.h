#pragma once

#include "game/core/records/CharacterGroups.h"
#include "game/core/records/SkillInfo.h"

#include <cstdint>
#include <map>
#include <span>
#include <string>
#include <vector>

/// Whom a unit depicts.
struct CharacterInfo {
    int32_t chapter = 0;
    int32_t characterId = 0;
    std::string label;
    bool isFrog = false;
};

/// A place on a unit into which another unit is attached.
struct AbilitySlotInfo {
    static constexpr int32_t kMaxLevel = 10;

    int32_t currentLevel = 0;
    int32_t inheritanceRate = 0;
    int64_t userCardId = 0; ///< the attached unit
    bool special = false;
};

/// One unit that the player owns. Supporters' units and those of a quest's result have the same form.
struct UserCardInfo {
    // In a character battle.
    bool enableCardFrame = true;
    bool enableChangeCard = true;

    int64_t userCardId = 0; ///< this very unit
    int32_t cardId = 0;     ///< its kind
    int32_t number = 0;     ///< its picture
    std::string name;
    std::string fullName;
    int32_t level = 0;
    int32_t maxLevel = 0;
    int32_t rank = 0;
    int32_t exp = 0;
    int32_t levelUpNeedExp = 0;
    int32_t currentLevelStartExp = 0;
    int32_t increaseExp = 0;
    int32_t increaseCommandSkillExp = 0; ///< by the last fusion
    int32_t limitBreakCount = 0;
    int32_t limitBreakMaxCount = 0;

    int64_t hitPoint = 0;
    int64_t attack = 0;
    int64_t inheritedHitPoint = 0;
    int64_t inheritedAttack = 0;
    int64_t defense = 0;
    int32_t technique = 0;
    int32_t critical = 0;
    int32_t luck = 0;
    int32_t reach = 0;
    int32_t tapActionRange = 0;
    int32_t charm = 0;
    int32_t remainingCharm = 0;
    int32_t cost = 0;
    int32_t supportLimit = 0;
    int32_t maxSupportLimit = 0;
    int32_t rarity = 0; ///< 100 to 400 for N to SSR

    int32_t lifePoint = 0;
    int32_t currentLifePoint = 0;
    int32_t recoverLifePointMoney = 0;
    int32_t fullRecoverLifePointMoney = 0;
    int32_t availableDay = 0;
    int32_t updatedDay = 0;
    int32_t disposalRing = 0; ///< what its sale pays
    int32_t disposalMoney = 0;
    bool onlySupport = false;
    bool hasRankUpEffect = false;
    bool customUnit = false;
    bool isVariableChanged = false;
    bool isAssistAbilitySlotChanged = false;
    enum SpecialSlot { kNoSpecialSlot = 0, kSpecialSlotLocked = 1, kSpecialSlotOpen = 2 };
    int32_t specialAbilitySlotStatus = kNoSpecialSlot;
    std::map<int, AbilitySlotInfo> abilitySlots; ///< by their place; there may be gaps
    int32_t antiAreaSkillId1 = 0;
    int32_t antiAreaSkillId2 = 0;
    int32_t eventPointCardType = 0;

    SkillInfo leaderSkill; ///< or its link skill
    SkillInfo commandSkill;
    SkillInfo supportSkill;

    std::string mainElement;
    int32_t mainElementNumber = 0;
    CharacterInfo character;

    // Worked out by the unit lists.
    bool passesFilter = false;

    enum SupportSkillStatus { kNoSupportSkill, kSupportSkillDisabled, kSupportSkillEnabled };
    SupportSkillStatus support_skill_status() const
    {
        if (!supportSkill.isPresent()) return kNoSupportSkill;
        return supportSkill.enabled ? kSupportSkillEnabled : kSupportSkillDisabled;
    }

    /// The number after the plus on its coin; none below 1.
    int32_t shownRank() const;
    /// Whether it has a special or an assist slot after the ordinary ones.
    bool hasExtraSlot() const
    {
        return specialAbilitySlotStatus != kNoSpecialSlot || isAssistAbilitySlotChanged;
    }
    /// Slots count from 1. Null for one that it hasn't.
    const AbilitySlotInfo* abilitySlot(int slot) const;
    /// Which of these units is in the slot; null for none.
    const UserCardInfo* unitInSlot(int slot, std::span<const UserCardInfo> attached) const;
    int32_t totalAbilitySlotLevel() const;
};

/// A kind of unit.
struct CardInfo {
    int32_t cardId = 0;
    std::string name;
    std::string imageFile;
    int32_t number = 0;
    int32_t rarity = 0;
    std::string mainElement;
    int32_t initialHitPoint = 0;
    int32_t initialAttack = 0;
    int32_t maxAttack = 0;
    int32_t maxHitPoint = 0;
    int32_t limitBreakMaxCount = 0;
    int32_t eventPointCardType = 0;
    CharacterInfo character;
    SkillInfo commandSkill;
};
