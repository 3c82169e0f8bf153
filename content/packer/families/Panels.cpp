#include "drawing/Creature.h"
#include "drawing/Surface.h"
#include "drawing/Text.h"
#include "families/Families.h"

namespace art {

namespace {

constexpr double kEdge = 3;
constexpr double kFar = 200; // a piece's panel goes on that far outside its picture

/// Dusk over far hills with the festival's lights, inside the rim at a panel's foot.
void hillsInPanel(Pen& pen, double top, double foot)
{
    constexpr double kRim = kEdge + 5.1;
    const double w = pen.width();
    pen.apart([&] {
        pen.box(kRim, top, w - 2 * kRim, foot - 5.1 - top, 10).clip();
        pen.clear().all(Paint::down(0, foot - 14, rgb(0xE67A8F).with(0), rgb(0xE67A8F).with(0.85)));
        for (const double x : {0.05, 0.42, 0.86})
            pen.oval(w * x, foot, w * 0.26, 24 - 5 * x).fill(rgb(0x6B4A94));
        for (const double x : {0.2, 0.68})
            pen.oval(w * x, foot + 2, w * 0.36, 18).fill(rgb(0x33265F));
        for (int i = 0; i < 14; ++i)
            pen.circle(w * (i + 0.5) / 14, foot - 8 - i * 7 % 5, 0.9).fill(kGold);
    });
}

} // namespace

/// A whole panel; "paper" for dark text, else for light text. With an "animal", that one looks in at the
/// lower right, where the game leaves room beside its buttons. A "foot" below it stays empty.
void drawNightPanel(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width() - 2 * kEdge, r = recipe.number("round", 14);
    const double h = pen.height() - 2 * kEdge - recipe.number("foot");
    if (recipe.flag("paper"))
        paperPanel(pen, kEdge, kEdge - 1, w, h, r);
    else
        nightPanel(pen, kEdge, kEdge - 1, w, h, r, std::min(34.0, h / 2));
    if (recipe.values["animal"]) {
        drawWholeHeadAt(pen, creatureOf(recipe), w - 30, h - 34, 22);
    }
}

/// One of the three pieces that the game stacks to a panel of any height: "up", "middle" or "under". With
/// "title" the upper one carries a ribbon, whose middle is 18 points above the piece's foot: there the game
/// writes the title. With "hills" the lower one ends in a landscape.
void drawPanelPiece(Pen& pen, const Recipe& recipe)
{
    const std::string part = recipe.text("part");
    const double w = pen.width(), h = pen.height(), ribbonHeight = 25, ribbonMiddle = h - 18.5;
    const double top = part == "up" ? (recipe.flag("title") ? ribbonMiddle - 4 : kEdge) : -kFar;
    const double foot = part == "under" ? h - kEdge - 1 : h + kFar;
    const double shade = part == "up" ? h - top : part == "under" ? foot : kFar / 2;
    nightPanel(pen, kEdge, top, w - 2 * kEdge, foot - top, 14, std::min(34.0, shade));
    if (recipe.flag("hills")) hillsInPanel(pen, top, foot);
    if (!recipe.flag("title")) return;
    const Tone tone = toneOf("berry");
    ribbon(pen, (w - 226) / 2, ribbonMiddle - ribbonHeight / 2, 226, ribbonHeight, tone);
    write(pen, recipe.caption, w / 2, ribbonMiddle + 5.4, captionOn(tone, 15, 170));
}

/// A thin line around something of any height, in the same three pieces, or "whole" around an empty place.
void drawLineFrame(Pen& pen, const Recipe& recipe)
{
    const std::string part = recipe.text("part");
    const bool whole = part == "whole";
    const double top = whole || part == "up" ? 1 : -kFar,
                 foot = whole || part == "under" ? pen.height() - 1 : kFar;
    pen.box(1, top, pen.width() - 2, foot - top, whole ? 10 : 0.1)
        .stroke(kLilac.with(whole ? 0.35 : 0.7), 1.2);
}

/// Fills the lower left corner of the field.
void drawCornerWall(Pen& pen, const Recipe&)
{
    const double w = pen.width(), h = pen.height();
    pen.polygon({{0, 0}, {w, h}, {0, h}}).fill(kDusk);
    pen.polygon({{0, h * 0.3}, {w * 0.7, h}, {0, h}}).fill(kInk.with(0.35));
    pen.polygon({{0, 0}, {w, h}, {w - 5, h}, {0, 4}}).fill(kBrass);
}

/// What lies behind a text, in the same three pieces: nothing but a string of flags below it, since a
/// box looks empty around a single line. "whole" is a field with an edge, for a value.
void drawTextArea(Pen& pen, const Recipe& recipe)
{
    const std::string part = recipe.text("part");
    const double w = pen.width(), h = pen.height();
    if (part == "whole") {
        pen.box(0.6, 0.6, w - 1.2, h - 1.2, 7).fillKeep(kInk.with(0.5)).stroke(kLilac.with(0.7), 1);
    } else if (part == "under") {
        // Near its top, as another line may follow close below; "drop" moves it down from a line above.
        pennants(pen, 4, recipe.number("drop", 2), w - 8, h / 2);
    }
}

/// The line below a title: fades out at both ends, a small gem in its middle unless it is "plain"; "lower"
/// moves it down.
void drawRule(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), y = pen.height() / 2 + recipe.number("lower");
    pen.box(0, y - 0.6, w, 1.2)
        .fill(Paint::line({0, 0}, {w, 0},
                          {{0, kGold.with(0)}, {0.25, kGold}, {0.75, kGold}, {1, kGold.with(0)}}));
    if (recipe.flag("plain")) return;
    for (double side : {-1.0, 1.0})
        pen.circle(w / 2 + side * 8, y, 1.1).fill(kGold);
    pen.polygon({{w / 2 - 4.5, y}, {w / 2, y - 2}, {w / 2 + 4.5, y}, {w / 2, y + 2}}).fill(kGold);
}

/// A speech balloon: "tail" at left, right, up or down, or none.
void drawBalloon(Pen& pen, const Recipe& recipe)
{
    const std::string tail = recipe.text("tail");
    const double at = recipe.number("tail at", 0.25);
    const double w = pen.width(), h = pen.height(), reach = tail.empty() ? 0 : recipe.number("reach", 8);
    const double x = kEdge + (tail == "left" ? reach : 0), y = kEdge - 1 + (tail == "up" ? reach : 0);
    const double bw = w - 2 * kEdge - (tail == "left" || tail == "right" ? reach : 0);
    const double bh = h - 2 * kEdge - (tail == "up" || tail == "down" ? reach : 0);
    const double r = recipe.number("round", std::min(bh / 2, 13.0));
    const bool dark = recipe.flag("dark");
    const Paint body = dark ? Paint::down(y, y + bh, rgb(0x5B4BA8), rgb(0x33276E))
                            : Paint::down(y, y + bh, kPaper, mix(kPaper, kSand, 0.6));

    const auto beak = [&] {
        const double tx = x + bw * at, ty = y + bh * at;
        if (tail == "down")
            pen.polygon({{tx - 7, y + bh - 2}, {tx - 1, y + bh + reach}, {tx + 7, y + bh - 2}});
        else if (tail == "up")
            pen.polygon({{tx - 7, y + 2}, {tx - 2, y - reach + 1}, {tx + 7, y + 2}});
        else if (tail == "left")
            pen.polygon({{x + 2, ty - 6}, {x - reach + 1, ty}, {x + 2, ty + 6}});
        else if (tail == "right")
            pen.polygon({{x + bw - 2, ty - 6}, {x + bw + reach, ty}, {x + bw - 2, ty + 6}});
    };
    pen.shadow([&] { pen.box(x, y, bw, bh, r); }, 1, 2, 0.3);
    beak();
    pen.stroke(kInk, 3.2);
    pen.box(x, y, bw, bh, r).stroke(kInk, 3.2);
    beak();
    pen.fill(dark ? Paint(rgb(0x33276E)) : Paint(tail == "up" ? kPaper : mix(kPaper, kSand, 0.6)));
    pen.box(x, y, bw, bh, r).fill(body);
    if (const auto& bed = recipe.values["gauge bed"].list();
        bed.size() == 4) // from the foot, as on the screen
        pit(pen, bed[0].number(), h - bed[1].number() - bed[3].number(), bed[2].number(), bed[3].number(),
            bed[3].number() / 2);
    if (!recipe.caption.empty()) {
        Lettering look;
        look.size = recipe.number("letters", bh * 0.5);
        look.fill = dark ? kPaper : kInk;
        look.room = bw - 8;
        write(pen, recipe.caption, x + bw / 2, y + bh / 2 + look.size * 0.36, look);
    }
}

/// A title on its ribbon: in the middle, or about "at", where the game adds something beside it.
void drawRibbon(Pen& pen, const Recipe& recipe)
{
    const Tone tone = toneOf(recipe.text("tone", "quiet"));
    ribbon(pen, 2, 2, pen.width() - 4, pen.height() - 7, tone);
    const double size = recipe.number("letters", (pen.height() - 7) * 0.52);
    write(pen, recipe.caption, recipe.number("at", pen.width() / 2), 2 + (pen.height() - 7) / 2 + size * 0.36,
          captionOn(tone, size, pen.width() - 8 - pen.height()));
}

} // namespace art
