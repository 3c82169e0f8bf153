/*
 * Draws a creature's head, shoulders or figure, and measures drawings so that they can be made to
 * fit. Measuring means drawing on a small pen of its own and reading which pixels got paint;
 * extentOf turns these spots into a rectangle, reachOfHead into a distance. fit then moves and
 * shrinks the real pen before the same drawing is repeated there. Sizes are in units of the pen's
 * current place, so the pen must be in place before inSight is asked.
 */
#include "drawing/Creature.h"

#include "drawing/creature/Parts.h"

#include <algorithm>
#include <cmath>

namespace art {

namespace {

/// The spots that a drawing around (0, 0) covers, found by drawing it small.
std::vector<Spot> spotsCoveredBy(const std::function<void(Pen&)>& draw)
{
    constexpr double kReach = 6, kPixelsAUnit = 16;
    constexpr int kSide = int(2 * kReach * kPixelsAUnit);
    constexpr uint32_t kFaintest = 6;
    Pen pen(kSide / 2.0, kSide / 2.0);
    // The picture is 192 pixels wide for 12 units, 6 to each side of (0, 0); what reaches further
    // isn't seen.
    draw(pen.zoom(kPixelsAUnit / 2).shift(kReach, kReach));
    cairo_surface_flush(pen.surface());
    const auto* pixels = reinterpret_cast<const uint32_t*>(cairo_image_surface_get_data(pen.surface()));
    std::vector<Spot> spots;
    // The top byte is the alpha. A spot is the middle of its pixel: x = 96 gives 96.5 / 16 - 6 =
    // 0.03.
    for (int y = 0; y < kSide; ++y)
        for (int x = 0; x < kSide; ++x)
            if (pixels[y * kSide + x] >> 24 >= kFaintest)
                spots.push_back({(x + 0.5) / kPixelsAUnit - kReach, (y + 0.5) / kPixelsAUnit - kReach});
    return spots;
}

Extent extentOf(const std::function<void(Pen&)>& draw)
{
    constexpr double kMargin = 0.08;
    Extent all;
    for (const Spot& spot : spotsCoveredBy(draw))
        all = {std::min(all.left, spot.x - kMargin), std::min(all.top, spot.y - kMargin),
               std::max(all.right, spot.x + kMargin), std::max(all.bottom, spot.y + kMargin)};
    return all;
}

Extent inSight(const Pen& pen)
{
    Extent sight;
    cairo_clip_extents(pen.cairo(), &sight.left, &sight.top, &sight.right, &sight.bottom);
    return sight;
}

void fit(Pen& pen, Extent drawing, Extent room)
{
    const double size = std::min({1.0, (room.right - room.left) / (drawing.right - drawing.left),
                                  (room.bottom - room.top) / (drawing.bottom - drawing.top)});
    // Shifted before zooming, as the distances are in the room's units. A drawing from -2 to 2 in
    // a room from -1 to 5 that is high enough keeps its size and moves 1 to the right.
    pen.shift(
        std::max(0.0, room.left - drawing.left * size) + std::min(0.0, room.right - drawing.right * size),
        std::max(0.0, room.top - drawing.top * size) + std::min(0.0, room.bottom - drawing.bottom * size));
    pen.zoom(size);
}

} // namespace

Creature::Creature(const std::string& animal, const std::string& elementName, int seed, int rarity)
    : animal(animal), element(elementOf(elementName)), rarity(rarity),
      cloth(mix(element.light, element.dark, 0.15)), trim(kPaper)
{
    const std::vector<uint32_t>& furs = creature::animalNamed(animal).furs;
    // Seed 7 with three furs takes the second, as 7 % 3 = 1.
    fur = furs.empty() ? element.light : rgb(furs[size_t(seed) % furs.size()]);
}

void drawHead(Pen& pen, const Creature& creature)
{
    creature::Brush brush(pen, creature);
    creature::head(brush);
}

void drawHeadAt(Pen& pen, const Creature& creature, double x, double y, double r)
{
    pen.apart([&] { drawHead(pen.shift(x, y).zoom(r), creature); });
}

void drawWholeHeadAt(Pen& pen, const Creature& creature, double x, double y, double r)
{
    pen.apart([&] {
        pen.shift(x, y).zoom(r);
        fit(pen, extentOf([&](Pen& trial) { drawHead(trial, creature); }), inSight(pen));
        drawHead(pen, creature);
    });
}

double reachOfHead(const Creature& creature, Spot from)
{
    double reach = 0;
    for (const Spot& spot : spotsCoveredBy([&](Pen& trial) { drawHead(trial, creature); }))
        reach = std::max(reach, std::hypot(spot.x - from.x, spot.y - from.y));
    return reach;
}

void drawShoulders(Pen& pen, const Creature& creature)
{
    creature::Brush brush(pen, creature);
    creature::shoulders(brush);
}

void fitFigure(Pen& pen, const Creature& creature, Extent room)
{
    const Extent figure = extentOf([&](Pen& trial) {
        creature::Brush brush(trial, creature);
        // Measured at step 0 for every step, so the size doesn't change while it waddles.
        creature::figure(brush, 0);
    });
    // Without this a figure from -4 to 0 in a room from -2 to 3 would be pushed down by 2; now it
    // shrinks to half.
    room.bottom = std::min(room.bottom, figure.bottom); // it never sinks into the ground
    fit(pen, figure, room);
}

void drawFigure(Pen& pen, const Creature& creature, double step)
{
    pen.apart([&] {
        const Extent sight = inSight(pen);
        if (sight.left < 0 && sight.right > 0 && sight.top < 0 && sight.bottom > 0)
            fitFigure(pen, creature, sight);
        creature::Brush brush(pen, creature);
        creature::figure(brush, step);
    });
}

} // namespace art
