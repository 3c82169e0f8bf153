#pragma once

#include "engine/action/action.h"

#include <optional>

namespace engine {

/// An interval action made of functions instead of a class:
///
///     tween(seconds, [to](Node& node) {                                            // when its time comes
///         return [&node, from = node.scale(), to](float p) { node.setScale(between(from, to, p)); };
///     });
///
/// `back` makes the action for the way back.
template <class Start, class Back>
class Tween : public IntervalAction {
public:
    Tween(float seconds, Start start, Back back) : IntervalAction(seconds), start_(start), back_(back) {}
    Tween(const Tween& other) : IntervalAction(other), start_(other.start_), back_(other.back_) {}

    Ref<Action> copy() const override { return make<Tween>(*this); }
    Ref<Action> reversed() const override
    {
        Ref<IntervalAction> way = back_();
        if (way && easing()) way->ease([there = easing()](float t) { return 1 - there(1 - t); });
        return way;
    }

private:
    void onStart(Node* node) override { step_.emplace(start_(*node)); }
    void onStep(float p) override { (*step_)(p); }

    Start start_;
    Back back_;
    std::optional<std::invoke_result_t<Start, Node&>> step_;
};

template <class Start, class Back>
Ref<IntervalAction> tween(float seconds, Start start, Back back)
{
    return make<Tween<Start, Back>>(seconds, start, back);
}

template <class Start>
Ref<IntervalAction> tween(float seconds, Start start)
{
    return tween(seconds, start, [] { return Ref<IntervalAction>(); });
}

} // namespace engine
