#pragma once

#include "engine/action/actions.h"
#include "engine/scene/node.h"

/// What lets a script go on after a command. The first effect that the command starts takes it along, so the
/// script goes on once, however many there are. One that is made without a callback is for effects that
/// nobody waits for.
class StoryEnd {
public:
    explicit StoryEnd(engine::Callback goOn = {}) : goOn_(std::move(goOn)) {}

    /// Runs the effect on the node; nothing happens without a node.
    void run(engine::Node* node, const engine::Ref<engine::Action>& effect)
    {
        if (node)
            node->run(goOn_ ? engine::sequence({effect, engine::call(std::exchange(goOn_, {}))}) : effect);
    }
    /// No effect has taken it: nothing would let the script go on.
    bool isLeftOver() const { return static_cast<bool>(goOn_); }

private:
    engine::Callback goOn_;
};
