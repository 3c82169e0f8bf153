/*
 * Plays the animation named by sFileName in the centre of the view, and pops the scene once the
 * player has stopped running.
 */
#include "debug/screens/DebugSSD.h"

#include "engine/director/view.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/layer/put.h"

static const RegisteredScreen<DebugSSD> registered("DebugSSD");

void DebugSSD::initScene()
{
    // The exchange leaves sFileName empty, so it must be set before each opening.
    player_ = put(this, GXSSPlayerKemo::create(std::exchange(sFileName, {}), 1), engine::View::kCentre);
    startUpdate();
}

void DebugSSD::update(float)
{
    if (player_->isRun()) return;
    stopUpdate();
    popScene();
}
