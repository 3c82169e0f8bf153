#pragma once

#include "game/core/screen/GXScene.h"

/// The way into a wave. It is on stage for one frame, in which the old screen has gone: it sets the switches
/// of the quest session's current wave, loads the two decks and the sounds, and gives its place to
/// `BattleScene`.
class BattleDeckScene : public gorvanBase::GXScene<BattleDeckScene> {
public:
    BattleDeckScene();
    void initScene() override;

private:
    void redirectBattleScene();
};
