#include "drawing/Creature.h"
#include "drawing/Icons.h"
#include "drawing/Surface.h"
#include "drawing/Text.h"
#include "families/Families.h"

#include <cmath>

// The day's fortune.

namespace art {

/// A card with an "icon" in a round window, on night with stars, and its name at the foot.
void drawFortuneCard(Pen& pen, const Recipe& recipe)
{
    const Tone tone = toneOf(recipe.text("tone"));
    const double w = pen.width(), h = pen.height(), middle = h * 0.43;
    pen.box(1, 1, w - 2, h - 2, 7).ink(Paint::down(0, h, kGold, kBrass), 1.6);
    pen.box(4.5, 4.5, w - 9, h - 9, 4.5).ink(Paint::down(0, h, kDusk, kNight), 1.2);
    for (int i = 0; i < 22; ++i)
        pen.star(10 + i * 37 % int(w - 20), 11 + i * 53 % int(h - 40), i % 3 == 0 ? 2 : 1.1, 0.4, 4)
            .fill(kPaper.with(i % 2 == 0 ? 0.75 : 0.4));
    for (int i = 0; i < 16; ++i) {
        const double angle = i * M_PI / 8;
        pen.apart([&] {
            pen.shift(w / 2, middle).turn(angle);
            pen.polygon({{-2.4, -29}, {0, i % 2 == 0 ? -41.0 : -36.0}, {2.4, -29}}).fill(kGold);
        });
    }
    pen.circle(w / 2, middle, 28).ink(Paint::down(middle - 28, middle + 28, tone.light, tone.dark), 1.6);
    pen.circle(w / 2, middle, 25).stroke(kPaper.with(0.6), 1);
    drawIcon(pen, recipe.text("icon"), w / 2, middle, 17);
    ribbon(pen, 6, h - 30, w - 12, 19, tone);
    write(pen, recipe.caption, w / 2, h - 16, captionOn(tone, 11, w - 36));
}

/// The light around a card, which is 8 points smaller on each side.
void drawCardGlow(Pen& pen, const Recipe& recipe)
{
    const Colour light = recipe.colour("colour", kGold);
    const auto edge = [&] { pen.box(8, 8, pen.width() - 16, pen.height() - 16, 7); };
    pen.glow(edge, light, 6, 0.9);
    pen.apart([&] {
        cairo_set_operator(pen.cairo(), CAIRO_OPERATOR_CLEAR);
        pen.box(9, 9, pen.width() - 18, pen.height() - 18, 6).fill(kInk);
    });
    edge();
    pen.stroke(light, 1.6);
}

/// The whole page: the recipe's animal, a balloon for what it says, a plate for the time, and a cloth on
/// which the cards lie.
void drawFortuneTeller(Pen& pen, const Recipe& recipe)
{
    const double h = pen.height();
    pen.apart([&] {
        pen.shift(78, h - 252).zoom(33);
        drawFigure(pen.fine(0.8), creatureOf(recipe));
    });
    nightPanel(pen, 5, h - 232, 310, 172, 14);
    const auto balloon = [&]() -> Pen& { return pen.box(152, h - 384, 162, 78, 14); };
    const auto tail = [&]() -> Pen& { return pen.polygon({{158, h - 352}, {158, h - 334}, {134, h - 336}}); };
    balloon();
    tail().strokeKeep(kInk, 5).stroke(kPaper, 2.4);
    balloon().fill(kDusk);
    tail().fill(kDusk);
    pen.box(196, h - 248, 118, 20, 10).ink(Paint::down(h - 248, h - 228, kDusk, kNight), 1.4);
}

} // namespace art
