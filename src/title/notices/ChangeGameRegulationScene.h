#pragma once

#include "game/core/screen/GXScene.h"

/// Tells a player who comes back that the terms of use have changed. The way home leads through here, so who
/// gets there has agreed.
class ChangeGameRegulationScene : public gorvanBase::GXScene<ChangeGameRegulationScene> {
public:
    void initScene() override;
};
