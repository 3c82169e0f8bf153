#pragma once

#include "game/core/screen/GXScene.h"

/// Asks the player to update the game. There is no way past it: the servers don't know this version any more.
class UpgradeScene : public gorvanBase::GXScene<UpgradeScene> {
public:
    void initScene() override;

private:
    static void callBackYes();
};
