#include "game/core/util/UserCardIdMap.h"

#include <algorithm>

void UserCardIdMap::clear()
{
    tags_.clear();
    lastTag_ = 0;
}

void UserCardIdMap::setUnits(std::span<const UserCardInfo> units)
{
    clear();
    for (const UserCardInfo& unit : units)
        tags_.try_emplace(unit.userCardId, lastTag_++);
}

int32_t UserCardIdMap::convertUserCardIdToTag(int64_t userCardId)
{
    const auto known = tags_.find(userCardId);
    return known != tags_.end() ? known->second : tags_[userCardId] = ++lastTag_;
}

int64_t UserCardIdMap::convertTagToUserCardId(int32_t tag) const
{
    const auto found = std::ranges::find(tags_, tag, [](const auto& unit) { return unit.second; });
    return found == tags_.end() ? 0 : found->first;
}
