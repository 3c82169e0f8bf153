/*
 * Draws landmarks, plants, lanterns, lights, sky and a boat as vector shapes on a Pen.
 * drawLandmark finds a place by name in a table, moves and scales the pen, and runs the function
 * it found, which draws around its own origin with negative heights above the ground. Those
 * functions combine small local helpers with the exported draw functions. Everything is painted
 * from back to front, so the order of the calls decides what hides what.
 */
#include "drawing/Scenery.h"

#include "Files.h"
#include "drawing/Creature.h"
#include "drawing/Icons.h"

#include <cmath>
#include <map>

namespace art {

namespace {

constexpr Colour kWood = rgb(0xB9763F), kLeaf = rgb(0x4FB57A), kStone = rgb(0x9A93BD), kWater = rgb(0x4FB4F0);
constexpr Colour kCandy = rgb(0xFFB3D6), kFlame = rgb(0xFFE9A8);
constexpr double kLine = 1.4;

/// Light comes from above.
Paint shaded(double top, double foot, Colour colour)
{
    // Heights grow downwards, so top has to be the smaller number; swapped, the thing would look
    // lit from below.
    return Paint::down(top, foot, lighter(colour, 0.28), darker(colour, 0.2));
}

void block(Pen& pen, double x, double y, double w, double h, Colour colour, double r = 1.5)
{
    pen.box(x, y, w, h, r).ink(shaded(y, y + h, colour), kLine);
}

/// Several balls with one outline around them all.
void puff(Pen& pen, double x, double y, double r, Colour colour, double flat = 1)
{
    // Only the offsets are flattened, not the balls themselves. With r 10 and flat 1 the outermost
    // balls reach 6.2 + 5.6 = 11.8 to each side, 9.2 up and 8.6 down.
    const auto balls = [&] {
        for (const Spot at : {Spot{-0.62, 0.2}, {0.62, 0.2}, {-0.3, -0.36}, {0.34, -0.3}, {0, 0.3}})
            pen.circle(x + at.x * r, y + at.y * r * flat, r * 0.56);
    };
    // The balls are traced twice because the stroke has to come before the fill. The fill then
    // covers the inner half of the line and the arcs where balls overlap, which leaves one outline
    // around the whole.
    balls();
    pen.stroke(mix(colour, kInk, 0.8), kLine * 1.7);
    balls();
    pen.fill(shaded(y - r, y + r, colour));
    pen.arc(x - r * 0.3, y - r * 0.36 * flat, r * 0.36, 3.5, 4.7).stroke(kPaper.with(0.5), r * 0.09);
}

// The ground under several landmarks, centred on x = 0. It reaches from -19 to 7, so things that
// stand on it have their feet a little above 0.
void island(Pen& pen, Colour colour = kLeaf)
{
    pen.oval(0, -2, 54, 13).fill(kInk.with(0.3));
    pen.oval(0, -6, 52, 13).ink(shaded(-19, 7, colour), kLine);
}

void water(Pen& pen, double y, double rx, double ry)
{
    // Here the dark end of the gradient is at the top and the light one at the foot, the reverse
    // of shaded.
    pen.oval(0, y, rx, ry)
        .ink(Paint::down(y - ry, y + ry, darker(kWater, 0.3), lighter(kWater, 0.25)), kLine);
    // The ripples sit at fractions of the radii but are 12 long on any water. For the shore, with
    // radii 53 and 16 at y -12, the first runs from -32.5 to -20.5 at height -6.4.
    for (const Spot at : {Spot{-0.5, 0.35}, {0.35, 0.55}, {0.45, -0.3}})
        pen.move(at.x * rx - 6, y + at.y * ry)
            .line(at.x * rx + 6, y + at.y * ry)
            .stroke(kPaper.with(0.6), 1.1);
}

// At turn 0 the fish looks towards positive x, with its eye at 3 and its tail reaching back to
// -11. The tail is drawn first so that the body covers its root.
void goldfish(Pen& pen, double x, double y, double turn)
{
    pen.apart([&] {
        pen.shift(x, y).turn(turn);
        pen.polygon({{-4, 0}, {-11, -4}, {-9, 0}, {-11, 4}}).ink(rgb(0xFF9A6B), 0.9);
        pen.oval(0, 0, 6, 3.8).ink(shaded(-4, 4, kAlarm), 0.9);
        pen.circle(3, -1, 0.9).fill(kPaper);
    });
}

// Takes no x: the roof is centred on 0, with its eaves at y and its tip at y - h.
void roof(Pen& pen, double y, double half, double h, Colour colour)
{
    pen.move(-half, y).curve(-half * 0.5, y - h * 0.2, -half * 0.25, y - h * 0.6, 0, y - h);
    pen.curve(half * 0.25, y - h * 0.6, half * 0.5, y - h * 0.2, half, y)
        .close()
        .ink(shaded(y - h, y, colour), kLine);
}

// The spots are fixed in a landmark's own coordinates, so this belongs after the rest of the
// scene, inside a landmark function.
void fireflies(Pen& pen)
{
    for (const Spot at : {Spot{-42, -48}, {-18, -66}, {12, -74}, {38, -56}, {46, -30}, {-4, -50}}) {
        drawLight(pen, at.x, at.y, 8, rgb(0xD8FF7A), 0.7);
        pen.circle(at.x, at.y, 1.5).fill(kPaper);
    }
}

// --- The landmarks, standing on (0, 0)

void gate(Pen& pen)
{
    island(pen);
    // The top step is drawn first and each lower one over its foot. The steps are 6 high but only
    // 5 apart: step 2 covers -16 to -10 and step 1 covers -11 to -5, so no gap shows between them.
    for (int step = 2; step >= 0; --step)
        block(pen, -21 + step * 2.5, -6 - step * 5, 42 - step * 5, 6, kStone);
    pen.pair([&] { block(pen, 22, -70, 8, 64, kAlarm); });
    block(pen, -37, -61, 74, 6, kAlarm);
    pen.move(-47, -81)
        .curve(-20, -74, 20, -74, 47, -81)
        .line(43, -71)
        .curve(20, -66, -20, -66, -43, -71)
        .close();
    pen.ink(shaded(-81, -66, kAlarm), kLine);
    block(pen, -5, -70, 10, 12, kGold);
    drawPaperLantern(pen, -11, -45, 7, true, kGold);
    drawPaperLantern(pen, 11, -45, 7, true, kGold);
    pen.pair([&] { puff(pen, 42, -12, 10, kLeaf); });
}

// The order runs from the far bank to the near one: the tree behind, bank, water, leaf and fish,
// and at last the reed in front.
void pond(Pen& pen)
{
    drawPlant(pen, "round", 26, -36, 48, kLeaf);
    pen.oval(0, -20, 54, 25).ink(shaded(-45, 5, kLeaf), kLine);
    water(pen, -21, 46, 19);
    pen.oval(22, -26, 11, 5).ink(shaded(-31, -21, kLeaf), 1);
    pen.star(22, -30, 6, 0.55, 7).ink(shaded(-36, -24, kRose), 0.9);
    goldfish(pen, -18, -18, -0.2);
    goldfish(pen, 10, -11, 3.3);
    pen.oval(-10, -30, 8, 2.5).stroke(kPaper.with(0.8), 1);
    // goldfish has no size of its own, so the leaping one is enlarged through the pen. From tail
    // to nose it measures 17 * 1.7, about 29.
    pen.apart([&] {
        pen.shift(-14, -54).zoom(1.7);
        goldfish(pen, 0, 0, -0.9);
    });
    drawPlant(pen, "reed", -44, -24, 36, kLeaf);
}

void cotton(Pen& pen)
{
    island(pen, rgb(0xC9A6F0));
    drawPlant(pen, "cotton", -30, -10, 52, rgb(0xB5E3FF));
    drawPlant(pen, "cotton", 31, -8, 48, rgb(0xFFF0B5));
    drawPlant(pen, "cotton", 0, -4, 84, kCandy);
    drawIcon(pen, "star", 14, -70, 6);
}

void drum(Pen& pen)
{
    drawPlant(pen, "pine", -32, -12, 74, darker(kLeaf, 0.2));
    drawPlant(pen, "pine", 34, -12, 62, darker(kLeaf, 0.1));
    island(pen);
    pen.pair([&] { pen.move(20, -4).line(8, -26).rope(kWood, 4, kLine); });
    pen.circle(0, -42, 26).ink(shaded(-68, -16, rgb(0xB5452F)), kLine);
    pen.circle(0, -42, 20).ink(shaded(-62, -22, kSand), 1.1);
    // Fourteen studs at steps of pi / 7 make one full turn. Their radius of 23 lies midway between
    // the skin's 20 and the drum's 26, so it has to move with them.
    for (int i = 0; i < 14; ++i)
        pen.circle(std::cos(i * M_PI / 7) * 23, -42 + std::sin(i * M_PI / 7) * 23, 1.2).fill(kGold);
    pen.star(0, -41, 12, 0.5).ink(shaded(-54, -30, kAlarm), 1);
    pen.pair([&] { pen.move(22, -78).line(9, -64).rope(kSand, 3, 1.1); });
}

void tower(Pen& pen)
{
    island(pen, kLilac);
    // Floors are 24 apart but their walls only 18 high, and the roof fills the rest. The lowest
    // wall spans -23 to -5 and its roof rises from -21 to -36; the next wall, -47 to -29, is drawn
    // later and covers the tip of that roof. The last roof ends at -84, right under the star at
    // -85.
    for (int floor = 0; floor < 3; ++floor) {
        const double half = 22 - floor * 5, foot = -5 - floor * 24;
        block(pen, -half, foot - 18, 2 * half, 18, kSand);
        drawLight(pen, 0, foot - 8, 16);
        pen.box(-half * 0.4, foot - 13, half * 0.8, 11, 3).ink(shaded(foot - 13, foot, kGold), 1);
        roof(pen, foot - 16, half + 14, 15, rgb(0x5F6FD8));
        pen.pair([&] { drawPaperLantern(pen, half + 11, foot - 10, 3.6, true); });
    }
    drawLight(pen, 0, -85, 16);
    drawIcon(pen, "star", 0, -85, 6.5);
}

void shore(Pen& pen)
{
    drawPlant(pen, "reed", -40, -20, 42, kLeaf);
    drawPlant(pen, "reed", 42, -18, 34, kLeaf);
    water(pen, -12, 53, 16);
    drawLanternPost(pen, 14, -20, true);
    drawBoat(pen, 0, -6, 66);
    fireflies(pen);
}

void falls(Pen& pen)
{
    drawPlant(pen, "rock", -24, -14, 62, kStone);
    drawPlant(pen, "rock", 26, -14, 54, kStone);
    water(pen, -10, 52, 14);
    pen.box(-14, -74, 28, 62, 7).ink(Paint::down(-74, -12, kWater, kPaper), kLine);
    // The outer streaks start 7 lower than the middle one, at -59 instead of -66, and all end at
    // -30, above the foam.
    for (const double x : {-7.0, 0.0, 7.0})
        pen.move(x, -66 + std::abs(x)).line(x, -30).stroke(kPaper.with(0.7), 1.5);
    // The foam comes after the fall and the water so that it hides the edge where they meet.
    puff(pen, 0, -15, 16, kPaper, 0.3);
    puff(pen, -26, -70, 11, kLeaf);
    puff(pen, 26, -63, 10, kLeaf);
    fireflies(pen);
}

void peak(Pen& pen)
{
    const auto mountain = [&](double x, double half, double h) {
        pen.polygon({{x - half, -6}, {x, -h}, {x + half, -6}}).ink(shaded(-h, 0, kStone), kLine);
        // A slope runs from -h to -6, so 34 percent of the way down it is also 34 percent of its
        // full half width out. That puts the corners of the snow exactly on the slopes: for half
        // 42 and h 76 they lie 14.28 from the middle at -52.2. The 6 here must match the foot of
        // the polygon above.
        const double cap = half * 0.34, y = -h + (h - 6) * 0.34;
        pen.polygon(
               {{x, -h}, {x + cap, y}, {x + cap / 2, y - 4}, {x, y + 2}, {x - cap / 2, y - 4}, {x - cap, y}})
            .ink(kPaper, 1.1);
    };
    mountain(24, 30, 56);
    // Drawn between the two mountains, so that the front one covers whatever of the flag falls
    // inside it.
    drawIcon(pen, "flag", -4, -82, 9);
    mountain(-10, 42, 76);
    drawPlant(pen, "pine", 36, 0, 30, kLeaf);
    drawPlant(pen, "pine", -42, 0, 24, kLeaf);
    puff(pen, 4, -8, 13, kPaper, 0.3);
}

void ladder(Pen& pen)
{
    puff(pen, 14, -72, 19, kCandy, 0.4);
    // Each rung is 9 higher and 3.4 further right, close to the rails' lean of 22 over 59. The
    // last rung starts at x 0 and height -67, where the left rail is at about -0.2. A change to
    // one slope needs the same change to the other.
    for (int rung = 0; rung < 6; ++rung)
        pen.move(-17 + rung * 3.4, -22 - rung * 9).line(-1 + rung * 3.4, -22 - rung * 9).rope(kGold, 2.2, 1);
    // The rails follow the rungs and cover their ends; the clouds drawn after them hide the feet
    // of the ladder.
    for (const double x : {-20.0, -4.0})
        pen.move(x, -14).line(x + 22, -73).rope(kGold, 2.8, 1.1);
    puff(pen, -14, -14, 23, kPaper, 0.4);
    puff(pen, 30, -12, 15, rgb(0xD8CCFF), 0.4);
    drawIcon(pen, "star", -32, -62, 7);
}

void cape(Pen& pen)
{
    water(pen, -6, 54, 12);
    drawPlant(pen, "rock", 0, -4, 34, kStone);
    pen.pair([&] {
        pen.polygon({{0, -72}, {54, -86}, {54, -58}})
            .fill(Paint::line({0, 0}, {54, 0}, {{0, kFlame}, {1, kFlame.with(0)}}));
    });
    pen.polygon({{-13, -24}, {-8, -66}, {8, -66}, {13, -24}}).ink(shaded(-66, -24, kPaper), kLine);
    // The band repeats the taper of the tower, whose half width is about 11.3 at -38 and 9.9 at
    // -50. New tower corners need new numbers here.
    pen.polygon({{-11.4, -38}, {-10, -50}, {10, -50}, {11.4, -38}}).ink(kAlarm, 1);
    block(pen, -7, -78, 14, 12, kGold);
    roof(pen, -77, 12, 11, kAlarm);
}

/// `goods` draws what is on the counter, around (0, 0).
void stall(Pen& pen, Colour awning, const std::function<void()>& goods)
{
    pen.oval(0, -1, 50, 6).fill(kInk.with(0.3));
    pen.box(-38, -66, 76, 44).ink(Paint::down(-66, -22, rgb(0xD9822F), kFlame), kLine);
    pen.pair([&] { block(pen, 36, -66, 5, 64, kWood); });
    // The goods come before the counter, which hides what hangs below its upper edge. That edge at
    // -27 is 13 in the goods' own coordinates, so a stick that ends at 14 disappears behind it.
    pen.apart([&] {
        pen.shift(0, -40);
        goods();
    });
    block(pen, -41, -24, 82, 22, awning);
    pen.star(0, -12, 7, 0.5).fill(kPaper.with(0.85));
    block(pen, -45, -27, 90, 5, kWood);
    // Stripes are 13 wide at the top and 16 at the foot, so six of them span -39 to 39 above and
    // -48 to 48 below, and neighbours share an edge. The first goes from -39..-26 down to
    // -48..-32.
    for (int stripe = 0; stripe < 6; ++stripe) {
        const double top = -39 + stripe * 13, foot = -48 + stripe * 16;
        // The arc starts where the line ends, at the right foot, and runs through its lowest point
        // at -60 back to the left foot, which gives the rounded hem.
        pen.move(top, -86).line(top + 13, -86).line(foot + 16, -68).arc(foot + 8, -68, 8, 0, M_PI).close();
        pen.ink(shaded(-86, -60, stripe % 2 ? kPaper : awning), 1.2);
    }
    pen.pair([&] { drawPaperLantern(pen, 47, -50, 6, true); });
}

void stallOfThree(Pen& pen, Colour awning, const std::function<void(double x, int i)>& piece)
{
    // Places the three pieces at x -23, 0 and 23 and passes the index on, so that each can differ.
    stall(pen, awning, [&] {
        for (int i = 0; i < 3; ++i)
            piece((i - 1) * 23, i);
    });
}

constexpr Colour kTrio[] = {kCandy, rgb(0xB5E3FF), rgb(0xFFF0B5)};

// The values are plain function pointers. The stalls can be written as lambdas here only because
// the outer ones capture nothing; the inner ones may capture the pen, since they go through
// std::function.
const std::map<std::string, void (*)(Pen&)> kLandmarks = {
    {"gate", gate},
    {"pond", pond},
    {"cotton", cotton},
    {"drum", drum},
    {"tower", tower},
    {"shore", shore},
    {"falls", falls},
    {"peak", peak},
    {"ladder", ladder},
    {"cape", cape},
    {"candy",
     [](Pen& pen) {
         stallOfThree(pen, kRose, [&](double x, int i) { drawPlant(pen, "cotton", x, 14, 29, kTrio[i]); });
     }},
    {"goldfish",
     [](Pen& pen) {
         stallOfThree(pen, kSky, [&](double x, int i) {
             pen.circle(x, 2, 10.5).ink(shaded(-8, 12, rgb(0xA8E2FF)), 1.1);
             goldfish(pen, x + 2, 2, -0.3 * i);
         });
     }},
    {"targets",
     [](Pen& pen) {
         stallOfThree(pen, kLeaf, [&](double x, int) {
             // The largest ring goes first, or it would cover the others. The radii are 10, 6.7
             // and 3.4, coloured alarm, paper, alarm.
             for (int ring = 0; ring < 3; ++ring)
                 pen.circle(x, 1, 10 - ring * 3.3).ink(ring % 2 ? kPaper : kAlarm, ring ? 0.4 : 1.1);
         });
     }},
    {"masks",
     [](Pen& pen) {
         constexpr const char* kMasks[] = {"fox", "panda", "cat"};
         stallOfThree(pen, kLilac,
                      [&](double x, int i) { drawHeadAt(pen, Creature(kMasks[i], "white", i), x, 3, 9); });
     }},
    {"lots",
     [](Pen& pen) {
         constexpr const char* kPrizes[] = {"gift", "capsule", "trophy"};
         stallOfThree(pen, kGold, [&](double x, int i) { drawIcon(pen, kPrizes[i], x, 2, 10); });
     }},
};

} // namespace

void drawLight(Pen& pen, double x, double y, double r, Colour colour, double strength)
{
    // The light falls to 40 percent of its strength at 45 percent of the radius and to nothing at
    // the rim, so the circle shows no edge. Strength 0.5 gives 0.5, 0.2 and 0.
    pen.circle(x, y, r).fill(
        Paint::round({x, y}, 0, r,
                     {{0, colour.with(strength)}, {0.45, colour.with(strength * 0.4)}, {1, colour.with(0)}}));
}

// The colour matters only when the lantern is lit; an unlit one is always dusk. The glow goes
// underneath and keeps drawLight's own default colour.
void drawPaperLantern(Pen& pen, double x, double y, double r, bool lit, Colour colour)
{
    if (lit) drawLight(pen, x, y, r * 3.4);
    // The body reaches 1.1 r up and down and this box 1.35 r, so after the body is drawn only 0.25
    // r shows at either end as caps.
    pen.box(x - r * 0.5, y - r * 1.35, r, r * 2.7, r * 0.15).fill(kInk);
    // The outline thins with small lanterns: r 3.6 gives about 0.8, while r 7 is held at 1.2.
    pen.oval(x, y, r * 0.92, r * 1.1)
        .ink(lit ? Paint::round({x, y}, 0, r * 1.15, {{0, kPaper}, {0.45, kFlame}, {1, colour}})
                 : shaded(y - r, y + r, kDusk),
             std::min(1.2, r * 0.22));
    for (const double rib : {-0.4, 0.4})
        pen.move(x - r * 0.8, y + r * rib).line(x + r * 0.8, y + r * rib).stroke(kInk.with(0.25), r * 0.1);
}

void drawLanternPost(Pen& pen, double x, double y, bool lit)
{
    pen.oval(x, y, 4, 1.5).fill(kInk.with(0.35));
    pen.move(x, y).line(x, y - 16).rope(lit ? kWood : darker(kWood, 0.5), 1.6, 0.9);
    // The lantern's lower cap reaches down to about y - 12 and so covers the top of the post at y
    // - 16.
    drawPaperLantern(pen, x, y - 19, 5.2, lit);
}

void drawLanternString(Pen& pen, Spot from, Spot to, int count, bool lit, double size)
{
    // A straight line plus a parabola that is 0 at both ends. The sag is greatest in the middle,
    // an eighth of the horizontal distance: 20 for points 160 apart.
    const auto at = [&](double t) {
        return Spot{from.x + (to.x - from.x) * t,
                    from.y + (to.y - from.y) * t + std::abs(to.x - from.x) * 0.5 * t * (1 - t)};
    };
    pen.move(from.x, from.y);
    for (int i = 1; i <= 16; ++i)
        pen.line(at(i / 16.0).x, at(i / 16.0).y);
    pen.trace(1);
    constexpr Colour kColours[] = {kAlarm, kGold, kRose, kMint};
    for (int i = 0; i < count; ++i) {
        // The half step keeps lanterns off the ends: four hang at 0.125, 0.375, 0.625 and 0.875.
        // With a count of 0 only the cord is drawn.
        const Spot hook = at((i + 0.5) / count);
        // A lantern with r 4.6 has its upper cap 6.2 above its middle, so hanging it 6 lower lets
        // the cap just touch the cord. Both numbers scale with size.
        drawPaperLantern(pen, hook.x, hook.y + 6 * size, 4.6 * size, lit, kColours[i % 4]);
    }
}

void drawPlant(Pen& pen, const std::string& kind, double x, double y, double size, Colour colour)
{
    const Colour line = mix(colour, kInk, 0.8);
    // A cloud returns before the shadow on the ground is drawn, because it does not stand there.
    if (kind == "cloud") return puff(pen, x, y - size * 0.3, size * 0.6, colour, 0.35);
    pen.oval(x, y, size * 0.28, size * 0.07).fill(kInk.with(0.25));
    if (kind == "pine") {
        for (int tier = 0; tier < 3; ++tier) {
            // The tiers go from the ground up, each over the tip of the one below. For size 100
            // their feet are 4, 28 and 52 above y and the last tip is at 100, which is the full
            // size.
            const double foot = y - size * (0.04 + tier * 0.24), half = size * (0.34 - tier * 0.075);
            pen.move(x - half, foot).line(x, foot - size * 0.48).line(x + half, foot);
            pen.curve(x + half / 2, foot + size * 0.06, x - half / 2, foot + size * 0.06, x - half, foot)
                .close();
            pen.fillKeep(shaded(foot - size * 0.48, foot, colour)).stroke(line, 1.2);
        }
    } else if (kind == "reed") {
        // The upright stalk is last and so in front. Its tip is at 0.85 of the size and its head
        // reaches 0.15 further, to the full height; the leaning ones end lower.
        for (const double lean : {-0.22, 0.2, 0.0}) {
            const double tipX = x + size * lean, tipY = y - size * (0.85 - std::abs(lean));
            // The same path is stroked twice, 3 wide in the dark colour and then 1.4 wide in the
            // light one, which leaves a dark edge of 0.8 on each side.
            pen.move(x + lean * 10, y).line(tipX, tipY).strokeKeep(line, 3).stroke(colour, 1.4);
            pen.oval(tipX, tipY, size * 0.06, size * 0.15, lean)
                .fillKeep(mix(kWood, colour, 0.3))
                .stroke(line, 1);
        }
    } else if (kind == "rock") {
        pen.polygon({{x - size * 0.48, y},
                     {x - size * 0.36, y - size * 0.6},
                     {x - size * 0.08, y - size * 0.92},
                     {x + size * 0.28, y - size * 0.78},
                     {x + size * 0.48, y}});
        pen.fillKeep(shaded(y - size, y, colour)).stroke(line, 1.2);
        pen.move(x + size * 0.02, y - size * 0.7)
            .line(x + size * 0.14, y - size * 0.25)
            .stroke(line.with(0.4), 1);
    } else {
        // Kinds not matched above come here, "round" and "cotton" among them; these two differ
        // only in the trunk.
        const Colour trunk = kind == "cotton" ? kSand : mix(kWood, colour, 0.35);
        pen.move(x, y).line(x, y - size * 0.5).rope(trunk, size * 0.08, 1);
        // The crown follows the trunk and hides its upper end: it reaches down to about 0.37 of
        // the size, while the trunk goes up to 0.5.
        puff(pen, x, y - size * 0.66, size * 0.34, colour);
    }
}

void drawFirework(Pen& pen, double x, double y, double r, Colour colour)
{
    drawLight(pen, x, y, r * 1.2, colour, 0.4);
    for (int i = 0; i < 28; ++i) {
        // Twenty-eight rays make a full turn, long and short in alternation. With r 100 a long ray
        // is a streak from 60 to 86 with a spark at 94, a short one a streak from 28 to 54 with a
        // spark at 62.
        const double dx = std::cos(i * M_PI / 14) * r, dy = std::sin(i * M_PI / 14) * r,
                     reach = i % 2 ? 0.62 : 0.94;
        pen.move(x + dx * (reach - 0.34), y + dy * (reach - 0.34))
            .line(x + dx * (reach - 0.08), y + dy * (reach - 0.08));
        pen.stroke(lighter(colour, i % 2 ? 0.6 : 0.15), r * 0.04);
        pen.circle(x + dx * reach, y + dy * reach, r * 0.04).fill(lighter(colour, 0.7));
    }
}

void drawStars(Pen& pen, double height, int seed)
{
    Scatter any(seed);
    // The number follows the area, so the density stays the same: 400 by 300 gives 230 stars. A
    // new size therefore changes the whole sky even with the same seed.
    for (int i = 0; i < int(pen.width() * height / 520); ++i) {
        // Each star takes three numbers in this order. Taking them in another order, or as
        // arguments of one call, where the order is not fixed, would change the picture a seed
        // gives.
        const double x = any(0, pen.width()), y = any(0, height), shine = any(0.3, 0.95);
        if (i % 11 == 0)
            pen.star(x, y, 3, 0.18, 4).fill(kPaper.with(shine));
        else
            pen.circle(x, y, 0.3 + shine * 0.5).fill(kPaper.with(shine));
    }
}

void drawMoon(Pen& pen, double x, double y, double r)
{
    drawLight(pen, x, y, r * 2.6, kFlame, 0.7);
    pen.circle(x, y, r).fill(Paint::down(y - r, y + r, kPaper, rgb(0xFFDF9A)));
    pen.circle(x + r * 0.35, y + r * 0.2, r * 0.18)
        .circle(x - r * 0.4, y - r * 0.3, r * 0.12)
        .fill(kBrass.with(0.3));
}

void drawLightBurst(Pen& pen, double x, double y, double reach, double strength)
{
    // Fourteen wedges, each 0.2 radians wide and about 0.45 apart, so the gaps are slightly wider
    // than the rays. They are collected and filled once after the loop.
    for (int i = 0; i < 14; ++i) {
        const double a = i * M_PI / 7 + 0.1;
        pen.polygon({{x, y},
                     {x + std::cos(a) * reach, y + std::sin(a) * reach},
                     {x + std::cos(a + 0.2) * reach, y + std::sin(a + 0.2) * reach}});
    }
    pen.fill(kPaper.with(strength));
}

void drawBoat(Pen& pen, double x, double y, double length)
{
    // The keel lies at y, while bow and stern rise to 1.4 h. For length 66, h is 11.2 and the ends
    // are 15.7 up.
    const double half = length / 2, h = length * 0.17;
    pen.move(x - half, y - h * 1.4)
        .curve(x - half * 0.4, y - h * 0.8, x + half * 0.4, y - h * 0.8, x + half, y - h * 1.4);
    pen.curve(x + half * 0.85, y - h * 0.3, x + half * 0.75, y, x + half * 0.6, y).line(x - half * 0.6, y);
    pen.curve(x - half * 0.75, y, x - half * 0.85, y - h * 0.3, x - half, y - h * 1.4).close();
    pen.ink(shaded(y - h * 1.4, y, kWood), kLine);
    pen.move(x - half * 0.74, y - h * 0.5).line(x + half * 0.74, y - h * 0.5).stroke(kGold, h * 0.1);
}

void drawLandmark(Pen& pen, const std::string& place, double x, double y, double scale)
{
    const auto found = kLandmarks.find(place);
    // This ends the program, so found can be used below without another check.
    if (found == kLandmarks.end()) content::fail("There is no landmark \"" + place + "\"");
    pen.apart([&] {
        // The shift comes before the zoom, so x and y stay in the caller's measure and only the
        // landmark is scaled.
        pen.shift(x, y).zoom(scale);
        found->second(pen);
    });
}

} // namespace art
