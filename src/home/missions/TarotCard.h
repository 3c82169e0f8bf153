#pragma once

#include "engine/sprite/sprite.h"
#include "game/core/records/UserAction.h"

/// A fortune card, upside down when it lies so, in a glow that comes and goes.
engine::Ref<engine::Sprite> createTarotCard(const DailyMissionCard& card);
