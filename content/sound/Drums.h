#pragma once

#include "Instruments.h"

namespace sound {

/// Null when it isn't a drum. A drum has no key, but one above 60 tunes it up, one below down.
Instrument drumNamed(std::string_view name);

} // namespace sound
