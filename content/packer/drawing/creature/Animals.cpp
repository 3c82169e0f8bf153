/*
 * Paints the heads and tails of animals from outlines written as text, with y growing downwards,
 * so that ears lie at negative y. Depth comes only from the order of the calls: a later piece
 * covers an earlier one, which is why ears go down before the skull that hides their feet. A table
 * ties an animal's name to its painters and colours. animalNamed() looks the name up, and head()
 * paints the head found there and then the headgear over it.
 */
#include "drawing/creature/Parts.h"

// Each animal's head, around its middle, and its tail, around its hip.

namespace art::creature {

namespace {

// The panda's ears and eye patches share it, whatever fur the creature has.
constexpr Colour kSoot = rgb(0x3A3550);

// The mouth goes 0.09 below `y` whatever the size, while the nose reaches down 0.09 times its
// size. At size 1.4 that is 0.126, past the mouth's spot, so the nose is painted second and lies
// on top.
void snout(Brush& b, double y, double size, Colour nose = kInk)
{
    mouth(b, y + 0.09);
    b.at({0, y}, size, 0, [&] {
        b.patch("M0 -.07 Q.13 -.08 .12 -.02 Q.07 .09 0 .09 |", nose);
        // Without an & the glint stays on one side of the nose.
        b.patch("O-.03 -.03 .035 .018", kPaper.with(0.7));
    });
}

void foxHead(Brush& b)
{
    constexpr Shape kEars = "M.18 -.68 Q.42 -1.3 .92 -1.5 Q1.08 -.9 .84 -.25 Z &";
    constexpr Shape kSkull =
        "M0 -.78 C.5 -.78 .82 -.5 .88 -.08 L1.18 .14 1 .26 1.1 .44 C.75 .62 .4 .84 0 .86 |";
    b.part(kEars, b.fur);
    // The oval is far larger than an ear's tip. Clipping leaves only the part inside the ears,
    // from the tip at -1.5 down to about -1.13.
    b.inside(kEars, [&] { b.patch("O1 -1.55 .45 .42 &", b.dark); });
    b.patch("M.42 -.68 Q.56 -1 .8 -1.12 Q.88 -.85 .76 -.48 Z &", b.light);
    b.part(kSkull, b.fur);
    // The cheeks run out to x = 1.3 and y = 1, past the skull's 1.18 and 0.86, so that the clip
    // gives them exactly the skull's edge. Only the upper curve of this patch is seen as its own
    // border.
    b.inside(kSkull, [&] { b.patch("M0 .2 C.2 .32 .3 .12 .55 .16 Q.9 .2 1.3 -.02 L1.3 1 0 1 |", b.light); });
    b.patch("O.3 -.38 .1 .06 &", b.light);
    eyes(b);
    snout(b, 0.28, 0.9);
}

void foxTail(Brush& b)
{
    constexpr Shape kTail =
        "M0 .1 C-.9 .55 -1.75 0 -1.62 -.8 Q-1.55 -1.3 -1.75 -1.6 C-.9 -1.5 -.6 -1 -.55 -.6 Q-.45 -.3 0 -.3 Z";
    b.part(kTail, b.fur);
    // The zigzag between x = -1.45 and -0.8 is the border of the light tip. The corners at x = -2
    // lie beyond the tail and are cut off.
    b.inside(kTail,
             [&] { b.patch("M-2 -.6 L-1.45 -.75 -1.3 -.6 -1.2 -.95 -.95 -.85 -.8 -1.3 -2 -2 Z", b.light); });
}

void catHead(Brush& b)
{
    b.part("M.25 -.68 Q.55 -1.05 .9 -1.14 Q1.02 -.7 .92 -.25 Z &", b.fur);
    b.patch("M.48 -.68 L.8 -.94 .82 -.48 Z &", kPink);
    b.part("M0 -.74 C.6 -.74 .98 -.4 1 .15 C1 .62 .55 .82 0 .82 |", b.fur);
    b.patch("M0 -.1 Q.14 .25 .4 .35 Q.5 .74 0 .76 |", b.light);
    // The & also lays the middle stripe onto itself. As both copies belong to one path that is
    // stroked once, the half-transparent colour does not get darker there.
    b.line("M0 -.7 L0 -.46 M.22 -.68 L.18 -.5 &", b.dark.with(0.6), 0.09);
    eyes(b);
    b.line("M.8 .24 L1.22 .14 M.8 .38 L1.2 .44 &", kInk, 0.04);
    snout(b, 0.25, 0.7, rgb(0xE0607E));
}

void catTail(Brush& b)
{
    b.rope("M0 0 C-1.3 .3 -.75 -.8 -1.15 -1.05 Q-1.45 -1.18 -1.48 -.85", b.fur, 0.22);
}

void wolfHead(Brush& b)
{
    constexpr Shape kSkull =
        "M0 -1 L.18 -.8 Q.75 -.66 .86 -.2 L1.12 -.04 .94 .1 1.2 .38 .9 .42 1 .72 .62 .66 Q.35 .98 0 .98 |";
    b.part("M.24 -.7 L.62 -1.44 Q.96 -.95 .86 -.25 Z &", b.fur);
    b.patch("M.44 -.7 L.62 -1.12 Q.76 -.85 .72 -.5 Z &", b.dark);
    b.part(kSkull, b.fur);
    b.inside(kSkull, [&] {
        b.patch("M0 .4 L.5 .28 .8 .1 1.3 .3 1.3 1 0 1 |", b.light);
        b.patch("M0 -1 L.3 -.8 .14 -.3 0 -.1 |", b.dark.with(0.55));
    });
    // It ends at y = 0.86, short of the chin at 0.98, so it needs no clip. The extra lightening
    // sets it off from the cheeks, which already have the plain belly colour.
    b.patch("M0 .08 Q.2 .1 .34 .5 Q.3 .86 0 .86 |", lighter(b.light, 0.5));
    eyes(b);
    snout(b, 0.38, 1.35);
    // snout() has put the mouth at 0.38 + 0.09 = 0.47, and the fangs start just below at about
    // 0.55. They are placed by hand and must move along when the snout does.
    b.part("M.13 .55 L.22 .54 .18 .68 Z &", kPaper);
}

void wolfTail(Brush& b)
{
    b.part("M0 -.3 Q-.7 -.3 -1 -.75 L-1.05 -.55 Q-1.4 -.7 -1.8 -.7 L-1.55 -.4 -1.72 -.3 -1.35 -.08 -1.45 .1 "
           "Q-.7 .45 0 .1 Z",
           b.fur);
    b.patch("M-1.72 -.66 L-1.25 -.56 -1.35 -.4 -1.2 -.25 -1.6 -.3 -1.5 -.42 Z", b.light);
}

void tigerHead(Brush& b)
{
    constexpr Shape kSkull =
        "M0 -.8 C.6 -.8 .94 -.5 .98 -.05 L1.16 .2 1.02 .28 1.1 .52 .88 .56 Q.55 .9 0 .9 |";
    b.part("O.7 -.7 .27 .27 &", b.dark);
    b.patch("O.7 -.68 .14 .14 &", b.light);
    b.part(kSkull, b.fur);
    b.inside(kSkull, [&] {
        b.patch("O.2 .52 .32 .3 O1 .7 .45 .42 &", b.light);
        // The side stripes start at x = 1.1 or more, so the clip lets them grow out of the skull's
        // edge. The middle ones are half wedges that become whole bands through the &.
        b.patch("M1.1 -.25 L.66 -.08 1.1 -.04 Z M1.15 .08 L.72 .18 1.15 .28 Z M0 -.72 L.42 -.64 0 -.57 Z M0 "
                "-.5 L.3 -.44 0 -.37 Z &",
                darker(b.fur, 0.78));
    });
    b.line("M0 -.8 L0 -.3", darker(b.fur, 0.78), 0.08);
    eyes(b);
    snout(b, 0.3, 1.25, rgb(0xB8465E));
}

void tigerTail(Brush& b)
{
    constexpr Shape kTail = "M0 0 C-1 .5 -1.7 0 -1.4 -.6 Q-1.25 -.95 -1.55 -1.15";
    b.rope(kTail, b.fur, 0.26);
    // Dashes and line caps are settings of the cairo context, so they are kept apart from whatever
    // is painted next.
    b.pen.apart([&] {
        // The bands are 0.26 wide, so round caps would lengthen each 0.11 dash by 0.13 at both
        // ends and close the gaps of 0.2. Butt caps keep them separate.
        cairo_set_line_cap(b.pen.dashes(0.11, 0.2).cairo(), CAIRO_LINE_CAP_BUTT);
        b.line(kTail, darker(b.fur, 0.78), 0.26);
    });
}

// Shared by bear and panda: a change here alters both heads.
constexpr Shape kBearSkull = "M0 -.8 C.55 -.8 .88 -.5 .98 .1 C1.08 .66 .55 .88 0 .88 |";

void bearHead(Brush& b)
{
    b.part("O.7 -.68 .3 .3 &", b.fur);
    b.patch("O.7 -.66 .16 .16 &", mix(b.light, kRose, 0.25));
    b.part(kBearSkull, b.fur);
    b.patch("O0 .45 .38 .32", b.light);
    eyes(b);
    snout(b, 0.3, 1.4);
}

void pandaHead(Brush& b)
{
    b.part("O.72 -.66 .32 .32 &", kSoot);
    b.part(kBearSkull, b.fur);
    b.patch("M.2 -.2 C.4 -.45 .75 -.15 .74 .16 C.7 .42 .1 .3 .2 -.2 Z &", kSoot);
    // The eyes get a light colour to show against the soot patches, which have to be down before
    // them.
    eyes(b, kPaper);
    snout(b, 0.34, 1.1);
}

void stubTail(Brush& b)
{
    b.part("O-.72 -.02 .24 .24", b.fur);
}

void rabbitHead(Brush& b)
{
    b.part("M.12 -.6 C0 -1.3 .25 -1.75 .52 -1.75 C.82 -1.6 .72 -1 .52 -.55 Z", b.fur);
    b.patch("M.28 -.7 Q.22 -1.35 .48 -1.52 Q.6 -1.2 .42 -.7 Z", kPink);
    // The ears differ, so each is written out instead of mirrored: this one bends over, from its
    // top near -1.5 to a tip at (-1.22, -0.95).
    b.part("M-.12 -.6 Q-.1 -1.35 -.5 -1.48 Q-1.05 -1.5 -1.22 -.95 Q-.85 -.88 -.62 -1.1 L-.52 -.55 Z", b.fur);
    b.patch("M-.28 -.7 Q-.26 -1.15 -.46 -1.25 L-.42 -.7 Z", kPink);
    b.part("M0 -.76 C.5 -.76 .76 -.45 .82 -.02 C1.1 .5 .6 .84 0 .84 |", b.fur);
    b.patch("O0 .46 .3 .24", b.light);
    eyes(b);
    snout(b, 0.25, 0.65, rgb(0xE0607E));
}

void puffTail(Brush& b)
{
    // All four ovals belong to one part, so the ink runs around the whole puff and not between the
    // balls.
    b.part("O-.8 -.1 .2 .2 O-.98 0 .18 .18 O-.8 .14 .2 .18 O-.62 0 .2 .2", kPaper);
}

void frogHead(Brush& b)
{
    // The bumps for the eyes are pieces of the skull's own shape, which joins them to it without a
    // line of ink.
    constexpr Shape kSkull = "O0 .18 1.1 .66 O.52 -.44 .38 .38 O-.52 -.44 .38 .38";
    b.part(kSkull, b.fur);
    b.inside(kSkull, [&] { b.patch("M0 .44 Q.6 .42 1.1 .15 L1.1 1 0 1 |", b.light); });
    // With closed eyes the white is left out and the fur shows as the lid.
    if (!b.who.eyesClosed) b.patch("O.52 -.45 .28 .29 &", kPaper);
    for (const double x : {-0.5, 0.5})
        eye(b, {x, -0.44}, 1);
    b.patch("O.78 .12 .16 .1 &", kRose.with(0.5));
    b.patch("O.1 0 .025 .035 &", kInk);
    // Only the width changes: the factor for y is 1, so the mouth keeps its height at 0.22 and its
    // lines keep their thickness.
    b.stretched({2.4, 1}, [&] { mouth(b, 0.22); });
}

void owlHead(Brush& b)
{
    b.part(
        "M0 -.72 Q.35 -.78 .6 -.72 Q.95 -.85 1.2 -1.18 L1.14 -.82 1.28 -.8 1.02 -.45 C1.2 .4 .75 .86 0 .86 |",
        b.fur);
    b.patch("O.44 .02 .52 .54 &", b.dark);
    // Both dark discs are down before either light one. The light discs reach x = 0.43 - 0.45 =
    // -0.02, just over the middle, so they join there and the dark shows only as a rim around the
    // pair.
    b.patch("O.43 .03 .45 .47 &", b.light);
    for (const double x : {-0.42, 0.42})
        eye(b, {x, 0.02}, 1.42);
    b.part("M0 -.05 Q.3 -.6 1.1 -.92 Q.75 -.45 .3 -.36 Z &", mix(b.fur, kPaper, 0.45));
    b.part("M0 .08 Q.15 .12 .13 .28 Q.08 .48 0 .58 |", kGold);
}

void fanTail(Brush& b)
{
    b.part("M0 -.3 L-1.1 -.25 Q-1.3 -.05 -1 .02 Q-1.2 .28 -.85 .28 Q-.85 .5 -.55 .4 L0 .2 Z",
           darker(b.fur, 0.2));
}

void chickHead(Brush& b)
{
    // The tuft stands on y = -0.7 and the skull's top is at -0.78, so its foot disappears under
    // the skull painted next.
    b.part("M-.12 -.7 Q-.45 -.95 -.3 -1.12 Q-.1 -1.05 0 -.92 Q0 -1.25 .22 -1.22 Q.26 -1.05 .18 -.9 L.42 -.95 "
           ".2 -.7 Z",
           b.fur);
    b.part("M0 -.78 C.55 -.78 .88 -.4 .9 .1 L1.02 .3 .86 .36 .9 .54 .7 .56 Q.45 .84 0 .84 |", b.fur);
    eyes(b);
    beak(b, 0.27, 1.05);
}

void chickTail(Brush& b)
{
    b.part("M0 -.2 Q-.7 -.2 -.95 -.62 L-1 -.32 -1.2 -.35 -1.02 -.08 -1.14 0 Q-.6 .35 0 .2 Z", b.fur);
}

void penguinHead(Brush& b)
{
    b.part("M.5 -.5 L1.12 -.78 .98 -.52 1.26 -.46 .98 -.3 1.12 -.14 .7 -.15 Z &", kGold);
    b.part("M0 -.88 C.55 -.88 .88 -.45 .92 .15 C.95 .65 .5 .86 0 .86 |", b.fur);
    b.patch("M0 -.08 C.15 -.6 .72 -.5 .76 .1 C.8 .6 .4 .8 0 .8 |", kPaper);
    eyes(b);
    beak(b, 0.3, 1.3);
}

void sheepHead(Brush& b)
{
    // The wool is paper with a tenth of the cloth's colour in it. On this head the fur colour
    // serves for the face alone.
    const Colour wool = mix(kPaper, b.cloth, 0.1);
    b.part("O0 -.7 .42 .36 O.5 -.58 .38 .36 O.8 -.2 .33 .33 O.84 .25 .3 .3 O.62 .6 .3 .28 &", wool);
    b.part("M0 -.55 C.55 -.55 .76 -.2 .74 .2 C.7 .65 .35 .84 0 .84 |", b.fur);
    // This second layer of wool has to follow the face, as it hides the face's upper edge at
    // -0.55.
    b.part("O0 -.52 .26 .22 O.34 -.54 .22 .19 &", wool);
    b.rope("M.68 -.6 C1.25 -.8 1.35 -.05 1 -.02 C.8 -.02 .8 -.3 1 -.3 &", rgb(0xE5B268), 0.2);
    eyes(b);
    snout(b, 0.3, 0.7, rgb(0xB8607A));
}

void deerHead(Brush& b)
{
    constexpr Shape kSkull = "M0 -.78 C.55 -.78 .84 -.45 .82 .02 C.8 .5 .35 .94 0 .94 |";
    constexpr Shape kSpikes = "M.3 -.7 Q.34 -1.05 .5 -1.25 M.36 -.98 L.62 -1.02 &";
    constexpr Shape kAntlers =
        "M.3 -.7 Q.4 -1.15 .95 -1.25 L1.15 -1.5 M.45 -1.05 L.36 -1.48 M.75 -1.2 L.74 -1.58 &";
    // A rarity above 1 earns branching antlers, anything else plain spikes. Both begin at (0.3,
    // -0.7), where the skull painted later covers their roots.
    b.rope(b.who.rarity > 1 ? kAntlers : kSpikes, kBone, 0.12);
    b.part("M.7 -.5 Q1.05 -.78 1.38 -.58 Q1.15 -.15 .74 -.2 Z &", b.fur);
    b.patch("M.85 -.42 Q1.05 -.6 1.22 -.53 Q1.05 -.32 .85 -.32 Z &", kPink);
    b.part(kSkull, b.fur);
    b.inside(kSkull,
             [&] { b.patch("O0 .7 .4 .42 O.4 0 .26 .29 O.3 -.52 .06 .06 O0 -.6 .06 .06 &", b.light); });
    eyes(b);
    snout(b, 0.42, 1.05);
}

void deerTail(Brush& b)
{
    b.part("M-.3 0 Q-.55 -.45 -.98 -.48 Q-.95 .1 -.3 .2 Z", b.light);
}

// Gives the frog a tail painter that can be called like the others, instead of a null pointer.
void noTail(Brush&) {}

constexpr auto kWings = Animal::Limbs::Wings;

// An entry holds the head, the tail, the colours as 0xRRGGBB and, for the birds, the limbs; the
// others leave the limbs at their default. The keys are the exact words looked up, so a new animal
// needs its entry here.
const std::map<std::string, Animal> kAnimals = {
    {"fox", {foxHead, foxTail, {0xE9B44C, 0xF58535, 0x9FB6D9}}},
    {"cat", {catHead, catTail, {0xF3B25E, 0x8E8AA6, 0xF6E3C5}}},
    {"wolf", {wolfHead, wolfTail, {0x8B98B5, 0x6B729E, 0xC8D0E2}}},
    {"tiger", {tigerHead, tigerTail, {0xFFA23E, 0xF7E6CF}}},
    {"bear", {bearHead, stubTail, {0x8C6650, 0xB5743F, 0xE8DCC8}}},
    {"panda", {pandaHead, stubTail, {0xFFF8EE}}},
    {"rabbit", {rabbitHead, puffTail, {0xFBEFE6, 0xD9C3F0, 0xD8AC7C}}},
    {"sheep", {sheepHead, puffTail, {0xF1DCC4, 0xE7B79A}}},
    {"deer", {deerHead, deerTail, {0xC98850, 0xA86E4C, 0xE3C49C}}},
    {"frog", {frogHead, noTail, {0x3FB7A8, 0x6CCB5F}}},
    {"owl", {owlHead, fanTail, {0x9A7B5C, 0x6F7FB8, 0xC9A878}, kWings}},
    {"chick", {chickHead, chickTail, {0xFFD64D}, kWings}},
    {"penguin", {penguinHead, fanTail, {0x3E5C96, 0x4A4560, 0x4F99C9}, kWings}},
    {"dragon", {dragonHead, dragonBack, {}}},
};

} // namespace

// The reference points into the table and stays valid while the program runs. A name without an
// entry ends in unknownWord().
const Animal& animalNamed(const std::string& name)
{
    return named(kAnimals, name);
}

void head(Brush& b)
{
    animalNamed(b.who.animal).head(b);
    headgear(b);
}

} // namespace art::creature
