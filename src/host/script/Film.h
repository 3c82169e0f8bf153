#pragma once

#include "engine/files/image.h"

#include <vector>

namespace host {

/// Frames of one size in one picture: at half their size, in rows of six from the top left.
engine::Image filmStrip(const std::vector<engine::Image>& frames);

} // namespace host
