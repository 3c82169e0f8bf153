#include "drawing/Surface.h"
#include "drawing/Text.h"
#include "families/Families.h"

namespace art {

/// A row of equal cells with one sign in each: "cells" lists them, some with a colour of their own; "cell" is
/// the width of one. A "slant" lets the signs climb, as the line that they are written on does.
void drawDigitStrip(Pen& pen, const Recipe& recipe)
{
    const double cell = recipe.number("cell"), size = recipe.number("letters", pen.height() * 0.8);
    double x = 0;
    for (const content::Json& sign : recipe.values["cells"].list()) {
        const std::string text = sign.text(sign["text"].text()), colour = sign["colour"].text();
        Lettering look;
        look.size = text.size() > 3 ? size * 0.82 : size;
        look.align = 0;
        look.fill =
            colour.empty() ? recipe.colour("colour", kPaper) : rgb(uint32_t(std::stoul(colour, nullptr, 16)));
        look.outline = recipe.colour("outline", kInk);
        look.outlineWidth = recipe.number("edge", size * 0.28);
        look.room = recipe.number("room", cell - look.outlineWidth);
        pen.apart([&] {
            pen.box(x, 0, cell, pen.height()).clip();
            pen.clear().shift(x + look.outlineWidth / 2 + 0.2, pen.height() / 2 + size * 0.36);
            if (const double slant = recipe.number("slant"); slant != 0) {
                cairo_matrix_t lean;
                cairo_matrix_init(&lean, 1, -slant, 0, 1, 0, 0);
                cairo_transform(pen.cairo(), &lean);
            }
            write(pen, text, 0, 0, look);
        });
        x += cell;
    }
}

/// Lettering without any ground: "tone" for its outline, "grand" for titles.
void drawWords(Pen& pen, const Recipe& recipe)
{
    const Tone tone = toneOf(recipe.text("tone"));
    const double size = recipe.number("letters", pen.height() * 0.6);
    const double baseline = pen.height() / 2 + size * 0.36;
    Lettering look;
    look.size = size;
    look.room = pen.width() - size * 0.5;
    look.outline = mix(tone.dark, kInk, 0.6);
    if (recipe.flag("grand")) {
        look.weight = Weight::Black;
        look.outlineWidth = size * 0.2;
        look.edge = kInk;
        look.fill = Paint::down(baseline - size * 0.8, baseline, kPaper, tone.light);
    }
    write(pen, recipe.caption, pen.width() / 2, baseline, look);
}

} // namespace art
