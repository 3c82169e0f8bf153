#pragma once

#include "framework/ui/InputMemory.h"

namespace gorvanBase {

/// Remembers which layers of a tree take touches, locks them, and gives the touches back. Locks that overlap
/// may end in any order; see `InputMemory`.
class InteractionControl {
public:
    /// A tag that no layer has: whoever leaves touches to it locks everything.
    static constexpr int kNobody = 999999999;

    /// Forgets what it remembered, then remembers `root` and every layer below it. Lists stand still from
    /// here on: one that slid on would bring up rows that nobody knows of.
    void storeInteraction(engine::Node* root);
    /// Gives the layers at and below `root` back what was remembered of them. Layers that came later keep
    /// their own flag.
    void loadInteraction(engine::Node* root) { memory_.giveBack(root); }

    /// With `enable` only layers with the tag take touches, without it all but those. Menus forget a finger
    /// that is down.
    static void setInteractionExclusiveControl(bool enable, int tag, engine::Node* root);

    /// Remembers, then locks.
    void beginInteractionExclusiveControl(bool enable, int tag, engine::Node* root);
    /// Locks, with the rest, what has come to the tree since.
    void extendInteractionExclusiveControl(bool enable, int tag, engine::Node* root);
    /// Locks a layer again that its screen has switched on meanwhile. It's on when the lock has ended.
    void lockAgain(engine::Layer& layer) { memory_.lockAgain(layer); }
    /// Ends the lock for a part of the tree.
    void letGo(engine::Node* root) { memory_.letGo(root); }
    /// Gives back what the last store remembered.
    void endInteractionExclusiveControl();

private:
    InputMemory memory_{InputMemory::Input::Touches};
};

/// Screens and layers mix it in under their own name, so that a class may inherit it from two sides.
template <class Owner = void>
class GXInteractionControl : public InteractionControl {
};

} // namespace gorvanBase
