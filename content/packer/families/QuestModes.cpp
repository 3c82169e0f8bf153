#include "drawing/Text.h"
#include "families/Families.h"

// The pages of the quests with rules of their own.

namespace art {

/// A page with a "window" [x, y, width, height], in which "heroes" stand before a background, and the mode's
/// name on a ribbon over the window's upper edge, in the middle or "title at" another place. Below it lies a
/// board.
void drawModePage(Pen& pen, const Recipe& recipe)
{
    const std::vector<content::Json>& place = recipe.values["window"].list();
    const double x = place[0].number(), w = place[2].number(), h = place[3].number();
    const double y = pen.height() - place[1].number() - h;
    const Tone tone = toneOf(recipe.text("tone"));

    const double foot = pen.height() - recipe.number("foot");
    nightPanel(pen, x - 7, y - 7, w + 14, foot - y + 7, 14);
    pen.apart([&] {
        pen.box(x, y, w, h, 9).clip();
        pen.clear().shift(0, y);
        drawBackground(pen, recipe);
        pen.shift(0, -y);
        drawHeroes(pen, recipe);
    });
    pen.box(x, y, w, h, 9).strokeKeep(kInk, 3).stroke(tone.light, 1.4);

    Recipe board = recipe;
    board.caption.clear();
    drawBoard(pen, board);
    const double length = std::min(w - 20, widthOf(recipe.caption, 15) + 52);
    const double middle = recipe.number("title at", x + w / 2);
    ribbon(pen, middle - length / 2, y - 17, length, 28, tone);
    write(pen, recipe.caption, middle, y + 2.5, captionOn(tone, 15, length - 30));
}

} // namespace art
