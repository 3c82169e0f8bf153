#include "framework/ui/GXInteractionControl.h"

#include "engine/ui/menu.h"

namespace gorvanBase {
namespace {

template <class F>
void eachLayer(engine::Node* root, F f)
{
    engine::visit(root, [&](engine::Node* node) {
        if (auto* layer = engine::as<engine::Layer>(node)) f(*layer);
    });
}

} // namespace

void TouchStates::storeInteraction(engine::Node* root)
{
    root_ = root;
    touchable_.clear();
    eachLayer(root, [&](engine::Layer& layer) { touchable_.emplace(layer.id(), layer.isTouchable()); });
}

void TouchStates::loadInteraction(engine::Node* root) const
{
    eachLayer(root, [&](engine::Layer& layer) {
        if (auto stored = touchable_.find(layer.id()); stored != touchable_.end())
            layer.setTouchable(stored->second);
    });
}

void TouchStates::setInteractionExclusiveControl(bool enable, int tag, engine::Node* root)
{
    eachLayer(root, [&](engine::Layer& layer) {
        layer.setTouchable((layer.tag() == tag) == enable);
        auto* menu = engine::as<engine::Menu>(&layer);
        if (menu && menu != root) menu->release();
    });
}

void TouchStates::beginInteractionExclusiveControl(bool enable, int tag, engine::Node* root)
{
    storeInteraction(root);
    setInteractionExclusiveControl(enable, tag, root);
}

void TouchStates::endInteractionExclusiveControl() const
{
    if (root_) loadInteraction(root_);
}

} // namespace gorvanBase
