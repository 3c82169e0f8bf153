#pragma once

#include "engine/scene/layer.h"

#include <vector>

namespace gorvanBase {

/// Remembers which layers of a tree take an input, touches or the back key, while something above them has
/// it, and gives it back.
///
/// Several of these may hold the same layers at once: a loading overlay, a dialog above it, a popup above
/// that. They may end in any order. Who ends while a later one still holds a layer hands its memory of the
/// layer on instead of switching it, so the last to end leaves everything as it was before the first. One
/// that dies without having ended ends then.
class InputMemory {
public:
    enum class Input { Touches, BackKey };

    explicit InputMemory(Input input) : input_(input) {}
    ~InputMemory();
    InputMemory(const InputMemory&) = delete;
    InputMemory& operator=(const InputMemory&) = delete;

    /// Forgets what it remembered, then remembers `root` and every layer below it.
    void store(engine::Node* root);
    /// Remembers these, too. Layers that it holds already keep the first memory.
    void add(engine::Node* root);
    /// For a held layer that its screen has switched on meanwhile: it's locked again, and on when all locks
    /// have ended.
    void lockAgain(engine::Layer& layer);
    /// Gives the layers at and below `root` back what was remembered of them. Layers that came later keep
    /// their own flag.
    void giveBack(engine::Node* root);
    void giveBackAll();
    /// Gives back and forgets the layers at and below `root`, and goes on holding the others.
    void letGo(engine::Node* root);

    /// What the last store began from; null when it's gone.
    engine::Node* root() const { return root_; }

private:
    struct State {
        uint64_t id; // of the layer
        engine::Weak<engine::Layer> layer;
        bool on;
    };

    bool isHolding() const;
    bool isOn(const engine::Layer& layer) const;
    void turn(engine::Layer& layer, bool on) const;
    State* find(uint64_t layer);
    void giveBack(const State& state);

    Input input_;
    engine::Weak<engine::Node> root_;
    std::vector<State> states_; // by id
};

} // namespace gorvanBase
