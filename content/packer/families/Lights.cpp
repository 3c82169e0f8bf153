#include "drawing/Text.h"
#include "families/Families.h"

#include <cmath>

// Lights and small shapes that animations are made of.

namespace art {

void drawGlow(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width() / 2, h = pen.height() / 2;
    const Colour colour = recipe.colour("colour", kGold);
    pen.shift(w, h).zoom(w, h);
    pen.oval(0, 0, 1, 1)
        .fill(Paint::round({0, 0}, 0, 1,
                           {{0, lighter(colour, 0.7)},
                            {0.3, colour.with(0.65)},
                            {0.65, colour.with(0.18)},
                            {1, colour.with(0)}}));
}

/// Beams from the middle, thinner and fainter towards the edge.
void drawRays(Pen& pen, const Recipe& recipe)
{
    const double m = pen.width() / 2;
    const Colour colour = recipe.colour("colour", kGold);
    const int count = int(recipe.number("count", 12));
    for (const bool isShort : {false, true}) {
        const double reach = m * (isShort ? 0.8 : 1), half = M_PI / count * (isShort ? 0.3 : 0.5);
        for (int i = isShort; i < count; i += 2) {
            const double a = i * 2 * M_PI / count;
            pen.polygon({{m, m},
                         {m + std::cos(a - half) * reach, m + std::sin(a - half) * reach},
                         {m + std::cos(a + half) * reach, m + std::sin(a + half) * reach}});
        }
        pen.fill(Paint::round(
            {m, m}, 0, reach,
            {{0, lighter(colour, 0.6).with(0.9)}, {0.5, colour.with(0.4)}, {1, colour.with(0)}}));
    }
}

void drawRing(Pen& pen, const Recipe& recipe)
{
    const double m = pen.width() / 2, thick = recipe.number("thick", m * 0.14);
    const Colour colour = recipe.colour("colour", kGold);
    pen.circle(m, m, m - thick).stroke(colour.with(0.3), thick * 2);
    pen.circle(m, m, m - thick).stroke(lighter(colour, 0.55), thick * 0.7);
}

/// One small shape: "star", "spark", "dot", "petal", "flake", "triangle", "square", "badge", "band" or the
/// pieces of a scroll bar.
void drawShape(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), h = pen.height(), m = w / 2, r = std::min(w, h) / 2 - 1.2;
    const Colour colour = recipe.colour("colour", kGold);
    const Paint paint = Paint::down(0, h, lighter(colour, 0.4), darker(colour, 0.08));
    const std::string shape = recipe.text("shape");
    if (shape == "star") {
        pen.star(m, h / 2 + r * 0.06, r, 0.5).ink(paint, 1.3);
    } else if (shape == "spark") {
        pen.star(m, h / 2, r, 0.16, 4).fill(lighter(colour, 0.6));
    } else if (shape == "dot") {
        pen.circle(m, h / 2, r).fill(paint);
    } else if (shape == "petal") {
        pen.move(m, 1)
            .curve(w, h * 0.3, w * 0.8, h - 1, m, h - 1)
            .curve(w * 0.2, h - 1, 0, h * 0.3, m, 1)
            .close()
            .fill(paint);
    } else if (shape == "flake") {
        pen.polygon({{1, h * 0.2}, {w - 2, 1}, {w - 1, h * 0.8}, {2, h - 1}}).fill(paint);
    } else if (shape == "triangle") {
        const double edge = std::min(2.0, h * 0.15);
        pen.polygon({{edge, edge}, {w - edge, edge}, {m, h - edge}}).ink(paint, edge);
    } else if (shape == "square") {
        // The game stretches it to any shape, which would spoil lines: it's a light that is strong at its
        // soft edges, and weak in the middle, where it lies on what it shows.
        pen.box(0, 0, w, h, 10).fill(colour.with(0.09));
        for (double inset = 0; inset < 18; ++inset) {
            const double strength = inset < 4 ? (inset + 1) / 4 : (18 - inset) / 14;
            pen.box(inset + 0.5, inset + 0.5, w - 2 * inset - 1, h - 2 * inset - 1, std::max(10 - inset, 0.0))
                .stroke(colour.with(0.6 * strength), 1);
        }
    } else if (shape == "band") {
        pen.all(Paint::down(0, h, lighter(colour, 0.12), darker(colour, 0.1)));
        pen.box(0, 0, w, 3).fill(kGold);
        pen.box(0, h - 3, w, 3).fill(kGold);
    } else if (shape.starts_with("bar")) {
        // The pieces of a scroll bar: only the ends are round.
        const double above = shape == "bar top" ? 0.3 : -9, below = shape == "bar foot" ? 0.3 : -9;
        pen.box(0.3, above, w - 0.6, h - above - below, 2).fill(colour.with(0.9));
    } else {
        // The red ground of a count, as wide as its figures need.
        pen.box(1.2, 1.2, w - 2.4, h - 2.4, h / 2).fill(Paint::down(0, h, rgb(0xFF8A70), rgb(0xDF2F35)));
        pen.box(3, 2.6, w - 6, h * 0.32, h * 0.16).fill(kPaper.with(0.35));
        pen.box(1.2, 1.2, w - 2.4, h - 2.4, h / 2).strokeKeep(kInk, 2.4).stroke(kPaper, 1.4);
    }
}

/// The paw that shows where to tap; its tip is at the upper left.
void drawFinger(Pen& pen, const Recipe&)
{
    const double s = pen.width() / 60;
    pen.zoom(s).apart([&] {
        const auto glove = [&] {
            pen.move(12, 6)
                .curve(17, 2, 21, 6, 23, 11)
                .line(30, 26)
                .curve(33, 22, 38, 23, 39, 27)
                .curve(42, 24, 47, 26, 47, 30);
            pen.curve(51, 29, 54, 32, 54, 37)
                .curve(56, 46, 50, 56, 40, 57)
                .curve(30, 58, 24, 52, 18, 42)
                .curve(15, 37, 19, 33, 23, 36)
                .line(11, 14)
                .curve(9, 10, 10, 8, 12, 6)
                .close();
        };
        pen.shadow(glove, 2, 3, 0.4);
        glove();
        pen.ink(Paint::down(4, 58, kPaper, rgb(0xE9D2B0)), 2.4);
        pen.move(30, 27).line(34, 36).move(39, 28).line(42, 36).move(47, 31).line(49, 38).stroke(
            kInk.with(0.5), 1.6);
    });
}

} // namespace art
