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

void barGround(Pen& pen, double top, double foot, double r)
{
    const double w = pen.width();
    pen.box(-10, top - 20, w + 20, foot - top + 20, r);
    pen.fill(Paint::down(top, foot, rgb(0x5A49A3), rgb(0x2C2260)));
}

} // namespace

/// The indigo bar at the top, with the pit that holds the player's money. Its last three points stay free:
/// the home screen's badges reach up there.
void drawHeaderBase(Pen& pen, const Recipe&)
{
    const double w = pen.width(), foot = pen.height() - 4.2;
    barGround(pen, 0, foot, 0);
    pen.box(0, 0, w, 1.2).fill(kPaper.with(0.25));
    pen.move(0, foot - 2.4).line(w, foot - 2.4).stroke(kGold.with(0.55), 0.9);
    pen.box(0, foot - 0.9, w, 2.1).fill(kInk);
    pit(pen, 181, 9, 68, 16, 8);
    drawIcon(pen, "coin", 183, 17, 8);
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

/// The empty bed of a gauge; "icon" and the caption stand in front of it. It lies "rise" points above the
/// picture's middle, and so does its filling.
void drawGaugeFrame(Pen& pen, const Recipe& recipe)
{
    const double h = pen.height(), lead = recipe.number("lead");
    const double bed = recipe.number("bed", h - 2);
    pen.shift(0, -recipe.number("rise"));
    pit(pen, lead, (h - bed) / 2, pen.width() - lead, bed, bed / 2);
    if (const std::string icon = recipe.text("icon"); !icon.empty())
        drawIcon(pen, icon, lead * 0.52, h / 2, std::min(lead * 0.52, h * 0.47));
}

void drawGaugeFill(Pen& pen, const Recipe& recipe)
{
    const Fill& fill = named(kFills, "fill", recipe.text("fill", "green"));
    filling(pen, 0, 0, pen.width(), pen.height() - 2 * recipe.number("rise"), fill.top, fill.foot);
}

/// A pit for a number with its sign: the player's diamonds.
void drawPurse(Pen& pen, const Recipe& recipe)
{
    const double y = pen.height() - 14; // where the game writes
    pit(pen, 12, y - 8, pen.width() - 16, 16, 8);
    drawIcon(pen, recipe.text("icon"), 14.5, y + 0.5, 9);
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
    if (on) plate(pen, 6, 5.5, w - 12, h - 10.5, 11, toneOf(recipe.text("tone", "gold")));
    drawIcon(pen, recipe.text("icon"), w / 2, on ? h * 0.38 : h * 0.42,
             recipe.number("sign", on ? 14.5 : 13.5));
    Lettering look;
    look.size = 9.5;
    look.room = w - 8;
    look.fill = on ? kInk : kPaper;
    look.outline = kInk.with(on ? 0 : 1);
    look.outlineWidth = 2.6;
    write(pen, recipe.caption, w / 2, on ? h - 11 : h - 7, look);
}

/// The bar that carries a screen's title below the header: the festival's sky, with a lantern at each end.
void drawTitleBar(Pen& pen, const Recipe&)
{
    const double w = pen.width(), h = pen.height();
    pen.all(Paint::down(0, h, rgb(0x5B3490), rgb(0xB8508C)));
    pen.box(0, h - 2.6, w, 1).fill(kGold.with(0.85));
    pen.box(0, h - 1.6, w, 1.6).fill(kInk);
    for (double x : {20.0, w - 20}) {
        pen.move(x, 0).line(x, 13).stroke(kInk, 1);
        pen.glow([&] { pen.circle(x, 19, 4); }, kGold, 6, 0.35);
        pen.oval(x, 19, 5, 5.8).ink(Paint::round({x, 19}, 0, 6, {{0, kPaper}, {1, kGold}}), 1.1);
        for (double y : {12.2, 24.0})
            pen.box(x - 2.6, y, 5.2, 1.8, 0.8).ink(kAlarm, 0.7);
    }
}

/// The bar above the footer, for the back button and, unless it's "plain", the running text. Its groove
/// begins "groove" points below the upper edge and is so "deep".
void drawFootBar(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), h = pen.height();
    pen.box(0, 4, w, h - 4).fill(Paint::down(4, 40, rgb(0x5646A0), rgb(0x2C2260)));
    pen.box(0, 3, w, 1.8).fill(kInk);
    pen.box(0, 4.8, w, 1.1).fill(kGold.with(0.6));
    if (!recipe.flag("plain"))
        pit(pen, 50, recipe.number("groove", 10), w - 56, recipe.number("deep", 22), 8);
}

/// A dark strip for one line of text, whose ends fade out over a "soft" part of it. Above it "top" points
/// stay empty, and "foot" below it.
void drawInfoStrip(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), top = recipe.number("top"), foot = pen.height() - recipe.number("foot");
    const Colour colour = recipe.colour("colour", kInk), none = colour.with(0);
    const Colour full = colour.with(recipe.number("opacity", 0.8));
    const double soft = recipe.number("soft", 0.12);
    pen.box(0, top, w, foot - top)
        .fill(Paint::line({0, 0}, {w, 0}, {{0, none}, {soft, full}, {1 - soft, full}, {1, none}}));
    pen.box(0, foot - 1, w, 1)
        .fill(Paint::line({0, 0}, {w, 0}, {{0, kGold.with(0)}, {0.5, kGold.with(0.8)}, {1, kGold.with(0)}}));
}

} // namespace art
