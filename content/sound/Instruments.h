#pragma once

#include "Wave.h"

#include <string_view>

namespace sound {

/// One note that an instrument shall play.
struct Tone {
    float key = 60;
    double seconds = 0.5; ///< that it's held; it rings on by itself
    float loudness = 1;   ///< also changes the colour
    uint32_t seed = 1;
};

/// Plays a note, with all of its fading. Peaks lie around 1.
using Instrument = Samples (*)(const Tone& tone);

/// Null for a name that nobody has; README.md lists them.
Instrument instrumentNamed(std::string_view name);

/// Whether the instrument has no keys: a drum.
bool isDrum(std::string_view name);

} // namespace sound
