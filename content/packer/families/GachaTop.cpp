#include "drawing/Icons.h"
#include "drawing/Scenery.h"
#include "drawing/Surface.h"
#include "drawing/Text.h"
#include "families/Families.h"

// The gacha's shop window.

namespace art {

namespace {

/// What a board has besides, without the caption.
void drawBoardOver(Pen& pen, const Recipe& recipe)
{
    Recipe board = recipe;
    board.caption.clear();
    drawBoard(pen, board);
}

/// A title that can be read from across the room.
void grandTitle(Pen& pen, const std::string& text, double x, double baseline, double size, double room,
                Colour edge)
{
    Lettering look;
    look.size = size;
    look.weight = Weight::Black;
    look.room = room;
    look.outline = edge;
    look.outlineWidth = size * 0.22;
    look.edge = kInk;
    look.fill = Paint::line({0, baseline - size * 0.8}, {0, baseline},
                            {{0, kPaper}, {0.45, rgb(0xFFEFB0)}, {0.52, rgb(0xFFCB4D)}, {1, rgb(0xFF8E3A)}});
    write(pen, text, x, baseline, look);
}

} // namespace

/// A framed poster: in its "window" [x, y, width, height] "heroes" stand in a burst of light between the
/// colours "from" and "to", under a string of lanterns and the title, which is "at" [x, y]. Below lies a
/// board. With "bare" it has no frame.
void drawGachaPoster(Pen& pen, const Recipe& recipe)
{
    const Colour from = recipe.colour("from", kRose), to = recipe.colour("to", kGold);
    const std::vector<content::Json>&place = recipe.values["window"].list(), &at = recipe.values["at"].list();
    const double x = place[0].number(), w = place[2].number(), h = place[3].number();
    const double y = pen.height() - place[1].number() - h;
    const double round = recipe.flag("bare") ? 0 : 9;

    if (!recipe.flag("bare")) nightPanel(pen, 2, 2, pen.width() - 4, pen.height() - 5, 14);
    pen.apart([&] {
        pen.box(x, y, w, h, round).clip();
        pen.clear().all(Paint::line({x, y}, {x + w, y + h}, {{0, darker(from, 0.25)}, {0.5, from}, {1, to}}));
        drawLightBurst(pen, x + w * recipe.number("light", 0.5), y + h * 0.62, w, 0.13);
        for (int i = 0; i < 14; ++i)
            pen.star(x + w * ((i * 37) % 97) / 97, y + h * ((i * 53) % 71) / 80, 1.6 + i % 3, 0.2, 4)
                .fill(kPaper.with(0.55));
        pen.oval(x + w / 2, y + h + 12, w * 0.62, 24).fill(darker(from, 0.5).with(0.55));
        drawLanternString(pen, {x - 6, y + 2}, {x + w + 6, y + 2}, int(w / 34), true);
        drawHeroes(pen, recipe);
    });
    if (!recipe.flag("bare")) pen.box(x, y, w, h, round).strokeKeep(kInk, 3).stroke(lighter(to, 0.35), 1.4);
    drawBoardOver(pen, recipe);
    if (!recipe.caption.empty())
        grandTitle(pen, recipe.caption, at[0].number(), pen.height() - at[1].number(),
                   recipe.number("letters", 26), recipe.number("title room", w - 16), darker(from, 0.45));
}

/// A wide button with a board's "labels", "signs" and "shades" on it. The caption stands "at" [x, y].
void drawGachaButton(Pen& pen, const Recipe& recipe)
{
    const Tone tone = toneOf(recipe.text("tone"));
    const double w = pen.width() - 4, h = pen.height() - 7;
    plate(pen, 2, 2, w, h, std::min(h / 2, 14.0), tone);
    if (!recipe.flag("calm"))
        pen.apart([&] {
            pen.box(3, 3, w - 2, h - 2, std::min(h / 2, 13.0)).clip();
            drawLightBurst(pen, w * 0.3, h * 0.5, w, 0.12);
        });
    drawBoardOver(pen, recipe);
    const std::vector<content::Json>& at = recipe.values["at"].list();
    const double size = recipe.number("letters", 20);
    Lettering look = captionOn(tone, size, recipe.number("room"));
    look.weight = Weight::Black;
    write(pen, recipe.caption, at[0].number(), pen.height() - at[1].number() + size * 0.36, look);
}

/// Which draw is next: "n" of the "unit".
void drawGachaCount(Pen& pen, const Recipe& recipe)
{
    const Tone tone = toneOf(recipe.text("tone"));
    const double w = pen.width(), h = pen.height(), middle = w / 2;
    pen.box(1.5, 1.5, w - 3, h - 3, 9).ink(Paint::down(0, h, tone.dark, mix(tone.dark, kInk, 0.5)), 1.6);
    pen.box(3.2, 3.2, w - 6.4, h - 6.4, 7.5).stroke(tone.light.with(0.7), 1);
    writeNumber(pen, std::to_string(int(recipe.number("n"))), middle, h * 0.6, 22, kPaper, kGold, kInk);
    write(pen, recipe.text("unit"), middle, h * 0.87, captionOn(tone, 9, w - 8));
}

/// A tab with a sign over its caption. The "lit" one is the chosen one.
void drawGachaTab(Pen& pen, const Recipe& recipe)
{
    const bool lit = recipe.flag("lit");
    const Tone tone = toneOf(recipe.text("tone"));
    const double w = pen.width(), h = pen.height(), top = lit ? 1 : 4;
    const Colour light = lit ? tone.light : mix(tone.dark, kNight, 0.45);
    const Colour dark = lit ? tone.dark : mix(tone.dark, kInk, 0.68);
    if (lit) pen.glow([&] { pen.box(3, top + 2, w - 6, h, 9); }, tone.light, 4, 0.5);
    pen.box(1.5, top, w - 3, h + 12, 9).ink(Paint::down(top, h, light, dark), 1.6);
    pen.box(7, top + 2.2, w - 14, 2, 1).fill(kPaper.with(lit ? 0.55 : 0.14));
    pen.veil(lit ? 1 : 0.7, [&] { drawIcon(pen, recipe.text("icon"), w / 2, top + 12.5, lit ? 10.5 : 9); });
    const double size = 9.5;
    Lettering look = captionOn(lit ? tone : toneOf("night"), size, w - 10);
    if (!lit) look.fill = mix(kPaper, kLilac, 0.35);
    write(pen, recipe.caption, w / 2, h - 4.5, look);
}

} // namespace art
