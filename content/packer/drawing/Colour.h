#pragma once

#include <cstdint>

namespace art {

/// A colour with channels from 0 to 1.
struct Colour {
    double r = 0, g = 0, b = 0, a = 1;

    Colour with(double alpha) const { return {r, g, b, alpha}; }
};

constexpr Colour rgb(uint32_t hex)
{
    return {(hex >> 16 & 255) / 255.0, (hex >> 8 & 255) / 255.0, (hex & 255) / 255.0, 1};
}

/// The colour a step of `t` on the way from one to the other.
constexpr Colour mix(Colour from, Colour to, double t)
{
    return {from.r + (to.r - from.r) * t, from.g + (to.g - from.g) * t, from.b + (to.b - from.b) * t,
            from.a + (to.a - from.a) * t};
}

// The game's own colours. There is no pure black and no pure white in it.
inline constexpr Colour kInk = rgb(0x1B1636);
inline constexpr Colour kNight = rgb(0x2A2157);
inline constexpr Colour kDusk = rgb(0x4A3B8F);
inline constexpr Colour kLilac = rgb(0x7B6CC4);
inline constexpr Colour kPaper = rgb(0xFFF8E7);
inline constexpr Colour kSand = rgb(0xE9D9B6);
inline constexpr Colour kBrass = rgb(0xC9A45C);
inline constexpr Colour kGold = rgb(0xFFC53D);
inline constexpr Colour kRose = rgb(0xFF6B8B);
inline constexpr Colour kMint = rgb(0x4FD1B5);
inline constexpr Colour kSky = rgb(0x3C9BF5);
inline constexpr Colour kAlarm = rgb(0xF2503B);

inline Colour lighter(Colour c, double t)
{
    return mix(c, rgb(0xFFFFFF).with(c.a), t);
}
inline Colour darker(Colour c, double t)
{
    return mix(c, kInk.with(c.a), t);
}

} // namespace art
