#pragma once

#include "game/core/records/UserDeckInfo.h"
#include "units/sprite/UnitSkillIconCreater.h"

#include <array>
#include <optional>
#include <vector>

/// What the player is putting into a member's ability slots. One of them is the current one, which the next
/// unit goes into. Slots count from 1.
class AbilitySlotChoice {
public:
    static constexpr int kSlots = sMaxAbilitySlotAmount;

    /// Begins with those who are in the slots now. `current` is ignored unless it's open.
    AbilitySlotChoice(const UserDeckInfo::Member& member, int current);

    const UserCardInfo& member() const { return member_; }
    bool isOpen(int slot) const { return slotAt(slot).isOpen; }
    /// Null for an empty slot.
    const UserCardInfo* unitIn(int slot) const;
    /// From the first slot on: -1 where one is closed, 0 where nobody is.
    std::vector<int64_t> userCardIds() const;
    bool has(int64_t userCardId) const { return slotOf(userCardId) != 0; }

    int current() const { return current_; }
    /// Closed slots can't be.
    void setCurrentSlotNumber(int slot);
    /// Whether units of other elements fit the current slot, too.
    bool isCurrentVariable() const;

    /// Takes the current slot, whose unit leaves. Then an empty slot is the current one, or else the next.
    void addSupportUnit(const UserCardInfo& unit);
    void removeSupporterUnit(int64_t userCardId);
    void resetAbility();

    /// What all abilities cost together, the member's own included, and what is left for more of them.
    int32_t cost() const;
    int32_t remainingCost() const { return member_.charm - cost(); }
    /// Whether the unit can take the current slot.
    bool canAfford(const UserCardInfo& unit) const;

    // The member's, with what the units in the slots hand on.
    int64_t attack() const { return withShares(&UserCardInfo::attack); }
    int64_t hitPoint() const { return withShares(&UserCardInfo::hitPoint); }

private:
    struct Slot {
        bool isOpen = false;
        int32_t inheritanceRate = 0; ///< in percent
        std::optional<UserCardInfo> unit;
    };

    const Slot& slotAt(int slot) const { return slots_.at(static_cast<size_t>(slot - 1)); }
    Slot& slotAt(int slot) { return slots_.at(static_cast<size_t>(slot - 1)); }
    int slotOf(int64_t userCardId) const;
    int64_t withShares(int64_t UserCardInfo::*value) const;
    /// The first open slot after the current one that is `wanted`, all around; 0 for none.
    template <class Wanted>
    int next(const Wanted& wanted) const;

    UserCardInfo member_;
    std::array<Slot, kSlots> slots_;
    int current_ = 0;
};
