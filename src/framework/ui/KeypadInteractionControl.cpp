#include "framework/ui/KeypadInteractionControl.h"

using namespace engine;

void KeypadControl::mDisableHardKeypadEventRecursive(Node* root)
{
    for (Node* child : root->children())
        lock(child);
}

void KeypadControl::lock(Node* root)
{
    memory_.add(root);
    visit(root, [](Node* node) {
        if (Layer* layer = as<Layer>(node)) layer->setHearsBackKey(false);
    });
}
