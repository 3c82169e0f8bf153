#pragma once

#include "game/core/Singleton.h"
#include "game/core/records/UserCardInfo.h"

#include <cstdint>
#include <map>
#include <span>

/// Names the player's units by small numbers, which fit the tags of list cells.
class UserCardIdMap : public Singleton<UserCardIdMap> {
public:
    void clear();
    /// Begins anew with these units, by their places in the list. A repeated unit keeps its first place.
    void setUnits(std::span<const UserCardInfo> units);

    /// A unit that isn't known yet gets a new number.
    int32_t convertUserCardIdToTag(int64_t userCardId);
    /// 0 when no unit has the number.
    int64_t convertTagToUserCardId(int32_t tag) const;

private:
    std::map<int64_t, int32_t> tags_;
    int32_t lastTag_ = 0;
};
