#pragma once

#include "engine/scene/layer.h"
#include "engine/sprite/sprite.h"
#include "game/core/records/UserDeckInfo.h"

/// All that a team can do: the skill of each member, and below it the abilities that others lend it.
class UnitSkillListLayer : public engine::Layer {
public:
    enum kUnitLabel { kMember = 0, kLeader = 1, kSupporter = 2 };

    /// In its frame, over the screen.
    static void open(engine::Node* screen, const UserDeckInfo& team);

    explicit UnitSkillListLayer(const UserDeckInfo& team);

    /// One row: a supporter's ability, or else the command skill.
    static engine::Ref<engine::Sprite> makeUnitSkillSprite(const UserCardInfo& unit, kUnitLabel label);
};
