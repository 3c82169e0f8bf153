#pragma once

#include "engine/base/geometry.h"
#include "engine/files/image.h"

#include <array>
#include <vector>

namespace engine {

/// Glyphs put over one another, each in one colour, as the screen would show them.
class FlatPicture {
public:
    /// In pixels.
    FlatPicture(int width, int height);
    int width() const { return width_; }
    int height() const { return height_; }

    /// `left` and `top` count from the upper left corner; nothing is covered from column `end` on.
    void cover(const Image& glyph, int left, int top, int end, Colour colour, float opacity);
    Image finish() const;

private:
    const int width_;
    const int height_;
    std::vector<std::array<float, 4>> pixels_; // colours multiplied by alpha
};

} // namespace engine
