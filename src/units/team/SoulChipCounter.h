#pragma once

#include "engine/sprite/sprite.h"
#include "game/core/records/UserCardInfo.h"
#include "game/ui/label/KemoLabelTTF.h"

/// A picture with a member's soul chips on it, "2/3". The first number is yellow while some are spent.
engine::Ref<engine::Sprite>
createSoulChipCounter(const std::string& picture, const UserCardInfo& member,
                      const std::optional<FontDefinition::Shadow>& shadow = std::nullopt);
