#include "units/teamedit/AbilitySlotChoice.h"

#include "game/core/config/VariableSystemFlag.h"

AbilitySlotChoice::AbilitySlotChoice(const UserDeckInfo::Member& member, int current) : member_(member.card)
{
    for (int slot = 1; slot <= kSlots; ++slot) {
        const AbilitySlotInfo* info = member_.abilitySlot(slot);
        if (!info || !UnitSkillIconCreater::isSlotOpen(member_, slot)) continue;
        slotAt(slot) = {.isOpen = true, .inheritanceRate = info->inheritanceRate};
        if (const UserCardInfo* unit = member_.unitInSlot(slot, member.attachments))
            slotAt(slot).unit = *unit;
    }
    current_ = next([](const Slot&) { return true; });
    setCurrentSlotNumber(current);
}

template <class Wanted>
int AbilitySlotChoice::next(const Wanted& wanted) const
{
    for (int step = 0; step < kSlots; ++step) {
        const int slot = (current_ + step) % kSlots + 1;
        if (isOpen(slot) && wanted(slotAt(slot))) return slot;
    }
    return 0;
}

const UserCardInfo* AbilitySlotChoice::unitIn(int slot) const
{
    const std::optional<UserCardInfo>& unit = slotAt(slot).unit;
    return unit ? &*unit : nullptr;
}

std::vector<int64_t> AbilitySlotChoice::userCardIds() const
{
    std::vector<int64_t> ids;
    for (const Slot& slot : slots_)
        ids.push_back(slot.unit ? slot.unit->userCardId : slot.isOpen ? 0 : -1);
    return ids;
}

int AbilitySlotChoice::slotOf(int64_t userCardId) const
{
    for (int slot = 1; slot <= kSlots; ++slot)
        if (const UserCardInfo* unit = unitIn(slot); unit && unit->userCardId == userCardId) return slot;
    return 0;
}

void AbilitySlotChoice::setCurrentSlotNumber(int slot)
{
    if (slot >= 1 && slot <= kSlots && isOpen(slot)) current_ = slot;
}

bool AbilitySlotChoice::isCurrentVariable() const
{
    constexpr int kVariableSlot = 3;
    return current_ == kVariableSlot && member_.isVariableChanged &&
           VariableSystemFlag::getEnableFlag(kVariableFlagSystemSlot);
}

void AbilitySlotChoice::addSupportUnit(const UserCardInfo& unit)
{
    if (current_ == 0 || has(unit.userCardId)) return;
    slotAt(current_).unit = unit;
    const int empty = next([](const Slot& slot) { return !slot.unit; });
    current_ = empty != 0 ? empty : next([](const Slot&) { return true; });
}

void AbilitySlotChoice::removeSupporterUnit(int64_t userCardId)
{
    if (const int slot = slotOf(userCardId)) slotAt(slot).unit.reset();
}

void AbilitySlotChoice::resetAbility()
{
    for (Slot& slot : slots_)
        slot.unit.reset();
    setCurrentSlotNumber(1);
}

int32_t AbilitySlotChoice::cost() const
{
    int32_t cost = member_.supportSkill.getCost();
    for (const Slot& slot : slots_)
        if (slot.unit) cost += slot.unit->supportSkill.getCost();
    return cost;
}

bool AbilitySlotChoice::canAfford(const UserCardInfo& unit) const
{
    const UserCardInfo* leaving = current_ != 0 ? unitIn(current_) : nullptr;
    return unit.supportSkill.getCost() <= remainingCost() + (leaving ? leaving->supportSkill.getCost() : 0);
}

int64_t AbilitySlotChoice::withShares(int64_t UserCardInfo::*value) const
{
    int64_t sum = member_.*value;
    for (const Slot& slot : slots_)
        if (slot.unit) sum += (*slot.unit).*value * slot.inheritanceRate / 100;
    return sum;
}
