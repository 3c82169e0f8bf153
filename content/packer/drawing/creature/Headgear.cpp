/*
 * Draws what a creature wears on its head, chosen from a table by the name in its gear. Each
 * routine works in the head's frame, with the middle of the head at the origin and negative y
 * above it, and keeps no state of its own. Within a routine the order of the calls is the order of
 * the layers, from back to front. A few routines are built from others, so changing nightcap,
 * crown or goggles changes those too.
 */
#include "drawing/creature/Parts.h"

namespace art::creature {

namespace {

void headband(Brush& b)
{
    // The loose ends trail to the left, behind a head that looks to the right, and go first so
    // that the band can lie over their knot.
    b.part("M-.8 -.4 Q-1.15 -.8 -1.5 -.62 Q-1.25 -.4 -.9 -.36 Q-1.3 -.3 -1.4 0 Q-1 -.05 -.8 -.3 Z", b.trim);
    b.part("M0 -.7 Q.5 -.68 .8 -.52 L.88 -.3 Q.5 -.46 0 -.46 |", b.trim);
    // In the cloth's colour, since the band already has the trim's.
    b.emblem(0, -0.58, 0.11, b.cloth);
}

void twistedBand(Brush& b)
{
    b.rope("M0 -.6 Q.5 -.6 .86 -.38 &", kPaper, 0.18);
    b.line("M-.6 -.44 L-.5 -.6 M-.25 -.52 L-.12 -.66 M.12 -.52 L.28 -.64", b.cloth, 0.07);
    // The knot follows the stripes so that none of them runs across it.
    b.part("M.6 -.5 L.62 -.98 .82 -.9 .72 -.56 1.14 -.72 1.16 -.5 Z", kPaper);
}

void kerchief(Brush& b)
{
    b.part("M-.8 -.35 L-1.3 -.45 -1.1 -.2 -1.25 .08 Z", b.trim);
    b.part("M0 -.9 Q.75 -.88 .92 -.28 Q.5 -.46 0 -.46 |", b.trim);
    b.patch("O0 -.7 .06 .06 O.36 -.62 .06 .06 O.66 -.52 .05 .05 &", b.cloth);
}

void helmet(Brush& b)
{
    // The plume goes first, so the bowl hides its lower edge.
    b.part("M0 -.95 C-.1 -1.6 -.9 -1.6 -1.2 -.95 Q-.9 -1.1 -.75 -1 Q-.4 -1.2 -.2 -.9 Z", kAlarm);
    b.part("M0 -1.02 Q.95 -.95 1 .25 L.8 .3 Q.8 -.35 0 -.35 |", kSteel);
    b.part("M0 -.85 L.88 -.58 .86 -.34 0 -.32 |", lighter(kSteel, 0.4));
    // The slots must follow the brighter brow plate, which would otherwise cover them.
    b.line("M.14 -.66 L.14 -.46 M.36 -.6 L.36 -.45 M.58 -.55 L.58 -.44 &");
}

void warHelmet(Brush& b)
{
    b.part("M0 -1 Q.75 -.98 .88 -.5 L1.32 0 .98 .12 Q.8 -.42 0 -.4 |", b.cloth);
    b.line("M.9 -.36 L1.16 -.04 &", kGold, 0.07);
    // The crest reaches down to y -.5, in front of the bowl, whose middle runs from -1 to -.4; the
    // round badge then sits where crest and bowl overlap.
    b.part("M0 -.5 Q.85 -.7 .85 -1.7 Q.55 -1 0 -.85 |", kGold);
    b.part("O0 -.68 .17 .17", kAlarm);
}

void ninjaMask(Brush& b)
{
    b.part("M-.8 .4 Q-1.2 .05 -1.55 .2 L-1.3 .38 -1.5 .62 Q-1.1 .7 -.8 .55 Z", b.trim);
    // Cloth below and plate above leave the middle of the face free from y -.36 to .18.
    b.part("M0 .18 Q.5 .34 1 .22 Q.9 .85 0 1 |", b.trim);
    b.line("M-.45 .52 Q0 .7 .45 .52", darker(b.trim, 0.4));
    b.part("M0 -.62 L.26 -.6 .26 -.38 0 -.36 |", kSteel);
}

void hood(Brush& b)
{
    // One outline: up over the head from the left and down to the right, then back along a lower
    // arch. The space under that arch stays open for the face.
    b.part("M-1.08 .5 C-1.3 -.6 -.6 -1.05 -.3 -1.5 C.5 -1.3 1.3 -.6 1.08 .5 Q.95 -.45 0 -.5 Q-.95 -.45 -1.08 "
           ".5 Z",
           b.cloth);
    b.line("M0 -.6 Q.85 -.58 1.03 .05 &", b.trim, 0.07);
    b.emblem(0, -0.92, 0.17, b.trim);
}

void flower(Brush& b)
{
    // The frame tilts the blossom as a whole; its petals are set around (0, 0), which is why the
    // centre needs no place of its own.
    b.at({-0.68, -0.58}, 1, 0.3, [&] {
        b.part("O0 -.2 .14 .14 O.19 -.06 .14 .14 O.12 .16 .14 .14 &", b.trim);
        b.part("O0 0 .07 .07", kGold);
    });
}

void wreath(Brush& b)
{
    b.rope("M0 -.72 Q.5 -.72 .8 -.52 &", kLeaf, 0.12);
    // Each blossom has a light centre at the same place in the next call, so move the two
    // together.
    b.part("O0 -.76 .16 .16 O.4 -.72 .13 .13 O.72 -.58 .12 .12 &", kRose);
    b.patch("O0 -.76 .06 .06 O.4 -.72 .05 .05 O.72 -.58 .05 .05 &", kBone);
    b.rope("O0 -1.32 .55 .13", kGold, 0.08);
}

void crown(Brush& b)
{
    b.part("M0 -1.32 L.2 -1 .48 -1.2 .4 -.7 Q.2 -.76 0 -.76 |", kGold);
    b.part("O0 -.92 .06 .07", b.cloth);
}

void sunDiadem(Brush& b)
{
    b.part("M0 -1.5 L.14 -1 .42 -1.28 .38 -.88 .72 -.95 .56 -.58 0 -.52 |", kGold);
    b.part("O0 -.78 .15 .17", b.trim);
}

void iceCrown(Brush& b)
{
    b.part("M0 -1.45 L.15 -.9 .36 -1.12 .38 -.62 0 -.42 |", kIce);
    b.line("M0 -1.25 L0 -.55", kPaper);
}

void fireTuft(Brush& b)
{
    // Borrows the flame that is also available to the weapons, shrunk to 0.72 and set on top of
    // the head.
    b.at({0, -0.62}, 0.72, 0, [&] { flame(b); });
}

void goggles(Brush& b)
{
    b.rope("M0 -.62 Q.55 -.62 .84 -.42 &", kWood, 0.1);
    // The rims are full discs, and the smaller glass painted on them leaves a ring about 0.1 wide.
    b.part("O.28 -.62 .25 .23 &", b.trim);
    b.part("O.28 -.62 .14 .13 &", kIce);
}

void sprout(Brush& b)
{
    b.part("M0 -.95 Q.1 -1.4 .6 -1.3 Q.5 -.9 0 -.95 Z M0 -.95 Q-.45 -.9 -.48 -1.22 Q-.1 -1.28 0 -.95 Z",
           kLeaf);
    // The stem follows the leaves and ends at y -.95, the point where both of them start, so it
    // covers their joint.
    b.rope("M0 -.55 L0 -.95", kLeaf, 0.07);
}

void ribbonBow(Brush& b)
{
    b.at({0.1, -0.76}, 1, 0.15, [&] {
        b.part("M0 0 C.3 -.45 .62 -.35 .58 0 C.6 .3 .3 .3 0 0 Z &", b.trim);
        b.part("O0 0 .12 .13", b.trim);
    });
}

/// Worn on the side of the head.
void festivalMask(Brush& b)
{
    // The mask is a whole face drawn around its own middle, 2.1 high from y -1.15 to .95; half
    // size makes it 1.05. Its features need no adjusting when it is moved or turned here.
    b.at({-0.62, -0.62}, 0.5, -0.45, [&] {
        b.part("M0 -.65 L.3 -.62 .75 -1.15 .85 -.3 Q.85 .4 0 .95 |", kPaper);
        b.line("M.22 -.02 Q.42 -.26 .64 -.1 &", kInk, 0.12);
        b.line("M.3 .3 L.6 .22 M.62 -.8 L.62 -.55 M0 -.5 L0 -.3 &", kAlarm, 0.13);
        b.patch("O0 .58 .1 .09", kInk);
    });
}

void nightcap(Brush& b)
{
    // Named because it serves twice, as the cap and as the limit for its stripes.
    constexpr Shape kCap =
        "M.8 -.55 C.6 -1.3 -.2 -1.5 -.8 -1.25 Q-1.3 -1 -1.32 -.35 Q-1.05 -.75 -.8 -.7 L-.8 -.55 Z";
    b.part(kCap, b.cloth);
    b.inside(kCap, [&] {
        // The stripes run past the cap's edge at the top and are cut off there, so they need not
        // follow its curve.
        b.line("M.5 -1.3 L.15 -.6 M0 -1.5 L-.3 -.6 M-.6 -1.4 L-.7 -.6 M-1.3 -1 L-.9 -.7", b.trim, 0.15);
    });
    // Covers the lower edge of the cap and the ends of the stripes.
    b.rope("M0 -.68 Q.5 -.68 .8 -.52 &", kPaper, 0.2);
    b.shine(-1.3, -0.15, 0.36, kGold.with(0.5));
    b.part("M-1.32 -.3 L-1.1 .16 -1.24 .1 -1.32 .22 -1.4 .1 -1.54 .16 Z", rgb(0xFFE14D));
    b.part("O-1.32 -.3 .13 .13", rgb(0xFFE14D));
    // The bubble below belongs to a sleeper; awake, the creature wears the cap without it.
    if (!b.who.eyesClosed) return;
    b.patch("O.42 .42 .24 .22", kIce.with(0.7));
    b.line("O.42 .42 .24 .22 M.36 .3 L.3 .36", kPaper, 0.04);
}

/// A boss sleeps in state.
void crownedNightcap(Brush& b)
{
    nightcap(b);
    // The crown's own shape is made for a bare head, with its base near y -.7. Scaled and moved it
    // comes to about -0.3 - 0.7 * 1.05 = -1.04, on top of the cap.
    b.at({0.12, -0.3}, 1.05, 0.25, [&] { crown(b); });
}

void sleepMask(Brush& b)
{
    b.part("M0 -.72 Q.7 -.9 .78 -.55 Q.6 -.3 0 -.46 |", b.trim);
    b.line("M.22 -.62 Q.38 -.48 .54 -.62 &");
}

void eggshell(Brush& b)
{
    b.part("M0 -1.3 C.55 -1.3 .88 -.85 .92 -.35 L.68 -.55 .46 -.34 .23 -.58 0 -.38 |", b.trim);
    b.sparkle(-0.3, -0.92, 0.18);
}

void comb(Brush& b)
{
    // The wide, flat ellipse at the end joins the other three at their feet. All four are one
    // shape in one call.
    b.part("O-.34 -.92 .2 .26 O0 -1.1 .22 .34 O.34 -.98 .2 .28 O0 -.8 .36 .14", kAlarm);
}

void strawHat(Brush& b)
{
    b.part("M0 -1.2 L1.4 -.48 Q.7 -.32 0 -.36 |", rgb(0xE8C27A));
    b.line("M0 -1.15 L.3 -.4 M0 -1.15 L.85 -.44 &", kWood, 0.04);
}

void scholarsCap(Brush& b)
{
    b.part("M0 -.95 L.52 -.95 .55 -.6 0 -.52 |", b.cloth);
    b.part("M0 -1.32 L1 -1.06 0 -.82 |", b.cloth);
    // The tassel starts on the board at y -1.08 and hangs over its left edge, so it has to follow
    // the board.
    b.rope("M0 -1.08 L-.78 -.98 -.8 -.6", kGold, 0.06);
    // These rings lie across the middle of the face, so the face has to be painted before the
    // headgear.
    b.line("O.42 .02 .37 .37 &", kBrass, 0.07);
}

void beard(Brush& b)
{
    b.part("M0 .55 Q.4 .4 .68 .6 Q.6 1.05 .35 1.2 L.28 1.1 Q.2 1.5 0 1.7 |", kPaper);
    b.rope("M.2 -.7 Q.25 -1.1 .55 -1.35 M.28 -1.05 L.1 -1.35 &", kWood, 0.1);
    b.part("O.62 -1.4 .2 .13 O.08 -1.45 .14 .12 &", kLeaf);
}

void topHat(Brush& b)
{
    b.at({0.1, -0.7}, 1, 0.18, [&] {
        b.part("M0 -.75 L.48 -.72 .4 -.08 .72 -.1 Q.6 .14 0 .14 |", b.cloth);
        b.line("M-.36 -.16 L.36 -.16", b.trim, 0.13);
    });
    // Outside the tilted frame above: the monocle stays level with the face however the hat is
    // set.
    b.line("O.4 0 .27 .29 M.62 .2 Q.85 .6 .7 .85", kGold, 0.06);
}

void pompadour(Brush& b)
{
    b.part("M-.62 -.5 C-.8 -1.2 .2 -1.35 1.1 -1.3 C1.55 -1.2 1.45 -.7 1 -.68 Q.4 -.66 .1 -.42 Q-.2 -.62 -.62 "
           "-.5 Z",
           kIron);
    b.line("M-.3 -.9 Q.3 -1.18 1.05 -1.12", kSteel, 0.06);
}

void acornCap(Brush& b)
{
    b.rope("M0 -1 Q0 -1.25 .18 -1.35", kWood, 0.12);
    b.part("M0 -1.08 Q.72 -1.05 .76 -.52 Q.4 -.42 0 -.44 |", rgb(0xD9A55A));
    b.line("M0 -1 L.45 -.52 M.3 -.98 L.66 -.62 M.3 -.98 L-.15 -.5 M.55 -.85 L.2 -.5 &", kWood, 0.04);
}

void courtCap(Brush& b)
{
    b.part("M-.3 -.62 Q-.45 -1.3 -.1 -1.5 Q.4 -1.4 .32 -.62 Z", kIron);
    b.line("M-.28 -.74 L.3 -.74", b.trim, 0.09);
}

void featherCap(Brush& b)
{
    // The feather goes first and its root disappears under the cap.
    b.part("M-.2 -.8 Q-.7 -1.55 -1.4 -1.35 Q-1 -.8 -.2 -.8 Z", b.trim);
    b.part("M-.75 -.5 Q-.4 -1.2 .1 -1.12 L1.05 -.5 Q.1 -.4 -.75 -.5 Z", b.cloth);
}

void woollyHat(Brush& b)
{
    // The ball ends at y -1 and the hat begins at -1.08, so the hat hides its lowest part and no
    // gap shows.
    b.part("O0 -1.2 .2 .2", kPaper);
    b.part("M0 -1.08 Q.75 -1 .82 -.5 L0 -.5 |", b.trim);
    b.rope("M0 -.58 Q.5 -.58 .8 -.44 &", kPaper, 0.17);
}

void topknot(Brush& b)
{
    b.part("O0 -1.04 .26 .26", kPaper);
    b.part("M0 -.82 L.5 -.95 .42 -.62 0 -.72 |", b.trim);
    b.emblem(0, -0.45, 0.14, b.trim);
}

void waterSpout(Brush& b)
{
    b.part("M0 -1.55 Q.2 -1.35 .14 -1.1 Q.5 -1.45 .72 -1.05 Q.35 -1.15 .2 -.8 L0 -.8 |", kIce);
    // Painted over the foot of the spout, with the same straps and glasses as the goggles worn
    // alone.
    goggles(b);
}

void windUpKey(Brush& b)
{
    b.rope("M0 -.75 L0 -1.05 O.22 -1.2 .2 .16 &", kGold, 0.1);
    // The seams and the discs at the sides of the head belong to the toy look, not to the key, and
    // lie over the face.
    b.line("M-.95 .2 L-.7 .2 -.62 .62 M.95 .2 L.7 .2 .62 .62", b.dark, 0.04);
    b.part("O1 .1 .1 .2 &", kBrass);
}

void lilyPad(Brush& b)
{
    b.part("M0 -.85 L.25 -.72 Q.9 -.75 .8 -.92 Q0 -1.2 -.8 -.92 Q-.8 -.72 0 -.72 Z", kLeaf);
    b.part("M0 -1.5 L.15 -1.22 .42 -1.34 Q.35 -.98 0 -.98 |", kPink);
}

void riceBowl(Brush& b)
{
    // The rice is a whole ellipse from y -1.41 to -.89; the bowl, whose rim is at -1.1, hides the
    // lower part and leaves a heap.
    b.part("O0 -1.15 .36 .26", kPaper);
    b.part("M0 -1.1 L.5 -1.1 Q.45 -.72 .18 -.68 L.2 -.58 0 -.58 |", kAlarm);
}

/// The element's badge on a spring.
void badge(Brush& b)
{
    b.rope("M0 -.5 L0 -.9", kGold, 0.09);
    // Goes straight to the pen, so the mark is drawn by the element's own routine and not from a
    // shape here.
    drawElementMark(b.pen, b.who.element, 0, -1.1, 0.32);
}

// The keys are the values a creature's gear may have. They need not match the routine: "bow" leads
// to ribbonBow.
const std::map<std::string, Part> kHeadgear = {
    {"headband", headband},
    {"twisted band", twistedBand},
    {"kerchief", kerchief},
    {"helmet", helmet},
    {"war helmet", warHelmet},
    {"ninja mask", ninjaMask},
    {"hood", hood},
    {"flower", flower},
    {"wreath", wreath},
    {"crown", crown},
    {"sun diadem", sunDiadem},
    {"ice crown", iceCrown},
    {"fire tuft", fireTuft},
    {"goggles", goggles},
    {"sprout", sprout},
    {"bow", ribbonBow},
    {"festival mask", festivalMask},
    {"nightcap", nightcap},
    {"crowned nightcap", crownedNightcap},
    {"sleep mask", sleepMask},
    {"eggshell", eggshell},
    {"comb", comb},
    {"straw hat", strawHat},
    {"scholar's cap", scholarsCap},
    {"beard", beard},
    {"top hat", topHat},
    {"pompadour", pompadour},
    {"acorn cap", acornCap},
    {"court cap", courtCap},
    {"feather cap", featherCap},
    {"woolly hat", woollyHat},
    {"topknot", topknot},
    {"water spout", waterSpout},
    {"wind-up key", windUpKey},
    {"lily pad", lilyPad},
    {"rice bowl", riceBowl},
    {"badge", badge},
};

} // namespace

void headgear(Brush& b)
{
    // An empty name means a bare head and must not reach the lookup, as the table has no entry for
    // it.
    if (!b.who.gear.empty()) named(kHeadgear, b.who.gear)(b);
}

} // namespace art::creature
