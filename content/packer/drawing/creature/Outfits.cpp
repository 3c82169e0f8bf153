/*
 * Draws the trunk with its clothes in a frame that the caller stretches to the creature's build,
 * so one set of shapes fits every animal. A name leads to a routine and to a kind of sleeves; the
 * figure uses the latter to choose arms, shoes and shoulder plates that go with the clothes. The
 * routines layer from skin to ornaments and share a few outlines, the bare body and the belt.
 */
#include "drawing/creature/Parts.h"

namespace art::creature {

namespace {

constexpr Shape kBody = "M0 -.1 L.6 -.05 C1 .2 1.15 .7 .95 .95 Q.7 1.18 0 1.18 |";
constexpr Shape kCoat = "M0 -.1 L.62 -.05 Q1 .3 1.12 1.05 Q.6 1.2 0 1.2 |";
// Reaches beyond the hip at y = 1 on purpose: with a trunk of 0.9 the hem at 1.58 comes to 1.42,
// which is 0.52 below the hip and over the legs.
constexpr Shape kGown = "M0 -.1 L.62 -.05 Q.95 .5 1.4 1.45 Q.7 1.6 0 1.58 |";

void belt(Brush& b, Colour colour)
{
    b.part("M0 .66 Q.6 .66 .98 .58 L1.02 .74 Q.6 .83 0 .83 |", colour);
}

void bare(Brush& b)
{
    b.part(kBody, b.fur);
    b.patch("O0 .62 .66 .5", b.light);
}

void feathers(Brush& b)
{
    // The body has to come first, since the routine adds nothing but marks on top of it.
    bare(b);
    b.line("M0 .5 Q.16 .64 .32 .5 M.16 .72 Q.32 .86 .48 .72 M-.16 .72 Q0 .86 .16 .72 &", b.dark.with(0.6),
           0.045);
}

void scales(Brush& b)
{
    constexpr Shape kBelly = "M0 -.1 L.35 -.1 Q.9 .9 0 1.14 |";
    b.part(kBody, b.fur);
    b.patch(kBelly, kBone);
    // The lines run out to x = 1, well past the belly, and are cut to its outline.
    b.inside(kBelly, [&] { b.line("M0 .32 L1 .24 M0 .54 L1 .46 M0 .76 L1 .68 M0 .96 L1 .88 &", kBrass); });
}

void scarf(Brush& b)
{
    bare(b);
    b.part("M-.5 .15 L-.75 .75 -.3 .8 -.15 .2 Z", b.cloth);
    b.rope("M0 .22 Q.45 .2 .7 .05 &", b.cloth, 0.2);
}

void wool(Brush& b)
{
    // No body is drawn underneath: the overlapping ellipses are the body.
    b.part("O0 .55 .8 .55 O.62 .25 .42 .26 O.85 .6 .4 .26 O.68 .95 .42 .25 O.1 1.05 .45 .24 &",
           mix(kPaper, b.cloth, 0.15));
    b.rope("M0 .24 Q.4 .22 .6 .08 &", b.trim, 0.11);
}

void tunic(Brush& b)
{
    b.part(kCoat, b.cloth);
    b.patch("M0 0 L.36 0 0 .45 |", b.light);
    b.line("M0 1.1 Q.55 1.1 1 .98 &", b.trim, 0.07);
    belt(b, kWood);
    // The buckle is a little taller than the belt, .64 to .85 against .66 to .83, and has to
    // follow it.
    b.part("M0 .64 L.16 .64 .16 .85 0 .85 |", kGold);
}

/// The coat of those who carry a festival.
void happi(Brush& b)
{
    b.part(kCoat, b.cloth);
    b.inside(kCoat,
             [&] { b.patch("M0 .92 L.2 1.14 .4 .9 .6 1.1 .8 .86 1 1.04 1.2 .8 1.2 1.3 0 1.3 |", b.trim); });
    b.rope("M.42 0 L0 .5 M-.42 0 L.2 .68", b.trim, 0.11);
    // Covers the lower end of the crossed collar at y .68; the knot's loose ends then hang over
    // the belt.
    belt(b, darker(b.cloth, 0.55));
    b.rope("M.3 .75 L.6 1.05 M.3 .75 L.2 1.08", b.trim, 0.07);
}

void robe(Brush& b)
{
    b.part(kGown, b.cloth);
    b.patch("M0 0 L.25 0 .45 1.54 0 1.55 |", mix(kPaper, b.cloth, 0.2));
    b.line("M.25 0 L.45 1.5 Q.9 1.48 1.28 1.38 &", b.trim, 0.07);
    belt(b, b.trim);
}

/// A pale top over wide pleated trousers.
void hakama(Brush& b)
{
    b.part(kBody, b.cloth);
    b.rope("M.42 0 L0 .45 M-.42 0 L.15 .58", kPaper, 0.09);
    // The trousers start at y .6, just below the end of the collar at .58, and hide the lower
    // body.
    b.part("M0 .6 L.95 .56 1.45 1.5 .15 1.56 0 1.25 |", b.trim);
    b.line("M.35 .8 L.55 1.48 M.7 .78 L1 1.46 &", darker(b.trim, 0.4), 0.04);
    b.part("M0 .66 L.45 .52 .45 .82 Z &", kPaper);
}

void armour(Brush& b)
{
    b.part("M0 .6 L.95 .6 1.3 1.15 Q.6 1.32 0 1.32 |", b.cloth);
    b.line("M.35 .8 L.45 1.26 M0 1.05 Q.6 1.05 1.12 .92 &", b.trim);
    b.part("M0 -.1 L.65 -.05 Q1.1 .3 .92 .68 L0 .82 |", b.who.element.name == "gold" ? kGold : kSteel);
    b.emblem(0, 0.44, 0.18, b.cloth);
    // Lies over the lower rim of the breastplate, which is at y .82 in the middle, and so hides
    // where plate and skirt meet.
    belt(b, b.trim);
}

void apron(Brush& b)
{
    b.part(kBody, b.fur);
    b.part("M0 .15 L.5 .15 Q.6 .55 .95 .62 L.85 1.15 0 1.22 |", b.cloth);
    b.line("M.45 .15 L.55 0 M0 .64 L.85 .64 &", b.trim, 0.07);
    b.emblem(0, 0.92, 0.17, b.trim);
}

void pyjamas(Brush& b)
{
    // These have narrow sleeves, yet the figure leaves the feet bare for this outfit by its name.
    b.part(kCoat, lighter(b.cloth, 0.55));
    b.inside(kCoat, [&] { b.line("M.3 0 L.36 1.3 M.68 0 L.82 1.3 &", b.cloth, 0.1); });
    b.patch("O0 .45 .08 .06 O0 .8 .08 .06", kInk);
}

void bib(Brush& b)
{
    bare(b);
    b.part("O.55 .25 .17 .17 O.5 .5 .17 .17 O.3 .68 .17 .17 O0 .74 .18 .17 &", b.trim);
    b.part("M0 0 L.55 0 Q.62 .7 0 .74 |", kPaper);
    b.emblem(0, 0.46, 0.2, mix(b.who.element.light, b.who.element.dark, 0.4));
}

using enum Outfit::Sleeves;

// With None the arms show the animal's own colour, and the figure also omits shoes and gilded
// shoulders. A new outfit therefore needs its sleeves chosen with the whole figure in mind.
const std::map<std::string, Outfit> kOutfits = {
    {"feathers", {feathers, None}}, {"scales", {scales, None}}, {"scarf", {scarf, None}},
    {"wool", {wool, None}},         {"apron", {apron, None}},   {"bib", {bib, None}},
    {"tunic", {tunic, Narrow}},     {"happi", {happi, Narrow}}, {"armour", {armour, Narrow}},
    {"pyjamas", {pyjamas, Narrow}}, {"robe", {robe, Wide}},     {"hakama", {hakama, Wide}},
};

} // namespace

const Outfit& outfitNamed(const std::string& name)
{
    return named(kOutfits, name);
}

} // namespace art::creature
