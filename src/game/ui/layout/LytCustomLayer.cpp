/*
 * While a layout is read, collects the nodes named for code and binds its buttons; later it serves
 * lookups and passes taps on.
 */
#include "game/ui/layout/LytCustomLayer.h"

using namespace engine;

Node* LytCustomLayer::getObjectByTag(int tag) const
{
    // Entries are weak and turn null when their node is gone. Of two equal tags the first
    // collected wins.
    for (Node* node : nodes_)
        if (node && node->tag() == tag) return node;
    return nullptr;
}

bool LytCustomLayer::assign(const std::string& member, Node* node)
{
    if (member == "CodeObject") nodes_.push_back(node);
    return false; // others may want it, too
}

Callback LytCustomLayer::resolve(const std::string& name)
{
    return name == "buttonPressed" ? bind(this, &LytCustomLayer::buttonPressed) : Callback();
}

void LytCustomLayer::buttonPressed(Node* sender)
{
    if (listener_ && sender) listener_->callbackButtonPressdLyt(sender->tag());
}
