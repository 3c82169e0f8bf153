#pragma once

#include "engine/ui/menu.h"

#include <string>

/// A flat button, such as a tab: it turns grey under the finger and answers at once. Without `tapped` it is
/// only a picture.
engine::Ref<engine::MenuItem> createGreyingButton(const std::string& picture,
                                                  const engine::Callback& tapped = {});
