#include "drawing/Creature.h"
#include "drawing/Icons.h"
#include "drawing/Surface.h"
#include "drawing/Text.h"
#include "families/Families.h"

#include <algorithm>
#include <cmath>
#include <random>

// What a player collects, and the small marks on units.

namespace art {

namespace {

/// A hexagon that stands on its flat side, as wide as the given box.
void hexagon(Pen& pen, double x, double y, double w, double h)
{
    pen.polygon({{x, y + h / 2},
                 {x + w / 4, y},
                 {x + w * 0.75, y},
                 {x + w, y + h / 2},
                 {x + w * 0.75, y + h},
                 {x + w / 4, y + h}});
}

} // namespace

Tone toneOrElement(const Recipe& recipe)
{
    const std::string element = recipe.text("element");
    if (element.empty()) return toneOf(recipe.text("tone"));
    const Element& e = elementOf(element);
    return {lighter(e.light, 0.2), mix(e.light, e.dark, 0.65)};
}

/// A thing on its tile: "icon", "tone" or "element" for the ground, stars for its grade "n".
void drawItem(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), edge = w * 0.04, side = w - 2 * edge, r = side * 0.22;
    const Tone tone = toneOrElement(recipe);
    pen.shadow([&] { pen.box(edge, edge, side, side, r); }, 1, 2, 0.3);
    pen.box(edge, edge, side, side, r)
        .ink(Paint::down(0, w, rgb(0xFFF1C4), rgb(0xD48A22)), std::min(2.2, w * 0.03));
    const double rim = w * 0.06;
    pen.apart([&] {
        pen.box(edge + rim, edge + rim, side - 2 * rim, side - 2 * rim, r * 0.75).clip();
        pen.clear().all(Paint::round({w / 2, w * 0.36}, 0, w * 0.62,
                                     {{0, lighter(tone.light, 0.35)}, {0.6, tone.light}, {1, tone.dark}}));
        pen.star(w / 2, w / 2, w * 0.6, 0.35, 12).fill(kPaper.with(0.14));
    });
    pen.box(edge + rim, edge + rim, side - 2 * rim, side - 2 * rim, r * 0.75)
        .stroke(mix(tone.dark, kInk, 0.5), w * 0.02);
    const int grade = std::min(5, int(recipe.number("n")));
    drawIcon(pen, recipe.text("icon"), w / 2, w * (grade > 0 ? 0.45 : 0.5), w * 0.29);
    for (int i = 0; i < grade; ++i)
        pen.star(w * (0.5 + (i - (grade - 1) / 2.0) * 0.145), w * 0.81, w * 0.085).ink(kGold, w * 0.018);
}

/// A place for a skill: a flat hexagon, empty or with a sign.
void drawHexagon(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), h = pen.height();
    const Tone tone = toneOrElement(recipe);
    hexagon(pen, 1.2, 1.2, w - 2.4, h - 2.4);
    if (recipe.flag("empty")) {
        pen.fillKeep(kInk.with(0.55)).dashes(3, 2.4).stroke(tone.light.with(0.8), 1.2).dashes(0, 0);
    } else {
        pen.ink(Paint::down(0, h, tone.light, tone.dark), 1.6);
        hexagon(pen, 3.4, 3, w - 6.8, h - 6);
        pen.stroke(Paint::down(0, h, kPaper.with(0.7), kPaper.with(0.05)), 1);
    }
    if (const std::string icon = recipe.text("icon"); !icon.empty())
        drawIcon(pen, icon, w / 2, h / 2, h * 0.29);
}

/// One half of a heart that fills up with "n" of 10; the two halves belong to two friends.
void drawHalfHeart(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), h = pen.height();
    const bool left = recipe.text("side") == "left";
    const auto half = [&] {
        pen.move(left ? w - 0.4 : 0.4, h - 1);
        if (left)
            pen.curve(-w * 0.44, h * 0.5, 0, -h * 0.16, w - 0.4, h * 0.26);
        else
            pen.curve(w * 1.44, h * 0.5, w, -h * 0.16, 0.4, h * 0.26);
        pen.close();
    };
    half();
    pen.fill(rgb(0x2B2258));
    pen.apart([&] {
        half();
        pen.clip();
        const double full = h * std::min(1.0, recipe.number("n") / 10);
        pen.clear()
            .box(0, h - full, w, full)
            .fill(Paint::down(0, h, left ? rgb(0xFFB3C4) : rgb(0xFFE38A),
                              left ? rgb(0xE8446C) : rgb(0xF28A1A)));
    });
    half();
    pen.stroke(kInk, 1.4);
}

/// A round cloth over a unit's coin: "shade" darkens it, "ring" marks it as chosen; the caption runs across,
/// or, with "hanging", stands on a tag at the coin's foot, free of the face and the stars. The coin lies
/// "rise" points above the picture's middle.
void drawCoinCover(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), x = w / 2, y = pen.height() / 2 - recipe.number("rise"), r = x * 0.93;
    if (const double shade = recipe.number("shade"); shade > 0) pen.circle(x, y, r).fill(kInk.with(shade));
    if (recipe.flag("ring")) {
        pen.circle(x, y, r * 0.94).stroke(kInk, 5.4);
        pen.circle(x, y, r * 0.94).stroke(Paint::down(0, w, rgb(0x8CF0DA), rgb(0x1FA58C)), 3);
        drawIcon(pen, "check", x, y, w * 0.2);
    }
    if (recipe.caption.empty()) return;
    const Tone tone = toneOf(recipe.text("tone", "rose"));
    const bool hanging = recipe.flag("hanging");
    const double h = w * (hanging ? 0.18 : 0.25), size = h * (hanging ? 0.74 : 0.66);
    const double wide = hanging ? widthOf(recipe.caption, size) + h : w - 2;
    const double middle = hanging ? y + w * 0.54 : y;
    pen.box(x - wide / 2, middle - h / 2, wide, h, h / 2)
        .ink(Paint::down(middle - h / 2, middle + h / 2, tone.light, tone.dark), 1.3);
    write(pen, recipe.caption, x, middle + size * 0.35, captionOn(tone, size, wide - 6));
}

/// A plate for numbers that the game writes: "rows" name them at the left, from the top,
/// "lower" by some points. Both ends of the picture stay empty by "aside" points, and its foot by "below".
/// The element's mark lies on the left end, with "mark" as its radius.
void drawValuePlate(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width() - 2 * recipe.number("aside"), h = pen.height() - recipe.number("below");
    pen.shift(recipe.number("aside"), 0);
    const Tone tone = toneOrElement(recipe);
    pen.box(1, 1, w - 2, h - 2, std::min(7.0, h / 2))
        .ink(Paint::down(0, h, mix(tone.dark, kInk, 0.3), mix(tone.dark, kInk, 0.66)), 1.3);
    if (h > 15) // a lower one is all taken up by its number
        pen.box(2.2, 2.2, w - 4.4, h - 4.4, std::min(6.0, h / 2 - 1)).stroke(tone.light.with(0.6), 0.8);
    const std::vector<content::Json>& rows = recipe.values["rows"].list();
    for (size_t i = 0; i < rows.size(); ++i) {
        Lettering look;
        look.size = recipe.number("letters", 8);
        look.align = 0;
        look.fill = mix(kPaper, tone.light, 0.35);
        look.room = w * 0.45;
        write(pen, rows[i].text(), 6,
              (i + 0.5) * h / double(rows.size()) + look.size * 0.36 + recipe.number("lower"), look);
    }
    if (const double r = recipe.number("mark"); r > 0)
        drawElementMark(pen, elementOf(recipe.text("element")), r * 1.1 - recipe.number("aside"), h / 2, r);
}

/// A thin upright strip in an element's colour, with its mark at the foot.
void drawElementStrip(Pen& pen, const Recipe& recipe)
{
    constexpr double kWidth = 6;
    const Element& e = elementOf(recipe.text("element"));
    const double m = pen.width() / 2;
    pen.box(0.6, 0.6, kWidth - 1.2, pen.height() - m - 0.6, 2.4)
        .ink(Paint::down(0, pen.height(), lighter(e.light, 0.3), mix(e.light, e.dark, 0.5)), 1.1);
    drawElementMark(pen, e, m, pen.height() - m, m - 0.6);
}

/// A round place in the colour of element number "n", or an empty one.
void drawElementDisc(Pen& pen, const Recipe& recipe)
{
    const char* const names[] = {"red", "blue", "green", "white", "black", "gold", "silver"};
    const double m = pen.width() / 2;
    const int n = int(recipe.number("n"));
    pen.circle(m, m, m - 1.5);
    if (n < 1) {
        pen.fillKeep(kInk.with(0.5)).dashes(4, 3.4).stroke(kLilac, 1.4).dashes(0, 0);
        return;
    }
    const Element& e = elementOf(names[(n - 1) % 7]);
    const std::string own = recipe.text("tone"); // beyond the seven elements
    const Tone tone = own.empty() ? Tone{e.light, e.dark} : toneOf(own);
    pen.ink(Paint::round({m * 0.8, m * 0.6}, {m, m}, m,
                         {{0, lighter(tone.light, 0.5)}, {1, mix(tone.light, tone.dark, 0.5)}}),
            1.6);
}

/// The ground of a large unit picture, in the colours of its rarity.
void drawRarityGround(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), h = pen.height();
    const bool isWhole = recipe.flag("whole"); // it fills the screen, and has no rim
    const Colour tops[] = {rgb(0xD9B08C), rgb(0xC4D6EA), rgb(0xFFE08A), rgb(0xFFB3D9)};
    const Colour feet[] = {rgb(0x6A4030), rgb(0x4A5F80), rgb(0xB9660F), rgb(0x5A3FB8)};
    const int rarity = std::clamp(int(recipe.number("rarity")), 1, 4) - 1;
    pen.apart([&] {
        if (!isWhole) pen.box(2, 2, w - 4, h - 4, 16).clip();
        pen.clear().all(Paint::down(0, h, tops[rarity], feet[rarity]));
        pen.star(w / 2, h * 0.45, h, 0.3, 16).fill(kPaper.with(0.16));
        pen.all(Paint::round({w / 2, h * 0.45}, 0, w * 0.6, {{0, kPaper.with(0.6)}, {1, kPaper.with(0)}}));
        std::mt19937 random(7);
        for (int i = 0; i < 8 * (rarity + 1); ++i)
            pen.star(random() % int(w), random() % int(h), 4 + i % 3 * 2, 0.3, 4).fill(kPaper.with(0.5));
    });
    if (isWhole) return;
    pen.box(2, 2, w - 4, h - 4, 16).stroke(kInk, 3);
    pen.box(4.6, 4.6, w - 9.2, h - 9.2, 14).stroke(kGold, 1.8);
}

/// The dial that picks a saved filter: a wheel with ten places, or its cover with the mark. Only the upper
/// left of it is seen, so the mark is there.
void drawDial(Pen& pen, const Recipe& recipe)
{
    constexpr double kMark = -M_PI * 2 / 3;
    const double m = pen.width() / 2, r = m - 2;
    const auto at = [m](double angle, double distance) {
        return Spot{m + std::cos(angle) * distance, m + std::sin(angle) * distance};
    };
    if (recipe.flag("cover")) {
        const Spot place = at(kMark, r * 0.687);
        pen.circle(place.x, place.y, r * 0.26).stroke(kGold, 2.4);
        pen.polygon({at(kMark - 0.09, r), at(kMark + 0.09, r), at(kMark, r * 0.86)}).ink(kGold, 1.5);
        return;
    }
    pen.shadow([&] { pen.circle(m, m, r); }, 1, 2, 0.4);
    pen.circle(m, m, r).ink(Paint::down(0, 2 * m, rgb(0xFFF1C4), rgb(0xD48A22)), 1.8);
    pen.circle(m, m, r * 0.93).ink(Paint::down(0, 2 * m, rgb(0x5646A0), rgb(0x2C2260)), 1.2);
    for (int i = 0; i < 10; ++i) {
        const double between = kMark + M_PI * (i + 0.5) / 5;
        const Spot inner = at(between, r * 0.4), outer = at(between, r * 0.9);
        pen.move(inner.x, inner.y).line(outer.x, outer.y);
    }
    pen.stroke(kInk.with(0.4), 1);
}

/// Only text, dark, for a page that the player scrolls.
void drawPageText(Pen& pen, const Recipe& recipe)
{
    Lettering look;
    look.size = 13;
    look.fill = kInk;
    look.room = pen.width() - 20;
    writeLines(pen, recipe.caption, pen.width() / 2, pen.height() / 2, 23, look);
}

/// A page that explains: a title, then lines, each with a sign in front of it. Its foot stays free for the
/// button. One that lies "on a panel" has no shade around it.
void drawHelpPage(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), h = pen.height(), foot = h - recipe.number("foot", 78);
    if (!recipe.flag("on a panel")) pen.all(kInk.with(0.35));
    paperPanel(pen, 10, 34, w - 20, foot - 34, 16);
    const Tone tone = toneOf(recipe.text("tone", "teal"));
    std::vector<std::string> lines{""};
    for (char c : recipe.caption) {
        if (c == '\n')
            lines.emplace_back();
        else
            lines.back() += c;
    }
    ribbon(pen, 34, 22, w - 68, 32, tone);
    write(pen, lines[0], w / 2, 43, captionOn(tone, 16, w - 130));
    const std::vector<content::Json>& icons = recipe.values["icons"].list();
    const double step = (foot - 76) / std::max<size_t>(1, icons.size());
    for (size_t i = 0; i < icons.size(); ++i) {
        if (icons[i].text().empty()) continue; // the game writes there
        const double y = 66 + (double(i) + 0.5) * step;
        pen.circle(60, y, 33).ink(Paint::down(y - 33, y + 33, rgb(0x7B6CC4), rgb(0x3A2D78)), 1.8);
        drawIcon(pen, icons[i].text(), 60, y, 21);
        Lettering look;
        look.size = 14;
        look.fill = kInk;
        look.align = 0;
        look.room = w - 126;
        std::string text;
        for (size_t part = 1 + 2 * i; part < std::min(lines.size(), 3 + 2 * i); ++part)
            text += (text.empty() ? "" : "\n") + lines[part];
        writeLines(pen, text, 104, y, 21, look);
    }
    Recipe board = recipe;
    board.caption.clear();
    drawBoard(pen, board);
}

} // namespace art
