#pragma once

#include "Stage.h"

#include <string>

namespace sound {

/// The sound as an Ogg Vorbis file. `quality` from -0.1 to 1.
std::string oggFile(const Stereo& sound, float quality);

} // namespace sound
