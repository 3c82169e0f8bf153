/*
 * Draws a creature's eyes, mouth or beak to suit its mood. A table gives each mood the free part
 * of the eye, the lash and the mouth, and each method that needs the mood looks it up again
 * through the brush's creature, so nothing is kept between calls. Both eyes use one set of shapes,
 * mirrored for the left.
 */
#include "drawing/creature/Parts.h"

// Eyes and mouths, by the creature's mood.

namespace art::creature {

namespace {

struct Mood {
    Shape opening; ///< the part of the eye on the right that its lid leaves free
    Shape lash;
    Shape mouth;
    bool isMouthOpen = false;
    bool winks = false;
};

constexpr Shape kWide = "O0 0 .3 .3", kWideLash = "M-.16 -.12 Q0 -.33 .2 -.12";
constexpr Shape kKeen = "M-.3 -.06 L.3 -.28 .3 .3 -.3 .3 Z", kKeenLash = "M-.19 -.1 L.23 -.25";
constexpr Shape kHalf = "M-.3 -.07 L.3 -.07 .3 .3 -.3 .3 Z", kHalfLash = "M-.19 -.07 L.23 -.08";
constexpr Shape kSmile = "M0 0 Q.1 .16 .22 .04 &", kLaugh = "M0 .04 Q.1 .08 .19 .02 Q.17 .3 0 .3 |";

// No mood here shuts both eyes: "asleep" has the same wide opening as "sweet", and it is the
// creature's eyesClosed that closes them.
const std::map<std::string, Mood> kMoods = {
    {"sweet", {kWide, kWideLash, kSmile}},
    {"merry", {kWide, kWideLash, kLaugh, true}},
    {"cheeky", {kWide, kWideLash, kLaugh, true, true}},
    {"brave", {kKeen, kKeenLash, kLaugh, true}},
    {"stern", {kKeen, kKeenLash, "M0 0 L0 .07 Q.1 .08 .17 .15 &"}},
    {"calm", {kHalf, kHalfLash, kSmile}},
    {"asleep", {kWide, kWideLash, "O0 .15 .08 .1", true}},
};

const Mood& moodOf(const Brush& b)
{
    return named(kMoods, b.who.mood);
}

Colour irisOf(const Brush& b)
{
    const bool isBirdOfPrey = b.who.animal == "owl" || b.who.animal == "dragon";
    return isBirdOfPrey ? kGold : mix(b.who.element.light, b.who.element.dark, 0.35);
}

} // namespace

void eye(Brush& b, Spot place, double size, Colour lashes)
{
    const Mood& mood = moodOf(b);
    // An eye at x = 0 counts as a right one.
    const double side = place.x < 0 ? -1 : 1;
    b.at(place, size, 0, [&] {
        if (b.who.eyesClosed) return b.line("M-.17 .02 Q0 .2 .17 .02", lashes, 0.07);
        // Tested after eyesClosed, so a cheeky creature that sleeps has both eyes shut instead of
        // a wink.
        if (mood.winks && side < 0) return b.line("M-.16 -.1 L.13 .02 -.16 .1", lashes, 0.075);
        b.pen.zoom(side, 1);
        b.inside(mood.opening, [&] {
            // For the left eye -1 * -1 gives 1 again: the opening stays mirrored, but the
            // highlight at x -.06 is left of the pupil in both eyes.
            b.pen.zoom(side, 1); // the light comes from one side for both
            b.patch("O0 0 .18 .23", lashes);
            b.patch("O0 .02 .14 .18",
                    Paint::down(-0.12, 0.2, darker(irisOf(b), 0.6), lighter(irisOf(b), 0.35)));
            b.patch("O.01 0 .075 .11", kInk);
            b.patch("O-.06 -.06 .062 .068 O.07 .11 .03 .03", kPaper);
        });
        b.line(mood.lash, lashes, 0.065);
    });
}

void eyes(Brush& b, Colour lashes)
{
    b.patch("O.64 .33 .15 .085 &", kRose.with(0.45));
    for (const double x : {-0.4, 0.4})
        eye(b, {x, 0}, 1, lashes);
}

void mouth(Brush& b, double y)
{
    const Mood& mood = moodOf(b);
    b.at({0, y}, 1, 0, [&] {
        if (mood.isMouthOpen) {
            b.patch(mood.mouth, rgb(0x9E2444));
            b.inside(mood.mouth, [&] { b.patch("O0 .29 .14 .12", kPink); });
        }
        // The outline comes last, over the edges of the filling and the tongue; a closed mouth is
        // this line alone.
        b.line(mood.mouth, kInk, 0.05);
    });
}

void beak(Brush& b, double y, double size)
{
    b.at({0, y}, size, 0, [&] {
        // The lower half goes first so that the upper one overlaps it.
        if (moodOf(b).isMouthOpen) b.part("M0 0 L.14 .04 Q.1 .28 0 .3 |", rgb(0xE0563A));
        b.part("M0 -.1 Q.14 -.08 .21 .03 L0 .15 |", kBeak);
    });
}

} // namespace art::creature
