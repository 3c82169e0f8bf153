#include "framework/ui/GXInteractionControl.h"

#include "engine/ui/menu.h"
#include "framework/ui/ScrollBase.h"

namespace gorvanBase {

using namespace engine;

void InteractionControl::storeInteraction(Node* root)
{
    visit(root, [](Node* node) {
        if (auto* list = as<ui::ScrollBase>(node)) list->standStill();
    });
    memory_.store(root);
}

void InteractionControl::setInteractionExclusiveControl(bool enable, int tag, Node* root)
{
    visit(root, [=](Node* node) {
        Layer* layer = as<Layer>(node);
        if (!layer) return;
        layer->setTouchable(enable == (layer->tag() == tag));
        if (Menu* menu = as<Menu>(node); menu && node != root) menu->release();
    });
}

void InteractionControl::beginInteractionExclusiveControl(bool enable, int tag, Node* root)
{
    storeInteraction(root);
    setInteractionExclusiveControl(enable, tag, root);
}

void InteractionControl::extendInteractionExclusiveControl(bool enable, int tag, Node* root)
{
    memory_.add(root);
    setInteractionExclusiveControl(enable, tag, root);
}

void InteractionControl::endInteractionExclusiveControl()
{
    if (Node* root = memory_.root()) loadInteraction(root);
}

} // namespace gorvanBase
