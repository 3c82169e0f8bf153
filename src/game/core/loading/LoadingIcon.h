#pragma once

#include "engine/sprite/sprite.h"

/// The little picture that turns while the game waits, 64 x 64 points; empty where the picture is missing.
engine::Ref<engine::Sprite> createLoadingIcon();
