#include "drawing/Text.h"
#include "families/Families.h"

#include <cmath>
#include <random>

// The way into a quest: tips, mist, the alert and the cut-in.

namespace art {

/// A unit's outline in one "colour", placed as a "unit hero" is.
void drawSilhouette(Pen& pen, const Recipe& recipe)
{
    drawUnitHero(pen, recipe);
    cairo_set_operator(pen.cairo(), CAIRO_OPERATOR_IN);
    pen.all(recipe.colour("colour", kInk));
    cairo_set_operator(pen.cairo(), CAIRO_OPERATOR_OVER);
}

/// The ground of a tip: its title stands in the upper left, its text close to the sides.
void drawTipPanel(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), h = pen.height();
    pen.box(1.5, 1.5, w - 3, h - 3, 10).ink(Paint::down(0, h, kDusk, kNight), 2.4);
    pen.box(2.6, 2.6, w - 5.2, h - 5.2, 9).stroke(kBrass, 1);
    pen.box(7, 7, 202, 24, 12).fill(kInk.with(0.55));
    write(pen, recipe.text("word"), (209 + w) / 2, 24, {.size = 13, .fill = kPaper, .outline = kInk});
    for (const double x : {220.0, w - 14})
        pen.star(x, 19, 4.5, 0.3, 4).fill(kGold);
}

/// A soft bank of mist.
void drawMist(Pen& pen, const Recipe& recipe)
{
    const Colour colour = recipe.colour("colour", kLilac);
    const double w = pen.width(), h = pen.height();
    const double puffs[][3] = {{0.24, 0.6, 0.36}, {0.42, 0.48, 0.46}, {0.6, 0.54, 0.44}, {0.78, 0.62, 0.34}};
    for (const auto& [x, y, r] : puffs)
        pen.all(Paint::round({w * x, h * y}, 0, h * r,
                             {{0, colour.with(0.6)}, {0.55, colour.with(0.35)}, {1, colour.with(0)}}));
}

/// Cracks that run from the middle, as in a pane of glass.
void drawCracks(Pen& pen, const Recipe&)
{
    std::mt19937 random(7);
    const auto chance = [&] { return random() / 4294967296.0; };
    pen.shift(pen.width() / 2, pen.height() / 2);
    constexpr int kCracks = 11;
    for (int i = 0; i < kCracks; ++i) {
        double angle = 2 * M_PI * (i + chance() * 0.6) / kCracks;
        pen.move(std::cos(angle) * 14, std::sin(angle) * 14);
        for (double r = 44; r < pen.height() * 0.62; r += 26 + 30 * chance()) {
            angle += (chance() - 0.5) * 22 / r;
            const Spot bend{std::cos(angle) * r, std::sin(angle) * r};
            pen.line(bend.x, bend.y);
            if (chance() < 0.4)
                pen.line(bend.x + std::cos(angle + 0.9) * 24, bend.y + std::sin(angle + 0.9) * 24)
                    .move(bend.x, bend.y);
        }
    }
    pen.strokeKeep(kInk.with(0.55), 4).stroke(kPaper, 1.6);
}

/// A jagged balloon with one loud sign in it.
void drawShout(Pen& pen, const Recipe& recipe)
{
    const double x = pen.width() / 2, y = pen.height() / 2, r = std::min(x, y) - 3;
    pen.star(x, y, r, 0.72, 12).ink(Paint::down(y - r, y + r, kPaper, rgb(0xFFE08A)), 2.4);
    writeNumber(pen, recipe.caption, x, y + r * 0.4, r * 1.1, rgb(0xFF8A70), rgb(0xDF2F35), kInk);
}

/// A band of "colour" with lines of speed; its ends fit together.
void drawSpeedBand(Pen& pen, const Recipe& recipe)
{
    const Colour colour = recipe.colour("colour", kAlarm);
    const double w = pen.width(), h = pen.height();
    pen.all(Paint::line({0, 0}, {0, h},
                        {{0, darker(colour, 0.4)}, {0.5, lighter(colour, 0.2)}, {1, darker(colour, 0.4)}}));
    std::mt19937 random(3);
    for (int i = 0; i < 46; ++i) {
        const double x = random() % int(w), y = 8 + random() % int(h - 16);
        const double length = 40 + random() % 110, thickness = 1 + random() % 3;
        for (const double shift : {0.0, -w})
            pen.box(x + shift, y, length, thickness, thickness / 2).fill(kPaper.with(0.32));
    }
    for (const double y : {0.0, h - 6})
        pen.box(0, y, w, 6).fill(kInk).box(0, y + 1.5, w, 3).fill(kGold);
}

} // namespace art
