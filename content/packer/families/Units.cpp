#include "drawing/Creature.h"
#include "drawing/Icons.h"
#include "drawing/Surface.h"
#include "drawing/Text.h"
#include "families/Families.h"

#include <algorithm>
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

/// The figure "at" and with its "foot" at that place and of that "scale", no further right than "right".
void drawStanding(Pen& pen, const Recipe& recipe, const Creature& creature)
{
    const double x = recipe.number("at", pen.width() / 2), foot = recipe.number("foot");
    const double size = recipe.number("scale"), right = recipe.number("right", pen.width());
    pen.shift(x, foot).zoom(size);
    fitFigure(pen, creature, {-x / size, -foot / size, (right - x) / size, (pen.height() - foot) / size});
    pen.apart([&] {
        pen.zoom(creature.isCompact ? 0.7 : 1, 0.16)
            .circle(0, 0, 1.4)
            .fill(Paint::round({0, 0}, 0, 1.4, {{0.5, kInk.with(0.5)}, {1, kInk.with(0)}}));
    });
    drawFigure(pen, creature);
}

/// Stands in for the splendour of the rarest where there is no room for it.
void drawNarrowAura(Pen& pen, double y)
{
    const double m = pen.width() / 2;
    pen.star(m, y, m - 1, 0.66, 12).fill(Paint::round({m, y}, 0, m, {{0, kPaper}, {1, kGold}}));
    for (const Spot spot : {Spot{m + 12, y - 27}, {m + 2, y - 34}, {m - 15, y + 24}})
        pen.star(spot.x, spot.y, 4, 0.3, 4).fill(kPaper);
}

/// Behind a head on its coin: plain, then rays, then a golden ring as well.
void drawPieceGround(Pen& pen, const Creature& creature)
{
    const Element& e = creature.element;
    pen.all(Paint::round(
        {-0.2, -0.4}, {0, 0}, 1.1,
        {{0, lighter(e.light, 0.6)}, {0.55, mix(e.light, e.dark, 0.12)}, {1, mix(e.light, e.dark, 0.7)}}));
    if (creature.rarity >= 3) pen.star(0, 0, 1.6, 0.4, 12).fill(kPaper.with(0.3));
    if (creature.rarity >= 4) pen.circle(0, 0, 0.9).stroke(kGold, 0.08);
}

} // namespace

/// The round picture that lies on a unit's coin: the element's field and the head.
void drawUnitPiece(Pen& pen, const Recipe& recipe)
{
    const Creature creature = creatureOf(recipe);
    const double m = pen.width() / 2, r = m * recipe.number("disc", 0.93); // the coin shows around it
    // Ears and hats may reach over the coin's rim, but not beyond it.
    constexpr double kLower = 0.22, kLargest = 0.68;
    const double head = std::min(kLargest * r, 0.97 * m / reachOfHead(creature, {0, -kLower}));
    pen.apart([&] {
        pen.shift(m, m).circle(0, 0, r).clip();
        pen.apart([&] { drawPieceGround(pen.zoom(r), creature); });
        drawShoulders(pen.zoom(head).shift(0, kLower), creature);
    });
    pen.circle(m, m, r).stroke(mix(creature.element.dark, kInk, 0.5), 1.6);
    drawHeadAt(pen, creature, m, m + kLower * head, head);
}

/// A unit at full length; a "travelling" one has left its aura and its ground behind.
void drawUnitHero(Pen& pen, const Recipe& recipe)
{
    const Creature creature = recipe.flag("travelling") ? travellerOf(recipe.values) : creatureOf(recipe);
    pen.apart([&] { drawStanding(pen.fine(0.75), recipe, creature); });
    pen.fine(1);
}

/// A team member in his narrow window.
void drawUnitBust(Pen& pen, const Recipe& recipe)
{
    Creature creature = creatureOf(recipe);
    creature.isCompact = true;
    if (creature.rarity >= 4) drawNarrowAura(pen, recipe.number("foot") - 42);
    pen.apart([&] { drawStanding(pen, recipe, creature); });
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
    const bool isCommon = int(recipe.number("rarity", 1)) < 3; // "limit_breaks" in kinds.json
    const int most = isCommon && breaks < 4 ? 3 : 4;           // a unit may have more of its own
    for (int i = 0; hasStars && i < most; ++i)
        pen.star(220 - most * 11.5 + i * 23, middle, 11.5)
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

/// The coin below a unit's picture; its metal tells the rarity. "square" for those that only support. With an
/// "icon" it's closed.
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
    if (const std::string icon = recipe.text("icon"); !icon.empty()) drawIcon(pen, icon, m, m, r * 0.55);
}

/// What lies over a unit's picture: the rim's inner light, the rarity's letters and a star for each limit
/// break. The top stays free, where the game shows the level and, at its left end, a favourite's heart.
void drawRarityRim(Pen& pen, const Recipe& recipe)
{
    const Rim& rim = rimOf(recipe);
    const double m = pen.width() / 2, r = m - pen.width() * 0.04;
    pen.arc(m, m, r * 0.93, -0.62, M_PI + 0.12)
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
