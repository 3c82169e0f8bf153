/*
 * Blends glyphs into a picture of floats with colours multiplied by alpha, and divides the alpha
 * out again at the end. Glyphs covered later lie over earlier ones, so the order of calls matters;
 * finishing only reads the pixels.
 */
#include "engine/text/flat_picture.h"

#include <algorithm>

namespace engine {

FlatPicture::FlatPicture(int width, int height)
    : width_(width), height_(height), pixels_(static_cast<size_t>(width) * static_cast<size_t>(height))
{
}

void FlatPicture::cover(const Image& glyph, int left, int top, int end, Colour colour, float opacity)
{
    const std::array<float, 4> paint{static_cast<float>(colour.r), static_cast<float>(colour.g),
                                     static_cast<float>(colour.b), 255};
    // Columns count within the glyph here: at left 10 and end 15, a glyph 8 wide shows 5.
    const int right = std::min(glyph.width(), std::min(end, width_) - left);
    const int bottom = std::min(glyph.height(), height_ - top);
    for (int y = std::max(0, -top); y < bottom; ++y) {
        for (int x = std::max(0, -left); x < right; ++x) {
            const float part = static_cast<float>(glyph.alphaAt(x, y)) * opacity / 255;
            std::array<float, 4>& pixel = pixels_[static_cast<size_t>(top + y) * width_ + left + x];
            for (size_t i = 0; i < 4; ++i)
                pixel[i] += (paint[i] - pixel[i]) * part;
        }
    }
}

Image FlatPicture::finish() const
{
    Bytes rgba;
    rgba.reserve(pixels_.size() * 4);
    for (const std::array<float, 4>& pixel : pixels_) {
        // Half-covered red is stored as 127.5 with alpha 127.5; times 2 it's 255 again. A blank
        // pixel has no alpha to divide by.
        const float undo = pixel[3] > 0 ? 255 / pixel[3] : 0;
        for (size_t i = 0; i < 3; ++i)
            rgba.push_back(static_cast<uint8_t>(std::min(255.0f, pixel[i] * undo + 0.5f)));
        rgba.push_back(static_cast<uint8_t>(pixel[3] + 0.5f));
    }
    return Image(width_, height_, std::move(rgba));
}

} // namespace engine
