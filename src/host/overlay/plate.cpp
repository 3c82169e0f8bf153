/*
 * Paints a small disc with a rim pixel by pixel and stretches it as a nine-slice to the wanted
 * size.
 */
#include "host/overlay/plate.h"

#include "engine/sprite/nine_slice.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace host {

/// A disc whose middle is stretched.
Ref<Node> plate(Size size, Colour ground, Colour edge, int opacity)
{
    constexpr float kRadius = 14;
    // 58 pixels at two to a point: 14 points for each rounded side and 1 between them to stretch.
    constexpr int kSide = static_cast<int>(4 * kRadius) + 2; // pixels
    Bytes pixels;
    for (int y = 0; y < kSide; ++y) {
        for (int x = 0; x < kSide; ++x) {
            // How far the pixel's centre lies in from the rim. Up to 2 it has the edge's colour,
            // from 3 the ground's; below 1 it also turns transparent, which smooths the outline.
            const float inside = kSide / 2.0f - std::hypot(x + 0.5f - kSide / 2.0f, y + 0.5f - kSide / 2.0f);
            const auto mixed = [&](uint8_t outer, uint8_t inner) {
                return static_cast<uint8_t>(std::lerp(outer, inner, std::clamp(inside - 2, 0.0f, 1.0f)));
            };
            pixels.insert(
                pixels.end(),
                {mixed(edge.r, ground.r), mixed(edge.g, ground.g), mixed(edge.b, ground.b),
                 static_cast<uint8_t>(static_cast<float>(opacity) * std::clamp(inside, 0.0f, 1.0f))});
        }
    }
    Ref<NineSlice> plate = NineSlice::create(Frame(Texture::create({kSide, kSide, std::move(pixels)})),
                                             {kRadius, kRadius, 1, 1});
    plate->setContentSize(size);
    return plate;
}

} // namespace host
