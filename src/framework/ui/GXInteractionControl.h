#pragma once

#include "engine/scene/layer.h"

#include <map>

namespace gorvanBase {

/// Remembers which layers of a tree take touches, locks all but one tag, and puts everything back. Layers
/// added after the store keep their own flag. Locks that overlap are undone in reverse order.
class TouchStates {
public:
    void storeInteraction(engine::Node* root);
    void loadInteraction(engine::Node* root) const;

    /// With `enable` only the layers with the tag stay touchable, without it all others. A menu below the
    /// root lets go of the item under the finger, so a tap that began before the lock does nothing.
    static void setInteractionExclusiveControl(bool enable, int tag, engine::Node* root);

    /// Stores, then locks.
    void beginInteractionExclusiveControl(bool enable, int tag, engine::Node* root);
    /// Restores the tree that was stored last, if it still lives.
    void endInteractionExclusiveControl() const;

private:
    engine::Weak<engine::Node> root_;
    std::map<uint64_t, bool> touchable_; // by the layers' ids
};

/// Screens and layers mix it in under their own name, so that a class may inherit it from two sides.
template <class Owner = void>
class GXInteractionControl : public TouchStates {
};

} // namespace gorvanBase
