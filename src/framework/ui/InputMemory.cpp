#include "framework/ui/InputMemory.h"

#include <algorithm>

namespace gorvanBase {

using namespace engine;

namespace {

/// Those that hold layers now, in the order of their stores.
std::vector<InputMemory*> holders;

bool isAtOrBelow(const Node* node, const Node* root)
{
    while (node && node != root)
        node = node->parent();
    return node;
}

} // namespace

InputMemory::~InputMemory()
{
    giveBackAll();
}

bool InputMemory::isOn(const Layer& layer) const
{
    return input_ == Input::Touches ? layer.isTouchable() : layer.hearsBackKey();
}

void InputMemory::turn(Layer& layer, bool on) const
{
    input_ == Input::Touches ? layer.setTouchable(on) : layer.setHearsBackKey(on);
}

bool InputMemory::isHolding() const
{
    return std::ranges::find(holders, this) != holders.end();
}

void InputMemory::store(Node* root)
{
    std::erase(holders, this);
    root_ = root;
    add(root);
}

void InputMemory::add(Node* root)
{
    if (!isHolding()) {
        states_.clear();
        holders.push_back(this);
    }
    const auto later = std::ranges::find(holders, this) + 1;
    std::vector<State> found;
    visit(root, [&](Node* node) {
        Layer* layer = as<Layer>(node);
        if (!layer || find(layer->id())) return;
        found.push_back({layer->id(), layer, isOn(*layer)});
        // What came under several locks may be held by a later one already. The first has the true memory.
        for (auto holder = later; holder != holders.end(); ++holder)
            if (State* held = (*holder)->input_ == input_ ? (*holder)->find(layer->id()) : nullptr)
                return std::swap(found.back().on, held->on);
    });
    std::ranges::move(found, std::back_inserter(states_));
    std::ranges::sort(states_, {}, &State::id);
}

void InputMemory::lockAgain(Layer& layer)
{
    if (!isOn(layer)) return;
    // The first holder's memory is the one that's handed on to the last.
    for (InputMemory* holder : holders) {
        State* held = holder->input_ == input_ ? holder->find(layer.id()) : nullptr;
        if (!held) continue;
        held->on = true;
        return turn(layer, false);
    }
}

void InputMemory::giveBack(Node* root)
{
    for (const State& state : states_)
        if (isAtOrBelow(state.layer.get(), root)) giveBack(state);
    const auto self = std::ranges::find(holders, this);
    if (root != root_ || self == holders.end()) return;
    // The layers that an earlier one still holds were locked when this one came. This one forgets them: if it
    // ended once more, it would lock them for good.
    std::erase_if(states_, [&](const State& state) {
        return std::any_of(holders.begin(), self, [&](InputMemory* earlier) {
            return earlier->input_ == input_ && earlier->find(state.id);
        });
    });
    holders.erase(self);
}

void InputMemory::giveBackAll()
{
    if (!isHolding()) return;
    for (const State& state : states_)
        giveBack(state);
    std::erase(holders, this);
}

void InputMemory::letGo(Node* root)
{
    std::erase_if(states_, [&](const State& state) {
        const bool goes = isAtOrBelow(state.layer.get(), root);
        if (goes) giveBack(state);
        return goes;
    });
}

/// To the next one that holds the layer, or else to the layer. Who has ended already has no say in layers
/// that others hold.
void InputMemory::giveBack(const State& state)
{
    bool isLater = false;
    const bool hasEnded = !isHolding();
    for (InputMemory* holder : holders) {
        const bool counts = (isLater || hasEnded) && holder->input_ == input_;
        if (State* held = counts ? holder->find(state.id) : nullptr) {
            if (!hasEnded) held->on = state.on;
            return;
        }
        isLater |= holder == this;
    }
    if (Layer* layer = state.layer) turn(*layer, state.on);
}

InputMemory::State* InputMemory::find(uint64_t layer)
{
    auto found = std::ranges::lower_bound(states_, layer, {}, &State::id);
    return found != states_.end() && found->id == layer ? &*found : nullptr;
}

} // namespace gorvanBase
