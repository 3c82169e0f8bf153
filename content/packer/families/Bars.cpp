#include "drawing/Icons.h"
#include "drawing/Surface.h"
#include "drawing/Text.h"
#include "families/Families.h"

#include <cmath>

namespace art {

namespace {

struct Fill {
    const char* name;
    Colour top, foot;
};
const Fill kFills[] = {
    {"green", rgb(0x8DF7B2), rgb(0x23A35B)}, {"red", rgb(0xFF9A8A), rgb(0xD6262F)},
    {"gold", rgb(0xFFE99A), rgb(0xF59A1B)},  {"blue", rgb(0xA8DAFF), rgb(0x3C7FE0)},
    {"rose", rgb(0xFFB3C4), rgb(0xE8446C)},
};

const Fill& fillOf(const std::string& name)
{
    for (const Fill& fill : kFills)
        if (name == fill.name) return fill;
    return kFills[0];
}

void barGround(Pen& pen, double top, double foot, double r)
{
    const double w = pen.width();
    pen.box(-10, top - 20, w + 20, foot - top + 20, r);
    pen.fill(Paint::down(top, foot, rgb(0x5A49A3), rgb(0x2C2260)));
}

} // namespace

/// The indigo bar at the top, with the pit that holds the player's money.
void drawHeaderBase(Pen& pen, const Recipe&)
{
    const double w = pen.width(), foot = pen.height() - 1.2;
    barGround(pen, 0, foot, 0);
    pen.box(0, 0, w, 1.2).fill(kPaper.with(0.25));
    pen.move(0, foot - 2.4).line(w, foot - 2.4).stroke(kGold.with(0.55), 0.9);
    pen.box(0, foot - 0.9, w, 2.1).fill(kInk);
    pit(pen, 181, 9.5, 64, 17, 8.5);
    drawIcon(pen, "coin", 183, 18, 8);
}

/// The player's level on a gold tab that hangs from the screen's corner, with nine lamps for the way to the
/// next one.
void drawLevelMeter(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width() - 2.5, h = pen.height() - 3;
    const auto tab = [&] {
        pen.move(-4, -4).line(w, -4).line(w, h - 11).curve(w, h - 3, w - 5, h, w - 11, h).line(-4, h).close();
    };
    pen.shadow(tab, 1, 2, 0.35);
    tab();
    pen.ink(Paint::down(0, h, rgb(0xFFE188), rgb(0xF2931A)), 1.8);
    pen.apart([&] {
        tab();
        pen.clip();
        pen.clear().oval(10, -4, 52, 20).fill(kPaper.with(0.3));
    });
    Lettering look;
    look.size = 8;
    look.fill = rgb(0x7A3D08);
    look.weight = Weight::Black;
    write(pen, "RANK", w / 2, 11.5, look);
    pit(pen, 3, h - 9, w - 6.5, 6, 3);
    const double step = (w - 9.5) / 9;
    for (int i = 0; i < int(recipe.number("n")); ++i)
        pen.box(4.6 + i * step, h - 7.6, step - 0.9, 3.2, 1.2)
            .fill(Paint::down(h - 8, h - 4, rgb(0x9DF5FF), rgb(0x2F8DEB)));
}

/// The empty bed of a gauge; "icon" and the caption stand in front of it.
void drawGaugeFrame(Pen& pen, const Recipe& recipe)
{
    const double h = pen.height(), lead = recipe.number("lead");
    const double bed = recipe.number("bed", h - 2);
    pit(pen, lead, (h - bed) / 2, pen.width() - lead, bed, bed / 2);
    if (const std::string icon = recipe.text("icon"); !icon.empty())
        drawIcon(pen, icon, lead * 0.52, h / 2, std::min(lead * 0.52, h * 0.47));
}

void drawGaugeFill(Pen& pen, const Recipe& recipe)
{
    const Fill& fill = fillOf(recipe.text("fill"));
    filling(pen, 0, 0, pen.width(), pen.height(), fill.top, fill.foot);
}

/// A pit for a number with its sign: the player's diamonds.
void drawPurse(Pen& pen, const Recipe& recipe)
{
    const double h = pen.height();
    pit(pen, 6, h / 2 - 9, pen.width() - 7, 17, 8.5);
    drawIcon(pen, recipe.text("icon"), 12.5, h / 2 - 0.5, 10.5);
}

void drawFooterBase(Pen& pen, const Recipe&)
{
    const double w = pen.width(), h = pen.height();
    pen.box(0, 3, w, h - 3).fill(Paint::down(3, h, rgb(0x5646A0), rgb(0x1F1846)));
    pen.box(0, 2, w, 2).fill(kInk);
    pen.box(0, 4, w, 1.1).fill(kGold.with(0.6));
    for (int i = 1; i < 5; ++i)
        pen.box(i * w / 5 - 0.5, 12, 1, h - 20, 0.5).fill(kInk.with(0.35));
}

/// One tab of the footer; "on" while its screen is shown.
void drawFooterTab(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), h = pen.height();
    const bool on = recipe.flag("on");
    if (on) plate(pen, 2.5, 2, w - 5, h - 8, 11, toneOf(recipe.text("tone", "gold")));
    drawIcon(pen, recipe.text("icon"), w / 2, on ? h * 0.38 : h * 0.42,
             recipe.number("sign", on ? 15 : 13.5));
    Lettering look;
    look.size = 9.5;
    look.room = w - 8;
    look.outline = on ? rgb(0x6A3508) : kInk;
    look.outlineWidth = 2.6;
    write(pen, recipe.caption, w / 2, on ? h - 10.5 : h - 7, look);
}

/// The bar that carries a screen's title below the header.
void drawTitleBar(Pen& pen, const Recipe&)
{
    const double w = pen.width(), h = pen.height() - 3;
    const auto shape = [&] {
        pen.move(-4, -4)
            .line(w + 4, -4)
            .line(w + 4, h - 5)
            .line(w - 34, h - 5)
            .line(w - 42, h)
            .line(42, h)
            .line(34, h - 5)
            .line(-4, h - 5)
            .close();
    };
    pen.shadow(shape, 1, 2, 0.35);
    shape();
    pen.ink(Paint::down(0, h, rgb(0x8C7DD6), rgb(0x45378C)), 1.8);
    pen.move(0, h - 7.6)
        .line(33, h - 7.6)
        .line(41, h - 2.6)
        .line(w - 41, h - 2.6)
        .line(w - 33, h - 7.6)
        .line(w, h - 7.6)
        .stroke(kGold.with(0.75), 0.9);
    for (double x : {20.0, w - 20})
        pen.star(x, h * 0.4, 4.5, 0.42, 4).fill(kGold);
}

/// The bar above the footer, for the back button and the running text.
void drawFootBar(Pen& pen, const Recipe&)
{
    const double w = pen.width(), h = pen.height();
    pen.box(0, 4, w, h - 4).fill(Paint::down(4, 40, rgb(0x5646A0), rgb(0x2C2260)));
    pen.box(0, 3, w, 1.8).fill(kInk);
    pen.box(0, 4.8, w, 1.1).fill(kGold.with(0.6));
    pit(pen, 50, 10, w - 56, 22, 8);
}

/// A dark strip for one line of text, soft at both ends.
void drawInfoStrip(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), h = pen.height();
    const Colour colour = recipe.colour("colour", kInk);
    pen.box(0, 0, w, h)
        .fill(Paint::line(
            {0, 0}, {w, 0},
            {{0, colour.with(0)}, {0.12, colour.with(0.8)}, {0.88, colour.with(0.8)}, {1, colour.with(0)}}));
    pen.box(0, h - 1, w, 1)
        .fill(Paint::line({0, 0}, {w, 0}, {{0, kGold.with(0)}, {0.5, kGold.with(0.8)}, {1, kGold.with(0)}}));
}

} // namespace art
