#pragma once

#include "engine/scene/layer.h"

#include <vector>

namespace gorvanBase {

/// Remembers which layers of a tree take touches, locks them, and gives the touches back.
///
/// Several of these may hold the same layers at once: a loading overlay, a dialog above it, a popup above
/// that. They may end in any order. Who ends while a later one still holds a layer hands its memory of the
/// layer on instead of switching it, so the last to end leaves everything as it was before the first. One
/// that dies without having ended ends then.
class InteractionControl {
public:
    InteractionControl() = default;
    ~InteractionControl();
    InteractionControl(const InteractionControl&) = delete;
    InteractionControl& operator=(const InteractionControl&) = delete;

    /// Forgets what it remembered, then remembers `root` and every layer below it.
    void storeInteraction(engine::Node* root);
    /// Gives the layers at and below `root` back what was remembered of them. Layers that came later keep
    /// their own flag.
    void loadInteraction(engine::Node* root);

    /// With `enable` only layers with the tag take touches, without it all but those. Menus forget a finger
    /// that is down.
    static void setInteractionExclusiveControl(bool enable, int tag, engine::Node* root);

    /// Remembers, then locks.
    void beginInteractionExclusiveControl(bool enable, int tag, engine::Node* root);
    /// Gives back what the last store remembered.
    void endInteractionExclusiveControl();

private:
    struct State {
        uint64_t id; // of the layer
        engine::Weak<engine::Layer> layer;
        bool touchable;
    };

    State* find(uint64_t layer);
    void giveBack(const State& state);

    engine::Weak<engine::Node> root_;
    std::vector<State> states_; // by id
};

/// Screens and layers mix it in under their own name, so that a class may inherit it from two sides.
template <class Owner = void>
class GXInteractionControl : public InteractionControl {
};

} // namespace gorvanBase
