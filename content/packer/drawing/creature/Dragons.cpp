/*
 * Paints a dragon's head, seen from the side with the snout to the right, and its wings and tail.
 * breedOf() picks a pair of painters by the name of the element; dragonHead() uses the one for the
 * crest and dragonBack() the other, so the two match without sharing any state. The head is built
 * up from the back: crest, jaw, upper teeth, skull, and the eye at the end.
 */
#include "drawing/creature/Parts.h"

// Dragons show their profile. No two are of one breed: horns, mane, wings and tail go by the element.

namespace art::creature {

namespace {

struct Breed {
    Part crest; ///< behind the head
    Part back;
};

void fireCrest(Brush& b)
{
    b.part("M-.4 -.7 Q-1 -.85 -1.45 -.7 L-1.12 -.38 -1.55 -.1 -1.1 .08 -1.35 .55 -.85 .45 -.8 .85 -.3 .4 Z",
           kGold);
    b.part("M.05 -.75 Q-.1 -1.15 0 -1.55 Q.4 -1.15 .45 -.6 Z", kBone);
    b.part("M-.6 -.5 C-1.15 -.75 -1.2 -1.25 -.9 -1.65 C-.8 -1.15 -.4 -1.05 -.1 -.75 Z", kBone);
    // The horn's foot at about -0.1 lies where the snout will be, so the head painted afterwards
    // hides it.
    b.part("M.85 -.12 L1.08 -.62 1.2 -.1 Z", kBone);
}

void seaCrest(Brush& b)
{
    b.part("M-.2 -.8 C-1 -1.1 -1.6 -.5 -1.5 .1 L-1.25 -.1 Q-1.45 .5 -1.1 .95 L-.95 .6 -.6 1 -.3 .3 Z",
           rgb(0xC8FFF0));
    b.rope(
        "M-.35 -.7 Q-.55 -1.2 -1.1 -1.4 M-.6 -1.12 L-.5 -1.5 M.15 -.75 Q.1 -1.2 -.1 -1.5 M.1 -1.1 L.42 -1.35",
        kPink, 0.13);
    b.rope("M1.15 .1 C1.7 0 1.25 .75 1.62 .9", kGold, 0.05);
}

void nightCrest(Brush& b)
{
    b.part("M-.6 -.45 L-1.45 -.5 -1.1 -.15 -1.45 .2 -1 .25 -1.1 .68 -.4 .4 Z", b.dark);
    b.part("M-.7 -.5 C-1.3 -.9 -1 -1.55 -.45 -1.62 C-.8 -1.3 -.6 -.95 -.25 -.75 Z", kBone);
    b.part("M.42 -.6 C.9 -.95 .7 -1.5 .2 -1.62 C.42 -1.3 .3 -1 0 -.78 Z", kBone);
}

void skyCrest(Brush& b)
{
    b.part("M-.1 -.8 Q-.8 -1.3 -1.55 -1.2 L-1.15 -.85 -1.65 -.65 -1.15 -.4 -1.5 -.05 -1 0 -1.15 .42 -.4 .4 Z",
           kIce);
    b.part("M.1 -.72 L.82 -1.62 .55 -.5 Z", kGold);
}

// Serves the fire and the night dragon, which differ in the skin's colour.
void leatherWings(Brush& b, Colour skin)
{
    b.part(
        "M.3 -.9 Q.8 -1.3 1.15 -2.45 Q2 -2.4 2.3 -1.3 Q2 -1.5 1.85 -.65 Q1.5 -1 1.25 -.35 Q.9 -.7 .3 -.3 Z &",
        skin);
    b.line("M1.17 -2.35 Q1.75 -1.6 1.85 -.7 M1.15 -2.35 Q1.3 -1.3 1.25 -.4 &", lighter(skin, 0.3));
    // Repeats the first two curves of the skin to lay an arm along its upper edge. The two
    // outlines have to be changed together.
    b.rope("M.3 -.9 Q.8 -1.3 1.15 -2.45 Q2 -2.4 2.3 -1.3 &", b.fur, 0.13);
    b.part("M1.05 -2.45 L1.05 -2.8 1.28 -2.48 Z &", kBone);
}

void spikedTail(Brush& b)
{
    // The spikes go first so that the tail covers their feet.
    b.part("M-.7 -.2 L-.9 -.48 -1.05 -.1 -1.32 -.35 -1.4 0 Z", kBone);
    b.part("M0 -.4 Q-.9 -.15 -1.35 -.05 Q-1.7 -.05 -1.85 -.4 Q-1.95 .4 -1.2 .45 Q-.5 .5 0 .3 Z", b.fur);
}

void fireBack(Brush& b)
{
    leatherWings(b, rgb(0x6A2040));
    spikedTail(b);
    // Sits near the tail's tip at (-1.85, -0.4), as does the night dragon's star; both must follow
    // if spikedTail() changes.
    b.at({-1.85, -0.3}, 0.6, -0.1, [&] { flame(b); });
}

/// No wings: the body goes on and on.
void seaBack(Brush& b)
{
    constexpr Shape kCoils = "M0 0 C1 .9 2.1 .3 1.6 -.3 C1 -.9 -.3 .7 -1.3 .3 C-2.2 -.2 -1.1 -1.1 -1.5 -1.8";
    b.part("M-1.45 -1.6 Q-2.15 -1.8 -2.1 -2.5 L-1.75 -2.25 -1.6 -2.75 -1.38 -2.3 -1.1 -2.45 Q-1.1 -1.9 -1.45 "
           "-1.6 Z",
           rgb(0xC8FFF0));
    b.rope(kCoils, b.fur, 0.5);
    b.pen.apart([&] {
        // A dash of 0.01 has hardly any length, so the row of spots depends on the line's caps;
        // with butt caps only slivers would remain.
        b.pen.dashes(0.01, 0.24);
        b.line(kCoils, b.light, 0.15);
    });
}

void nightBack(Brush& b)
{
    // The wings are flattened, their tips sinking from -2.45 to about -1.76, while the ink keeps
    // its width. The sparkles below are placed to fit the flattened wings.
    b.stretched({1, 0.72}, [&] { leatherWings(b, rgb(0xB0489A)); });
    for (const Spot spot : {Spot{-1.55, -1.1}, {-1.95, -1.3}, {-1, -0.75}, {1.55, -1.1}, {1.95, -1.3}})
        b.sparkle(spot.x, spot.y, 0.13, kBone);
    spikedTail(b);
    b.star(-1.85, -0.45, 0.28, kGold);
}

void skyBack(Brush& b)
{
    b.part("M.3 -.8 Q.9 -1.4 1.2 -2.1 Q1.6 -2.7 2.3 -3 Q2.35 -2.4 2 -2.1 L2.35 -2.05 Q2.25 -1.6 1.85 -1.45 "
           "L2.15 -1.3 Q1.9 -.9 1.5 -.9 L1.65 -.68 Q1 -.35 .3 -.4 Z &",
           kPaper);
    b.patch("M.4 -.8 Q1 -1.4 1.3 -2.1 L1.7 -2.4 Q1.75 -2 1.5 -1.8 Q1.65 -1.4 1.25 -1.25 Q1.2 -.8 .4 -.6 Z &",
            kIce);
    // The tuft comes before the tail, whose end at x = -1.6 then lies over it.
    b.part("M-1.4 .4 L-2.1 .1 -1.85 .5 -2.05 .85 Z", kIce);
    b.part("M0 -.3 Q-.8 .35 -1.6 .42 Q-.7 .75 0 .25 Z", b.fur);
}

// A name other than these three gives the fire dragon and no failure, so a new element gets that
// breed until it has a line here.
Breed breedOf(const Brush& b)
{
    const std::string& element = b.who.element.name;
    if (element == "blue") return {seaCrest, seaBack};
    if (element == "black") return {nightCrest, nightBack};
    if (element == "silver") return {skyCrest, skyBack};
    return {fireCrest, fireBack};
}

void jaw(Brush& b)
{
    // A calm dragon keeps its mouth shut: one piece of jaw, and no tongue or lower tooth.
    if (b.who.mood == "calm") return b.part("M-.6 .2 L1.15 .25 Q1.1 .58 .7 .62 Q-.1 .85 -.6 .5 Z", b.light);
    b.part("M0 .2 L1.1 .25 .95 .7 0 .6 Z", rgb(0x9E2444));
    b.patch("O.55 .6 .32 .12", kPink);
    b.part("M.8 .68 L.9 .5 .98 .7 Z", kPaper);
    // Follows the tooth and the tongue so that it covers the foot of both.
    b.part("M-.6 .2 L.05 .3 Q.35 .68 1.05 .68 Q1.05 .92 .7 .92 Q-.1 .95 -.6 .55 Z", b.light);
}

} // namespace

void dragonHead(Brush& b)
{
    breedOf(b).crest(b);
    jaw(b);
    // The teeth hang from y = 0.3 down over the jaw, and their roots vanish under the skull
    // painted next.
    b.part("M.92 .3 L1.02 .54 1.12 .3 Z M.5 .32 L.58 .5 .68 .32 Z", kPaper);
    b.part("M-.85 -.15 C-.85 -.7 -.35 -.88 .1 -.82 C.45 -.76 .58 -.5 .66 -.26 Q.85 -.14 1 -.18 Q1.14 -.3 "
           "1.28 -.12 "
           "Q1.42 .1 1.28 .32 Q.7 .44 .1 .3 Q-.1 .66 -.45 .62 Q-.88 .4 -.85 -.15 Z",
           b.fur);
    b.line("M1.08 -.02 Q1.16 -.08 1.2 .04 M.1 .3 L0 .22");
    b.line("M-.62 -.05 Q-.52 .08 -.42 -.05 M-.55 .22 Q-.45 .35 -.35 .22 M.62 -.12 L.58 0 M.78 -.08 L.75 .03",
           b.dark.with(0.6), 0.045);
    b.pen.apart([&] {
        // Mirrors around x = 0.1, since a spot at x lands on 0.2 - x. The eye at 0.1 stays in
        // place and only its drawing is turned over.
        b.pen.shift(0.2, 0).zoom(-1, 1); // the brow sinks towards the snout
        eye(b, {0.1, -0.22}, 1.3);
    });
}

void dragonBack(Brush& b)
{
    breedOf(b).back(b);
}

} // namespace art::creature
