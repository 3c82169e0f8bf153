/*
 * Gives the back key to the text being edited, whose editing it ends, or else to the listening
 * layers.
 */
#include "engine/input/back_key.h"

#include "engine/input/text_input.h"
#include "engine/input/touch_router.h"
#include "engine/scene/layer.h"

#include <algorithm>

namespace engine {

void pressBackKey()
{
    TextInput& text = TextInput::get();
    if (text.receiver()) return text.end(*text.receiver());

    std::vector<Layer*> listeners;
    std::ranges::copy_if(TouchRouter::get().layers(), std::back_inserter(listeners), &Layer::hearsBackKey);
    // The router sorts by touch priority first, so the copy is sorted anew by stage order alone.
    std::ranges::sort(listeners, std::ranges::greater(), &Layer::stageOrder);
    for (Layer* layer : listeners) {
        if (layer->isOnStage() && layer->hearsBackKey() && layer->backKey()) return;
    }
}

} // namespace engine
