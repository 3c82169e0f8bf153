#include "drawing/Icons.h"
#include "drawing/Scenery.h"
#include "drawing/Surface.h"
#include "drawing/Text.h"
#include "families/Families.h"

// The list of a stage's quests, and the popups about their rewards.

namespace art {

/// The number "n": on a disc of the "tone", or by itself.
void drawNumberBadge(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), h = pen.height();
    const std::string digits = std::to_string(int(recipe.number("n")));
    if (recipe.text("tone").empty())
        return writeNumber(pen, digits, w / 2, h * 0.8, h * 0.8, kPaper, kGold, kInk);
    const Tone tone = toneOf(recipe.text("tone"));
    pen.circle(w / 2, h / 2, w / 2 - 0.8).ink(Paint::down(0, h, tone.light, tone.dark), 1.1);
    write(pen, digits, w / 2, h * 0.74, captionOn(tone, h * 0.68, w - 3));
}

/// A treasure chest that shines in its rank's "colour".
void drawTreasure(Pen& pen, const Recipe& recipe)
{
    const double r = pen.width() / 2;
    drawLight(pen, r, r, r, recipe.colour("colour", kGold), 0.9);
    drawIcon(pen, "chest", r, r, r * 0.66);
}

/// The place of a drop that is still to be found; "round" for a unit.
void drawUnknownDrop(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), corner = recipe.flag("round") ? w / 2 - 3 : 10;
    pen.box(3, 3, w - 6, w - 6, corner).ink(Paint::down(0, w, kLilac, kDusk), 2.2);
    pen.box(6.5, 6.5, w - 13, w - 13, corner - 3.5).stroke(kPaper.with(0.45), 1.4);
    write(pen, "？", w / 2, w * 0.7, {.size = w * 0.54, .weight = Weight::Black, .outline = kInk});
}

/// Light around the treasure, which stands "at" x, y from the lower left corner.
void drawTreasureGround(Pen& pen, const Recipe& recipe)
{
    const std::vector<content::Json>& at = recipe.values["at"].list();
    const double x = at.at(0).number(), y = pen.height() - at.at(1).number(), r = recipe.number("radius");
    if (recipe.flag("disc")) {
        pen.circle(x, y, r).ink(Paint::down(y - r, y + r, kDusk, kNight), 1.6);
        pen.circle(x, y, r - 2).stroke(kBrass, 1.2);
        return;
    }
    pen.star(x, y, r, 0.3, 14).fill(Paint::round({x, y}, 0, r, {{0, kGold.with(0.5)}, {1, kGold.with(0)}}));
    drawLight(pen, x, y, r * 0.8);
}

/// Lets a list fade into its card at the "edge", "top" or "foot".
void drawListShade(Pen& pen, const Recipe& recipe)
{
    const Colour card = rgb(0x3B2F7C);
    const bool isTop = recipe.text("edge") == "top";
    pen.all(Paint::down(0, pen.height(), card.with(isTop ? 1 : 0), card.with(isTop ? 0 : 1)));
}

} // namespace art
