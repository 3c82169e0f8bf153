#include "drawing/Scenery.h"
#include "drawing/Text.h"
#include "families/Families.h"

// The fronts of the shops in which things are exchanged.

namespace art {

namespace {

/// Striped cloth with a scalloped edge.
void drawAwning(Pen& pen, double y, double h, Tone tone)
{
    constexpr double kStripe = 20;
    for (double x = 0; x < pen.width(); x += kStripe) {
        const bool isLight = static_cast<int>(x / kStripe) % 2 == 1;
        const Paint cloth =
            isLight ? Paint::down(y, y + h, kPaper, kSand) : Paint::down(y, y + h, tone.light, tone.dark);
        pen.box(x, y - 12, kStripe, h + 12, kStripe * 0.45).ink(cloth, 1.4);
    }
    pen.box(0, y + h, pen.width(), 5, 0).fill(Paint::down(y + h, y + h + 5, kInk.with(0.35), kInk.with(0)));
}

void drawCounter(Pen& pen, double y)
{
    const double w = pen.width(), h = pen.height();
    pen.box(0, y + 5, w, h - y - 5, 0).fill(Paint::down(y, h, rgb(0x8A5A3A), rgb(0x56331F)));
    for (double x = 32; x < w; x += 64)
        pen.move(x, y + 8).line(x, h).stroke(kInk.with(0.25), 1.2);
    pen.box(-4, y, w + 8, 8, 2).ink(Paint::down(y, y + 8, rgb(0xD79A5F), rgb(0xA86B3C)), 1.5);
}

} // namespace

/// A stall whose "heroes" stand behind the counter, "counter" points above its foot. The header covers
/// whatever lies above "top". Plates, signs and labels on it are those of a board.
void drawStall(Pen& pen, const Recipe& recipe)
{
    const Tone tone = toneOf(recipe.text("tone"));
    const double w = pen.width(), top = recipe.number("top");
    const double counter = pen.height() - recipe.number("counter", 40);
    pen.all(Paint::down(top, counter, rgb(0x6A4A8C), rgb(0x3A2A66)));
    for (const double x : {w * 0.22, w * 0.5, w * 0.78})
        drawLight(pen, x, top + 40, 70, kGold, 0.4);
    drawHeroes(pen, recipe);
    drawCounter(pen, counter);
    drawAwning(pen, top, 17, tone);

    Recipe board = recipe;
    board.caption.clear();
    drawBoard(pen, board);
    if (recipe.caption.empty()) return;
    const double length = std::min(170.0, widthOf(recipe.caption, 14) + 48), y = top + 25;
    ribbon(pen, (w - length) / 2, y, length, 25, tone);
    write(pen, recipe.caption, w / 2, y + 17, captionOn(tone, 14, length - 30));
}

/// A row that offers a unit: a board with its "heroes" on it.
void drawUnitOffer(Pen& pen, const Recipe& recipe)
{
    drawBoard(pen, recipe);
    drawHeroes(pen, recipe);
}

} // namespace art
