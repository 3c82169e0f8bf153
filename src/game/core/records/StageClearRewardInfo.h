#pragma once

#include "game/core/records/ItemBase.h"
#include "game/core/records/UserCardInfo.h"

/// What the last quest of a stage gives, or a completed collection.
struct StageClearRewardInfo : ItemBase {
    int32_t rank = 0; ///< of the box that holds a collection's treasure
    std::string name;
    int32_t quantity = 0;
    bool presentBox = false; ///< it went to the gift box
    UserCardInfo card;
};
