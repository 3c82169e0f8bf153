#pragma once

#include "engine/action/action.h"

#include <optional>

namespace engine {

/// An interval action made of functions instead of a class:
///
///     tween(seconds, [to](Node& node) {                                            // when its time comes
///         return [&node, from = node.scale(), to](float p) { node.setScale(between(from, to, p)); };
///     });
template <class Start>
class Tween : public IntervalAction {
public:
    Tween(float seconds, Start start) : IntervalAction(seconds), start_(start) {}
    Tween(const Tween& other) : IntervalAction(other), start_(other.start_) {}

    Ref<Action> copy() const override { return make<Tween>(*this); }

private:
    void onStart(Node* node) override { step_.emplace(start_(*node)); }
    void onStep(float p) override { (*step_)(p); }

    Start start_;
    std::optional<std::invoke_result_t<Start, Node&>> step_;
};

template <class Start>
Ref<IntervalAction> tween(float seconds, Start start)
{
    return make<Tween<Start>>(seconds, start);
}

} // namespace engine
