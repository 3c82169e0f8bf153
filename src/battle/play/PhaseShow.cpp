#include "battle/play/PhaseShow.h"

#include "engine/sprite/particles.h"

#include <limits>

using engine::Node;
using engine::Ref;

namespace Zyn {
namespace {

template <class Nodes>
void removeEach(Nodes& nodes)
{
    for (const auto& node : std::exchange(nodes, {}))
        node->remove();
}

} // namespace

PhaseShow::PhaseShow() = default;

PhaseShow::~PhaseShow() = default;

void PhaseShow::mAddEffect(const Player& effect)
{
    effects_.push_back(effect);
}

void PhaseShow::mAddParticle(const Ref<engine::Particles>& particles)
{
    particles_.push_back(particles);
}

void PhaseShow::mAddSprite(const Ref<Node>& sprite)
{
    sprites_.push_back(sprite);
}

void PhaseShow::mAddIgnoreEffect(const Player& effect)
{
    ignoredEffects_.push_back(effect);
}

void PhaseShow::mAddEndEffect(const Player& effect)
{
    effect->setVisible(false);
    effect->pause();
    effect->setCallbackForEndOfAnimation(GXSSPlayerKemo::autoReleaseCallBack);
    endEffects_.push_back(effect);
}

bool PhaseShow::mIsRegisteredEffect(int tag) const
{
    return std::ranges::any_of(effects_, [=](const Player& effect) { return effect->tag() == tag; });
}

void PhaseShow::mDecEffectDelayTime(float seconds)
{
    for (const Player& effect : effects_)
        effect->decDelayTime(seconds);
    for (const Player& effect : ignoredEffects_)
        effect->decDelayTime(seconds);
}

bool PhaseShow::isShowing() const
{
    return waitTime_ > 0 || std::ranges::any_of(effects_, isAwaited) ||
           std::ranges::any_of(particles_, [](const auto& some) { return some->active() && some->parent(); });
}

void PhaseShow::finishShow()
{
    for (const Player& effect : std::exchange(endEffects_, {})) {
        effect->setVisible(true);
        effect->play();
    }
    removeEach(effects_);
    removeEach(ignoredEffects_);
    removeEach(sprites_);
    removeEach(particles_);
    active_ = false;
    waitTime_ = 0;
}

/// One that is endless, or was taken away, never ends; nobody waits for that.
bool PhaseShow::isAwaited(const Player& effect)
{
    return effect->isRun() && !effect->isInfinityLoop() && effect->parent();
}

void PhaseShow::removeAll(std::vector<Player>& effects)
{
    removeEach(effects);
}

void PhaseShow::shorten(float& timer, float seconds)
{
    if (timer > 0) timer = std::max(timer - seconds, std::numeric_limits<float>::epsilon());
}

// --- A zone is laid

void AreaSkillEffectPhaseData::mInit()
{
    active_ = true;
    waitTime_ = 0;
}

void AreaSkillEffectPhaseData::mFinal()
{
    if (const auto end = std::exchange(atEnd, {})) end();
    finishShow();
}

} // namespace Zyn
