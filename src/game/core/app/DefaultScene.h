#pragma once

#include "game/core/screen/GXScene.h"

/// A screen with nothing on it.
class DefaultScene : public gorvanBase::GXScene<DefaultScene> {};
