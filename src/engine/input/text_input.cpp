/*
 * Moves the cursor between receivers, changing the pointer before the loser is told, so an end()
 * called from its editingEnded() finds nothing to do.
 */
#include "engine/input/text_input.h"

#include <utility>

namespace engine {

TextInput& TextInput::get()
{
    static TextInput input;
    return input;
}

void TextInput::begin(TextReceiver& receiver)
{
    TextReceiver* before = std::exchange(receiver_, &receiver);
    if (before && before != &receiver) before->editingEnded();
}

void TextInput::end(TextReceiver& receiver)
{
    if (receiver_ != &receiver) return;
    receiver_ = nullptr;
    receiver.editingEnded();
}

} // namespace engine
