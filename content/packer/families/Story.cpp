#include "families/Families.h"

namespace art {

/// One tile of a speaker's window: "column" and "row" are 0 for the first, 1 for a middle one and 2 for the
/// last.
void drawSpeechTile(Pen& pen, const Recipe& recipe)
{
    const double tile = pen.width(), margin = 9, side = 3 * tile - 2 * margin;
    pen.shift(-tile * recipe.number("column"), -tile * recipe.number("row"));
    pen.box(margin, margin, side, side, 12).ink(kPaper, 2);
    pen.box(margin + 3, margin + 3, side - 6, side - 6, 9).fillKeep(kNight).stroke(kBrass, 1.2);
}

/// What a narrator's words stand on: night that fades at both ends.
void drawNarrationBand(Pen& pen, const Recipe&)
{
    const auto fading = [&](Colour colour) {
        return Paint::line({0, 0}, {pen.width(), 0},
                           {{0, colour.with(0.25)}, {0.15, colour}, {0.85, colour}, {1, colour.with(0.25)}});
    };
    pen.box(0, 0, pen.width(), pen.height()).fill(fading(kInk.with(0.88)));
    for (const double y : {2.0, pen.height() - 3})
        pen.box(0, y, pen.width(), 1).fill(fading(kBrass));
}

} // namespace art
