/*
 * Keeps the clock of timed actions and decides when an action has to be copied. A rewind only
 * resets; the first advance after it calls onStart. Each advance then passes the eased progress to
 * onStep and returns unused time through the moment.
 */
#include "engine/action/action.h"

#include "engine/action/running_actions.h"

namespace engine {

namespace {

/// Times this close count as equal: 20 frames end an action of 0.3333333 s.
constexpr double kTolerance = 0.0001;

} // namespace

bool Action::mayRun() const
{
    return state_ == State::Running && home_->mayRun();
}

Ref<Action> Action::adopt(const Ref<Action>& action)
{
    if (!action) return nullptr;
    const Ref<Action> held = action->isInUse() ? action->copy() : action;
    held->isHeld_ = true;
    return held;
}

void IntervalAction::ease(Easing easing)
{
    if (easing_)
        easing_ = [inner = std::move(easing_), outer = std::move(easing)](float t) {
            // The newer curve bends the time first, and the older one gets its result.
            return inner(outer(t));
        };
    else
        easing_ = std::move(easing);
}

void IntervalAction::rewind(Node* node)
{
    target_ = node;
    elapsed_ = 0;
    started_ = false;
}

bool IntervalAction::advance(Moment& moment)
{
    if (!started_) {
        started_ = true;
        onStart(target_);
    }
    elapsed_ += moment.seconds;
    const bool ended = elapsed_ + kTolerance >= duration_;
    // With a duration of 0.3 and 0.35 elapsed, 0.05 is left for whatever follows.
    moment.seconds = ended ? std::max(0.0, elapsed_ - duration_) : 0;
    step(ended ? 1 : elapsed_ / duration_);
    return ended;
}

void IntervalAction::step(double part)
{
    const float t = static_cast<float>(part);
    // The ends skip the easing, so the last step gets exactly 1 whatever the curve.
    onStep(easing_ && t > 0 && t < 1 ? easing_(t) : t);
}

} // namespace engine
