#pragma once

#include "battle/view/Effects.h"

#include <algorithm>
#include <functional>
#include <vector>

namespace engine {
class Particles;
}

namespace Zyn {

/// What an activation shows, and how long it waits for that. All of it is removed at the end.
class PhaseShow {
public:
    using Player = engine::Ref<GXSSPlayerKemo>;

    bool mIsActive() const { return active_; }

    /// The activation lasts until this has played, unless it's endless.
    void mAddEffect(const Player& effect);
    void mAddParticle(const engine::Ref<engine::Particles>& particles);
    /// It doesn't wait for these.
    void mAddSprite(const engine::Ref<engine::Node>& sprite);
    void mAddIgnoreEffect(const Player& effect);
    /// Hidden until the end; plays then, and removes itself.
    void mAddEndEffect(const Player& effect);
    bool mIsRegisteredEffect(int tag) const;
    void mDecEffectDelayTime(float seconds);

    /// In seconds; never shortens it.
    void mSetWaitTime(float seconds) { waitTime_ = std::max(waitTime_, seconds); }
    float waitTime() const { return waitTime_; }
    /// Leaves a trace of a running time, which only `mUpdate` ends.
    void mDecWaitTime(float seconds) { shorten(waitTime_, seconds); }

protected:
    PhaseShow();
    ~PhaseShow();

    bool isShowing() const;
    void finishShow();

    static bool isAwaited(const Player& effect);
    static void removeAll(std::vector<Player>& effects);
    static void shorten(float& timer, float seconds);
    static void countDown(float& timer, float seconds) { timer = std::max(0.0f, timer - seconds); }

    bool active_ = false;
    float waitTime_ = 0;

private:
    std::vector<Player> effects_, ignoredEffects_, endEffects_;
    std::vector<engine::Ref<engine::Node>> sprites_;
    std::vector<engine::Ref<engine::Particles>> particles_;
};

/// Shows how an enemy lays its zone. It only waits, and applies nothing.
class AreaSkillEffectPhaseData : public PhaseShow {
public:
    void mInit();
    void mSetActive() { active_ = true; }
    void mUpdate(float seconds) { countDown(waitTime_, seconds); }
    bool mIsRunning() const { return active_ && waitTime_ > 0; }
    void mFinal();

    std::function<void()> atEnd;
};

} // namespace Zyn
