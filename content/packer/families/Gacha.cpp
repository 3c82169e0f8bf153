#include "drawing/Scenery.h"
#include "families/Families.h"

#include <array>
#include <cmath>

// The star that falls for a draw, and the game of dice.

namespace art {

namespace {

const std::array<Colour, 5> kAllColours = {rgb(0xFF7FA5), rgb(0xFFD35C), rgb(0x6FE6C0), rgb(0x6FB4FF),
                                           rgb(0xB78BFF)};

} // namespace

/// A falling star with its tail above it; without a "colour" the tail has all of them.
void drawComet(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), h = pen.height(), m = w / 2, r = w * 0.34, foot = h - r * 1.25;
    const bool isPlain = !recipe.text("colour").empty();
    const Colour colour = recipe.colour("colour", kGold);
    const auto tail = [&](double left, double right, Colour c) {
        pen.polygon({{m + left, foot}, {m + left * 0.15, 0}, {m + right * 0.15, 0}, {m + right, foot}})
            .fill(Paint::down(0, foot, c.with(0), lighter(c, 0.25).with(0.95)));
    };
    if (isPlain) {
        tail(-r, r, colour);
    } else {
        const double step = 2 * r / kAllColours.size();
        for (size_t i = 0; i < kAllColours.size(); ++i)
            tail(-r + step * double(i), -r + step * double(i + 1), kAllColours[i]);
    }
    tail(-r * 0.42, r * 0.42, kPaper);
    pen.circle(m, foot, m)
        .fill(Paint::round(
            {m, foot}, r * 0.3, m,
            {{0, kPaper}, {0.45, lighter(isPlain ? colour : kRose, 0.4).with(0.7)}, {1, kPaper.with(0)}}));
    pen.star(m, foot, r, 0.5)
        .ink(Paint::down(foot - r, foot + r, kPaper, isPlain ? lighter(colour, 0.35) : kGold), 1.8);
}

/// A column of light, brightest in its middle; without a "colour" it has all of them.
void drawBeam(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width();
    if (recipe.text("colour").empty()) {
        pen.all(Paint::line({0, 0}, {w, 0},
                            {{0, kAllColours[0].with(0)},
                             {0.18, kAllColours[0].with(0.6)},
                             {0.32, kAllColours[1].with(0.85)},
                             {0.5, kPaper},
                             {0.66, kAllColours[2].with(0.85)},
                             {0.8, kAllColours[3].with(0.6)},
                             {1, kAllColours[4].with(0)}}));
        return;
    }
    const Colour colour = recipe.colour("colour", kGold);
    pen.all(Paint::line({0, 0}, {w, 0},
                        {{0, colour.with(0)},
                         {0.28, colour.with(0.5)},
                         {0.5, lighter(colour, 0.75)},
                         {0.72, colour.with(0.5)},
                         {1, colour.with(0)}}));
}

/// The full moon, alone.
void drawMoonPicture(Pen& pen, const Recipe&)
{
    const double m = pen.width() / 2;
    pen.circle(m, m, m - 1).clip();
    drawMoon(pen, m, m, m - 1);
}

/// A die from above, with its "pips"; without any it's seen from the side while it flies.
void drawDie(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), m = w / 2, step = w * 0.235;
    const int pips = int(recipe.number("pips"));
    pen.shadow([&] { pen.box(3, 3, w - 6, w - 6, w * 0.2); }, 2, 3, 0.4);
    pen.box(2.5, 2.5, w - 5, w - 5, w * 0.2).ink(Paint::down(0, w, kPaper, kSand), 2);
    pen.box(w * 0.13, w * 0.1, w * 0.74, w * 0.14, w * 0.07).fill(rgb(0xFFFFFF).with(0.8));
    const auto pip = [&](int column, int row, double r = 0) {
        const bool isOne = pips == 1;
        pen.circle(m + column * step, m + row * step, r > 0 ? r : w * 0.085).fill(isOne ? kAlarm : kInk);
    };
    if (pips == 1) return pip(0, 0, w * 0.16);
    if (pips == 0) {
        pen.star(m, m, w * 0.26, 0.5).ink(kGold, 1.4);
        return;
    }
    if (pips % 2) pip(0, 0);
    pip(-1, -1), pip(1, 1);
    if (pips >= 4) pip(1, -1), pip(-1, 1);
    if (pips == 6) pip(-1, 0), pip(1, 0);
}

/// The bowl into which the dice are thrown, seen from the front and a little from above.
void drawDiceBowl(Pen& pen, const Recipe&)
{
    const double w = pen.width(), h = pen.height(), m = w / 2, rim = h * 0.34;
    const auto body = [&] {
        pen.move(4, rim)
            .curve(w * 0.06, h * 0.98, w * 0.3, h - 4, m, h - 4)
            .curve(w * 0.7, h - 4, w * 0.94, h * 0.98, w - 4, rim)
            .close();
    };
    body();
    pen.ink(Paint::down(rim, h, rgb(0x4C7FD0), rgb(0x23407F)), 2.4);
    pen.apart([&] {
        body();
        pen.clip();
        for (int i = 0; i < 9; ++i)
            pen.circle(w * (0.06 + 0.11 * i), h * 0.74, w * 0.05).stroke(kPaper.with(0.6), 2);
    });
    pen.oval(m, rim, m - 4, rim - 4).ink(Paint::down(0, 2 * rim, rgb(0xD9CBB0), kPaper), 2.4);
    pen.oval(m, rim + 3, m - 14, rim - 11).fill(Paint::down(0, 2 * rim, rgb(0xA89878), rgb(0xEBDFC6)));
}

} // namespace art
