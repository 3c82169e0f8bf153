#pragma once

#include "framework/animation/GXSSTextureChangeDataKemo.h"
#include "quest/map/StageMapInfo.h"

#include <optional>
#include <string>

/// The pictures of what a stage's quests drop, and of the treasure for having found it all. A name is empty
/// where there is no picture.
namespace QuestRewardFileNameCreater {

// --- Small, as a quest's drop target

struct UnitFiles {
    std::string piece;
    std::string frame;
};
/// Also for a unit that is the treasure.
UnitFiles mGetDropItemFileName_quests_unit(const ItemBase& unit);
/// The coin below it.
std::string mGetUnitBaseFileName(int rarity, bool onlySupport);
std::string mGetDropItemFileName_quests_limitBreakItem(const ItemBase& item);
std::string mGetDropItemFileName_quests_antiAreaSkillGrowItem(const ItemBase& item);
std::string mGetDropItemFileName_quests_wildcard(const ItemBase& item);
/// Diamonds, friend points, money and rings.
std::string mGetDropItemFileName_quests_others(const ItemBase& item);

// --- Large, as the treasure

std::string mGetRewardItemFileName_treasure_limitBreakItem_LARGE(const ItemBase& item);
std::string mGetRewardItemFileName_treasure_antiAreaSkillGrowItem_LARGE(const ItemBase& item);
std::string mGetRewardItemFileName_treasure_others(const DropCompStageInfo& treasure);
/// Whichever of these fits a treasure that is no unit.
std::string getTreasureItemFileName(const DropCompStageInfo& treasure);

/// The closed box: in its popup, or on a list's panel.
enum class BoxPlace { Popup, List };
std::string mGetTreasureBoxFileName(const DropCompStageInfo& treasure, BoxPlace place);

/// Puts a unit into the animation of a reward. False for a rarity that has no pictures.
bool addUnit(GXSSTextureChangeDataKemo& change, const ItemBase& unit, bool onlySupport);
/// Puts box and content into the animation that opens it; a unit's frame has the treasure's `mainElement`.
/// Nothing when the content has no picture: the animation isn't played then.
std::optional<GXSSTextureChangeDataKemo> getTreasureAnimationChange(const DropCompStageInfo& treasure);

} // namespace QuestRewardFileNameCreater
