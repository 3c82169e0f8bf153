#include "drawing/Scenery.h"
#include "drawing/Surface.h"
#include "families/Families.h"

namespace art {

/// What an event's screen or a scene of the story is known by: a background with "fireworks" [x, y, radius,
/// colour], "landmarks" [name, x, y, scale], strings of "lanterns" [x, y, x, y, number, how large] and
/// "heroes". The side on which the game writes is darker from "dark from" on.
void drawEventHead(Pen& pen, const Recipe& recipe)
{
    drawBackground(pen, recipe);
    const auto each = [&](const char* key, const auto& draw) {
        for (const content::Json& thing : recipe.values[key].list())
            draw(thing.list());
    };
    each("fireworks", [&](const auto& n) {
        drawFirework(pen, n[0].number(), n[1].number(), n[2].number(), toneOf(n[3].text()).light);
    });
    each("landmarks",
         [&](const auto& n) { drawLandmark(pen, n[0].text(), n[1].number(), n[2].number(), n[3].number()); });
    each("lanterns", [&](const auto& n) {
        drawLanternString(pen, {n[0].number(), n[1].number()}, {n[2].number(), n[3].number()},
                          static_cast<int>(n[4].number()), !recipe.flag("unlit"),
                          n.size() > 5 ? n[5].number() : 1);
    });
    drawHeroes(pen, recipe);
    const double w = pen.width(), dark = recipe.number("dark from", w);
    if (dark < w) pen.all(Paint::line({dark, 0}, {dark + 50, 0}, {{0, kInk.with(0)}, {1, kInk.with(0.5)}}));
    pen.all(
        Paint::line({0, pen.height() - 26}, {0, pen.height()}, {{0, kInk.with(0)}, {1, kInk.with(0.55)}}));
}

} // namespace art
