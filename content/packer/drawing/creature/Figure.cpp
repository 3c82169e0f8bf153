/*
 * Draws a whole creature standing at the origin, with y growing downwards and the ground at y = 0.
 * The constructor looks up animal, outfit, build and pose once, and draw() then paints from back
 * to front: surroundings on the ground, then everything else in a frame that atHip places at the
 * hip. Limbs are described for the right side only and mirrored by on(). The step of the walk
 * enters through one number, swing_, which moves hip, lean and feet together. A separate, simpler
 * path draws just the shoulders with the weapon.
 */
#include "drawing/creature/Parts.h"

#include <algorithm>
#include <cmath>

// The animal at full length: a build, put into a pose.

namespace art::creature {

namespace {

// Heights and widths are in the units of the hip's frame, before the size by rarity is applied.
struct Build {
    double legs, trunk; ///< their heights
    double width;       ///< of half the trunk
    double limb;        ///< the thickness of arms and legs
    double head;
};

const std::map<std::string, Build> kBuilds = {
    {"small", {0.55, 0.9, 0.6, 0.27, 0.98}},
    {"slim", {0.98, 1.02, 0.5, 0.24, 0.86}},
    {"stout", {0.58, 1.3, 0.98, 0.4, 0.9}},
};

struct Arm {
    Spot paw;    ///< outwards and down from the shoulder
    double tilt; ///< outwards, of what it holds
};

struct Pose {
    Arm right, left;
    // A foot on the ground has y = 1, or 1 + lift where the hip is lowered: "charge" has lift
    // -0.18 and feet at 0.82, "sit" has -0.7 and 0.3. Change them together, or the feet sink or
    // float.
    Spot rightFoot, leftFoot; ///< outwards and down from the hip's side, in lengths of a leg
    double lean = 0, nod = 0;
    // Below zero it is a share of the leg's length, above zero a distance; see atHip.
    double lift = 0;      ///< of the hip
    bool isWindy = false; ///< the cape flies
};

const std::map<std::string, Pose> kPoses = {
    {"stand", {{{0.72, 0.3}, 0.14}, {{0.42, 0.55}, 0.45}, {0.12, 1}, {0.12, 1}, 0, 0.04}},
    {"charge",
     {{{0.72, 0.05}, 0.3}, {{0.72, 0.22}, 0.8}, {0.62, 0.82}, {0.85, 0.82}, 0.14, -0.04, -0.18, true}},
    {"leap",
     {{{0.85, -0.3}, 0.42}, {{0.78, -0.25}, 0.45}, {0.65, 0.45}, {0.2, 0.98}, -0.13, -0.08, 0.4, true}},
    {"soar", {{{0.62, 0.4}, 0.4}, {{0.75, 0.1}, 0.3}, {0.1, 0.8}, {0.6, 0.85}, 0.06, -0.14, 0.45, true}},
    {"doze", {{{0.5, 0.45}, 0.5}, {{0.28, 0.62}, 0.3}, {0.05, 1}, {0.05, 1}, 0.05, 0.2}},
    {"sit", {{{0.55, 0.3}, 0.22}, {{0.55, 0.3}, 0.22}, {0.9, 0.3}, {0.9, 0.3}, 0, 0, -0.7}},
    {"at ease", {{{0.2, 0.62}, 0}, {{0.2, 0.62}, 0}, {0.05, 1}, {0.05, 1}}},
};

/// By rarity: the rarer, the larger the animal and the greater its weapon.
constexpr double kSizes[] = {0.86, 0.93, 1, 1}, kWeaponSizes[] = {0.85, 0.98, 1.18, 1.18};

// Writes a quadratic curve as text: start, control point, end. The end has an empty letter because
// Q takes both of the last two points.
std::string between(Spot from, Spot over, Spot to)
{
    std::string shape;
    for (const auto& [letter, spot] : {std::pair{"M", from}, {"Q", over}, {"", to}})
        shape += letter + std::to_string(spot.x) + " " + std::to_string(spot.y) + " ";
    return shape;
}

class Figure {
public:
    // Members are initialised in the order of their declaration, and animal_, outfit_, build_ and
    // pose_ all read who_, so who_ must stay declared before them. Rarity is clamped before it
    // becomes an index: 0 gives rank 0 and 7 gives rank 3, the last entry of both size tables. A
    // step of 0 and a step of 1 give the same swing, so the walk can loop.
    Figure(Brush& brush, double step)
        : b(brush), who_(brush.who), animal_(animalNamed(who_.animal)), outfit_(outfitNamed(who_.outfit)),
          build_(named(kBuilds, who_.build)), pose_(named(kPoses, who_.isCompact ? "at ease" : who_.pose)),
          rank_(size_t(std::clamp(who_.rarity, 1, 4) - 1)), swing_(std::sin(step * 2 * M_PI))
    {
    }

    void draw()
    {
        // Stays outside atHip, so the surroundings do not rise, lean or grow with the body.
        if (!who_.isCompact && !who_.isTravelling) surroundings();
        atHip([&] {
            if (!who_.isCompact) behind();
            leg(-1, pose_.leftFoot);
            leg(1, pose_.rightFoot);
            trunk();
            arm(-1, pose_.left);
            arm(1, pose_.right);
            b.at({0.03, -build_.trunk - 0.68 * build_.head}, build_.head, pose_.nod, [&] { head(b); });
            // The paws come after the head so that whatever they hold passes in front of body and
            // face.
            paw(-1, pose_.left, who_.other);
            paw(1, pose_.right, who_.weapon);
        });
    }

private:
    bool isBird() const { return animal_.limbs == Animal::Limbs::Wings; }
    bool isOrnate() const { return who_.rarity >= 3 && outfit_.sleeves != Outfit::Sleeves::None; }
    Colour limbColour() const { return who_.animal == "panda" ? kIron : b.fur; }
    Spot shoulder() const { return {build_.width * 0.72, 0.24 - build_.trunk}; }
    Spot pawOf(const Arm& arm) const { return {shoulder().x + arm.paw.x, shoulder().y + arm.paw.y}; }

    void atHip(const Brush::Steps& steps)
    {
        const double size = kSizes[rank_];
        // With legs of 0.55, a lift of -0.7 leaves a height of 0.55 * 0.3 = 0.165, while a lift of
        // 0.4 gives 0.55 + 0.4 = 0.95.
        const double height = build_.legs * (1 + std::min(0.0, pose_.lift)) + std::max(0.0, pose_.lift);
        // The absolute value makes the body bob twice in a step cycle, at 0.25 and 0.75, whereas
        // the lean sways once to each side.
        b.at({0, -size * height - 0.08 * std::abs(swing_)}, size, pose_.lean + 0.04 * swing_, steps);
    }

    /// Runs `steps`, which draw on the right, for that side.
    void on(double side, const Brush::Steps& steps)
    {
        b.pen.apart([&] {
            // For side -1 this turns x around, so positive x and positive angles point outwards
            // for either limb.
            b.pen.zoom(side, 1);
            steps();
        });
    }

    void surroundings()
    {
        if (!who_.splendour.empty())
            splendour(b);
        else if (who_.rarity >= 3)
            ornaments(b);
    }

    void behind()
    {
        if (who_.rarity >= 2 && who_.animal != "dragon" && who_.outfit != "bib" && who_.pose != "sit") cape();
        // The back shifts with the trunk's width: 0.55 - 0.98 = -0.43 for a stout build, 0.05 for
        // a slim one. It is painted over the cape.
        b.at({who_.animal == "dragon" ? 0 : 0.55 - build_.width, -0.1}, 1, 0, [&] { animal_.back(b); });
    }

    void cape()
    {
        // The hem has to end at its left corner, because the outline below continues from there up
        // to the neck and back. It stays a shape of its own so that the border can follow it
        // without running round the whole cape.
        const Shape hem = pose_.isWindy ? "M1.2 .8 Q.6 .7 0 .9 Q-.6 .72 -1.15 .92 Q-1.2 .55 -1.65 .45"
                                        : "M1.15 1 Q.75 .9 .45 1.04 Q0 .9 -.4 1.04 Q-.85 .88 -1.3 1";
        const std::string whole = std::string(hem) + " Q-1.1 .25 -.45 0 L.45 0 Q.8 .3 .8 .5 Z";
        const Spot size{0.62 * build_.width + 0.75, build_.trunk + build_.legs * 0.7};
        b.at({0, -build_.trunk}, 1, 0, [&] {
            b.stretched(size, [&] {
                b.part(whole, mix(who_.element.dark, who_.element.light, 0.55));
                b.inside(whole, [&] { b.line(hem, who_.rarity >= 3 ? kGold : kPaper, 0.2); });
            });
        });
    }

    void leg(double side, Spot foot)
    {
        // Only one foot is raised at a time: a swing of 1 lifts the right one by 0.3, a swing of
        // -1 the left one.
        const double raised = std::max(0.0, side * swing_) * 0.3;
        const Spot hip{build_.width * 0.45, 0};
        // The 0.2 leaves room for the foot below the ankle. The last term makes up for the lean,
        // which turns the legs around the hip as well: at 0.14 the right ankle goes up by 0.084
        // and the left one down by as much.
        const Spot ankle{hip.x + foot.x * build_.legs,
                         foot.y * build_.legs - 0.2 - raised - side * pose_.lean * 0.6};
        const bool isShod = outfit_.sleeves != Outfit::Sleeves::None && who_.outfit != "pyjamas";
        on(side, [&] {
            // The control point lies below the hip but already at the ankle's x, so the leg bows
            // outwards.
            const std::string shape = between(hip, {ankle.x, ankle.y * 0.3}, ankle);
            if (isBird())
                b.rope(shape, kBeak, 0.12);
            else
                b.rope(shape, isShod ? darker(b.cloth, 0.45) : limbColour(), build_.limb * 1.15);
            // The parameter foot hides the method of that name, hence this->.
            b.at(ankle, 0.55 + build_.limb * 1.5, 0, [&] { this->foot(isShod); });
        });
    }

    void foot(bool isShod)
    {
        // Comes before the shoe, so a frog in a sleeved outfit has clothed legs but bare feet.
        if (isBird() || who_.animal == "frog")
            return b.part("M-.08 0 L.1 0 .45 .14 .24 .16 .2 .24 .04 .17 -.2 .21 Z", isBird() ? kBeak : b.fur);
        b.part("M-.17 -.1 L.17 -.1 Q.42 0 .4 .18 L-.18 .18 Z", isShod ? kWood : limbColour());
        if (isShod) return b.rope("M-.15 -.1 L.15 -.1", isOrnate() ? kGold : b.trim, 0.08);
        b.line("M.14 .08 L.15 .18 M.27 .07 L.29 .18", kInk, 0.035);
    }

    void trunk()
    {
        b.at({0, -build_.trunk}, 1, 0, [&] {
            b.stretched({build_.width, build_.trunk}, [&] { outfit_.draw(b); });
        });
    }

    void arm(double side, const Arm& arm)
    {
        const Spot from = shoulder(), to = pawOf(arm);
        // Wings and wide sleeves are drawn along the x axis at length 1, then turned and scaled to
        // reach the paw: {0.75, 0.1} gives a length of about 0.76 and an angle of about 0.13.
        const double angle = std::atan2(arm.paw.y, arm.paw.x), length = std::hypot(arm.paw.x, arm.paw.y);
        on(side, [&] {
            if (isBird()) {
                b.at(from, length, angle, [&] { wing(); });
            } else if (outfit_.sleeves == Outfit::Sleeves::Wide) {
                b.at(from, length, angle, [&] {
                    b.part("M-.1 -.18 L.82 -.2 Q.9 .3 .7 .68 Q.2 .55 -.1 .2 Z", b.cloth);
                    b.line("M.76 -.14 Q.82 .3 .66 .58", b.trim, 0.09);
                });
            } else {
                const Colour colour = outfit_.sleeves == Outfit::Sleeves::None ? limbColour() : b.cloth;
                b.rope(between(from, {(from.x + to.x) / 2 + 0.05, (from.y + to.y) / 2 + 0.1}, to), colour,
                       build_.limb);
            }
            if (isOrnate())
                b.at(from, 1, 0, [&] {
                    b.part("M-.15 -.2 Q.2 -.32 .5 -.26 Q.42 .12 .1 .16 Q-.15 .1 -.15 -.2 Z", kGold);
                });
        });
    }

    /// From the shoulder at x = 0 to its tip beyond 1.
    void wing()
    {
        if (who_.animal != "owl") return b.part("M-.1 -.2 Q.6 -.35 1.2 0 Q.6 .45 -.1 .25 Z", b.fur);
        const Shape feathers = who_.isCompact ? "M-.1 -.2 Q.8 -.35 1.3 .1 Q.6 .45 -.1 .25 Z"
                                              : "M-.1 -.2 Q.8 -.5 1.75 -.2 Q1.7 .1 1.35 .15 Q1.55 .5 1.05 "
                                                ".48 Q1.1 .85 .68 .68 Q.55 .98 .28 .68 Q-.1 .7 -.1 -.2 Z";
        b.part(feathers, b.fur);
        b.inside(feathers, [&] {
            b.line("M1.35 .15 L.8 0 M1.05 .48 L.6 .15 M.68 .68 L.4 .25 M.28 .68 L.2 .3", b.dark, 0.06);
            b.patch("O.3 -.1 .6 .3", mix(b.fur, kPaper, 0.35));
        });
    }

    void paw(double side, const Arm& arm, const std::string& thing)
    {
        const bool holds = !thing.empty() && !who_.isCompact;
        const bool covers = holds && (thing == "shield" || thing == "glove" || thing == "drum");
        // What the left paw holds never grows beyond 1, though the weapon on the right reaches
        // 1.18.
        const double size = side > 0 ? kWeaponSizes[rank_] : std::min(1.0, kWeaponSizes[rank_]);
        on(side, [&] {
            if (holds)
                b.at(pawOf(arm), size, covers ? 0.1 : arm.tilt - side * pose_.lean, [&] { held(b, thing); });
            // A thing that covers the paw replaces it; otherwise the paw is painted over the thing
            // and seems to grip it.
            if (covers || isBird()) return;
            b.at(pawOf(arm), build_.limb / 0.27, 0, [&] { b.part("O0 0 .17 .17", limbColour()); });
        });
    }

    Brush& b;
    const Creature& who_;
    const Animal& animal_;
    const Outfit& outfit_;
    const Build& build_;
    const Pose& pose_;
    size_t rank_;
    double swing_;
};

} // namespace

void figure(Brush& b, double step)
{
    Figure(b, step).draw();
}

void shoulders(Brush& b)
{
    // Uses neither build nor pose: the outfit's neck is put at y = 0.62 and the trunk gets a fixed
    // size.
    b.at({0, 0.62}, 1, 0, [&] { b.stretched({1, 1.1}, [&] { outfitNamed(b.who.outfit).draw(b); }); });
    b.at({0.98, 0.85}, 0.75, 0.22, [&] { held(b, b.who.weapon); });
}

} // namespace art::creature
