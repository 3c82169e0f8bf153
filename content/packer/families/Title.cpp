#include "drawing/Creature.h"
#include "drawing/Icons.h"
#include "drawing/Surface.h"
#include "drawing/Text.h"
#include "families/Families.h"

#include <cmath>

namespace art {

/// The game's name: its first line large on an arc of gold, a second one on a ribbon below.
void drawLogo(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), h = pen.height();
    const size_t cut = recipe.caption.find('\n');
    const std::string name = recipe.caption.substr(0, cut),
                      below = cut == std::string::npos ? "" : recipe.caption.substr(cut + 1);

    // Crossed swords and a moon stand behind the name.
    pen.circle(w / 2, h * 0.42, h * 0.36)
        .ink(Paint::round({w * 0.46, h * 0.3}, {w / 2, h * 0.42}, h * 0.4, {{0, kPaper}, {1, kGold}}), 2.4);
    drawIcon(pen, "swords", w / 2, h * 0.4, h * 0.44);

    std::vector<std::string> letters;
    for (size_t i = 0; i < name.size(); ++i) {
        if ((name[i] & 0xC0) != 0x80) letters.emplace_back();
        letters.back() += name[i];
    }
    double size = h * 0.36, length = 0;
    for (const std::string& letter : letters)
        length += widthOf(letter, size, Weight::Black);
    if (length > w * 0.92) {
        size *= w * 0.92 / length;
        length = w * 0.92;
    }
    // All outlines first, so that no letter lies on its neighbour's face.
    for (int layer = 0; layer < 2; ++layer) {
        double x = (w - length) / 2;
        for (const std::string& letter : letters) {
            const double wide = widthOf(letter, size, Weight::Black), at = (x + wide / 2 - w / 2) / (w / 2);
            pen.apart([&] {
                pen.shift(x + wide / 2, h * 0.56 + at * at * h * 0.07).turn(at * 0.14);
                Lettering look;
                look.size = size;
                look.weight = Weight::Black;
                if (layer == 0) {
                    look.outline = rgb(0x8E1F4A);
                    look.outlineWidth = size * 0.2;
                    look.edge = kInk;
                } else {
                    look.fill = Paint::line(
                        {0, -size * 0.8}, {0, size * 0.05},
                        {{0, kPaper}, {0.45, rgb(0xFFE38A)}, {0.5, rgb(0xFFB52E)}, {1, rgb(0xFF7A2F)}});
                }
                write(pen, letter, 0, 0, look);
            });
            x += wide;
        }
    }
    if (!below.empty()) {
        const Tone tone = toneOf("rose");
        ribbon(pen, w * 0.16, h * 0.74, w * 0.68, h * 0.17, tone);
        write(pen, below, w / 2, h * 0.74 + h * 0.122, captionOn(tone, h * 0.1, w * 0.5));
    }
}

/// A group of heroes that stand together; each has "x", "y" and a "scale".
void drawHeroes(Pen& pen, const Recipe& recipe)
{
    for (const content::Json& hero : recipe.values["heroes"].list()) {
        const Creature creature = travellerOf(hero);
        const double x = hero["x"].number(), y = hero["y"].number(), scale = hero["scale"].number();
        pen.oval(x, y, scale * 1.3, scale * 0.18).fill(kInk.with(0.35));
        pen.apart([&] {
            pen.shift(x, y).zoom(scale).fine(std::min(1.0, 32 / scale));
            drawFigure(pen, creature);
        });
        pen.fine(1);
    }
}

/// A full notice: an animal that explains, and a panel for the text; without a caption the game writes there.
void drawNotice(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), h = pen.height();
    pen.all(Paint::down(0, h, rgb(0x33276E), rgb(0x17122F)));
    for (int i = 0; i < 60; ++i)
        pen.circle(std::fmod(i * 97.3, w), std::fmod(i * 61.7, h * 0.5), 0.5 + i % 3 * 0.3)
            .fill(kPaper.with(0.4));
    const Creature creature = creatureOf(recipe);
    const double foot = h * recipe.number("foot", 0.52);
    pen.all(Paint::round({w / 2, foot - 70}, 10, 170, {{0, kGold.with(0.35)}, {1, kGold.with(0)}}));
    pen.oval(w / 2, foot, 90, 12).fill(kInk.with(0.5));
    pen.apart([&] {
        pen.shift(w / 2, foot).zoom(44).fine(0.7);
        drawFigure(pen, creature);
    });
    pen.fine(1);
    const double top = h * recipe.number("panel", 0.58);
    if (recipe.flag("paper"))
        paperPanel(pen, 22, top, w - 44, h * 0.93 - top, 14);
    else
        nightPanel(pen, 22, top, w - 44, h * 0.93 - top, 14);
    if (const double y = h - recipe.number("dark below"); y < h) // red letters need it
        pen.box(27, y - 24, w - 54, h * 0.93 - y + 19, 10)
            .fill(Paint::down(y - 24, y, kInk.with(0), kInk.with(0.85)));
    const Tone tone = toneOf(recipe.text("tone", "rose"));
    const size_t cut = recipe.caption.find('\n');
    ribbon(pen, 60, top - 14, w - 120, 28, tone);
    write(pen, recipe.caption.substr(0, cut), w / 2, top + 5, captionOn(tone, 14, w - 170));
    if (cut != std::string::npos) {
        Lettering text;
        text.size = recipe.number("letters", 11.5);
        text.room = w - 64;
        text.fill = recipe.flag("paper") ? kInk : kPaper;
        writeLines(pen, recipe.caption.substr(cut + 1), w / 2, (top + 14 + h * 0.93) / 2,
                   recipe.number("line", 18), text);
    }
}

} // namespace art
