#pragma once

#include "game/core/json/JSON.h"
#include "game/core/records/ItemBase.h"
#include "game/core/records/UserCardInfo.h"

/// What the server's answers and the quests' files write in the same way.
namespace StageMapReading {

/// All but its element.
void readItem(JSON::Value json, ItemBase& item);
/// The "card_info" of a reward: what it takes to draw and name the unit.
void readRewardCard(JSON::Value json, UserCardInfo& card);

} // namespace StageMapReading
