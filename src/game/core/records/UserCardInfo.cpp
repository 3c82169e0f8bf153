#include "game/core/records/UserCardInfo.h"

#include <algorithm>

int32_t UserCardInfo::shownRank() const
{
    return std::clamp(rank, 1, 10'000) - 1;
}

const AbilitySlotInfo* UserCardInfo::abilitySlot(int slot) const
{
    const auto found = abilitySlots.find(slot);
    return found == abilitySlots.end() ? nullptr : &found->second;
}

const UserCardInfo* UserCardInfo::unitInSlot(int slot, std::span<const UserCardInfo> attached) const
{
    const AbilitySlotInfo* info = abilitySlot(slot);
    if (!info || info->userCardId <= 0) return nullptr;
    const auto found = std::ranges::find(attached, info->userCardId, &UserCardInfo::userCardId);
    return found == attached.end() ? nullptr : &*found;
}

int32_t UserCardInfo::totalAbilitySlotLevel() const
{
    int32_t total = 0;
    for (const auto& [place, slot] : abilitySlots)
        total += slot.currentLevel;
    return total;
}
