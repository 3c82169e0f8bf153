#pragma once

#include "game/core/Singleton.h"
#include "game/core/json/JSON.h"
#include "game/core/records/UserCardInfo.h"

#include <array>
#include <cstdint>
#include <vector>

/// What of the unit can be built up.
enum kUnitCustomParameterType : int32_t {
    kCustomAttack = 1,
    kCustomHitPoint = 2,
    kCustomCharm = 3, ///< room for abilities
    kCustomReach = 4,
    kCustomRange = 5,
    // These two go in both directions, up to 10 steps from the unit's own.
    kCustomWeight = 6,
    kCustomSize = 7,
};

/// Of a skill that the unit can be given.
enum kSkillCustomizeStatus : int32_t {
    kSkillNotOwned = 0,
    kSkillOwned = 1,
    kSkillEquipped = 2,       ///< a break skill: in the first slot
    kSkillEquippedSecond = 3, ///< a break skill in the second slot
};

struct UnitCustomParameter {
    kUnitCustomParameterType type{};
    // Of each step, from the first.
    std::vector<int32_t> growthValues; ///< what it adds
    std::vector<int32_t> costs;        ///< its energy
    int32_t growthCount = 0;           ///< steps taken
    int32_t growthCountMax = 0;
    int32_t nextLimitBreakAmounts = 0; ///< steps that the next limit break adds
    int32_t limitBreakCount = 0;
    int64_t statusLimit = 0; ///< of the unit's value
    int32_t selectCount = 0; ///< steps that the player has chosen
};

/// Also a link skill.
struct UnitCustomLeaderSkill {
    kSkillCustomizeStatus status{};
    int32_t cost = 0;
    SkillInfo info;
};

struct UnitCustomAntiAreaSkill {
    kSkillCustomizeStatus status{};
    int32_t id = 0; ///< of its first level
};

struct UnitCustomInfo {
    enum Reset { kResetAllowed = 0, kTowerBattleRuns = 1 };
    int32_t disableInitializeStatus = kResetAllowed;
    UserCardInfo cardInfo;
    int32_t energy = 0;
    int32_t limitBreakItemCount = 0;
    std::vector<UnitCustomParameter> parameters;
    std::vector<UnitCustomLeaderSkill> leaderSkills, linkSkills;
    std::vector<UnitCustomAntiAreaSkill> antiAreaSkills; ///< the owned ones first
    int32_t antiAreaSkillCost = 0;
    std::vector<int32_t> antiAreaSkillSlotLevels;

    // What the player has chosen and not paid yet; 0 for nothing.
    int32_t selectedLinkSkillId = 0;
    std::array<int32_t, 2> selectedAntiAreaSkillIds = {};
};

/// The unit that a point event lends, with what the player is about to make of it. The event's own screen
/// shows and sets the energy.
class UnitCustomDataModel : public Singleton<UnitCustomDataModel> {
public:
    const UnitCustomInfo& info() const { return info_; }

    /// Reads a whole answer, and forgets what was chosen.
    void setup(JSON::Value answer);
    /// After a limit break: reads that parameter alone, so that all other choices stay.
    void setupForLimitBreak(JSON::Value answer, kUnitCustomParameterType type);
    /// Drops everything that was chosen.
    void reset();

    /// The energy as screens write it.
    static int32_t calcDisplayEnergy(int32_t energy);
    int32_t getEnergy() const { return info_.energy; }
    void setEnergy(int32_t energy) { info_.energy = energy; }
    int32_t getTotalCost() const;
    /// May be negative.
    int32_t getUsableEnergy() const { return info_.energy - getTotalCost(); }

    // Parameters

    /// Null when the server tells of none.
    const UnitCustomParameter* getParameter(kUnitCustomParameterType type) const;
    /// Of the unit, as it is; 0 for weight and size.
    int64_t getCurrentStatusValue(kUnitCustomParameterType type) const;
    /// What the next `steps`, or the chosen ones, add.
    int32_t getGrowthValue(kUnitCustomParameterType type, int32_t steps) const;
    int32_t getGrowthValue(kUnitCustomParameterType type) const;
    /// Of the chosen steps.
    int32_t getCost(kUnitCustomParameterType type) const;
    /// Whether only a limit break allows more steps.
    bool isLimitGrowth(kUnitCustomParameterType type) const;
    bool isStatusLimit(kUnitCustomParameterType type) const;
    /// Takes no count that can't be.
    void updateSelectCount(kUnitCustomParameterType type, int32_t count);
    /// Whether a reset would give anything back.
    bool hasGrowthUnitParameter() const;

    // Leader and link skills

    /// Whether the unit still has its leader skill, and may take a link skill in its place.
    bool isEquipLeaderSkill() const;
    bool isOpenLinkSkill() const;
    void updateSkillId(int32_t skillId);
    /// Of the first, whichever is chosen: the tab has room for one price.
    int32_t getLinkSkillCost() const;
    /// Empty when none is chosen.
    SkillInfo getSelectingSkillInfo() const;

    // Break skills. Slots count from 0.

    void updateAntiAreaSkill(int slot, int32_t id);
    /// What it costs to put the skill there.
    int32_t getNeedsCost(int slot, int32_t id) const;
    /// The chosen skill at the slot's level; 0 when none is chosen.
    int32_t getPreviewAntiAreaSkillId(int slot) const;
    int32_t slotLevel(int slot) const;

private:
    UnitCustomParameter* find(kUnitCustomParameterType type);
    /// Null when none is chosen.
    const UnitCustomLeaderSkill* selectedLinkSkill() const;
    void setupCommonData(JSON::Value answer);
    void setupLeaderLinkSkills(JSON::Value answer);
    void setupAntiAreaSkills(JSON::Value answer);

    UnitCustomInfo info_;
};
