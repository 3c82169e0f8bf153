#include "tests/play/playground/Pictures.h"

#include "engine/render/texture.h"

#include <algorithm>
#include <cmath>

namespace {

using engine::Colour;
using engine::Point;

struct Look {
    const char* name;
    int size; // pixels
    float radius;
    Colour top, bottom, rim;
};
const Look kLooks[] = {
    {"coin.png", 64, 32, {255, 226, 120}, {232, 158, 40}, {150, 92, 20}},
    {"button.png", 48, 16, {120, 196, 255}, {40, 120, 220}, {18, 60, 130}},
    {"button_pressed.png", 48, 16, {60, 130, 210}, {30, 90, 170}, {18, 60, 130}},
    {"panel.png", 64, 20, {255, 252, 240}, {240, 228, 200}, {150, 120, 80}},
};
constexpr float kRim = 4;

/// How far a pixel lies inside the rounded box; below 0 outside.
float depth(const Look& look, float x, float y)
{
    const float middle = static_cast<float>(look.size) / 2;
    const float corner = middle - look.radius;
    const Point away{std::max(0.0f, std::abs(x - middle) - corner),
                     std::max(0.0f, std::abs(y - middle) - corner)};
    return look.radius - away.length();
}

Colour mix(Colour a, Colour b, float part)
{
    const auto channel = [part](uint8_t from, uint8_t to) {
        return static_cast<int>(std::lround(static_cast<float>(from) + static_cast<float>(to - from) * part));
    };
    return {channel(a.r, b.r), channel(a.g, b.g), channel(a.b, b.b)};
}

engine::Image paint(const Look& look)
{
    engine::Bytes pixels;
    for (int y = 0; y < look.size; ++y) {
        for (int x = 0; x < look.size; ++x) {
            const float inside = depth(look, static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f);
            const Colour fill =
                mix(look.top, look.bottom, static_cast<float>(y) / static_cast<float>(look.size));
            const Colour colour = mix(look.rim, fill, std::clamp(inside - kRim + 0.5f, 0.0f, 1.0f));
            const auto alpha = static_cast<uint8_t>(std::clamp(inside + 0.5f, 0.0f, 1.0f) * 255);
            pixels.insert(pixels.end(), {colour.r, colour.g, colour.b, alpha});
        }
    }
    return {look.size, look.size, std::move(pixels)};
}

} // namespace

void paintPictures()
{
    for (const Look& look : kLooks) {
        engine::Textures::add(look.name, paint(look));
    }
}
