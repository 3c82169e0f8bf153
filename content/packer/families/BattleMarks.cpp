#include "drawing/Icons.h"
#include "drawing/Text.h"
#include "families/Families.h"

#include <cmath>
#include <map>

// What the battle marks units and places with: the icons of states, and the areas of skills.

namespace art {

namespace {

constexpr double kLine = 0.16;
constexpr Colour kPoison = rgb(0xB86BF0), kIce = rgb(0xCFF4FF);
/// Redder tones turn to mud on grass.
constexpr Colour kAreaPink = rgb(0xFF8AD0);

void ringAround(Pen& pen)
{
    pen.circle(0, 0, 0.82).rope(kGold, 0.2, kLine);
    pen.circle(0, 0, 0.3).ink(kPaper, kLine);
}

void chevrons(Pen& pen)
{
    for (double x : {-0.75, 0.05})
        pen.move(x, -0.7).line(x + 0.65, 0).line(x, 0.7).rope(kPaper, 0.3, kLine);
}

void bubbles(Pen& pen)
{
    for (const auto& [x, y, r] : {std::array{-0.25, 0.3, 0.66}, {0.55, -0.4, 0.42}, {-0.42, -0.72, 0.26}}) {
        pen.circle(x, y, r).ink(Paint::down(y - r, y + r, lighter(kPoison, 0.5), kPoison), kLine);
        pen.circle(x - r * 0.3, y - r * 0.35, r * 0.22).fill(kPaper);
    }
}

void snowflake(Pen& pen)
{
    for (double angle : {0.0, M_PI / 3, 2 * M_PI / 3})
        pen.move(std::sin(angle) * 0.85, std::cos(angle) * 0.85)
            .line(std::sin(angle) * -0.85, std::cos(angle) * -0.85);
    pen.rope(kIce, 0.28, kLine);
}

void weight(Pen& pen)
{
    pen.circle(0, -0.58, 0.26).rope(kSand, 0.16, kLine);
    pen.polygon({{-0.58, -0.35}, {0.58, -0.35}, {0.9, 0.8}, {-0.9, 0.8}})
        .ink(Paint::down(-1, 1, kPaper, rgb(0x8299B5)), kLine);
}

void skull(Pen& pen)
{
    pen.box(-0.45, 0.2, 0.9, 0.72, 0.15).ink(kSand, kLine);
    pen.oval(0, -0.18, 0.86, 0.74).ink(kPaper, kLine);
    pen.pair([&] { pen.circle(0.35, -0.1, 0.23).fill(kInk); });
}

void swirl(Pen& pen)
{
    pen.move(0, 0);
    for (double turn = 0; turn < 11; turn += 0.25)
        pen.line(std::cos(turn) * turn * 0.08, std::sin(turn) * turn * 0.08);
    pen.rope(kGold, 0.2, kLine * 0.8);
}

void eye(Pen& pen)
{
    pen.move(-1, 0)
        .curve(-0.5, -0.85, 0.5, -0.85, 1, 0)
        .curve(0.5, 0.85, -0.5, 0.85, -1, 0)
        .close()
        .ink(kPaper, kLine);
    pen.circle(0, 0, 0.36).ink(kSky, kLine);
}

void turnBack(Pen& pen)
{
    pen.move(-0.2, -0.42)
        .arc(0.2, 0.16, 0.58, -M_PI / 2, M_PI / 2)
        .line(-0.5, 0.74)
        .rope(kPaper, 0.28, kLine);
    pen.polygon({{-0.95, -0.42}, {-0.15, -0.95}, {-0.15, 0.11}}).ink(kPaper, kLine);
}

void wall(Pen& pen)
{
    pen.box(-0.85, -0.75, 1.7, 1.5, 0.1).ink(rgb(0xE08A5A), kLine);
    pen.move(-0.85, -0.25).line(0.85, -0.25).move(-0.85, 0.25).line(0.85, 0.25).move(0, -0.25).line(0, 0.25);
    pen.trace(kLine * 0.7);
}

/// Around the origin, with a radius of 1. All other signs are the usual icons.
const std::map<std::string, void (*)(Pen&)> kSigns = {
    {"ring", ringAround},    {"chevrons", chevrons}, {"bubbles", bubbles}, {"snowflake", snowflake},
    {"weight", weight},      {"skull", skull},       {"swirl", swirl},     {"eye", eye},
    {"turn back", turnBack}, {"wall", wall},
};

/// In the lower right corner: more of it, less of it, or none.
void drawTrend(Pen& pen, const std::string& trend)
{
    if (trend == "none") {
        pen.move(-0.7, -0.7).line(0.7, 0.7).move(0.7, -0.7).line(-0.7, 0.7).rope(kAlarm, 0.45, 0.24);
        return;
    }
    const bool rises = trend == "up";
    pen.zoom(1, rises ? 1 : -1);
    pen.polygon({{0, -1.1}, {1, 0.1}, {0.45, 0.1}, {0.45, 1}, {-0.45, 1}, {-0.45, 0.1}, {-1, 0.1}});
    pen.ink(rises ? kGold : rgb(0x8FD0FF), 0.26);
}

} // namespace

/// A tile with a "sign", and perhaps a "trend". Its colour says whether the state is a "boon".
void drawStateIcon(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), m = w / 2;
    const Colour tile = recipe.flag("boon") ? rgb(0x2FB59A) : rgb(0x7A3FA0);
    pen.box(0.8, 0.8, w - 1.6, w - 1.6, 5)
        .ink(Paint::down(0, w, lighter(tile, 0.25), darker(tile, 0.2)), 1.3);

    const std::string sign = recipe.text("sign"), trend = recipe.text("trend");
    const double at = trend.empty() ? m : m - 1, r = m * 0.7;
    if (const auto own = kSigns.find(sign); own != kSigns.end())
        pen.apart([&] { own->second(pen.shift(at, at).zoom(r)); });
    else
        drawIcon(pen, sign, at, at, r);
    if (!trend.empty()) pen.apart([&] { drawTrend(pen.shift(w - 5, w - 5.4).zoom(4.2), trend); });
}

/// The game cuts this into pieces and stretches them, so it is even inside, and its rim stays within a 16th.
void drawAreaSquare(Pen& pen, const Recipe& recipe)
{
    constexpr double kRim = 3;
    const Colour colour = recipe.colour("colour", kAreaPink);
    pen.all(colour.with(0.9));
    pen.box(kRim / 2, kRim / 2, pen.width() - kRim, pen.height() - kRim).stroke(lighter(colour, 0.85), kRim);
}

/// All but a circle of half its width. It fades away towards its own edge.
void drawAreaOutside(Pen& pen, const Recipe&)
{
    const Spot centre{pen.width() / 2, pen.height() / 2};
    const double r = centre.x / 2;
    pen.circle(centre.x, centre.y, 1.5 * r);
    pen.stroke(Paint::round(centre, r, 2 * r,
                            {{0, kAreaPink.with(0.9)}, {0.5, kAreaPink.with(0.7)}, {1, kAreaPink.with(0)}}),
               r);
    pen.circle(centre.x, centre.y, r).stroke(lighter(kAreaPink, 0.65), 1.2);
}

} // namespace art
