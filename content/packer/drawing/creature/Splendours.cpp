/*
 * Paints the scenery around a creature, with the spot it stands on at the origin and negative y
 * above. A name selects one scene; ornaments is the plainer setting for those without a name.
 * Scenes are composed of shared pieces: a glow and an arc around one fixed centre, and a cloud or
 * crag as ground. They go from the glow at the back to the ground in front, and the figure is
 * painted over them afterwards.
 */
#include "drawing/creature/Parts.h"

#include <cmath>

// What stands behind and below the rarest units and the bosses, each its own.

namespace art::creature {

namespace {

// The middle of glows and arcs, 2.6 above the ground. Some shapes below repeat this -2.6 as text,
// so they do not follow a change here.
constexpr Spot kHeart{0, -2.6};

/// Runs `steps` at even places on an arc over the heart, each turned outwards.
void around(Brush& b, int count, double r, double spread, const Brush::Steps& steps)
{
    // Count must be at least 2, because the places are spread over count - 1 gaps. Spread is the
    // angle from straight up to either end: 4 places with 1.35 lie at -1.35, -0.45, 0.45 and 1.35.
    for (int i = 0; i < count; ++i) {
        const double angle = spread * (2.0 * i / (count - 1) - 1);
        // Angle 0 is straight above the heart. Since each place is turned by its own angle,
        // negative y in `steps` points away from the heart.
        b.at({kHeart.x + r * std::sin(angle), kHeart.y - r * std::cos(angle)}, 1, angle, steps);
    }
}

void aura(Brush& b, Colour colour)
{
    b.shine(kHeart.x, kHeart.y, 2.45, colour.with(0.75));
}

void cloud(Brush& b, Colour colour)
{
    b.part("O0 .05 1 .32 O.8 -.05 .55 .36 O1.45 0 .48 .3 O1.9 .08 .3 .18 &", colour);
    b.line("M1.1 .05 C1.1 -.2 1.5 -.2 1.45 .05 &", darker(colour, 0.25));
}

void crag(Brush& b, Colour colour)
{
    b.part("M0 -.2 L1.3 -.2 1.55 -.7 1.75 -.25 2 -.42 2.15 .15 1.4 .38 0 .42 |", colour);
}

void blaze(Brush& b)
{
    constexpr Shape kFire =
        "M0 -5.2 Q.25 -4.5 .8 -4.2 L1.15 -4.85 Q1.35 -4.2 1.75 -3.8 L2.1 -4.2 C2.6 -2.6 2.3 -1 1.5 0 L0 0 |";
    aura(b, kAlarm);
    b.patch(kFire, Paint::down(-5.2, 0, rgb(0xFF7A35), rgb(0xB8203A)));
    // The same flame again, shrunk towards the origin: its foot stays at y = 0 while its tip drops
    // from -5.2 to about -4.47, so the darker flame shows as a rim.
    b.stretched({0.76, 0.86}, [&] { b.patch(kFire, Paint::down(-4.4, 0, rgb(0xFFE58A), rgb(0xFF7A35))); });
    crag(b, rgb(0x5A3040));
    b.line("M.3 .3 L.7 .12 1.1 .25 1.5 0 1.85 .1 &", kBeak, 0.07);
}

void tide(Brush& b)
{
    aura(b, kSky);
    b.part("M2 0 C2.7 -2.5 2 -4.9 0 -4.9 C-1.1 -4.9 -1.8 -4.3 -1.6 -3.6 C-1 -4.3 1.2 -4.4 1.2 -2 L.8 0 Z",
           rgb(0x2F7FE0));
    b.line("M1.9 -1 C2.2 -2.8 1.6 -4.3 .4 -4.55 M1.55 -1.6 Q1.7 -3.2 1 -3.9", kIce, 0.07);
    // The foam follows the curl of the wave and covers its edge.
    b.part("O-1.6 -3.8 .26 .26 O-1.5 -4.25 .32 .3 O-1.1 -4.6 .34 .3 O-.55 -4.8 .34 .26 O0 -4.88 .3 .18",
           kPaper);
    b.part("O-2.05 -3.2 .1 .1 O-2.15 -4.3 .08 .08", kIce);
    // The water on the ground comes last so that it hides the foot of the wave.
    b.part("M0 -.2 Q.6 -.1 .9 -.4 Q1.1 -.1 1.6 -.2 Q2 -.3 2.1 -.7 C2.5 .2 1.6 .4 0 .42 |", rgb(0x4FC3F0));
    b.line("M.3 .2 Q.7 .3 1 .12 M1.4 .15 Q1.8 .15 2 -.1 &", kPaper, 0.07);
}

void oldTree(Brush& b)
{
    aura(b, kMint);
    b.part("M0 -3.5 L1.5 -3.7 1.05 -2.6 Q.9 -.5 2.1 .15 L1.2 .12 1.1 .4 .4 .25 0 .42 |", rgb(0x7C5238));
    // The leaves reach down over the top of the trunk, so they have to follow it.
    b.part("O0 -4.5 .95 .62 O1.05 -4.15 .8 .6 O1.7 -3.5 .62 .52 O.7 -3.4 .8 .6 &", rgb(0x2E9457));
    b.patch("O0 -4.7 .55 .25 O1.15 -4.35 .42 .2 O1.8 -3.68 .3 .15 &", kLeaf);
    b.patch("O.6 -4.5 .08 .08 O1.6 -3.3 .08 .08 O1.95 -2.4 .06 .06 O1.6 -1.2 .05 .05 &", kBone);
    b.rope("M-1.6 0 L-1.6 -.3", kPaper, 0.13);
    b.part("M-1.92 -.3 Q-1.6 -.85 -1.28 -.3 Z", kAlarm);
}

void sunrise(Brush& b)
{
    aura(b, kBone);
    // Each ray starts 1.5 from the heart, inside the disc of radius 1.65 painted next, so the disc
    // hides the blunt ends.
    around(b, 11, 1.6, 2, [&] { b.part("M0 -.8 L.2 0 0 .1 |", kGold); });
    b.part("O0 -2.6 1.65 1.65", rgb(0xFFEFB0));
    b.line("O0 -2.6 1.45 1.45", kAlarm, 0.08);
    b.rope("M1 -1.9 C2.4 -2 1.3 -1 2.1 -.7 &", kRose, 0.16);
    cloud(b, kPaper);
}

void eclipse(Brush& b)
{
    aura(b, rgb(0xC77BFF));
    b.shine(0, -3.1, 2.15, kBone);
    b.part("O0 -3.1 1.75 1.75", kBone);
    // The dark disc is smaller than the bright one but off its centre by about 0.29. That leaves a
    // crescent up to 0.39 wide at the lower left; on the other side it would stick out by 0.19 and
    // is cut off.
    b.inside("O0 -3.1 1.75 1.75",
             [&] { b.patch("O.25 -3.25 1.65 1.65", Paint::down(-4.9, -1.4, kInk, rgb(0x8A2E7A))); });
    b.star(-1.85, -4.4, 0.22, kGold);
    b.star(1.9, -4.2, 0.16, kGold);
    crag(b, rgb(0x6A5AB8));
}

void treasure(Brush& b)
{
    aura(b, kGold);
    // The fans go before the heap.
    around(b, 7, 1.2, 1.35, [&] {
        b.part("M0 -1.2 L.5 -1.05 .2 .4 0 .4 |", rgb(0xD8353F));
        b.part("O0 -.75 .17 .24", kGold);
    });
    b.part("M0 -.3 Q1.4 -.7 2.15 .2 Q1.2 .42 0 .42 |", rgb(0xF0A020));
    b.part("O.3 .22 .26 .11 O1.05 .14 .26 .11 O1.75 .1 .26 .11 O1.45 -.22 .24 .11 &", rgb(0xFFE27A));
}

void highSky(Brush& b)
{
    aura(b, kIce);
    double r = 2.15;
    for (const Colour colour : {kRose, kGold, kMint, kSky}) {
        // The angles run over the top, with both ends a little below the centre. Bands are 0.17
        // wide but only 0.16 apart, and this small overlap keeps gaps from showing between them.
        b.pen.clear().arc(0, -2.75, r, M_PI * 0.85, M_PI * 2.15).stroke(lighter(colour, 0.25), 0.17);
        r -= 0.16;
    }
    b.part("O1.85 -1.7 .42 .26 O1.55 -1.55 .4 .22 &", kPaper);
    cloud(b, lighter(kIce, 0.5));
}

void snore(Brush& b)
{
    // Scenes can call this unconditionally: nothing is drawn while the creature is awake. They
    // call it last to keep the letters on top.
    if (b.who.eyesClosed)
        b.rope("M1.2 -4.15 L1.45 -4.15 1.2 -3.88 1.45 -3.88 M1.65 -4.65 L2 -4.65 1.65 -4.28 2 -4.28", kPaper,
               0.07);
}

void dream(Brush& b)
{
    b.rope("M-1.9 -.8 C-.6 -1.6 -2.6 -2.8 -1.6 -3.9 C-.8 -4.8 .8 -4.8 1.5 -3.7 C2.4 -2.4 1 -1.6 2 -.7",
           rgb(0xD9B8FF), 0.26);
    around(b, 4, 2.1, 1.5, [&] { b.star(0, 0, 0.2, kGold); });
    b.part("M0 -.2 L.5 -.3 .7 -.1 1.4 -.35 1.35 -.02 1.9 0 Q1.2 .42 0 .4 |", kPink);
    snore(b);
}

void swamp(Brush& b)
{
    // The reeds start at y = 0, and the water painted after them covers their feet.
    b.rope("M1.7 0 Q1.75 -1.5 2 -2.8 M1.5 0 Q1.4 -2 1.55 -3.3 &", kLeaf, 0.07);
    b.rope("M1.98 -2.7 L2.08 -3.2 M1.55 -3.2 L1.6 -3.7 &", kWood, 0.2);
    b.part("O0 .02 2.2 .4", rgb(0x6A4FB0));
    b.part("O0 -.02 1.7 .26", rgb(0x2E9457));
    snore(b);
}

void floss(Brush& b)
{
    b.part("O0 -3.7 1 .8 O1.05 -3.2 .8 .75 O1.55 -2.2 .72 .72 O1.5 -1.15 .75 .7 O0 -1.8 1.4 1.6 &", kPink);
    b.line("M1.3 -3.2 Q1.6 -3.4 1.55 -3 M1.7 -1.3 Q2.05 -1.4 1.9 -1 &", kPaper, 0.07);
    cloud(b, rgb(0xCDE8FF));
    snore(b);
}

void thunderDrums(Brush& b)
{
    b.rope("O0 -2.5 1.85 1.85", kGold, 0.12);
    // The radius equals that of the ring, so the drums sit on it. The inner at() is there only for
    // the size, as around() places everything at size 1.
    around(b, 6, 1.85, 1.9, [&] { b.at({0, 0}, 0.68, 0, [&] { held(b, "drum"); }); });
    cloud(b, kLilac);
}

void sleeplessNight(Brush& b)
{
    b.part("O0 -4 1.1 .7 O1.2 -3.7 .8 .6 O1.7 -3.1 .55 .45 O0 -3 1.4 .9 &", kDusk);
    // The first entry names its type so that the list's type can be worked out; the others follow
    // it.
    for (const Spot spot : {Spot{-1.9, -3.9}, {-0.9, -4.6}, {1.2, -4.4}, {1.95, -3.3}})
        b.star(spot.x, spot.y, 0.22, kGold);
    b.part("M0 -.25 L1.7 -.25 2.2 -.5 2 .1 1.5 .15 1.5 .4 0 .4 |", rgb(0xB8452E));
}

void starClouds(Brush& b)
{
    around(b, 7, 2.15, 1.9, [&] { b.star(0, 0, 0.26, kGold); });
    cloud(b, kPaper);
    snore(b);
}

void daybreak(Brush& b)
{
    b.part("O0 -1.6 2.1 2.1", kBeak);
    // The rays circle the heart at y -2.6, not the disc's own centre at -1.6, which sets them off
    // well above its rim.
    around(b, 5, 2.6, 1.2, [&] { b.rope("M0 0 L0 -.5", kGold, 0.2); });
    cloud(b, kPink);
    snore(b);
}

/// The frogs that are meant to be eaten come served.
void dish(Brush& b)
{
    b.part("M0 -.2 Q1.3 -.25 1.6 -.1 Q1.3 .25 0 .28 |", b.who.rarity >= 2 ? kSteel : kPaper);
}

void cushion(Brush& b)
{
    // A creature with a named splendour does not get the ornaments from the figure, so this scene
    // asks for them itself.
    ornaments(b);
    b.part("M0 -.3 L1.6 -.35 Q1.5 -.05 1.7 .22 Q.8 .38 0 .35 |", rgb(0xD8353F));
    b.part("O1.72 .22 .12 .12 O1.62 -.36 .1 .1 &", kGold);
}

const std::map<std::string, Part> kSplendours = {
    {"blaze", blaze},
    {"tide", tide},
    {"old tree", oldTree},
    {"sunrise", sunrise},
    {"eclipse", eclipse},
    {"treasure", treasure},
    {"high sky", highSky},
    {"dream", dream},
    {"swamp", swamp},
    {"floss", floss},
    {"thunder drums", thunderDrums},
    {"sleepless night", sleeplessNight},
    {"star clouds", starClouds},
    {"daybreak", daybreak},
    {"dish", dish},
    {"cushion", cushion},
};

} // namespace

void splendour(Brush& b)
{
    // Expects a name from the table; the figure tests for an empty one before it calls this.
    named(kSplendours, b.who.splendour)(b);
}

void ornaments(Brush& b)
{
    b.shine(kHeart.x, kHeart.y, 1.9, b.glow.with(0.35));
    b.line("O0 -2.6 1.62 1.62", kGold, 0.07);
    // The radius matches the ring above, which puts the four gems on its line. Change both
    // together.
    around(b, 4, 1.62, 1.35, [&] { b.part("M0 -.26 L.14 0 0 .26 |", b.glow); });
    b.sparkle(-1.75, -3.85, 0.2, kBone);
    b.sparkle(1.85, -0.9, 0.16, kBone);
}

} // namespace art::creature
