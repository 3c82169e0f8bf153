/*
 * Paints the things a creature carries, one small function for each, in coordinates where up is
 * negative y and upright things stand around x = 0. A table maps the words for them to these
 * functions. belongingNamed() hands out the function without painting, so the caller first moves
 * the brush to the right place and then calls it. As in the other painters, later calls cover
 * earlier ones.
 */
#include "drawing/creature/Parts.h"

// What is carried to a festival, to work or to bed, and serves as a weapon all the same.

namespace art::creature {

namespace {

// The common handle of torch, bell, candy floss and mirror. It ends at -0.9, and what sits on it
// must reach lower to hide that end: the bell, for instance, spans -1.51 to -0.79.
void stick(Brush& b)
{
    b.rope("M0 .35 L0 -.9", kWood, 0.09);
}

void torch(Brush& b)
{
    stick(b);
    // The flame stands on its own origin and is 1.3 high. At size 0.7 it therefore rises from
    // -0.85 to -0.85 - 0.91 = -1.76.
    b.at({0, -0.85}, 0.7, 0, [&] { flame(b); });
}

void lantern(Brush& b)
{
    b.rope("M0 .7 L0 -1.5 Q.15 -1.85 .45 -1.6", kWood, 0.09);
    // The glow comes before the lantern so that it shines out from behind it.
    b.shine(0.42, -1.1, 0.6, kGold.with(0.55));
    b.part("M.26 -1.56 L.58 -1.56 .58 -.64 .26 -.64 Z", kIron);
    // The glass covers y from -1.48 to -0.72 and is wider than the iron, which spans -1.56 to
    // -0.64. What remains of the iron is a cap and a foot of 0.08 each.
    b.part("O.42 -1.1 .33 .38", rgb(0xFFE08A));
    b.emblem(0.42, -1.1, 0.18, kAlarm);
}

void leafUmbrella(Brush& b)
{
    b.rope("M0 .3 Q.15 -1 -.1 -2", kLeaf, 0.07);
    b.part("M-1.1 -1.9 Q-.4 -2.75 .7 -2.05 Q.4 -1.85 .15 -1.98 Q-.2 -1.75 -.5 -1.95 Q-.8 -1.78 -1.1 -1.9 Z",
           kLeaf);
    b.part("M.62 -1.8 Q.8 -1.5 .62 -1.48 Q.45 -1.5 .62 -1.8 Z", kIce);
}

void fish(Brush& b)
{
    b.part("M0 -1.4 Q.6 -.9 .08 -.15 L.3 .25 0 .12 |", kIce);
    b.line("M-.22 -.85 Q0 -.72 .22 -.85 O.05 -1.08 .02 .02");
}

void surfboard(Brush& b)
{
    b.part("M0 -1.9 C.55 -1.3 .5 .3 .25 .95 L0 .85 |", b.trim);
    b.line("M0 -1.7 L0 .7", kPaper, 0.14);
}

void book(Brush& b)
{
    b.part("M0 -.1 L.62 -.2 .62 -.8 0 -.7 |", b.who.element.dark);
    // The pages end at x = 0.53 and the cover at 0.62, which leaves a rim of cover showing on both
    // sides.
    b.part("M0 -.2 Q.25 -.36 .53 -.3 L.53 -.9 Q.25 -.95 0 -.76 |", kPaper);
    b.line("M0 -.74 L0 -.22 M.14 -.68 L.42 -.75 M.14 -.5 L.42 -.57 &", kBrass, 0.04);
}

void crystalBall(Brush& b)
{
    b.shine(0, -0.55, 0.7, b.glow.with(0.6));
    b.part("O0 -.55 .4 .4", b.glow);
    b.sparkle(-0.1, -0.64, 0.22);
    // The stand reaches up to -0.22 and the ball down to -0.15, so the stand must come last to
    // hold the ball.
    b.part("O0 -.14 .28 .08", kGold);
}

void paperWand(Brush& b)
{
    b.rope("M0 .4 L0 -1.6", kGold, 0.08);
    b.part("M0 -1.6 L.35 -1.6 .28 -1.35 .52 -1.32 .42 -1.05 .64 -1 .5 -.62 .26 -.85 .3 -1.08 .1 -1.15 .14 "
           "-1.4 Z &",
           kPaper);
    // The star reaches down to about -1.48 and so hides the top of the wand at -1.6.
    b.star(0, -1.72, 0.24, kGold);
}

void carrot(Brush& b)
{
    b.part("M0 0 L.25 .45 .05 .3 0 .55 |", kLeaf);
    b.part("M0 -1.4 Q.3 -.6 .24 -.2 L0 -.1 |", kBeak);
    b.line("M-.18 -.45 L0 -.45 M.02 -.78 L.15 -.78", kWood);
}

void drumstick(Brush& b)
{
    b.rope("M0 .2 L0 -.95", kBone, 0.14);
    b.part("O0 -1 .18 .18", kAlarm);
}

void drum(Brush& b)
{
    b.part("O0 0 .62 .62", rgb(0xB8452E));
    b.part("O0 0 .46 .46", kBone);
    b.line("M0 0 C.2 -.1 .1 -.3 -.08 -.26 C-.4 -.15 -.25 .3 .05 .28 Q.3 .22 .3 0", kAlarm, 0.09);
}

void crook(Brush& b)
{
    b.rope("M0 .8 L0 -1.35 C0 -1.95 .62 -1.85 .52 -1.35", kWood, 0.1);
}

void trumpet(Brush& b)
{
    b.part("M0 .2 L.05 .2 Q.05 -.7 .4 -.95 L0 -.95 |", kGold);
    // The oval lies over the straight upper edge at -0.95 and turns it into a round opening.
    b.part("O0 -.97 .4 .1", kBeak);
}

void sack(Brush& b)
{
    b.part("M0 -.2 L.2 -.25 .1 .05 C.8 .4 .6 1 0 1 |", kMint);
    b.line("M-.25 .6 Q-.1 .3 0 .55 Q.1 .8 .28 .5", kPaper);
}

void pillow(Brush& b)
{
    b.part("M0 -.8 L.5 -.92 Q.38 -.3 .5 .25 L0 .14 |", kPaper);
    b.emblem(0, -0.38, 0.2, b.cloth);
}

void fan(Brush& b)
{
    b.part("M0 -1.1 Q.5 -1.1 .78 -.68 L0 .05 |", b.trim);
    b.line("M0 0 L.25 -1.02 M0 0 L.55 -.88 &", darker(b.trim, 0.3), 0.035);
    b.patch("O0 -.7 .19 .19", kAlarm);
}

void goldPiece(Brush& b)
{
    b.part("O0 -.45 .38 .6", kGold);
    b.line("M-.2 -.78 L.2 -.78 M-.2 -.14 L.2 -.14 O0 -.46 .12 .16", kWood, 0.05);
}

void honeyPot(Brush& b)
{
    b.part("M0 -.8 L.32 -.8 .28 -.66 C.65 -.4 .5 0 .25 .04 L0 .04 |", rgb(0xC9743F));
    // The honey runs down unevenly, so its outline is written out whole instead of being closed
    // with |. It goes over the pot's rim at -0.8.
    b.part("M-.34 -.85 L.34 -.85 .3 -.6 .18 -.6 Q.1 -.25 0 -.58 Q-.2 -.45 -.32 -.62 Z", kGold);
}

void bell(Brush& b)
{
    stick(b);
    b.part("O0 -1.15 .36 .36", kGold);
    b.line("M-.33 -1.22 L.33 -1.22 M0 -1.02 L0 -.82 O0 -1.04 .03 .03");
}

void candyFloss(Brush& b)
{
    stick(b);
    // One part for all the ovals gives the cloud a single outline.
    b.part("O0 -1.5 .32 .3 O.26 -1.2 .28 .28 O.12 -.92 .26 .24 &", kPink);
}

void spanner(Brush& b)
{
    // The outline starts at -1.1, below the tips of the jaws at -1.5. The mirror image therefore
    // leaves a gap between them, 2 * 0.14 = 0.28 wide at the top.
    b.part("M0 -1.1 L.13 -1.15 .14 -1.5 C.52 -1.3 .4 -.9 .1 -.8 L.1 .35 0 .35 |", kSteel);
}

void mirror(Brush& b)
{
    stick(b);
    b.part("O0 -1 .38 .46", kGold);
    // Both radii are 0.13 smaller than those of the gold, which gives an even frame.
    b.part("O0 -1 .25 .33", kIce);
    b.line("M-.1 -.95 L.1 -1.18", kPaper);
}

void dumplings(Brush& b)
{
    b.rope("M0 .25 L0 -1.4", kBone, 0.04);
    // The balls are 0.36 high and 0.35 apart, so they just touch. Going upwards, each one lies
    // over the edge of the one below.
    b.part("O0 -.45 .19 .18", kLeaf);
    b.part("O0 -.8 .19 .18", kPaper);
    b.part("O0 -1.15 .19 .18", kPink);
}

void spoon(Brush& b)
{
    b.part("M0 -1.25 C.4 -1.2 .35 -.7 .06 -.6 L.07 .3 0 .3 |", kSteel);
}

void fork(Brush& b)
{
    // The & doubles the handle onto itself and the branch to the other side, which makes three
    // prongs of two strokes.
    b.rope("M0 .3 L0 -1.15 M0 -.65 Q.26 -.68 .22 -1.15 &", kSteel, 0.07);
}

void banner(Brush& b)
{
    b.part("M0 -2 L.65 -2 .65 -.6 .33 -.8 0 -.6 Z", b.cloth);
    b.emblem(0.34, -1.45, 0.23, b.who.element.mark);
    // The pole follows the cloth because it has to cover the cloth's edge at x = 0.
    b.rope("M0 .6 L0 -2.1", kGold, 0.07);
}

void streamer(Brush& b)
{
    b.rope("M0 .25 L0 -.7", kGold, 0.07);
    b.rope("M0 -.7 C.8 -.9 -.5 -1.4 .1 -1.7 C.6 -1.9 .7 -1.4 .4 -1.3", b.trim, 0.13);
}

void candle(Brush& b)
{
    b.part("M0 -.6 L.11 -.6 .11 -.15 .34 -.15 .2 0 0 0 |", kPaper);
    b.line("M0 -.65 C.25 -.9 -.2 -1 .08 -1.3", kLilac, 0.06);
}

// A fireball is simply the flame without a stick. A function missing from this table cannot be
// reached through belongingNamed().
const std::map<std::string, Part> kBelongings = {
    {"torch", torch},
    {"fireball", flame},
    {"lantern", lantern},
    {"leaf umbrella", leafUmbrella},
    {"fish", fish},
    {"surfboard", surfboard},
    {"book", book},
    {"crystal ball", crystalBall},
    {"paper wand", paperWand},
    {"carrot", carrot},
    {"drumstick", drumstick},
    {"drum", drum},
    {"crook", crook},
    {"trumpet", trumpet},
    {"sack", sack},
    {"pillow", pillow},
    {"fan", fan},
    {"gold piece", goldPiece},
    {"honey pot", honeyPot},
    {"bell", bell},
    {"candy floss", candyFloss},
    {"spanner", spanner},
    {"mirror", mirror},
    {"dumplings", dumplings},
    {"spoon", spoon},
    {"fork", fork},
    {"banner", banner},
    {"streamer", streamer},
    {"candle", candle},
};

} // namespace

// Its foot is at the origin, so callers place it by the point it burns on. It stands outside the
// unnamed namespace because the fire dragon's tail uses it too.
void flame(Brush& b)
{
    b.part("M0 0 C-.6 0 -.6 -.5 -.42 -.85 L-.25 -.6 Q-.25 -1.05 .12 -1.3 Q.08 -.9 .3 -.7 L.42 -.9 C.65 -.45 "
           ".55 0 0 0 Z",
           rgb(0xFF7A35));
    b.patch("M0 -.7 C.35 -.35 .3 -.08 0 -.08 |", rgb(0xFFE58A));
}

// Fails through unknownWord() for a word that is not in the table, so the result is never a
// missing painter.
Part belongingNamed(const std::string& name)
{
    return named(kBelongings, name);
}

} // namespace art::creature
