#include "drawing/Creature.h"
#include "drawing/Icons.h"
#include "drawing/Surface.h"
#include "drawing/Text.h"
#include "families/Families.h"

#include <cmath>
#include <random>

// What lies on the battle's field: the floor, the coins, and the marks of aiming.

namespace art {

namespace {

constexpr double kFieldWidth = 320, kFieldHeight = 385;

/// The colours of a place: its floor, the stones around it, and what lies strewn about.
struct Ground {
    Colour far, near, stone, strewn;
    enum { Grass, Boards, Flags } pattern;
};
const Ground kGrounds[] = {
    {rgb(0xC99A66), rgb(0xA87650), rgb(0xB5443C), rgb(0xFFD0DC), Ground::Boards}, // the festival's stage
    {rgb(0x86C46F), rgb(0x55A065), rgb(0x8D8076), rgb(0xFFF3B0), Ground::Grass},  // the forest
    {rgb(0xD9C48A), rgb(0xA9B874), rgb(0xB08C7A), rgb(0xFFB3C4), Ground::Grass},  // the valley at dawn
    {rgb(0x6FA8C4), rgb(0x4C78A8), rgb(0x5A6490), rgb(0xCFF4FF), Ground::Flags},  // the deep
    {rgb(0x96706E), rgb(0x6E4F5E), rgb(0x4E3A48), rgb(0xFFA24A), Ground::Flags},  // the embers
};

class Chance {
public:
    explicit Chance(unsigned seed) : random_(seed) {}
    double operator()(double upTo) { return upTo * double(random_()) / 4294967296.0; }

private:
    std::mt19937 random_;
};

void drawPattern(Pen& pen, const Ground& ground, Chance& chance)
{
    const Colour shade = darker(ground.near, 0.5);
    if (ground.pattern == Ground::Grass) {
        for (double y = 0; y < kFieldHeight; y += 64)
            pen.box(0, y, kFieldWidth, 32).fill(kPaper.with(0.06));
        for (int i = 0; i < 70; ++i) {
            const double x = chance(kFieldWidth), y = chance(kFieldHeight);
            pen.move(x, y)
                .line(x - 1.5, y - 5)
                .move(x + 3, y)
                .line(x + 4.5, y - 6)
                .stroke(shade.with(0.3), 1.3);
        }
        return;
    }
    const double high = ground.pattern == Ground::Boards ? 24 : 43,
                 wide = ground.pattern == Ground::Boards ? 160 : 64;
    for (int row = 0; row * high < kFieldHeight; ++row)
        for (double x = -(row % 2) * wide / 2; x < kFieldWidth; x += wide)
            pen.box(x, row * high, wide, high, 3)
                .fillKeep(kPaper.with(chance(0.07)))
                .stroke(shade.with(0.2), 1.3);
}

struct Metal {
    const char* name;
    Colour light, dark;
};
const Metal kMetals[] = {
    {"n", rgb(0xF2C79E), rgb(0xA2603A)},     {"r", rgb(0xF6FAFF), rgb(0x8299B5)},
    {"sr", rgb(0xFFEFA8), rgb(0xE0921A)},    {"ssr", rgb(0xFFE0F2), rgb(0xB07BF0)},
    {"enemy", rgb(0x6F5FB8), rgb(0x2A2157)}, {"big", rgb(0xA25FB8), rgb(0x45205E)},
    {"boss", rgb(0xE8566C), rgb(0x5E1430)},  {"wood", rgb(0xD9A868), rgb(0x7A4A28)},
    {"cloth", rgb(0xFFD0DC), rgb(0xD9688F)}, {"moss", rgb(0xA9C98A), rgb(0x3F5E4A)},
};

const Metal& metalOf(const Recipe& recipe)
{
    return named(kMetals, "metal", recipe.text("metal", recipe.text("short", "n")));
}

Spot around(Spot centre, double radius, double angle)
{
    return {centre.x + std::cos(angle) * radius, centre.y + std::sin(angle) * radius};
}

} // namespace

/// The floor of the place numbered "n". The game shows it at twice its size.
void drawFloor(Pen& pen, const Recipe& recipe)
{
    const int number = int(recipe.number("n", 1));
    const Ground& ground = kGrounds[size_t(number - 1) % std::size(kGrounds)];
    Chance chance(static_cast<unsigned>(number));
    pen.zoom(0.5);

    if (recipe.flag("below")) { // what is seen when the field moves aside: lights, far out of focus
        pen.all(Paint::down(0, kFieldHeight, darker(ground.far, 0.6), darker(ground.near, 0.75)));
        for (int i = 0; i < 60; ++i) {
            const double x = chance(kFieldWidth), y = chance(kFieldHeight), size = 7 + chance(20);
            const Colour light = i % 3 == 0 ? kGold : i % 3 == 1 ? ground.strewn : ground.stone;
            for (double part : {1.0, 0.93, 0.86})
                pen.circle(x, y, size * part).fill(light.with(0.07));
        }
        return;
    }
    pen.all(Paint::down(0, kFieldHeight, ground.far, ground.near));
    drawPattern(pen, ground, chance);
    pen.oval(kFieldWidth / 2, kFieldHeight / 2, 62, 52).stroke(kPaper.with(0.14), 4);
    for (int i = 0; i < 22; ++i) {
        const double x = chance(kFieldWidth), y = chance(kFieldHeight);
        pen.circle(x, y, 1.4).fill(ground.strewn.with(0.7));
    }

    const auto border = [&](double in) { pen.box(in, in, kFieldWidth - 2 * in, kFieldHeight - 2 * in, in); };
    border(7);
    pen.stroke(kInk.with(0.13), 8);
    border(2);
    pen.strokeKeep(kInk, 7).stroke(lighter(ground.stone, 0.15), 4);
    border(2);
    pen.dashes(1.4, 13).stroke(darker(ground.stone, 0.5), 4);
}

/// The coin under a unit's face. The team's are of bright metal; those of the sleepers are dark and toothed.
void drawBattleCoin(Pen& pen, const Recipe& recipe)
{
    const Metal& metal = metalOf(recipe);
    const Element& element = elementOf(recipe.text("element", "red"));
    const double m = pen.width() / 2, r = m - 1.2;
    const bool isEnemy = recipe.flag("toothed");

    if (isEnemy)
        pen.star(m, m, r, 0.9, 18);
    else
        pen.circle(m, m, r);
    pen.ink(Paint::down(0, 2 * m, metal.light, metal.dark), 2.2);
    for (int i = 0; !isEnemy && i < 28; ++i) {
        const Spot inner = around({m, m}, r - 4.4, i * M_PI / 14),
                   outer = around({m, m}, r - 1.6, i * M_PI / 14);
        pen.move(inner.x, inner.y).line(outer.x, outer.y).stroke(darker(metal.dark, 0.2).with(0.5), 0.9);
    }
    pen.arc(m, m, r - 3.2, M_PI * 1.12, M_PI * 1.5).stroke(kPaper.with(isEnemy ? 0.3 : 0.85), 1.8);
    // The face lies over this, but rises from it while its unit is aimed.
    pen.circle(m, m, r - 7).ink(Paint::down(0, 2 * m, element.dark, element.light), 1.4);
    pen.shift(m, m).zoom(r * 0.5);
    elementShape(pen, element, kPaper.with(0.4));
}

/// One of the five pieces of a broken coin.
void drawCoinShard(Pen& pen, const Recipe& recipe)
{
    const Metal& metal = metalOf(recipe);
    const double w = pen.width(), skew = recipe.number("n") * w * 0.05;
    pen.move(2, w * 0.3).curve(w * 0.3, 0, w * 0.7, 0, w - 2, w * 0.3).line(w * 0.6 + skew / 2, w * 0.6);
    pen.line(w * 0.35 + skew, w - 2).close().ink(Paint::down(0, w, metal.light, metal.dark), 1.4);
}

/// A beaten face, large, with its eyes shut. Only a boss who slept opens them: he has been woken.
void drawBeatenFace(Pen& pen, const Recipe& recipe)
{
    Creature creature = creatureOf(recipe);
    creature.eyesClosed = creature.mood != "asleep" || recipe.text("role") != "boss";
    pen.fine(0.8);
    drawWholeHeadAt(pen, creature, pen.width() / 2, pen.height() * 0.64, pen.height() * 0.29);
    pen.fine(1);
}

/// A pale disc with a broken rim: how far something reaches. Without "fill" only the rim, with "ticks" a
/// dial.
void drawReach(Pen& pen, const Recipe& recipe)
{
    const Spot centre{pen.width() / 2, pen.height() / 2};
    const double r = recipe.number("radius", centre.x - 1.5);
    const Colour colour = recipe.colour("colour", kGold);
    const int dashes = int(recipe.number("dashes", 28));

    pen.circle(centre.x, centre.y, r).fill(colour.with(recipe.number("fill")));
    if (const std::string icon = recipe.text("icon"); !icon.empty())
        pen.veil(0.5, [&] { drawIcon(pen, icon, centre.x, centre.y, r * 0.7); });
    for (int i = 0; i < dashes; ++i) {
        const double from = i * 2 * M_PI / dashes;
        pen.arc(centre.x, centre.y, r, from, from + recipe.number("dash", 0.6) * 2 * M_PI / dashes);
        pen.strokeKeep(kInk.with(0.35), recipe.number("thick", 1.6) + 1.2)
            .stroke(lighter(colour, 0.3), recipe.number("thick", 1.6));
    }
}

/// A row of chevrons that points up, or with "down" down. The lowest "gap" points stay free for the coin.
void drawChevrons(Pen& pen, const Recipe& recipe)
{
    const double m = pen.width() / 2, foot = pen.height() - recipe.number("gap") - 4;
    const int count = int(recipe.number("count", 5));
    const Colour from = recipe.colour("from", kGold), to = recipe.colour("to", kAlarm);
    if (recipe.flag("down")) pen.shift(0, pen.height()).zoom(1, -1);

    const double step = (foot - 4) / count;
    for (int i = 0; i < count; ++i) {
        const double along = double(i) / std::max(count - 1, 1), y = foot - i * step,
                     half = (m - 4) * (1 - along * 0.3);
        pen.move(m - half, y).line(m, y - step * 0.62).line(m + half, y).rope(mix(from, to, along), 3.2, 1.3);
    }
}

/// The bright tassel on a sleeper's back.
void drawTassel(Pen& pen, const Recipe&)
{
    const double m = pen.width() / 2;
    pen.star(m, m, m - 1.5, 0.68, 9).ink(Paint::down(0, 2 * m, rgb(0xFFF3B0), kGold), 1.8);
    pen.circle(m, m, m * 0.42).ink(Paint::down(0, 2 * m, lighter(kRose, 0.3), kAlarm), 1.4);
    pen.circle(m - m * 0.12, m - m * 0.14, m * 0.12).fill(kPaper);
}

/// The jagged star of a blow.
void drawBlow(Pen& pen, const Recipe& recipe)
{
    const double m = pen.width() / 2;
    const Colour colour = recipe.colour("colour", kGold);
    pen.star(m, m, m - 2, 0.5, 8).fillKeep(colour).stroke(darker(colour, 0.45), 1.4);
    pen.star(m, m, m * 0.62, 0.5, 8).fill(kPaper);
}

/// A stretch of the field's edge that calls enemies. It glows towards the field.
void drawCallingWall(Pen& pen, const Recipe& recipe)
{
    const Colour colour = recipe.colour("colour", kAlarm);
    const bool upright = pen.height() > pen.width();
    const double length = upright ? pen.height() : pen.width();
    double depth = upright ? pen.width() : pen.height();
    if (upright) {
        pen.shift(depth, 0).turn(M_PI / 2); // it is drawn lying along the top
    } else {
        constexpr double kBars = 10; // of the field's edge lie under the menu button and the skill gauge
        pen.shift(0, kBars);
        depth -= kBars;
    }

    pen.box(3, 0, length - 6, depth).fill(Paint::down(0, depth, colour.with(0.6), colour.with(0)));
    pen.box(1.5, 1.5, length - 3, 10, 5).ink(Paint::down(0, 12, lighter(colour, 0.45), colour), 1.6);
    for (double x = 12; x < length - 6; x += 14)
        pen.star(x, 6.5, 3, 0.35, 4).fill(kPaper);
}

} // namespace art
