#include "drawing/Scenery.h"
#include "drawing/Surface.h"
#include "drawing/Text.h"
#include "families/Families.h"

#include <cmath>
#include <random>

// Every background has three depths: a sky, silhouettes, a ground. It stays calmer than what stands on it.

namespace art {

namespace {

enum class Land { Meadow, Snow, Clouds };

struct Scene {
    const char* name;
    Colour skyTop, skyFoot;
    Colour far, middle, near; ///< the hills
    bool stars, castle, trees, tents, lanterns;
    Land land = Land::Meadow;
};

const Scene kScenes[] = {
    {"festival", rgb(0x231A52), rgb(0xE67A8F), rgb(0x6B4A94), rgb(0x4B3579), rgb(0x33265F), true, true, false,
     true, true},
    {"dawn", rgb(0x3F6FC4), rgb(0xFFD9A0), rgb(0x7FB0C8), rgb(0x5E9C7C), rgb(0x3E7F5E), false, true, true,
     false, false},
    {"forest", rgb(0x24506A), rgb(0x9AD6A8), rgb(0x3F8070), rgb(0x2C6254), rgb(0x1D473F), false, false, true,
     false, false},
    {"deep", rgb(0x1C1546), rgb(0x5A3F94), rgb(0x3D2E78), rgb(0x30245F), rgb(0x231A4B), true, false, false,
     false, false},
    {"ember", rgb(0x3A1644), rgb(0xF2885A), rgb(0x8A3A5A), rgb(0x63284A), rgb(0x431C3C), true, true, false,
     false, false},
    {"first light", rgb(0x322F7E), rgb(0xFFBE9A), rgb(0xA0688F), rgb(0x6C4F83), rgb(0x46386F), true, true,
     false, true, true},
    {"night town", rgb(0x1C1546), rgb(0x6A4598), rgb(0x3D2E78), rgb(0x30245F), rgb(0x231A4B), true, true,
     false, true, true},
    {"snow", rgb(0x1C1B4E), rgb(0x8C86CC), rgb(0x7F7FC0), rgb(0x9A9CD6), rgb(0xB4B8E8), true, false, true,
     false, false, Land::Snow},
    {"clouds", rgb(0x1C1750), rgb(0xB878B4), rgb(0x7A5CA8), rgb(0x9470BC), rgb(0xB48CCB), true, false, false,
     false, false, Land::Clouds},
};

double hill(double x, int depth)
{
    return std::sin(x * 0.02 + depth * 2) * 15 + std::sin(x * 0.057 + depth) * 6;
}

struct Moon {
    double x, y, r;
};

void sky(Pen& pen, const Scene& scene, std::mt19937& random, double horizon, Moon moon)
{
    const double w = pen.width();
    const auto chance = [&] { return random() / 4294967296.0; };
    pen.all(
        Paint::line({0, 0}, {0, horizon + 30},
                    {{0, scene.skyTop}, {0.55, mix(scene.skyTop, scene.skyFoot, 0.4)}, {1, scene.skyFoot}}));
    if (scene.stars) {
        for (int i = 0; i < 110; ++i) {
            const double y = chance() * horizon * 0.8;
            pen.circle(chance() * w, y, 0.35 + 0.6 * chance() * chance())
                .fill(kPaper.with(0.25 + 0.65 * chance() * (1 - y / horizon)));
        }
        for (int i = 0; i < 6; ++i)
            pen.star(chance() * w, chance() * horizon * 0.6, 2.6, 0.16, 4).fill(kPaper.with(0.85));
    }
    pen.all(Paint::round(
        {moon.x, moon.y}, moon.r * 0.7, moon.r * 4,
        {{0, rgb(0xFFE8B5).with(0.5)}, {0.35, rgb(0xFFD8A0).with(0.2)}, {1, rgb(0xFFC890).with(0)}}));
    pen.apart([&] {
        pen.shift(moon.x, moon.y).zoom(moon.r);
        pen.circle(0, 0, 1).fill(Paint::round({-0.3, -0.35}, {0, 0}, 1.1, {{0, kPaper}, {1, rgb(0xFFE3A6)}}));
        pen.circle(0.3, 0.22, 0.18)
            .circle(-0.35, 0.38, 0.11)
            .circle(0.1, -0.4, 0.13)
            .circle(-0.5, -0.2, 0.08);
        pen.fill(rgb(0xF3CF8C).with(0.55));
    });
    // Long thin clouds.
    for (int i = 0; i < 7; ++i) {
        const double x = chance() * w, y = horizon * (0.3 + 0.6 * chance()), length = 40 + 70 * chance();
        pen.box(x - length / 2, y, length, 5, 2.5).fill(lighter(scene.skyFoot, 0.3).with(0.22));
        pen.box(x - length / 3, y - 3.4, length * 0.5, 5, 2.5).fill(lighter(scene.skyFoot, 0.3).with(0.18));
    }
}

/// A sea of clouds has round heads along its edge.
void slope(Pen& pen, double y, int depth, Colour colour, Land land = Land::Meadow)
{
    const Paint paint = Paint::down(y - 20, y + 110, lighter(colour, 0.06), darker(colour, 0.45));
    if (land == Land::Clouds)
        for (double x = 0; x < pen.width() + 20; x += 20)
            pen.circle(x, y + hill(x, depth) + 5, 15 + 5 * std::sin(x * 0.3 + depth)).fill(paint);
    pen.clear().move(-5, pen.height() + 5);
    for (double x = -5; x <= pen.width() + 5; x += 5)
        pen.line(x, y + hill(x, depth));
    pen.line(pen.width() + 5, pen.height() + 5).close();
    pen.fill(paint);
}

void castle(Pen& pen, double x, double foot, Colour colour, bool lit = true)
{
    const double towers[][3] = {{0, 14, 44}, {17, 26, 32}, {46, 16, 62}, {65, 24, 28}, {92, 13, 50}};
    for (const auto& [dx, w, h] : towers) {
        pen.box(x + dx, foot - h, w, h + 45).fill(Paint::down(foot - h, foot, colour, darker(colour, 0.2)));
        pen.polygon(
               {{x + dx - 3, foot - h}, {x + dx + w / 2, foot - h - w * 1.15}, {x + dx + w + 3, foot - h}})
            .fill(mix(colour, kRose, 0.22));
        pen.box(x + dx + w / 2 - 1.4, foot - h + 8, 2.8, 6, 1.4).fill(lit ? kGold.with(0.9) : kInk.with(0.4));
    }
    pen.move(x + 54, foot - 80).line(x + 54, foot - 92).stroke(colour, 1);
    pen.polygon({{x + 54, foot - 92}, {x + 63, foot - 89}, {x + 54, foot - 86}}).fill(kAlarm);
}

void trees(Pen& pen, std::mt19937& random, double y, int depth, Colour colour)
{
    for (double x = -4; x < pen.width() + 10; x += 13 + random() % 12) {
        const double foot = y + hill(x, depth) + 4, h = 18 + random() % 20;
        for (int i = 0; i < 3; ++i)
            pen.polygon({{x - h * (0.36 - i * 0.08), foot - i * h * 0.27},
                         {x, foot - h * (0.5 + i * 0.25)},
                         {x + h * (0.36 - i * 0.08), foot - i * h * 0.27}})
                .fill(mix(colour, kInk, 0.12 + 0.05 * i));
    }
}

void tents(Pen& pen, double y, Colour colour, bool lit)
{
    const double dark = lit ? 0.3 : 0.6;
    const double spots[] = {18, 62, 246, 292};
    for (int i = 0; i < 4; ++i) {
        const double x = spots[i], foot = y + hill(x, 2) + 8;
        if (lit) pen.glow([&] { pen.circle(x, foot - 6, 6); }, kGold, 16, 0.3);
        pen.polygon({{x - 16, foot}, {x - 13, foot - 15}, {x + 13, foot - 15}, {x + 16, foot}})
            .fill(lit ? Paint::down(foot - 15, foot, rgb(0xFFD98A), rgb(0xC9763A)) : mix(kSand, colour, 0.7));
        const Colour cloth = i % 2 ? kSky : kAlarm;
        for (int s = 0; s < 4; ++s)
            pen.polygon({{x, foot - 32}, {x - 17 + s * 8.5, foot - 15}, {x - 17 + (s + 1) * 8.5, foot - 15}})
                .fill(mix(s % 2 ? kPaper : cloth, colour, dark));
        pen.polygon({{x - 3, foot}, {x, foot - 12}, {x + 3, foot}}).fill(rgb(0x6A3A2A));
    }
}

void ground(Pen& pen, std::mt19937& random, double y, Colour colour)
{
    const double w = pen.width(), h = pen.height();
    const auto chance = [&] { return random() / 4294967296.0; };
    slope(pen, y, 3, mix(colour, rgb(0x3F7F66), 0.3));
    // A path that leads into the picture.
    pen.move(w * 0.1, h + 4)
        .curve(w * 0.3, h * 0.86, w * 0.62, h * 0.84, w * 0.55, y + 12)
        .curve(w * 0.66, h * 0.84, w * 0.6, h * 0.88, w * 0.72, h + 4)
        .close();
    pen.fill(mix(colour, rgb(0xD9A679), 0.28).with(0.55));
    for (int i = 0; i < 120; ++i) {
        const double x = chance() * w, gy = y + 20 + chance() * (h - y);
        pen.move(x, gy).line(x - 1.2, gy - 4).move(x + 1.6, gy).line(x + 2.6, gy - 5);
    }
    pen.stroke(lighter(colour, 0.22).with(0.35), 0.8);
    for (int i = 0; i < 26; ++i)
        pen.circle(chance() * w, y + 24 + chance() * (h - y), 1.3).fill((i % 3 ? kGold : kRose).with(0.6));
}

void skyLanterns(Pen& pen, std::mt19937& random, double horizon, bool lit)
{
    for (int i = 0; i < 11; ++i) {
        const double x = random() % 320, y = 60 + random() % int(horizon - 90), s = 2 + random() % 3;
        if (!lit) continue; // they have come down
        pen.all(Paint::round({x, y}, 0, s * 5, {{0, kGold.with(0.4)}, {1, kGold.with(0)}}));
        pen.box(x - s, y - s * 1.3, 2 * s, 2.5 * s, s * 0.6)
            .fill(Paint::down(y - s, y + s, rgb(0xFFA552), rgb(0xFFE9A8)));
    }
}

/// Cloth with a pattern of small stars.
void sparkles(Pen& pen)
{
    const double w = pen.width(), h = pen.height();
    pen.all(Paint::down(0, h, rgb(0x2E2460), rgb(0x17122F)));
    for (int row = 0; row * 26 < h + 26; ++row)
        for (int column = 0; column * 26 < w + 26; ++column)
            pen.star(column * 26 + (row % 2) * 13, row * 26 + 8, 4, 0.4, 4).fill(kLilac.with(0.16));
}

/// The festival from afar. Only its foot is sure to be seen.
void nightAbove(Pen& pen)
{
    const double w = pen.width(), h = pen.height();
    pen.all(Paint::down(0, h, rgb(0x17122F), rgb(0x4A3784)));
    drawStars(pen, h * 0.8, 5);
    drawMoon(pen, w * 0.78, h - 78, 11);
    slope(pen, h - 34, 0, rgb(0x3D2E78));
    pen.apart([&] {
        pen.shift(w * 0.14, h - 30).zoom(0.7);
        castle(pen, 0, 0, rgb(0x30245F));
    });
    slope(pen, h - 20, 1, rgb(0x2A2058));
}

} // namespace

/// A screen's background: "scene" chooses the place, "moon" puts the moon at x, y with its size, "veil" lays
/// night over it for screens full of text. In an "unlit" one every lantern is out.
void drawBackground(Pen& pen, const Recipe& recipe)
{
    const Scene& scene = named(kScenes, "scene", recipe.text("scene"));
    std::mt19937 random(unsigned(recipe.number("seed", 4)));
    const double h = pen.height(), horizon = h * recipe.number("horizon", 0.56);
    const bool lit = !recipe.flag("unlit");
    const std::vector<content::Json>& moon = recipe.values["moon"].list();
    sky(pen, scene, random, horizon,
        moon.size() == 3 ? Moon{moon[0].number(), moon[1].number(), moon[2].number()}
                         : Moon{pen.width() * 0.74, horizon * 0.42, 27});
    if (scene.lanterns) skyLanterns(pen, random, horizon, lit);
    slope(pen, horizon - 6, 0, scene.far, scene.land);
    if (scene.castle)
        castle(pen, recipe.number("castle", pen.width() * 0.1), horizon + 8,
               mix(scene.middle, scene.far, 0.35), lit);
    if (scene.trees) trees(pen, random, horizon + 26, 1, scene.middle);
    slope(pen, horizon + 26, 1, scene.middle, scene.land);
    if (scene.tents) tents(pen, horizon + 58, scene.near, lit);
    slope(pen, horizon + 58, 2, scene.near, scene.land);
    if (scene.land == Land::Meadow)
        ground(pen, random, horizon + 84, scene.near);
    else
        slope(pen, horizon + 90, 3, lighter(scene.near, 0.2), scene.land);
    if (const double veil = recipe.number("veil"); veil > 0)
        pen.all(Paint::down(0, h, rgb(0x2A2157).with(veil), rgb(0x1B1636).with(veil)));
}

/// What fills the screen beside the game's own picture; "side" tells on which side of it. A long phone shows
/// the night above the game and a string of lanterns below it.
void drawBelt(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), h = pen.height();
    const std::string side = recipe.text("side");
    const bool upright = side == "left" || side == "right";
    if (recipe.flag("black"))
        pen.all(rgb(0x0E0B1F));
    else if (side == "top")
        nightAbove(pen);
    else
        sparkles(pen);
    if (side == "under") {
        for (const double x : {0.0, w / 2})
            drawLanternString(pen, {x, 0}, {x + w / 2, 0}, 4, true);
    }
    // The gold edge lies where the game begins.
    const double at = side == "left" || side == "top" ? (upright ? w : h) - 3 : 0;
    if (upright)
        pen.box(at, 0, 3, h)
            .fill(Paint::line({at, 0}, {at + 3, 0}, {{0, rgb(0xFFE99A)}, {1, rgb(0xB9700F)}}));
    else
        pen.box(0, at, w, 3).fill(Paint::down(at, at + 3, rgb(0xFFE99A), rgb(0xB9700F)));
}

} // namespace art
