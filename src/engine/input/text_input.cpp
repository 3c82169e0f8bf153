#include "engine/input/text_input.h"

namespace engine {

TextInput& TextInput::get()
{
    static TextInput input;
    return input;
}

void TextInput::begin(TextReceiver& receiver)
{
    if (receiver_ == &receiver) return;
    if (receiver_) end(*receiver_);
    receiver_ = &receiver;
}

void TextInput::end(TextReceiver& receiver, bool byReturn)
{
    if (receiver_ != &receiver) return;
    receiver_ = nullptr;
    receiver.editingEnded(byReturn);
}

} // namespace engine
