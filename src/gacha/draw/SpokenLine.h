#pragma once

#include "game/core/records/UserCardInfo.h"
#include "game/ui/label/KemoLabelTTF.h"

/// What a unit that was drawn has to say, at the foot of the screen. One of its lines, by chance.
KemoLabelTTF* putSpokenLine(engine::Node* parent, const UserCardInfo& unit, int z);
