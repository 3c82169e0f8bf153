#pragma once

#include "game/core/screen/GXSceneBaseScene.h"

#include <memory>

/// Shows that a screen is waiting and keeps its touches and the back key from it.
///
/// The lock lasts until the last copy of it is gone, whoever holds it and on whatever thread that happens.
/// What follows another wait of the screen, or runs beside it, goes on with the same look.
using LoadingLock = std::shared_ptr<void>;

LoadingLock lockForLoading(gorvanBase::GXSceneBaseLayer* screen);
