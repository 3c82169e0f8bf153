#include "drawing/Creature.h"
#include "drawing/Icons.h"
#include "drawing/Surface.h"
#include "drawing/Text.h"
#include "families/Families.h"

// Grounds on which the game writes. All places count from the lower left corner, as they do in the game.

namespace art {

namespace {

using content::Json;

struct Box {
    double x, y, w, h; // from the upper left
};

Box boxOf(const Pen& pen, const Json& place)
{
    const std::vector<Json>& n = place.list();
    return {n[0].number(), pen.height() - n[1].number() - n[3].number(), n[2].number(), n[3].number()};
}

/// Dark enough for white letters.
void card(Pen& pen, Box b, Tone tone, const Recipe& recipe)
{
    const double r = recipe.number("round", std::min(9.0, b.h / 2)), dark = recipe.number("dark", 0.42);
    pen.box(b.x, b.y, b.w, b.h, r)
        .ink(Paint::down(b.y, b.y + b.h, mix(tone.dark, kInk, dark), mix(tone.dark, kInk, dark + 0.26)), 1.6);
    if (const std::string element = recipe.text("element"); !element.empty() && b.h > 40)
        pen.apart([&] {
            pen.box(b.x, b.y, b.w, b.h, r).clip();
            pen.shift(b.x + b.w - b.h * 0.55, b.y + b.h * 0.62).zoom(b.h * 0.55);
            elementShape(pen, elementOf(element), tone.light.with(0.14));
        });
    pen.box(b.x + 1.5, b.y + 1.5, b.w - 3, b.h - 3, std::max(0.0, r - 1.5))
        .stroke(Paint::down(b.y, b.y + b.h, tone.light.with(0.85), tone.light.with(0.2)), 1);
}

/// [text, x, y of its middle, size, how much of it lies left of x, colour]
void label(Pen& pen, const std::vector<Json>& n, const Recipe& recipe)
{
    Lettering look;
    look.size = n[3].number();
    look.align = n.size() > 4 ? n[4].number() : 0;
    look.fill = n.size() > 5 ? toneOf(n[5].text()).light : mix(kPaper, kGold, 0.3);
    look.outline = kInk.with(0.8);
    look.room = recipe.number("room");
    write(pen, n[0].text(), n[1].number(), pen.height() - n[2].number() + look.size * 0.36, look);
}

} // namespace

/// A ground put together from lists of boxes [x, y, width, height], in this order: "panels", "cards" in the
/// "tone" or "element", "papers", "shades", "pits" and "ribbons". On them lie "signs" [icon, x, y, radius],
/// "labels", and the caption in the middle.
void drawBoard(Pen& pen, const Recipe& recipe)
{
    const Tone tone = toneOrElement(recipe);
    const auto each = [&](const char* key, const std::function<void(Box)>& draw) {
        for (const Json& place : recipe.values[key].list())
            draw(boxOf(pen, place));
    };
    each("panels", [&](Box b) { nightPanel(pen, b.x, b.y, b.w, b.h, 12, std::min(34.0, b.h / 2)); });
    each("cards", [&](Box b) { card(pen, b, tone, recipe); });
    each("papers",
         [&](Box b) { pen.box(b.x, b.y, b.w, b.h, 6).ink(Paint::down(b.y, b.y + b.h, kPaper, kSand), 1.3); });
    each("shades", [&](Box b) {
        pen.box(b.x, b.y, b.w, b.h, std::min(8.0, b.h / 2)).fill(kInk.with(recipe.number("shade", 0.4)));
    });
    each("pits", [&](Box b) { pit(pen, b.x, b.y, b.w, b.h, std::min(6.0, b.h / 2)); });
    each("ribbons", [&](Box b) { ribbon(pen, b.x, b.y, b.w, b.h, toneOf("quiet")); });
    for (const Json& sign : recipe.values["signs"].list()) {
        const std::vector<Json>& n = sign.list();
        drawIcon(pen, n[0].text(), n[1].number(), pen.height() - n[2].number(), n[3].number());
    }
    for (const Json& text : recipe.values["labels"].list())
        label(pen, text.list(), recipe);
    const double size = recipe.number("letters", pen.height() * 0.56);
    write(pen, recipe.caption, pen.width() / 2, pen.height() / 2 + size * 0.36,
          captionOn(tone, size, pen.width() - 7));
}

/// A glowing line in the "tone" around something that is chosen.
void drawOutline(Pen& pen, const Recipe& recipe)
{
    const Tone tone = toneOf(recipe.text("tone"));
    const double w = pen.width() - 10, h = pen.height() - 8;
    pen.box(5, 4, w, h, 7).stroke(tone.light.with(0.3), 5);
    pen.box(5, 4, w, h, 7).stroke(tone.light, 2);
}

/// A row of twelve cells of which "n" are lit.
void drawCellGauge(Pen& pen, const Recipe& recipe)
{
    constexpr int kCells = 12;
    const double h = pen.height(), step = (pen.width() - 4) / kCells;
    pit(pen, 0.5, 0.5, pen.width() - 1, h - 1, 3);
    for (int i = 0; i < kCells; ++i)
        pen.box(2.4 + i * step, 2.2, step - 0.9, h - 4.4, 1)
            .fill(i < recipe.number("n") ? Paint::down(2, h - 2, lighter(kSky, 0.6), kSky) : Paint(kDusk));
}

/// A slice of a gauge's filling, which the game stretches.
void drawGaugeSlice(Pen& pen, const Recipe& recipe)
{
    const Tone tone = toneOf(recipe.text("tone"));
    pen.all(Paint::down(0, pen.height(), tone.light, tone.dark));
}

} // namespace art
