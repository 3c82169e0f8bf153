#pragma once

#include "engine/base/geometry.h"
#include "engine/files/image.h"
#include "engine/sprite/sprite.h"

#include <ostream>

/// Pictures for tests, and what a test wants to know of one.

struct Pixel {
    int r = 0, g = 0, b = 0, a = 255;

    /// The graphics card may round either way.
    bool operator==(const Pixel& other) const
    {
        const auto near = [](int x, int y) { return x - y <= 2 && y - x <= 2; };
        return near(r, other.r) && near(g, other.g) && near(b, other.b) && near(a, other.a);
    }
    friend std::ostream& operator<<(std::ostream& out, const Pixel& p)
    {
        return out << "(" << p.r << ", " << p.g << ", " << p.b << ", " << p.a << ")";
    }
};

inline constexpr Pixel kNothing{0, 0, 0};
inline constexpr Pixel kRed{255, 0, 0};
inline constexpr Pixel kGreen{0, 255, 0};
inline constexpr Pixel kBlue{0, 0, 255};
inline constexpr Pixel kPaper{255, 255, 255};

/// Counts from the lower left, as the screen does.
inline Pixel pixel(const engine::Image& image, int x, int y)
{
    const uint8_t* p = image.pixels() + (static_cast<size_t>(image.height() - 1 - y) * image.width() + x) * 4;
    return {p[0], p[1], p[2], p[3]};
}

/// A picture of equal columns, each in one colour.
inline engine::Image stripes(int width, int height, std::initializer_list<Pixel> colours)
{
    engine::Bytes rgba;
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            const Pixel& p = colours.begin()[x * static_cast<int>(colours.size()) / width];
            for (int channel : {p.r, p.g, p.b, p.a})
                rgba.push_back(static_cast<uint8_t>(channel));
        }
    }
    return engine::Image(width, height, std::move(rgba));
}

inline engine::Ref<engine::Texture> plain(int width, int height, Pixel colour)
{
    return engine::Texture::create(stripes(width, height, {colour}));
}

/// A plain sprite that covers a rectangle of its parent.
inline engine::Ref<engine::Sprite> block(Pixel colour, const engine::Rect& place)
{
    engine::Ref<engine::Sprite> sprite = engine::Sprite::create(plain(2, 2, colour));
    sprite->setAnchor(0, 0);
    sprite->setPosition(place.corner());
    sprite->setScale(place.width, place.height);
    return sprite;
}

/// How many pixels have this colour.
inline int count(const engine::Image& image, Pixel colour)
{
    int found = 0;
    for (int y = 0; y < image.height(); ++y) {
        for (int x = 0; x < image.width(); ++x)
            found += pixel(image, x, y) == colour;
    }
    return found;
}
