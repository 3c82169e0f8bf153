#include "drawing/Creature.h"
#include "drawing/Surface.h"
#include "drawing/Text.h"
#include "families/Families.h"

#include <cmath>

namespace art {

namespace {

struct Rim {
    const char* letters;
    Colour light, dark;
};
const Rim kRims[] = {
    {"N", rgb(0xE8B58A), rgb(0x8A4F2C)},
    {"R", rgb(0xEDF4FB), rgb(0x7188A3)},
    {"SR", rgb(0xFFE99A), rgb(0xD07F12)},
    {"SSR", rgb(0xFFD0EC), rgb(0x8A4FD0)},
};

const Rim& rimOf(const Recipe& recipe)
{
    return kRims[std::clamp(int(recipe.number("rarity", 1)), 1, 4) - 1];
}

Paint rimPaint(const Rim& rim, double top, double foot)
{
    if (std::string(rim.letters) != "SSR") return Paint::down(top, foot, rim.light, rim.dark);
    return Paint::line({top, top}, {foot, foot},
                       {{0, rgb(0xFFB3D0)},
                        {0.3, rgb(0xFFE58A)},
                        {0.55, rgb(0x9BF0D8)},
                        {0.8, rgb(0x9AC4FF)},
                        {1, rgb(0xB78BFF)}});
}

/// What lies over a unit's picture for a moment when it blinks.
void drawUnitLids(Pen& pen, const Creature& creature, Spot foot, double size)
{
    pen.shift(foot.x, foot.y).zoom(size).fine(0.8);
    drawLids(pen, creature);
    pen.fine(1);
}

} // namespace

Creature creatureOf(const Recipe& recipe)
{
    return Creature(recipe.text("animal", "cat"), recipe.text("element", "red"), int(recipe.number("seed")),
                    int(recipe.number("rarity", 1)));
}

/// The round picture that lies on a unit's coin: the element's field and the head.
void drawUnitPiece(Pen& pen, const Recipe& recipe)
{
    const Creature creature = creatureOf(recipe);
    const Element& e = creature.element;
    const double m = pen.width() / 2, r = m * recipe.number("disc", 0.97); // the coin shows around it
    pen.apart([&] {
        pen.circle(m, m, r).clip();
        pen.clear().all(Paint::round({m - r * 0.2, m - r * 0.4}, {m, m}, r * 1.1,
                                     {{0, lighter(e.light, 0.6)},
                                      {0.55, mix(e.light, e.dark, 0.12)},
                                      {1, mix(e.light, e.dark, 0.7)}}));
        pen.apart([&] {
            pen.shift(m + r * 0.45, m - r * 0.42).zoom(r * 0.4);
            elementShape(pen, e, kPaper.with(0.25));
        });
        pen.oval(m, m + r * 0.98, r * 0.7, r * 0.3).fill(kInk.with(0.25));
        drawHeadAt(pen, creature, m, m + r * 0.2, r * 0.66);
    });
    pen.circle(m, m, r).stroke(mix(e.dark, kInk, 0.5), 1.6);
}

/// The leader as he stands on the home screen: "at" and "foot" are where, "scale" is half the width of his
/// head.
void drawUnitHero(Pen& pen, const Recipe& recipe)
{
    Creature creature = creatureOf(recipe);
    if (recipe.values["asleep"]) creature.eyesClosed = recipe.flag("asleep");
    const double x = recipe.number("at"), foot = recipe.number("foot"), size = recipe.number("scale");
    if (recipe.flag("lids")) return drawUnitLids(pen, creature, {x, foot}, size);
    pen.oval(x, foot + 1, size * 1.5, 11);
    pen.fill(Paint::round({x, foot + 1}, 0, size * 1.5,
                          {{0, kInk.with(0.6)}, {0.6, kInk.with(0.35)}, {1, kInk.with(0)}}));
    pen.apart([&] {
        pen.shift(x, foot).zoom(size).fine(0.66);
        drawFigure(pen, creature);
    });
    pen.fine(1);
}

/// A team member in his narrow window; "foot" is where he stands.
void drawUnitBust(Pen& pen, const Recipe& recipe)
{
    const Creature creature = creatureOf(recipe);
    const double x = pen.width() / 2, foot = recipe.number("foot");
    if (recipe.flag("lids")) return drawUnitLids(pen, creature, {x, foot}, recipe.number("scale"));
    pen.apart([&] {
        pen.box(1.2, 1.2, pen.width() - 2.4, pen.height() - 2.4, 5).clip();
        pen.clear().oval(x, foot, 17, 3.5).fill(kInk.with(0.4));
        pen.shift(x, foot).zoom(recipe.number("scale")).fine(0.85);
        drawFigure(pen, creature);
    });
    pen.fine(1);
    drawElementMark(pen, creature.element, 8.5, 9, 6.5);
}

void drawUnitName(Pen& pen, const Recipe& recipe)
{
    const Element& e = elementOf(recipe.text("element"));
    ribbon(pen, 2, 2, pen.width() - 4, pen.height() - 7,
           {mix(e.light, e.dark, 0.3), mix(e.dark, kInk, 0.15)});
    Lettering look;
    look.size = (pen.height() - 7) * 0.56;
    look.room = pen.width() - 50;
    look.outline = mix(e.dark, kInk, 0.6);
    write(pen, recipe.text("name"), pen.width() / 2, 2 + (pen.height() - 7) / 2 + look.size * 0.36, look);
}

/// The ribbon before the feet of a large unit: its element, its rarity, and with "stars" its limit breaks
/// "n".
void drawUnitFrame(Pen& pen, const Recipe& recipe)
{
    const Rim& rim = rimOf(recipe);
    const Element& e = elementOf(recipe.text("element"));
    const double w = pen.width(), middle = pen.height() - 32;
    ribbon(pen, 14, middle - 21, w - 28, 42, {mix(e.light, e.dark, 0.3), mix(e.dark, kInk, 0.15)});
    drawElementMark(pen, e, 58, middle, 26);
    const bool hasStars = recipe.flag("stars");
    writeNumber(pen, rim.letters, hasStars ? 122 : w / 2 + 8, middle + 10, 28, kPaper, rim.light,
                darker(rim.dark, 0.3));
    const int breaks = int(recipe.number("n"));
    for (int i = 0; hasStars && i < 4; ++i)
        pen.star(174 + i * 23, middle, 11.5)
            .ink(breaks == 5  ? kRose
                 : i < breaks ? kGold
                              : kInk.with(0.45),
                 2);
}

/// The little spirit of its element that goes with a unit.
void drawUnitCompanion(Pen& pen, const Recipe& recipe)
{
    const Element& e = elementOf(recipe.text("element"));
    const double m = pen.width() / 2, r = m * 0.62;
    pen.circle(m, m, m).fill(Paint::round({m, m}, 0, m, {{0, e.light.with(0.7)}, {1, e.light.with(0)}}));
    pen.circle(m, m + 6, r).ink(Paint::down(m - r, m + r, lighter(e.light, 0.7), e.light), 2);
    drawElementMark(pen, e, m, m - r + 3, r * 0.42);
    pen.apart([&] {
        pen.shift(m, m + 8).pair([&] {
            pen.oval(8, 0, 2.4, 3.4).fill(kInk);
            pen.oval(14, 6, 3.6, 2.2).fill(kRose.with(0.6));
        });
        pen.arc(0, 4, 3.4, 0.3, M_PI - 0.3).trace(1.4);
    });
}

/// The coin below a unit's picture; its metal tells the rarity. "square" for those that only support.
void drawCoin(Pen& pen, const Recipe& recipe)
{
    const Rim& rim = rimOf(recipe);
    const double w = pen.width(), m = w / 2, r = m - w * 0.04;
    const auto shape = [&](double in) {
        if (recipe.flag("square"))
            pen.box(m - r + in, m - r + in, 2 * (r - in), 2 * (r - in), r * 0.45);
        else
            pen.circle(m, m, r - in);
    };
    shape(0);
    pen.ink(rimPaint(rim, m - r, m + r), w * 0.028);
    for (int i = 0; i < 32; ++i) {
        const double a = i * M_PI / 16;
        pen.move(m + std::cos(a) * r * 0.9, m + std::sin(a) * r * 0.9)
            .line(m + std::cos(a) * r * 0.96, m + std::sin(a) * r * 0.96);
    }
    pen.stroke(darker(rim.dark, 0.2).with(0.6), w * 0.012);
    shape(w * 0.075);
    pen.fillKeep(Paint::down(m - r, m + r, rim.dark, rim.light)).stroke(darker(rim.dark, 0.35), w * 0.016);
    pen.arc(m, m, r * 0.94, M_PI * 1.1, M_PI * 1.5).stroke(kPaper.with(0.75), w * 0.02);
}

/// What lies over a unit's picture: the rim's inner light, the rarity's letters and a star for each limit
/// break. The top stays free: there the game shows the level.
void drawRarityRim(Pen& pen, const Recipe& recipe)
{
    const Rim& rim = rimOf(recipe);
    const double m = pen.width() / 2, r = m - pen.width() * 0.04;
    pen.arc(m, m, r * 0.93, -0.3, M_PI + 0.3)
        .strokeKeep(kInk, r * 0.13)
        .stroke(rimPaint(rim, m - r, m + r), r * 0.075);
    const double size = pen.width() * 0.16;
    writeNumber(pen, rim.letters, m * 1.92, m * 1.66, size, kPaper, rim.light, darker(rim.dark, 0.3), 1);
    const int stars = std::min(4, int(recipe.number("n")));
    const bool full = int(recipe.number("n")) == 5;
    for (int i = 0; i < (full ? 4 : stars); ++i) {
        const double a = M_PI / 2 + (i - ((full ? 4 : stars) - 1) / 2.0) * -0.3;
        pen.star(m + std::cos(a) * r * 0.9, m + std::sin(a) * r * 0.9, r * 0.17)
            .ink(full ? kRose : kGold, r * 0.04);
    }
}

/// An element's mark alone.
void drawElementPicture(Pen& pen, const Recipe& recipe)
{
    const double m = std::min(pen.width(), pen.height()) / 2;
    drawElementMark(pen, elementOf(recipe.text("element")), pen.width() / 2, pen.height() / 2, m * 0.9);
}

} // namespace art
