#include "drawing/Creature.h"
#include "drawing/Icons.h"
#include "drawing/Surface.h"
#include "drawing/Text.h"
#include "families/Families.h"

#include <cmath>

// What the player sees while the game loads: animals on their way, hints, passing hills.

namespace art {

/// The whole walk in one picture: "columns" cells in a row, from left to right.
void drawWalkCells(Pen& pen, const Recipe& recipe)
{
    const int steps = int(recipe.number("steps", 8)), columns = int(recipe.number("columns", 4));
    const double cell = pen.width() / columns, size = cell / 4.3;
    Creature walker = travellerOf(recipe.values);
    walker.pose = "stand";
    for (int i = 0; i < steps; ++i)
        pen.apart([&] {
            pen.shift(cell * (i % columns + 0.5), cell * (i / columns + 1) - size * 0.15).zoom(size);
            fitFigure(pen, walker, {-1.95, -3.95, 1.95, 0.1}); // the rest of the cell is for its swaying
            drawFigure(pen, walker, double(i) / steps);
        });
}

/// Animals that look out from behind a list when it's pulled past its end; "below" shows them from under it.
void drawPeeker(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), h = pen.height();
    double x = w * 0.24;
    for (const content::Json& hero : recipe.values["heroes"].list()) {
        drawHeadAt(pen, creatureOf(hero), x, h * 0.5, h * 0.26);
        x += w * 0.26;
    }
    Lettering look;
    look.size = h * 0.13;
    look.outline = kInk;
    write(pen, recipe.caption, w / 2, h - 5, look);
}

/// A hint for the time of a download: a title, its animals and signs, and what they have to say.
void drawHintSlide(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), h = pen.height();
    const size_t cut = recipe.caption.find('\n');
    paperPanel(pen, 3, 12, w - 6, h - 17, 14);
    const Tone tone = toneOf(recipe.text("tone", "quiet"));
    ribbon(pen, w * 0.12, 3, w * 0.76, 26, tone);
    write(pen, recipe.caption.substr(0, cut), w / 2, 21, captionOn(tone, 13.5, w * 0.6));

    const double top = 40, foot = h - 66;
    pen.apart([&] {
        pen.box(14, top, w - 28, foot - top, 10).clip();
        pen.clear().all(Paint::down(top, foot, rgb(0x4A3B8F), rgb(0xE67A8F)));
        pen.circle(w * 0.75, top + 36, 22).fill(rgb(0xFFE8B5).with(0.8));
        pen.move(0, foot - 22)
            .curve(w * 0.3, foot - 44, w * 0.6, foot - 6, w, foot - 28)
            .line(w, foot)
            .line(0, foot)
            .close();
        pen.fill(rgb(0x4E9A5B));
        const std::vector<content::Json>& heroes = recipe.values["heroes"].list();
        const std::vector<content::Json>& icons = recipe.values["icons"].list();
        const double places = double(heroes.size() + icons.size());
        double at = 0.5;
        for (const content::Json& hero : heroes) {
            const double x = 14 + (w - 28) * at++ / places;
            pen.oval(x, foot - 10, 30, 6).fill(kInk.with(0.3));
            pen.apart([&] {
                pen.shift(x, foot - 10).zoom((foot - top) / 5.2).fine(0.8);
                drawFigure(pen, creatureOf(hero));
            });
            pen.fine(1);
        }
        for (const content::Json& icon : icons) {
            const double x = 14 + (w - 28) * at++ / places, y = (top + foot) / 2 + 4;
            pen.all(Paint::round({x, y}, 0, 56, {{0, kPaper.with(0.55)}, {1, kPaper.with(0)}}));
            drawIcon(pen, icon.text(), x, y, 32);
        }
    });
    pen.box(14, top, w - 28, foot - top, 10).stroke(kInk, 1.6);

    Lettering text;
    text.size = 12;
    text.fill = kInk;
    text.room = w - 30;
    writeLines(pen, cut == std::string::npos ? "" : recipe.caption.substr(cut + 1), w / 2, h - 37, 16, text);
}

namespace {

/// What a colour is when only the lanterns light it.
Colour dusk(unsigned colour)
{
    return mix(rgb(colour), rgb(0x2A2157), 0.45);
}

} // namespace

/// Hills that join with themselves at both edges, so that they can pass by without end. The road lies between
/// 64 and 104 points above the picture's foot; below it is calm ground for a bar and a line of text.
void drawRollingHills(Pen& pen, const Recipe&)
{
    const double w = pen.width(), h = pen.height(), road = h - 104, kerb = h - 64;
    const auto ridge = [&](double y, double wave, int count, double phase, Colour top, Colour foot) {
        pen.clear().move(0, h);
        for (double x = 0; x <= w; x += 2)
            pen.line(x, y + std::sin(x / w * 2 * M_PI * count + phase) * wave);
        pen.line(w, h).close().fill(Paint::down(y - wave, road, top, foot));
    };
    ridge(road - 70, 13, 2, 0.4, dusk(0x5E8FB0), dusk(0x4A7F86));
    for (int i = 0; i < 9; ++i) {
        const double x = (i + 0.5) * w / 9, y = road - 28 + std::sin(x / w * 2 * M_PI * 3) * 7,
                     r = 12 + i % 3 * 2;
        pen.box(x - 2, y - 8, 4, 22).fill(dusk(0x4A3040));
        pen.circle(x, y - 16, r).fill(Paint::down(y - 30, y, dusk(0x6CBF76), dusk(0x2C6B55)));
        pen.circle(x - r * 0.3, y - 16 - r * 0.3, r * 0.45).fill(kPaper.with(0.12));
    }
    ridge(road - 26, 7, 3, 0, dusk(0x62B06A), dusk(0x3B8257));
    pen.box(0, road, w, kerb - road).fill(Paint::down(road, kerb, dusk(0xEBC38F), dusk(0xC08A5C)));
    pen.box(0, road, w, 2).fill(kInk.with(0.55));
    for (int i = 0; i < 16; ++i)
        pen.oval((i + 0.5) * w / 16, road + 10 + 11 * (i % 3), 6, 1.8).fill(dusk(0x9A6C48).with(0.5));
    for (int i = 0; i < 24; ++i) {
        const double x = (i + 0.5) * w / 24;
        pen.polygon({{x - 4, kerb + 1}, {x - 2, kerb - 6}, {x, kerb}, {x + 2, kerb - 8}, {x + 4, kerb + 1}})
            .fill(dusk(0x2F7050));
    }
    pen.box(0, kerb, w, h - kerb).fill(Paint::down(kerb, h, dusk(0x2F7050), dusk(0x1B3F3A)));
}

} // namespace art
