#pragma once

#include "engine/ui/menu.h"

#include <string>

/// A button that is a little smaller under the finger. `disabled` is how it looks when it can't be tapped.
engine::Ref<engine::MenuItem> createShrinkingButton(const std::string& picture,
                                                    const engine::Callback& tapped,
                                                    const std::string& disabled = {});
