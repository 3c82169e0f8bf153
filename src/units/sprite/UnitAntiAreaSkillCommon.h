#pragma once

#include "battle/store/QuestCardInfo.h"
#include "game/core/records/UserCardInfo.h"

#include <vector>

/// A break skill that a kind of unit can learn.
struct CardAntiAreaSkillInfo {
    int32_t id = 0; ///< without the three digits of the level
    int32_t maxLevel = 0;
};

/// How far the break skills of a unit can grow. A skill's id is its kind times 1000, plus its level.
namespace UnitAntiAreaSkillCommon {

/// From the unit's data file; cards that end in the same four digits share one.
std::vector<CardAntiAreaSkillInfo> getAntiAreaSkill(int32_t cardId);
// Both give 0 for a skill that the unit can't learn.
int32_t getMaxAntiAreaSkillLevel(int32_t cardId, int32_t kind);
int32_t getAntiAreaSkillMaxLv(int32_t cardId, int32_t skillId);

constexpr int32_t getLv1AntiAreaSkillId(int32_t skillId)
{
    return skillId - skillId % 10 + 1;
}

/// The unit's skills that have levels, in the order of its two places. One that cancels an area's state has
/// none.
std::vector<AntiAreaSkillInfo> getGrowthAntiAreaSkillList(const UserCardInfo& unit);
/// The same by the ids that the unit has, also of level 0.
std::vector<int32_t> getGrowthAntiAreaSkillIds(const UserCardInfo& unit);

} // namespace UnitAntiAreaSkillCommon
