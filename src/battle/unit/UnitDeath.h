#pragma once

#include "battle/unit/ZynBattleData.h"

/// How things leave the field. The unit keeps its last values, but has no body and isn't seen.
namespace Zyn {

using Drops = std::vector<DungeonData::CardInfo::DropInfo>;

/// Ends all that the unit did to others, shows its end after `delay` frames, and hands out its drops: units
/// to `cards`, all else to `items`.
void deadProcess(ZynBattleData& unit, int delay, Drops& cards, Drops& items);
/// Takes it off the field to wait for its next turn there.
void standbyProcess(ZynBattleData& unit);
/// The last step of that: body and picture go, and no list names it any more.
void leaveField(ZynBattleData& unit);

} // namespace Zyn
