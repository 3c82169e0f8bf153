#include "drawing/Surface.h"
#include "drawing/Text.h"
#include "families/Families.h"

#include <algorithm>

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
        look.fill = colour.empty() ? recipe.colour("colour", kPaper) : colourOf(colour);
        look.outline = recipe.colour("outline", kInk);
        look.outlineWidth = recipe.number("edge", size * 0.28);
        look.room = recipe.number("room", cell - look.outlineWidth);
        pen.apart([&] {
            pen.box(x, 0, cell, pen.height()).clip();
            pen.clear().shift(x + recipe.number("margin") + look.outlineWidth / 2 + 0.2,
                              pen.height() / 2 + size * 0.36);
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

namespace {

struct Ink {
    const char* name;
    Colour top, foot, edge;
};

/// What the blow was like: weak spots are hit in red, thick hides in blue.
const Ink kInks[] = {
    {"white", rgb(0xFFFDF6), rgb(0xFFD98A), rgb(0x6A3508)},
    {"red", rgb(0xFFF3B0), rgb(0xFF5A2F), rgb(0x7A1420)},
    {"blue", rgb(0xEAF8FF), rgb(0x6FA8E8), rgb(0x1A2F6E)},
    {"heal", rgb(0xE9FFD8), rgb(0x4FD15A), rgb(0x15633A)},
};

} // namespace

/// One figure of the numbers that fly up in battle; the player chooses among their faces.
void drawDamageDigit(Pen& pen, const Recipe& recipe)
{
    const Ink& ink = named(kInks, "tone", recipe.text("tone", "white"));
    const std::string face = recipe.text("face");
    const std::string sign = recipe.text("sign", std::to_string(int(recipe.number("n"))));
    const double size = pen.height() * 0.84, m = pen.width() / 2, baseline = pen.height() / 2 + size * 0.36;
    if (face == "fire")
        pen.glow([&] { pen.circle(m, pen.height() / 2, size * 0.16); }, ink.foot, size * 0.3, 0.5);
    writeNumber(pen, sign, m, baseline, size, ink.top, ink.foot, ink.edge);
    if (face == "plain") return;
    // The other faces wear something over the plain figure, inside its lines.
    Lettering over;
    over.size = size;
    over.weight = Weight::Black;
    const double top = baseline - size * 0.74;
    if (face == "ice")
        over.fill = Paint::line({0, top}, {size * 0.5, baseline},
                                {{0, kPaper},
                                 {0.45, kPaper.with(0.1)},
                                 {0.5, kPaper.with(0.75)},
                                 {0.62, kPaper.with(0)},
                                 {1, kPaper.with(0.3)}});
    else if (face == "fire")
        over.fill = Paint::line({0, top}, {0, baseline},
                                {{0, kPaper.with(0.9)},
                                 {0.35, ink.top.with(0)},
                                 {0.75, ink.edge.with(0)},
                                 {1, ink.edge.with(0.5)}});
    else
        over.fill = Paint::line({0, top}, {0, baseline},
                                {{0, kPaper.with(0)},
                                 {0.3, kPaper.with(0)},
                                 {0.31, kPaper.with(0.6)},
                                 {0.5, kPaper.with(0.6)},
                                 {0.51, kPaper.with(0)},
                                 {0.7, kPaper.with(0)},
                                 {0.71, kPaper.with(0.6)},
                                 {1, kPaper.with(0.6)}});
    write(pen, sign, m, baseline, over);
}

/// Lettering without any ground: "tone" for its outline, "grand" for titles. It stands in the middle, or
/// "further" right by some points.
void drawWords(Pen& pen, const Recipe& recipe)
{
    const Tone tone = toneOf(recipe.text("tone"));
    const double size = recipe.number("letters", pen.height() * 0.6);
    const double lineHeight = size * 1.06, baseline = pen.height() / 2 + size * 0.36;
    const double more = double(std::ranges::count(recipe.caption, '\n')) * lineHeight / 2;
    Lettering look;
    look.size = size;
    look.room = pen.width() - size * 0.5;
    look.outline = mix(tone.dark, kInk, 0.6);
    if (recipe.flag("grand")) {
        look.weight = Weight::Black;
        look.outlineWidth = size * 0.2;
        look.edge = kInk;
        look.fill = Paint::down(baseline - size * 0.8 - more, baseline + more, kPaper, tone.light);
    }
    const double x = pen.width() / 2 + recipe.number("further");
    writeLines(pen, recipe.caption, x, pen.height() / 2, lineHeight, look);
}

} // namespace art
