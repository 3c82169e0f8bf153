#pragma once

#include "game/core/net/RequestFront.h"
#include "game/core/records/UserCardInfo.h"

#include <map>
#include <vector>

/// Who goes into a festival's battle, and who lends them abilities. Places count from 0.
struct FestivalTeam {
    static constexpr int kPlaces = 3;
    using Units = std::vector<UserCardInfo>;

    std::map<int, UserCardInfo> members;
    std::map<int, Units> supporters;

    int32_t cost() const;
    /// What the start of the battle sends: `{"deck": {"card_1": 12, "card_1_attachments": "[31,32]"}}`.
    RequestFront::Body startBody() const;
};
