#pragma once

#include "engine/sprite/sprite.h"
#include "quest/map/StageMapInfo.h"

/// What a stage's drop panel and its popup both draw. Each picture stands around its position.
namespace DropIcons {

/// How large a unit's three parts are, and where they stand.
struct UnitLayout {
    float coinScale, pieceScale, rarityScale;
    engine::Point rarityPlace;
    float coinLift = 0, pieceLift = 0;
};
inline constexpr UnitLayout kTargetUnit{0.4f, 0.5f, 1.1f, {12, -8}};

inline bool isUnit(const ItemBase& item)
{
    return item.contentType == "Card";
}
engine::Ref<engine::Sprite> createUnit(const ItemBase& unit, bool onlySupport, const UnitLayout& layout);
/// Stands for a target that hasn't dropped yet.
engine::Ref<engine::Sprite> createPlaceholder(const DropCompTargetInfo& target);
/// Of a target that is no unit. Empty for a type without one.
std::string pictureOf(const DropCompTargetInfo& target);

/// Whether the target of the stage's quest at `index` has dropped, and the player has been shown so.
bool isRevealed(const StageMapSpotInfo& spot, size_t index);
/// The quest that was just played has earned the stage's treasure, and its box is still to be opened.
bool isTreasureNew();

} // namespace DropIcons
