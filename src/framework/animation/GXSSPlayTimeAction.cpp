/*
 * Works out how long a player's animation will run and starts the player when the action begins.
 * The length is fixed at creation, so the player's loop count must be set before; a later change
 * doesn't alter it.
 */
#include "framework/animation/GXSSPlayTimeAction.h"

#include "engine/action/actions.h"

#include <algorithm>
#include <cmath>

using engine::Ref;

namespace {

/// Forward one loop counts; backward all loops do, the first one from the start frame.
float playTime(int frames, int framesPerSecond, int loops, int startFrame, float speed)
{
    if (framesPerSecond == 0 || speed == 0) return 0;
    // At 30 frames per second, 30 frames, 3 loops and start frame 10, speed -1 plays 30 * 2 + 10 =
    // 70 frames, about 2.33 seconds.
    const int played = speed > 0 ? frames : frames * std::max(0, loops - 1) + startFrame;
    return static_cast<float>(std::max(0, played)) / static_cast<float>(framesPerSecond) / std::abs(speed);
}

} // namespace

GXSSPlayTimeAction::GXSSPlayTimeAction(float seconds, int startFrame, float speed)
    : IntervalAction(seconds), startFrame_(startFrame), speed_(speed)
{
}

Ref<GXSSPlayTimeAction> GXSSPlayTimeAction::create(GXSSPlayer& player, int startFrame, float speed)
{
    player.setStep(0);
    const float seconds =
        playTime(player.getTotalFrame(), player.getFramesPerSecond(), player.getLoop(), startFrame, speed);
    return engine::make<GXSSPlayTimeAction>(seconds, startFrame, speed);
}

Ref<engine::Action> GXSSPlayTimeAction::createTargetAction(GXSSPlayer& player, int startFrame, float speed)
{
    return engine::onNode(&player, create(player, startFrame, speed));
}

void GXSSPlayTimeAction::onStart(engine::Node* node)
{
    auto* player = engine::as<GXSSPlayer>(node);
    // On a node that isn't a GXSSPlayer the action only lets its time pass.
    if (!player) return;
    player->clearLoopCount();
    player->setFrameNo(startFrame_);
    player->setStep(speed_);
}
