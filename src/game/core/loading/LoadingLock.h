#pragma once

#include "game/core/screen/GXSceneBaseScene.h"

#include <memory>

/// Shows that a screen is waiting and keeps its touches and the back key from it.
///
/// The lock lasts until the last copy of it is gone, whoever holds it and on whatever thread that happens.
using LoadingLock = std::shared_ptr<void>;

LoadingLock lockForLoading(gorvanBase::GXSceneBaseLayer* screen);

/// False once a popup has taken the touches from it, or the screen has thrown its parts away: who waits on
/// needs a new one. For the frame thread.
bool holdsAll(const LoadingLock& lock);
