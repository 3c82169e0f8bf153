#include "drawing/Creature.h"
#include "drawing/Icons.h"
#include "drawing/Surface.h"
#include "drawing/Text.h"
#include "families/Families.h"

#include <cmath>

// What stands around the battle's field: its two bars, the team's portraits, gauges and figures.

namespace art {

namespace {

Paint barPaint(const Recipe& recipe, double height)
{
    const Colour colour = recipe.colour("colour", kDusk);
    return Paint::down(0, height, colour, darker(colour, 0.55));
}

} // namespace

/// A narrow bar, and hanging from it a plate for one number with its "word" before it. With a "last" word or
/// an "icon" there's another one at the right end.
void drawBattleHeader(Pen& pen, const Recipe& recipe)
{
    constexpr double kBar = 17, kPlate = 27;
    const double w = pen.width(), left = recipe.number("from", 104), right = recipe.number("to", 184);
    pen.polygon({{-2, -2},
                 {w + 2, -2},
                 {w + 2, kBar},
                 {right + 8, kBar},
                 {right, kPlate},
                 {left, kPlate},
                 {left - 8, kBar},
                 {-2, kBar}});
    pen.fillKeep(barPaint(recipe, kPlate)).strokeKeep(kInk, 2.6).stroke(kBrass, 0.8);
    write(pen, recipe.text("word"), recipe.number("at", left + 5), 18,
          {.size = 11, .fill = kGold, .align = 0, .room = recipe.number("room", 44), .outline = kInk});

    const std::string last = recipe.text("last"), icon = recipe.text("icon");
    if (last.empty() && icon.empty()) return;
    const double end = w - 77;
    pen.box(end, -8, w, kPlate + 8, 8)
        .fillKeep(barPaint(recipe, kPlate))
        .strokeKeep(kInk, 2.6)
        .stroke(kBrass, 0.8);
    write(pen, last, end + 7, 18, {.size = 10, .align = 0, .room = 34, .outline = kInk});
    if (!icon.empty()) drawIcon(pen, icon, end + 12, 14, 7.5);
}

/// The team's five places, and above the last two the counts of what has dropped.
void drawBattleFooter(Pen& pen, const Recipe& recipe)
{
    constexpr double kTop = 4;
    const double w = pen.width(), h = pen.height();
    pen.box(-2, kTop, w + 4, h).fillKeep(barPaint(recipe, h)).strokeKeep(kInk, 2.6).stroke(kBrass, 0.8);
    for (int slot = 0; slot < 5; ++slot)
        pen.box(9 + slot * 60 + (slot == 4 ? 3 : 0), h - 62, 52, 45, 8).fill(kInk.with(0.35));
    for (const auto& [x, icon] : {std::pair{236.0, "capsule"}, std::pair{274.0, "star"}}) {
        pen.box(x, h - 78, 34, 14, 7).ink(kNight, 1.2);
        drawIcon(pen, icon, x + 5, h - 71, 6.5);
    }
}

/// The plate behind the number of enemies that are still to come.
void drawStockPlate(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), h = pen.height();
    pen.box(1.5, -6, w + 8, h + 4.5, 8)
        .fillKeep(barPaint(recipe, h))
        .strokeKeep(kInk, 2.6)
        .stroke(kBrass, 0.8);
    write(pen, recipe.caption, 8, 19, {.size = 10, .align = 0, .room = w - 46, .outline = kInk});
}

/// The figures 0 to 9 in cells of equal width; with "n", that one alone.
void drawFigures(Pen& pen, const Recipe& recipe)
{
    const int one = int(recipe.number("n", -1)), count = one < 0 ? 10 : 1;
    const double cell = pen.width() / count, size = recipe.number("letters", pen.height() * 0.8);
    for (int i = 0; i < count; ++i)
        writeNumber(pen, std::to_string(one < 0 ? i : one), cell * (i + 0.5), pen.height() / 2 + size * 0.37,
                    size, recipe.colour("top", kPaper), recipe.colour("foot", kSand),
                    recipe.colour("edge", kNight));
}

/// The hourglass of a clock that runs: in its pictures 1 to 6 the sand falls, in 7 to 9 it turns over.
void drawHourglass(Pen& pen, const Recipe& recipe)
{
    constexpr int kLastFall = 6;
    constexpr double kWide = 0.64, kHigh = 0.7, kNeck = 0.1;
    const int picture = int(recipe.number("n"));
    const double left = kHigh * std::max(0, kLastFall - picture) / (kLastFall - 1);
    const auto glass = [&]() -> Pen& {
        pen.move(-kWide, -kHigh).line(kWide, -kHigh);
        pen.curve(kWide, -0.25, kNeck, -0.25, kNeck, 0).curve(kNeck, 0.25, kWide, 0.25, kWide, kHigh);
        pen.line(-kWide, kHigh);
        pen.curve(-kWide, 0.25, -kNeck, 0.25, -kNeck, 0).curve(-kNeck, -0.25, -kWide, -0.25, -kWide, -kHigh);
        return pen.close();
    };
    pen.shift(pen.width() / 2, pen.height() / 2).zoom(pen.width() * 0.41);
    pen.turn(std::max(0, picture - kLastFall) * M_PI / 4);
    glass().ink(kPaper, 0.3);
    pen.apart([&] {
        glass().clip();
        pen.box(-1, -left, 2, left).fill(kGold);
        pen.box(-1, left, 2, kHigh - left).fill(kGold);
        if (picture < kLastFall) pen.box(-kNeck / 2, 0, kNeck, kHigh).fill(kGold);
    });
    for (const double y : {-kHigh, kHigh})
        pen.box(-0.8, y - 0.14, 1.6, 0.28, 0.1).ink(kGold, 0.16);
}

/// The bed of a bar of hit points: "bed" is its left, its lower edge, its width and its height.
void drawHpBed(Pen& pen, const Recipe& recipe)
{
    const auto& bed = recipe.values["bed"].list();
    const double x = bed[0].number(), w = bed[2].number(), h = bed[3].number();
    const double y = pen.height() - bed[1].number() - h;
    pen.box(x - 1.4, y - 1.4, w + 2.8, h + 2.8, 2.4).fillKeep(kInk).stroke(recipe.colour("rim", kLilac), 0.7);
    if (!recipe.caption.empty())
        write(pen, recipe.caption, x + w / 2, pen.height() - 2, {.size = 8, .fill = kGold, .outline = kInk});
}

/// A bar that fills its whole picture, to be cut or stretched. With "parts" it has seams.
void drawBarFill(Pen& pen, const Recipe& recipe)
{
    const Colour colour = recipe.colour("colour", kMint);
    const double h = pen.height();
    pen.all(
        Paint::line({0, 0}, {0, h}, {{0, lighter(colour, 0.6)}, {0.4, colour}, {1, darker(colour, 0.18)}}));
    const int parts = int(recipe.number("parts", 1));
    for (int i = 1; i < parts; ++i)
        pen.box(pen.width() * i / parts - 0.5, 0, 1, h).fill(kInk.with(0.6));
}

/// What lies over the skill gauge: its rim, and the seams of its five segments.
void drawSkillGaugeFrame(Pen& pen, const Recipe&)
{
    constexpr double kLeft = 26, kWidth = 185, kHeight = 10;
    const double top = pen.height() - 8 - kHeight;
    for (int i = 1; i < 5; ++i)
        pen.box(kLeft + kWidth * i / 5 - 0.6, top, 1.2, kHeight).fill(kInk);
    pen.box(kLeft - 8, top - 1.2, kWidth + 9.2, kHeight + 2.4, 4).strokeKeep(kInk, 3.4).stroke(kBrass, 1.2);
}

/// The element's ground of a portrait in the order bar.
void drawPortraitGround(Pen& pen, const Recipe& recipe)
{
    const Element& element = elementOf(recipe.text("element"));
    const double w = pen.width(), h = pen.height();
    pen.box(1, 1, w - 2, h - 2, 8).ink(Paint::down(0, h, lighter(element.light, 0.35), element.dark), 2);
    pen.box(2.6, 2.6, w - 5.2, h - 5.2, 6.5).stroke(kPaper.with(0.45), 1);
}

/// The unit's head on that ground, with its element's mark.
void drawPortrait(Pen& pen, const Recipe& recipe)
{
    const Creature creature = creatureOf(recipe);
    const double w = pen.width(), h = pen.height();
    pen.apart([&] {
        pen.box(2, 2, w - 4, h - 4, 7).clip();
        drawWholeHeadAt(pen.clear(), creature, w / 2, h * 0.6, h * 0.36);
    });
    drawElementMark(pen, creature.element, w - 8, 8, 6.2);
}

/// A round ground in the element's colour for an enemy's action count, which stands in the picture's middle.
/// The element's mark sits on top of it.
void drawCountDisc(Pen& pen, const Recipe& recipe)
{
    const Element& element = elementOf(recipe.text("element"));
    const double m = pen.width() / 2, middle = pen.height() / 2;
    pen.circle(m, middle, m - 1.6)
        .fillKeep(Paint::down(middle - m, middle + m, mix(element.light, element.dark, 0.3), element.dark));
    pen.strokeKeep(kInk, 3).stroke(kPaper, 1.3);
    drawElementMark(pen, element, m, 7, 6.2);
}

/// A few letters on a small coloured pill.
void drawPill(Pen& pen, const Recipe& recipe)
{
    const Tone tone = toneOf(recipe.text("tone"));
    const double w = pen.width(), h = pen.height(), size = h * 0.68;
    pen.box(0.8, 0.8, w - 1.6, h - 1.6, h / 2).ink(Paint::down(0, h, tone.light, tone.dark), 1.2);
    write(pen, recipe.caption, w / 2, h / 2 + size * 0.36, captionOn(tone, size, w - 6));
}

/// A sheet of one "colour" that darkens or tints what lies below it.
void drawVeil(Pen& pen, const Recipe& recipe)
{
    pen.box(0, 0, pen.width(), pen.height(), recipe.number("round"))
        .fill(recipe.colour("colour", kInk).with(recipe.number("opacity", 0.5)));
}

} // namespace art
