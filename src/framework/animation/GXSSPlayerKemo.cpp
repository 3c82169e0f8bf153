/*
 * Drives one player from frame to frame: each update first takes over position and scale from the
 * nodes being followed, then does one of three things. It runs down a start delay, tells the end
 * of an animation whose file couldn't be loaded, or passes the time on to the base class. A failed
 * load is therefore only noted in `failed_` and told by a later update, after the delay if there
 * is one.
 */
#include "framework/animation/GXSSPlayerKemo.h"

#include "framework/animation/GXSSBinaryLoader.h"
#include "framework/animation/GXSSUserDataManager.h"

#include <cmath>
#include <limits>

using engine::Ref;

namespace {

/// As in all timing of the engine, what ends a little later than a frame ends with it.
constexpr float kToleranceSeconds = 0.0001f;

} // namespace

Ref<GXSSPlayerKemo> GXSSPlayerKemo::create(const std::string& path, int loop,
                                           const GXSSTextureChangeDataKemo* change)
{
    auto player = create();
    player->setAnimation(path, loop, change);
    return player;
}

bool GXSSPlayerKemo::setAnimation(const std::string& path, int loop, const GXSSTextureChangeDataKemo* change)
{
    clearAnimation();
    auto file = GXSSBinaryLoader::loadFromFile(path);
    failed_ = !file;
    if (failed_) {
        startUpdate(); // to tell the end
        return false;
    }
    const auto& own = file->getImageFiles();
    // Names are replaced in place, so the list keeps its length and order.
    GXSSPlayer::setAnimation(file->getSSData(), GXSSImageList::create(change ? change->applyTo(own) : own));
    setLoop(loop);
    return true;
}

void GXSSPlayerKemo::autoReleaseCallBack(engine::Node* player)
{
    player->remove();
}

void GXSSPlayerKemo::callFuncUserData(GXSSUserData& data)
{
    // The command runs first, so the game's callback already sees what it did to the player.
    GXSSUserDataManager::userDataCtrl(*this, data);
    GXSSPlayer::callFuncUserData(data);
}

void GXSSPlayerKemo::setDelayPlay(float seconds, bool keepVisible)
{
    if (seconds <= 0) return;
    delay_ = seconds;
    if (!keepVisible) setVisible(false);
}

void GXSSPlayerKemo::setDelayPlayByFrame(int frames)
{
    // Without an animation the rate is 0 and can't divide. 15 frames at 30 a second wait 0.5
    // seconds.
    if (hasAnimation()) setDelayPlay(static_cast<float>(frames) / static_cast<float>(getFps()));
}

void GXSSPlayerKemo::decDelayTime(float seconds)
{
    // Never goes down to 0: update() shows a hidden player again only while `delay_` is above 0.
    // The tiny rest is below the tolerance, so the next update ends the delay.
    if (delay_ > 0) delay_ = std::max(delay_ - seconds, std::numeric_limits<float>::epsilon());
}

float GXSSPlayerKemo::getTotalTime() const
{
    if (!hasAnimation()) return 0;
    const float speed =
        getStep() == 0 ? 1 : std::abs(getStep()); // one that is held says how long it will take
    return static_cast<float>(getTotalFrame()) / static_cast<float>(getFps()) / speed;
}

void GXSSPlayerKemo::mSetPosTraceNode(engine::Node* node)
{
    positionNode_ = node;
    follow();
}

void GXSSPlayerKemo::stopTracing(const engine::Node& node)
{
    if (positionNode_ == &node) positionNode_ = nullptr;
    if (scaleLayer_ == &node) scaleLayer_ = scaleSprite_ = nullptr;
}

void GXSSPlayerKemo::mSetScaleTraceLayerNode(engine::Node* node)
{
    scaleLayer_ = node;
    follow();
}

void GXSSPlayerKemo::mSetScaleTraceSpriteNode(engine::Node* node)
{
    scaleSprite_ = node;
    follow();
}

void GXSSPlayerKemo::follow()
{
    if (positionNode_) setPosition(positionNode_->position());
    if (scaleLayer_ && scaleSprite_) setScale(scaleLayer_->scale() * scaleSprite_->scale());
}

void GXSSPlayerKemo::update(float seconds)
{
    follow();
    if (delay_ > 0) {
        delay_ -= seconds;
        // The update that ends the delay only shows the player; the animation moves from the next
        // one on.
        if (delay_ > kToleranceSeconds) return;
        delay_ = 0;
        setVisible(true);
    } else if (failed_) {
        // Cleared before the callback, which may start another animation that fails too and sets
        // it again.
        failed_ = false;
        finish();
    } else {
        GXSSPlayer::update(seconds);
    }
}
