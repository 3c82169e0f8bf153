#pragma once

#include <cstddef>

namespace gorvanApp::ui {

/// The length of `count` cells of one size with the gaps between them.
inline float lengthOfCells(size_t count, float cell, float gap)
{
    return count == 0 ? 0 : static_cast<float>(count) * (cell + gap) - gap;
}

} // namespace gorvanApp::ui
