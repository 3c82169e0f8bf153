#pragma once

#include "game/core/records/UserCardInfo.h"
#include "units/items/GrowthItems.h"

#include <optional>
#include <vector>

/// What it takes to raise the ability slots of a unit, and by how many levels the player wants to raise each.
/// All totals follow from the two.
///
///     AbilitySlotLvUpData data = AbilitySlotLvUpData::read(answer, unit);
///     data.slots[0].added += 2;
///     data.totalGold();
struct AbilitySlotLvUpData {
    static AbilitySlotLvUpData read(JSON::Value json, const UserCardInfo& unit);

    static constexpr int kHighestLevel = 10;

    struct Slot {
        int32_t level = 0;
        int32_t added = 0;
        int32_t target() const { return level + added; }
    };
    /// Of a slot that has reached that level.
    struct EachLevelInfo {
        int32_t inheritanceRate = 0; ///< percent
        int32_t cost = 0;            ///< that it adds to the unit's
        int32_t charge = 0;          ///< gold for this step alone
        int32_t material = 0;        ///< likewise, pieces of the material
    };

    /// Which of the four slots of a unit this is, from 0. A special or an assist slot is listed last, and is
    /// always the fourth.
    int placeOf(size_t slot) const;
    /// How far the server lets slots grow.
    int lastLevel() const;
    /// All zero for a level that the server doesn't tell of.
    EachLevelInfo at(int level) const;

    bool isChanged() const;
    bool isWhollyRaised() const;
    void reset();

    int32_t unitCost() const;
    int32_t totalGold() const;
    int32_t totalMaterial() const;

    /// How much more the unit costs than before.
    int32_t addedCost() const;
    bool isTeamTooCostly() const;
    bool isMaterialShort() const { return totalMaterial() > material.quantity; }
    bool isGoldShort(int64_t owned) const { return totalGold() > owned; }

    UserCardInfo unit;
    std::vector<Slot> slots;           ///< those that are open
    std::vector<EachLevelInfo> levels; ///< by level; 0 comes first and is free
    /// What all levels are raised with.
    GrowthItem material = LimitBreakerInfo();
    int32_t defaultUnitCost = 0;           ///< without its slots
    std::optional<int32_t> costLeftInTeam; ///< none when no team sets a limit
};
