/*
 * Shows ripples at a point while a coin is pulled, from two pools of players that init creates
 * once and the rest reuses. setEffectSpeed turns the pull into a speed and a number of usable
 * ripples. update starts a ripple at intervals and frees those that have ended; a ripple's
 * visibility tells whether it is in use.
 */
#include "battle/view/SelectCharaEffect.h"

#include "battle/field/Geometry.h"
#include "battle/view/Pictures.h"
#include "framework/core/util/toInteger.h"
#include "game/core/text/fill.h"

#include <algorithm>
#include <span>

using namespace engine;

namespace Zyn {

namespace {

constexpr float kSlowest = 0.8f;
constexpr int kFewest = 10;

} // namespace

void SelectCharaEffect::init(Node& parent, int z, int rippleNumber)
{
    GXSSTextureChangeDataKemo skillColour;
    skillColour.mAdd("zyn_eff_wave.png", "zyn_eff_wave_skill.png");
    const std::string file = fill("zyn_active_rippleeffect_%04d_anime_1.ssd", {rippleNumber});

    for (Ripples* ripples : {&plain_, &withSkill_}) {
        for (GXSSPlayerKemo*& ripple : *ripples) {
            ripple = &playAndStay(*layer_, file,
                                  {.scale = 0.7f, .change = ripples == &plain_ ? nullptr : &skillColour});
            // Hidden means free for set(), and a free ripple needs no updates.
            ripple->setVisible(false);
            ripple->stopUpdate();
        }
    }
    parent.addChild(layer_, z);
}

void SelectCharaEffect::setEffectSpeed(float pullLength)
{
    constexpr float kFullPull = 50;
    const float start = gGetPullStartMoveDistance();
    // The clamp keeps activeCount_ within the 20 players of a pool. 5 tenths give 15 ripples at
    // speed 1.2, a full pull 20 at 1.6.
    const int tenths = std::clamp(toInteger<int>((pullLength - start) / (kFullPull - start) * 10), 0, 10);
    activeCount_ = kFewest + tenths;
    speed_ = kSlowest + static_cast<float>(tenths) * kSlowest / 10;
}

void SelectCharaEffect::update(Point point, bool withSkill)
{
    if (!layer_->parent()) return;
    // The interval is 25 frames at the slowest speed and 17 at 1.6. Restarting at 1 counts the
    // current frame, which keeps the interval exact.
    if (frame_++ >= toInteger<int>(25 - (speed_ / kSlowest - 1) * 8)) {
        set(point, withSkill ? withSkill_ : plain_);
        frame_ = 1;
    }
    checkPlayEnd(plain_);
    // Both pools are checked, as ripples of the other colour may still be running after the skill
    // is switched.
    checkPlayEnd(withSkill_);
}

void SelectCharaEffect::set(Point point, Ripples& ripples)
{
    for (GXSSPlayerKemo* ripple : std::span(ripples).first(static_cast<size_t>(activeCount_))) {
        // Takes the first free ripple; if all the usable ones are running, none starts this time.
        if (ripple->isVisible()) continue;
        ripple->setPosition(point);
        ripple->setVisible(true);
        ripple->setStep(speed_);
        replay(*ripple);
        return;
    }
}

void SelectCharaEffect::checkPlayEnd(Ripples& ripples)
{
    // Goes through the whole pool, since a shorter pull may have left running ripples beyond
    // activeCount_.
    for (GXSSPlayerKemo* ripple : ripples) {
        if (!ripple->isVisible() || ripple->isRun()) continue;
        ripple->setVisible(false);
        ripple->stopUpdate();
    }
}

} // namespace Zyn
