#pragma once

#include <cstdint>

/// Where missions lead. The server names the places by number; others lead nowhere.
namespace MissionTarget {

void open(int32_t destination);

} // namespace MissionTarget
