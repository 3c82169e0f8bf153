#include "framework/ui/GXInteractionControl.h"

#include "engine/ui/menu.h"

#include <algorithm>

namespace gorvanBase {

using namespace engine;

namespace {

/// Those that hold layers now, in the order of their stores.
std::vector<InteractionControl*> holders;

bool isAtOrBelow(const Node* node, const Node* root)
{
    while (node && node != root) node = node->parent();
    return node;
}

} // namespace

InteractionControl::~InteractionControl()
{
    if (std::ranges::find(holders, this) == holders.end()) return;
    for (const State& state : states_) giveBack(state);
    std::erase(holders, this);
}

void InteractionControl::storeInteraction(Node* root)
{
    std::erase(holders, this);
    holders.push_back(this);
    root_ = root;
    states_.clear();
    visit(root, [this](Node* node) {
        if (Layer* layer = as<Layer>(node)) states_.push_back({layer->id(), layer, layer->isTouchable()});
    });
    std::ranges::sort(states_, {}, &State::id);
}

void InteractionControl::loadInteraction(Node* root)
{
    for (const State& state : states_)
        if (isAtOrBelow(state.layer.get(), root)) giveBack(state);
    if (root == root_) std::erase(holders, this);
}

/// To the next one that holds the layer, or else to the layer. Who has ended already has no say in layers that
/// others hold.
void InteractionControl::giveBack(const State& state)
{
    bool isLater = false;
    const bool hasEnded = std::ranges::find(holders, this) == holders.end();
    for (InteractionControl* holder : holders) {
        if (State* held = isLater || hasEnded ? holder->find(state.id) : nullptr) {
            if (!hasEnded) held->touchable = state.touchable;
            return;
        }
        isLater |= holder == this;
    }
    if (Layer* layer = state.layer) layer->setTouchable(state.touchable);
}

InteractionControl::State* InteractionControl::find(uint64_t layer)
{
    auto found = std::ranges::lower_bound(states_, layer, {}, &State::id);
    return found != states_.end() && found->id == layer ? &*found : nullptr;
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

void InteractionControl::endInteractionExclusiveControl()
{
    if (Node* root = root_) loadInteraction(root);
}

} // namespace gorvanBase
