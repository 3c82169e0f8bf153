#pragma once

#include "game/core/screen/GXScene.h"

/// Asks the player to agree to the terms of use. The title follows. Only the developers' menu opens it.
class GameRegulationScene : public gorvanBase::GXScene<GameRegulationScene> {
public:
    void initScene() override;
};
