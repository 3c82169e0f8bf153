#pragma once

#include "game/core/json/JSON.h"
#include "game/core/screen/GXScene.h"

/// Begins the very first battle. The game brings it along, one for each unit that the player may have chosen.
class TutorialQuestInitScene : public gorvanBase::GXScene<TutorialQuestInitScene> {
public:
    void initScene() override;

private:
    void readJSON(JSON::Value start);
    void showReadError();
};
