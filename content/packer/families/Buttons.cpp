#include "drawing/Creature.h"
#include "drawing/Icons.h"
#include "drawing/Surface.h"
#include "drawing/Text.h"
#include "families/Families.h"

namespace art {

namespace {

constexpr double kEdge = 2; // room for the outline and the shadow
constexpr double kLip = 3;

/// The recipe's animal leans into a card from its right end.
void lookIn(Pen& pen, const Recipe& recipe, double w, double h, double r)
{
    const double size = recipe.number("head", h * 0.46), x = kEdge + w - size * 1.3;
    pen.apart([&] {
        pen.box(kEdge + 0.8, kEdge + 0.8, w - 1.6, h - 1.6, r - 0.8).clip();
        for (const double reach : {1.7, 2.4})
            pen.clear().circle(x, kEdge + h, size * reach).fill(kPaper.with(0.1));
        pen.shift(x, kEdge + h - size * 0.68).turn(-0.2);
        drawHeadAt(pen, creatureOf(recipe), 0, 0, size);
    });
}

} // namespace

/// The wide button of dialogs and forms: "tone", "icon" in front of the caption. "air" keeps that much
/// of the picture free above and below, "free" that much of the button's right end, where the game writes.
/// The caption stands "lower" than the middle.
void drawButton(Pen& pen, const Recipe& recipe)
{
    const Tone tone = toneOf(recipe.text("tone"));
    const double air = recipe.number("air");
    const double w = pen.width() - 2 * kEdge, h = pen.height() - 2 * (kEdge + air) - kLip;
    pen.shift(0, air);
    plate(pen, kEdge, kEdge, w, h, recipe.number("round", std::min(h / 2, 11.0)), tone);

    const std::string icon = recipe.text("icon");
    const double size = recipe.number("letters", std::min(15.0, h * 0.48));
    const double sign = icon.empty() ? 0 : h * 0.62, gap = icon.empty() || recipe.caption.empty() ? 0 : 4;
    const double written = w - recipe.number("free");
    const double room = written - 14 - sign - gap;
    const double text = std::min(room, widthOf(recipe.caption, size));
    const double left = kEdge + (written - sign - gap - text) / 2;
    if (!icon.empty()) drawIcon(pen, icon, left + sign / 2, kEdge + h / 2, sign / 2);
    write(pen, recipe.caption, left + sign + gap + text / 2,
          kEdge + h / 2 + size * 0.36 + recipe.number("lower"), captionOn(tone, size, room));
}

/// The small square button with a sign above its caption; "shielded" lays it on a shield.
void drawTileButton(Pen& pen, const Recipe& recipe)
{
    const Tone tone = toneOf(recipe.text("tone", "night"));
    const double w = pen.width() - 2 * kEdge, h = pen.height() - 2 * kEdge - kLip;
    plate(pen, kEdge, kEdge, w, h, recipe.number("round", 9), tone);
    const double size = recipe.number("letters", 7.5);
    const bool captioned = !recipe.caption.empty();
    const double sign = recipe.number("sign", captioned ? h * 0.33 : h * 0.36);
    const double middle = kEdge + (captioned ? h * 0.42 : h / 2);
    (recipe.flag("shielded") ? drawShieldedIcon : drawIcon)(pen, recipe.text("icon"), pen.width() / 2, middle,
                                                            sign);
    Lettering look = captionOn(tone, size, w - 3);
    write(pen, recipe.caption, pen.width() / 2, kEdge + h - 3, look);
}

void drawRoundButton(Pen& pen, const Recipe& recipe)
{
    const double side = std::min(pen.width(), pen.height() - kLip) - 2 * kEdge;
    plate(pen, (pen.width() - side) / 2, kEdge, side, side, side / 2, toneOf(recipe.text("tone")));
    drawIcon(pen, recipe.text("icon"), pen.width() / 2, kEdge + side / 2, side * 0.28);
}

/// A row of a menu: sign, caption, and an "animal" that looks in, or else an arrow that says that it leads
/// on. The caption is lettered like the rows on which the game itself writes.
void drawMenuRow(Pen& pen, const Recipe& recipe)
{
    const Tone tone = toneOf(recipe.text("tone", "night"));
    const double w = pen.width() - 2 * kEdge, h = pen.height() - 2 * kEdge - kLip;
    plate(pen, kEdge, kEdge, w, h, 10, tone);
    const double middle = kEdge + h / 2, size = recipe.number("letters", std::min(17.0, h * 0.42));
    const bool hasAnimal = !recipe.text("animal").empty();
    if (hasAnimal) lookIn(pen, recipe, w, h, 10);
    const std::string icon = recipe.text("icon");
    double left = kEdge + 12;
    if (!icon.empty()) {
        pen.circle(kEdge + 1 + h / 2, middle, h / 2 - 4.5).fill(darker(tone.dark, 0.45).with(0.75));
        drawIcon(pen, icon, kEdge + 1 + h / 2, middle, h * 0.29);
        left = kEdge + h + 6;
    }
    const bool arrow = w > 90 && !hasAnimal && !recipe.flag("plain");
    Lettering look;
    look.size = size;
    look.room = kEdge + w - left - (hasAnimal ? h * 1.2 : arrow ? 20 : 8);
    look.align = 0;
    look.fill = kInk.with(0.75);
    write(pen, recipe.caption, left + 1.2, middle + size * 0.36 + 1, look);
    look.fill = kPaper;
    write(pen, recipe.caption, left, middle + size * 0.36, look);
    if (arrow)
        pen.move(kEdge + w - 14, middle - 4.5)
            .line(kEdge + w - 9.5, middle)
            .line(kEdge + w - 14, middle + 4.5)
            .strokeKeep(kInk, 4.4)
            .stroke(kGold, 2.2);
}

/// A tab that stands on what it opens: lit when it's "on", and lower when it isn't.
void drawTab(Pen& pen, const Recipe& recipe)
{
    const bool on = recipe.flag("on");
    const Tone tone = toneOf(on ? recipe.text("tone", "teal") : "night");
    const double w = pen.width(), h = pen.height(), top = on ? 1 : 3.5;
    pen.box(1.5, top, w - 3, h + 12, 9).ink(Paint::down(top, h, tone.light, tone.dark), 1.6);
    pen.box(7, top + 2.2, w - 14, 2.2, 1.1).fill(kPaper.with(on ? 0.5 : 0.12));
    const double size = recipe.number("letters", h * 0.42);
    Lettering look = captionOn(tone, size, w - 12);
    if (!on) look.fill = mix(kPaper, kLilac, 0.5);
    write(pen, recipe.caption, w / 2, (top + h) / 2 + 0.5 + size * 0.36, look);
}

/// A box that can be ticked.
void drawToggle(Pen& pen, const Recipe& recipe)
{
    const double side = pen.width() - 2 * kEdge;
    pen.box(kEdge, kEdge, side, side, 5).ink(Paint::down(kEdge, kEdge + side, kPaper, kSand), 1.6);
    if (recipe.flag("on")) drawIcon(pen, "check", pen.width() / 2, kEdge + side / 2 - 0.5, side * 0.42);
}

} // namespace art
