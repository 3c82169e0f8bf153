#pragma once

#include "game/core/screen/GXScene.h"

/// Asks a new player to agree to the terms of use. The title follows.
class GameRegulationScene : public gorvanBase::GXScene<GameRegulationScene> {
public:
    void initScene() override;
};
