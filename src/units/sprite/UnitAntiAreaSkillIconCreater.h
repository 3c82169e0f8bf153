#pragma once

#include "battle/store/QuestCardInfo.h"
#include "engine/sprite/sprite.h"

/// Draws the icon of a break skill: what a unit has against the harm of an area.
struct UnitAntiAreaSkillIconCreater {
    /// On its frame, which tells whether it's learnt. The sprite has no size: its position is the icon's
    /// middle.
    static engine::Ref<engine::Sprite> createIcon(const AntiAreaSkillInfo& skill);
    static engine::Ref<engine::Sprite> createIconOnly(const AntiAreaSkillInfo& skill);
    static std::string iconFileName(int32_t iconNumber, bool locked);
};
