#include "drawing/Creature.h"
#include "drawing/Icons.h"
#include "drawing/Scenery.h"
#include "drawing/Surface.h"
#include "drawing/Text.h"
#include "families/Families.h"

#include <algorithm>
#include <cmath>

// The story's map. Each part is one long picture of a land with a road that climbs from plate to plate; foot,
// rows and header are cut from it, so that they join without a seam. Heights count upward from the origin of
// the first row, so the land is drawn at y = -height.

namespace art {

namespace {

struct Belt {
    Colour ground, foliage;
    const char* plant;
};

struct Land {
    double rowHeight;
    double rowFoot;     ///< where a row's picture begins, from the row's origin
    double plateHeight; ///< the middle of its plate
    double swing;       ///< from the middle of the map to that of a plate
    Colour skyTop, skyFoot;
    std::vector<Belt> belts;            ///< one for each row
    std::vector<const char*> landmarks; ///< beside the plates, where the game puts no picture there
    const char* summit;

    int rows() const { return int(belts.size()); }
    double horizon() const { return rows() * rowHeight + rowFoot + 62; }
    Spot plate(int row) const { return {160 + (row % 2 ? -swing : swing), -(row * rowHeight + plateHeight)}; }

    Belt beltAt(double height) const
    {
        const double place = std::clamp((height - plateHeight) / rowHeight, 0.0, rows() - 1.0);
        const Belt &low = belts[size_t(place)], &high = belts[size_t(std::ceil(place))];
        const double part = place - std::floor(place);
        const Belt& nearer = part < 0.5 ? low : high;
        return {mix(low.ground, high.ground, part), nearer.foliage, nearer.plant};
    }
};

const Land kLands[] = {
    {150,
     -75,
     27,
     66,
     rgb(0x231A52),
     rgb(0xE67A8F),
     {{rgb(0x3F8A68), rgb(0x3E9C6A), "round"},
      {rgb(0x2F7F86), rgb(0x56B08A), "reed"},
      {rgb(0x8A62AE), rgb(0xE39AC8), "cotton"},
      {rgb(0x2B6658), rgb(0x2F8A62), "pine"},
      {rgb(0x4A3F94), rgb(0x6558B8), "pine"}},
     {},
     "tower"},
    {150,
     -75,
     30,
     66,
     rgb(0x14244F),
     rgb(0x4FB0A8),
     {{rgb(0x276C78), rgb(0x4AA583), "reed"}, {rgb(0x27597F), rgb(0x36897F), "round"}},
     {},
     "falls"},
    {190,
     0,
     92,
     72,
     rgb(0x3A1644),
     rgb(0xF2885A),
     {{rgb(0x8A5548), rgb(0xD9793F), "round"}, {rgb(0x66507F), rgb(0x8A7FAE), "rock"}},
     {"drum", "peak"},
     "peak"},
    {190,
     0,
     92,
     72,
     rgb(0x2E2A7A),
     rgb(0xF5A8C8),
     {{rgb(0x8F86D6), rgb(0xD5CCF7), "cloud"}},
     {"cotton"},
     "ladder"},
    {190,
     0,
     92,
     72,
     rgb(0x4A6FC8),
     rgb(0xFFD08A),
     {{rgb(0x55A078), rgb(0x62B873), "round"}},
     {"shore"},
     "cape"},
};

const Land& landOf(const Recipe& recipe)
{
    return kLands[int(recipe.number("part", 1)) - 1];
}

constexpr double kTerrace = 50;
constexpr int kLowestTerrace = -8;

/// A point of the road from the plate below to that of the row.
Spot roadTo(const Land& land, int row, double t)
{
    Spot from = land.plate(row - 1), to = land.plate(row);
    if (row == 0) from = {160, to.y + 130};
    if (row == land.rows()) to = {160, -land.horizon() + 6};
    const double bend = (from.y - to.y) * 0.78, u = 1 - t;
    return {from.x * (u * u * u + 3 * u * u * t) + to.x * (3 * u * t * t + t * t * t),
            from.y * u * u * u + (from.y - bend) * 3 * u * u * t + (to.y + bend) * 3 * u * t * t +
                to.y * t * t * t};
}

void terrace(Pen& pen, const Land& land, double height, int seed)
{
    const Belt belt = land.beltAt(height - kTerrace / 2);
    const auto edge = [&] {
        for (double x = -5; x <= 325; x += 5)
            pen.line(x, -height + std::sin(x * 0.021 + seed * 2.1) * 9 + std::sin(x * 0.06 + seed) * 3);
    };
    pen.move(-5, -height + 2 * kTerrace);
    edge();
    pen.line(325, -height + 2 * kTerrace).close();
    pen.fill(Paint::down(-height - 10, -height + kTerrace + 14, lighter(belt.ground, 0.07),
                         darker(belt.ground, 0.3)));
    edge();
    pen.stroke(lighter(belt.ground, 0.3).with(0.45), 1.2);

    Scatter any(seed);
    for (int i = 0; i < 16; ++i) {
        const double x = any(0, 320), y = -height + any(16, kTerrace - 8);
        if (i % 4 == 0)
            pen.star(x, y, 2.6, 0.55).fill((i % 8 ? kGold : lighter(kRose, 0.3)).with(0.8));
        else
            pen.move(x - 2.5, y - 4)
                .line(x - 1, y)
                .move(x + 2.5, y - 5)
                .line(x + 1, y)
                .stroke(lighter(belt.ground, 0.35).with(0.5), 0.9);
    }
}

/// They crowd at the sides and leave the middle to the road.
void plants(Pen& pen, const Land& land, double height, int seed)
{
    Scatter any(seed + 500);
    for (int i = 0; i < 6; ++i) {
        const double inward = i < 4 ? any(-4, 22) : any(26, 56), foot = height - 10 - i * 7;
        const Belt belt = land.beltAt(foot);
        drawPlant(pen, belt.plant, i % 2 ? inward : 320 - inward, -foot, i < 4 ? any(30, 42) : any(16, 22),
                  darker(belt.foliage, any(0.1, 0.32)));
    }
}

void road(Pen& pen, const Land& land)
{
    const auto path = [&] {
        pen.move(160, 400);
        for (int row = 0; row <= land.rows(); ++row)
            for (int i = 0; i <= 24; ++i)
                pen.line(roadTo(land, row, i / 24.0).x, roadTo(land, row, i / 24.0).y);
    };
    path();
    pen.strokeKeep(kInk.with(0.55), 23).strokeKeep(rgb(0xB98A62), 20).stroke(rgb(0xE3C08F), 15);
    path();
    pen.apart([&] { pen.dashes(0.1, 9).stroke(rgb(0xB98A62), 3.4); });
}

/// Draws the land so that the picture's lower edge lies at the height `foot`.
void drawLand(Pen& pen, const Land& land, double foot, const std::function<bool(int row)>& isLit)
{
    pen.shift(0, pen.height() + foot);
    const int terraces = int(land.horizon() / kTerrace) - kLowestTerrace;
    const auto inSight = [&](double height) {
        return height > foot - 60 && height < foot + pen.height() + 2 * kTerrace;
    };
    for (int i = 0; i < terraces; ++i)
        if (const double height = land.horizon() - i * kTerrace; inSight(height))
            terrace(pen, land, height, i);
    road(pen, land);
    for (int i = 0; i < terraces; ++i)
        if (const double height = land.horizon() - i * kTerrace; inSight(height))
            plants(pen, land, height, i);

    for (int row = 0; row <= land.rows(); ++row) {
        if (row < int(land.landmarks.size()))
            drawLandmark(pen, land.landmarks[size_t(row)], 320 - land.plate(row).x, land.plate(row).y + 40,
                         1.05);
        // They must stand in their own row's picture, which in chapter 3 begins halfway along the road.
        const bool beginsHalfway = land.rowFoot == 0;
        for (const double t : {0.6, beginsHalfway ? 0.46 : 0.38}) {
            const Spot spot = roadTo(land, row, t);
            drawLanternPost(pen, spot.x, spot.y + (beginsHalfway ? -11 : 17), isLit(row));
        }
    }
}

Creature creatureOf(const Recipe& recipe, bool sleeps)
{
    Creature creature = art::creatureOf(recipe);
    creature.eyesClosed = sleeps;
    return creature;
}

void drawStanding(Pen& pen, const Creature& creature, double x, double y, double head)
{
    pen.oval(x, y, head * 1.1, head * 0.3).fill(kInk.with(0.35));
    pen.apart([&] {
        pen.shift(x, y).zoom(head);
        drawFigure(pen, creature);
    });
}

void snore(Pen& pen, double x, double y, double size)
{
    for (int i = 0; i < 2; ++i)
        write(pen, "z", x + i * size * 0.7, y - i * size * 0.6,
              {.size = size * (1 + i * 0.35), .weight = Weight::Black, .outline = kInk});
}

void sky(Pen& pen, const Land& land, double horizon, bool celebrates)
{
    pen.all(Paint::line({0, horizon - 190}, {0, horizon},
                        {{0, land.skyTop}, {0.55, mix(land.skyTop, land.skyFoot, 0.35)}, {1, land.skyFoot}}));
    drawStars(pen, horizon - 30, 3);
    drawMoon(pen, 160, horizon - 84, 56);
    if (!celebrates) return;
    drawFirework(pen, 46, horizon - 116, 36, kRose);
    drawFirework(pen, 274, horizon - 126, 31, kMint);
    drawFirework(pen, 84, horizon - 62, 19, kGold);
}

void farHills(Pen& pen, const Land& land, double horizon)
{
    for (int depth = 0; depth < 2; ++depth) {
        pen.move(-5, horizon + 30);
        for (double x = -5; x <= 325; x += 5)
            pen.line(x, horizon - 30 + depth * 14 + std::sin(x * 0.035 + depth * 2.6) * 11);
        pen.line(325, horizon + 30)
            .close()
            .fill(mix(land.skyFoot, land.belts.back().ground, 0.5 + depth * 0.25));
    }
}

void titleRibbon(Pen& pen, const std::string& title, double y, double width, Tone tone)
{
    ribbon(pen, (pen.width() - width) / 2, y, width, 26, tone);
    write(pen, title, pen.width() / 2, y + 18, captionOn(tone, 14, width - 40));
}

} // namespace

/// The "n"-th row of a "part", from 1; "lit" when its stage is open.
void drawMapRow(Pen& pen, const Recipe& recipe)
{
    const Land& land = landOf(recipe);
    const int shown = int(recipe.number("n")) - 1;
    drawLand(pen, land, shown * land.rowHeight + land.rowFoot,
             [&](int row) { return row < shown || (row == shown && recipe.flag("lit")); });
}

/// The land from the height "from" on. With "gate" the road begins at a gate that stands at that y, and
/// carries the caption.
void drawMapFoot(Pen& pen, const Recipe& recipe)
{
    pen.apart([&] { drawLand(pen, landOf(recipe), recipe.number("from"), [](int) { return true; }); });
    const double y = recipe.number("gate");
    if (y == 0) return;
    const double x = recipe.number("gate at", 160);
    drawLandmark(pen, "gate", x, y, recipe.number("scale", 1.1));
    if (!recipe.caption.empty()) titleRibbon(pen, recipe.caption, y + 4, 210, toneOf("rose"));
}

/// Where the road ends, from the height "from" on. The animal sleeps there until the part is "cleared".
/// "layer" may be "sky" or "land" alone.
void drawMapHeader(Pen& pen, const Recipe& recipe)
{
    const Land& land = landOf(recipe);
    const bool cleared = recipe.flag("cleared");
    const std::string layer = recipe.text("layer");
    const double horizon = pen.height() - (land.horizon() - recipe.number("from"));
    if (layer != "land") sky(pen, land, horizon, cleared);
    if (layer == "sky") return;

    farHills(pen, land, horizon);
    pen.apart([&] { drawLand(pen, land, recipe.number("from"), [&](int) { return cleared; }); });
    drawLanternString(pen, {-4, horizon - 62}, {140, horizon - 72}, 6, cleared);
    drawLanternString(pen, {180, horizon - 72}, {324, horizon - 62}, 6, cleared);
    drawLandmark(pen, land.summit, 160, horizon + 14, 1.6);
    drawStanding(pen, creatureOf(recipe, !cleared), 262, horizon + 16, 19);
    if (!cleared) return snore(pen, 286, horizon - 52, 12);

    drawLight(pen, 56, horizon - 6, 40);
    drawIcon(pen, "chest", 56, horizon - 6, 18);
    write(pen, "ごほうび", 56, horizon + 22, {.size = 10, .fill = kGold, .outline = kInk});
}

void drawFireworkPicture(Pen& pen, const Recipe& recipe)
{
    drawFirework(pen, pen.width() / 2, pen.height() / 2, pen.width() * 0.41, recipe.colour("colour", kGold));
}

void drawMapCloud(Pen& pen, const Recipe&)
{
    drawPlant(pen, "cloud", pen.width() / 2, pen.height() * 0.88, pen.height() * 1.2, rgb(0xC9BFF0));
}

/// The landmark "place" by itself, standing that far above the picture's "foot".
void drawMapLandmark(Pen& pen, const Recipe& recipe)
{
    const double ground = pen.height() - recipe.number("foot", 13);
    drawLandmark(pen, recipe.text("place"), pen.width() / 2, ground, ground / 94);
}

/// A stage's button, with sockets for its two little pictures and its title; "closed" has a lock instead.
void drawStagePlate(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), h = pen.height();
    if (recipe.flag("closed")) {
        pen.box(14, 14, w - 28, h - 28, 14).fillKeep(kNight.with(0.8)).stroke(kInk, 1.6);
        pen.apart([&] { pen.box(18, 18, w - 36, h - 36, 10).dashes(4, 5).stroke(kLilac, 1.2); });
        drawIcon(pen, "lock", w / 2, h / 2 - 7, 14);
        write(pen, "？？？", w / 2, h - 26, {.size = 11, .fill = kLilac});
        return;
    }
    plate(pen, 2, 6, w - 4, h - 11, 12, toneOf(recipe.text("tone")));
    pen.box(7, h - 23, w - 14, 17, 8).fill(kInk.with(0.82));
}

/// A little picture of a stage: its "place", or else the animal that sleeps there.
void drawStageThumbnail(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), h = pen.height();
    const Land& land = landOf(recipe);
    const std::string place = recipe.text("place");
    pen.apart([&] {
        pen.box(1, 1, w - 2, h - 2, 7).clip();
        if (place.empty()) {
            const Creature sleeper = creatureOf(recipe, true);
            pen.all(Paint::down(0, h, sleeper.element.light, sleeper.element.dark));
            pen.star(w / 2, h * 0.6, w, 0.4, 14).fill(kPaper.with(0.16));
            drawWholeHeadAt(pen, sleeper, w * 0.46, h * 0.64, h * 0.38);
            snore(pen, w - 14, 17, 8);
        } else {
            pen.all(Paint::down(0, h, land.skyTop, land.skyFoot));
            drawStars(pen, h * 0.7, int(place.size()));
            drawLandmark(pen, place, w / 2, h - 2, h / 98);
        }
    });
    pen.box(1, 1, w - 2, h - 2, 7).stroke(kInk, 1.5);
}

/// In chapter 3 a plate has room for a "note" over its title.
void drawStageTitle(Pen& pen, const Recipe& recipe)
{
    const double middle = pen.width() / 2, room = pen.width() - 6;
    write(pen, recipe.text("note"), middle, 13, {.size = 9.5, .fill = kInk, .room = room});
    write(pen, recipe.caption, middle, pen.height() - 8, captionOn(toneOf("night"), 12.5, room));
}

/// The "n"-th night of a part; the 0th is its prologue.
void drawStageNumber(Pen& pen, const Recipe& recipe)
{
    const int number = int(recipe.number("n"));
    const Tone tone = toneOf("night");
    pen.box(1, 1, pen.width() - 2, pen.height() - 2, 8)
        .ink(Paint::down(0, pen.height(), tone.light, tone.dark), 1.5);
    write(pen, number == 0 ? "はじまり" : "第" + std::to_string(number) + "夜", pen.width() / 2,
          pen.height() / 2 + 3.8, {.size = 10.5, .fill = lighter(kGold, 0.35), .room = pen.width() - 8});
}

/// The animal of a part, awake at last, over the caption.
void drawAllClear(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), h = pen.height();
    const Land& land = landOf(recipe);
    pen.apart([&] {
        pen.box(1, 1, w - 2, h - 2, 10).clip();
        pen.all(Paint::down(0, h, land.skyTop, land.skyFoot));
        drawStars(pen, h, 5);
        drawFirework(pen, w * 0.5, 30, 34, kGold);
        drawFirework(pen, 26, 30, 24, kRose);
        drawFirework(pen, w - 26, 26, 22, kMint);
        drawLandmark(pen, land.summit, w / 2, h - 12, 1);
        drawStanding(pen, travellerOf(recipe.values["heroes"].list().at(0)), 50, h - 14, 19);
        drawStanding(pen, creatureOf(recipe, false), w - 50, h - 14, 19);
    });
    pen.box(1, 1, w - 2, h - 2, 10).stroke(kInk, 1.8);
    titleRibbon(pen, recipe.caption, h - 34, w - 24, toneOf("rose"));
}

} // namespace art
