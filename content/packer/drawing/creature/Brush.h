#pragma once

#include "drawing/Creature.h"

#include <map>
#include <string_view>

namespace art::creature {

inline constexpr Colour kWood = rgb(0xA9703F);
inline constexpr Colour kSteel = rgb(0xC5D3E6);
inline constexpr Colour kIron = rgb(0x565A7A);
inline constexpr Colour kBone = rgb(0xFFE9B8);
inline constexpr Colour kLeaf = rgb(0x5FC25A);
inline constexpr Colour kBeak = rgb(0xFF9B3D);
inline constexpr Colour kIce = rgb(0xAEE9FF);
inline constexpr Colour kPink = rgb(0xFFA9BE);

/// A shape, written as letters with their numbers; a letter goes on until the next one.
///
///     M x y             begins              O x y rx ry    an oval
///     L x y             a line              Z              closes
///     Q x y x y         a bend              |              closes through the mirror image around x = 0
///     C x y x y x y     a curve             &              adds the mirror image of all before it
using Shape = std::string_view;

/// Paints the parts of one creature, all in the same light and the same ink.
class Brush {
public:
    using Steps = std::function<void()>;

    Brush(Pen& pen, const Creature& creature);

    Pen& pen;
    const Creature& who;
    const Colour fur, dark, light; ///< the fur, its stripes and its belly
    const Colour cloth, trim;
    const Colour glow; ///< of the element

    /// A solid thing: lit from above, with a shadow along its foot and one outline around all its pieces.
    void part(Shape shape, Colour colour);
    /// Colour alone.
    void patch(Shape shape, const Paint& paint);
    void line(Shape shape, Colour colour = kInk, double width = 0.055);
    /// A thick line with an outline.
    void rope(Shape shape, Colour colour, double width);
    void star(double x, double y, double r, Colour colour);
    void sparkle(double x, double y, double r, Colour colour = kPaper);
    /// The shape of the creature's element.
    void emblem(double x, double y, double r, Colour colour);
    /// A light that fades to nothing at `r`.
    void shine(double x, double y, double r, Colour colour);

    void at(Spot place, double size, double turn, const Steps& steps);
    void inside(Shape shape, const Steps& steps);
    /// Stretches the shapes, but not their outlines.
    void stretched(Spot by, const Steps& steps);

private:
    Pen& follow(Shape shape);
    /// The width of ink in the current place: it stays alike on large and small things.
    double ink(double width) const { return width * pen.fine() / size_; }

    Spot stretch_{1, 1};
    double size_ = 1;
};

using Part = void (*)(Brush&);

[[noreturn]] void unknownWord(const std::string& word);

template <class T>
const T& named(const std::map<std::string, T>& table, const std::string& word)
{
    const auto found = table.find(word);
    if (found == table.end()) unknownWord(word);
    return found->second;
}

} // namespace art::creature
