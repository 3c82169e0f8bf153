#pragma once

#include "framework/ui/InputMemory.h"

/// Remembers which layers of a tree hear the back key, takes it from them, and gives it back. Locks that
/// overlap may end in any order; see `InputMemory`.
class KeypadControl {
public:
    /// Takes the back key from everything below `root`, not from `root` itself. Layers that were locked by it
    /// before keep the first memory.
    void mDisableHardKeypadEventRecursive(engine::Node* root);
    /// Takes it from `root`, too.
    void lock(engine::Node* root);
    /// Takes it again from a layer that its screen has switched on meanwhile. It's on when the lock has
    /// ended.
    void lockAgain(engine::Layer& layer) { memory_.lockAgain(layer); }
    /// Ends the lock for a part of the tree.
    void letGo(engine::Node* root) { memory_.letGo(root); }
    /// Gives back all that it took.
    void mLoadKeypadInteraction() { memory_.giveBackAll(); }

private:
    gorvanBase::InputMemory memory_{gorvanBase::InputMemory::Input::BackKey};
};

/// Screens and layers mix it in under their own name, so that a class may inherit it from two sides.
template <class Owner = void>
class KeypadInteractionControl : public KeypadControl {
};
