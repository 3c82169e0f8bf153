/*
 * Draws a standing or waddling animal with its feet at y = 0 and negative heights above them.
 * drawFigure paints from back to front: wings, cape and tail, then weapon, legs, one arm, clothes
 * and the raised arm. Later parts cover the raw ends of earlier ones, so the order counts. The
 * body is drawn mirrored, but the head comes afterwards in a place of its own and isn't. drawLids
 * repeats just the eyes of that head, shut, where they are at step 0.
 */
#include "drawing/Creature.h"

#include <cmath>

// The animal at full length: a small brave body in the element's colours below the big head.

namespace art {

namespace {

constexpr double kLine = 0.075;
// Shared by drawFigure and drawLids, so that the lids land on the eyes.
constexpr double kHeadHeight = -2.42;

Paint cloth(const Creature& c, double top, double foot)
{
    // The colours run between heights in the current place, so each caller passes the top and foot
    // of its own part.
    return Paint::down(top, foot, lighter(c.element.light, 0.12), mix(c.element.light, c.element.dark, 0.75));
}

Paint steel(double top, double foot)
{
    return Paint::down(top, foot, rgb(0xFDFDF6), rgb(0x8FA3C0));
}

void tail(Pen& pen, const Creature& c)
{
    const std::string& a = c.animal;
    if (a == "fox" || a == "wolf") {
        pen.move(0.35, -0.75)
            .curve(1.2, -0.3, 1.9, -0.9, 1.62, -1.9)
            .curve(1.2, -1.75, 1.1, -1.2, 0.4, -1.15)
            .close();
        pen.ink(Paint::down(-1.9, -0.6, c.light, c.fur), kLine);
    } else if (a == "cat" || a == "tiger") {
        pen.move(0.4, -0.7).curve(1.5, -0.4, 1.0, -1.5, 1.5, -1.7).rope(c.fur, 0.23, 0.07);
    } else if (a == "dragon") {
        pen.move(0.3, -0.9)
            .curve(1.0, -0.9, 1.3, -0.4, 1.9, -0.62)
            .curve(1.6, -0.05, 0.8, 0.0, 0.3, -0.45)
            .close();
        pen.ink(Paint::down(-0.9, 0, c.fur, c.dark), kLine);
        pen.polygon({{1.72, -0.52}, {2.06, -0.98}, {2.2, -0.42}}).ink(rgb(0xFFE9B8), 0.06);
    }
}

void wings(Pen& pen, const Creature& c)
{
    // The cape leaves out the same two animals, so nobody has both on the back.
    if (c.animal != "dragon" && c.animal != "owl") return;
    pen.pair([&] {
        pen.move(0.3, -1.5).curve(0.9, -2.3, 1.7, -2.4, 2.2, -2.2).curve(2.0, -1.9, 2.05, -1.7, 2.1, -1.45);
        pen.curve(1.8, -1.5, 1.7, -1.3, 1.68, -1.05)
            .curve(1.3, -1.15, 1.1, -0.9, 1.0, -0.75)
            .curve(0.7, -0.8, 0.4, -1.0, 0.3, -1.1)
            .close();
        pen.ink(Paint::down(-2.3, -0.8, lighter(c.fur, 0.2), c.dark), kLine);
        pen.move(0.45, -1.35)
            .curve(1.0, -1.9, 1.5, -2.1, 2.05, -2.15)
            .move(0.5, -1.25)
            .curve(1.0, -1.6, 1.5, -1.6, 1.95, -1.5);
        pen.stroke(darker(c.dark, 0.2), 0.05);
    });
}

void cape(Pen& pen, const Creature& c)
{
    if (c.rarity < 2 || c.animal == "dragon" || c.animal == "owl") return;
    const Colour colour = c.rarity >= 3 ? mix(c.element.dark, kRose, 0.25) : c.element.dark;
    pen.move(-0.45, -1.62)
        .curve(-0.9, -1.2, -1.15, -0.6, -1.45, -0.16)
        .curve(-0.9, -0.3, -0.6, 0.02, -0.1, -0.14);
    pen.curve(0.3, 0.02, 0.8, -0.26, 1.2, -0.05).curve(1.0, -0.6, 0.85, -1.2, 0.45, -1.62).close();
    pen.ink(Paint::down(-1.6, 0, lighter(colour, 0.12), darker(colour, 0.35)), kLine);
    if (c.rarity >= 3)
        pen.move(-1.33, -0.25)
            .curve(-0.9, -0.4, -0.6, -0.08, -0.1, -0.24)
            .curve(0.3, -0.08, 0.75, -0.36, 1.1, -0.17)
            .stroke(kGold, 0.06);
}

/// `lift` raises the left foot, below 0 the right one.
void legs(Pen& pen, const Creature& c, double lift)
{
    const bool bird = c.animal == "owl" || c.animal == "chick" || c.animal == "penguin";
    // `up` is for the first foot and is set anew inside for the second: a lift of -0.5 leaves the
    // first on the ground and raises the second by 0.17.
    double up = std::max(0.0, lift);
    pen.pair([&] {
        pen.shift(0, -0.34 * up);
        up = std::max(0.0, -lift);
        pen.move(0.1, -0.75)
            .line(0.52, -0.75)
            .line(0.48, -0.2)
            .line(0.14, -0.2)
            .close()
            .ink(bird ? c.fur : c.dark, kLine);
        // The shoe begins at -0.36 and the leg ends at -0.2, so it hides the leg's end; its sole
        // is at y = 0.
        pen.move(0.06, -0.36).line(0.52, -0.36).curve(0.58, -0.2, 0.82, -0.24, 0.82, 0).line(0.06, 0).close();
        pen.ink(bird ? Paint(rgb(0xFF9B3D)) : Paint::down(-0.36, 0, rgb(0xB07A4A), rgb(0x6A4030)), kLine);
        if (!bird) pen.move(0.08, -0.3).line(0.53, -0.3).stroke(kGold.with(0.9), 0.07);
    });
}

void trunk(Pen& pen, double foot, double flare)
{
    // Lays only the path, for the caller to ink or clip. `foot` is the height of the lower edge at
    // its sides and `flare` half its width. The middle hangs lower by three quarters of 0.14, so a
    // tunic with -0.52 reaches down to -0.415.
    pen.move(-0.46, -1.62).curve(-0.62, -1.2, -0.68, -0.85, -flare, foot);
    pen.curve(-0.3, foot + 0.14, 0.3, foot + 0.14, flare, foot)
        .curve(0.68, -0.85, 0.62, -1.2, 0.46, -1.62)
        .close();
}

void belt(Pen& pen, const Colour& leather)
{
    pen.move(-0.64, -0.96).curve(-0.3, -0.84, 0.3, -0.84, 0.64, -0.96).rope(leather, 0.13, 0.055);
}

void hem(Pen& pen, double foot, double flare, Colour colour)
{
    // Follows the lower edge of trunk 0.12 above it, so it needs the same `foot` and `flare`.
    pen.move(0.04 - flare, foot - 0.12)
        .curve(-0.3, foot + 0.02, 0.3, foot + 0.02, flare - 0.04, foot - 0.12)
        .stroke(colour, 0.07);
}

void tunic(Pen& pen, const Creature& c)
{
    trunk(pen, -0.52, 0.74);
    pen.ink(cloth(c, -1.6, -0.4), kLine);
    pen.move(-0.2, -1.6).line(0, -1.12).line(0.2, -1.6).close().fill(c.light);
    hem(pen, -0.52, 0.74, kPaper.with(0.85));
    belt(pen, rgb(0x8A5434));
    pen.box(-0.13, -1.0, 0.26, 0.22, 0.05).ink(kGold, 0.05);
}

/// The coat of those who carry a festival: crossed over the chest, with a mark on its hem.
void happi(Pen& pen, const Creature& c)
{
    trunk(pen, -0.46, 0.8);
    pen.ink(cloth(c, -1.6, -0.4), kLine);
    pen.apart([&] {
        // The outline again, now as a clip: the outermost marks reach 3 * 0.26 + 0.13 = 0.91 to
        // the side, past the flare of 0.8, and the coat's edge has to cut them.
        trunk(pen, -0.46, 0.8);
        pen.clip();
        pen.clear();
        for (int i = -3; i <= 3; ++i)
            pen.polygon({{i * 0.26 - 0.13, -0.36}, {i * 0.26, -0.64}, {i * 0.26 + 0.13, -0.36}})
                .fill(kPaper.with(0.9));
        pen.move(-0.26, -1.66).line(0.1, -1.02).line(0.12, -0.3).move(0.3, -1.66).line(0.02, -1.16);
        pen.rope(kPaper, 0.13, 0.05);
    });
    belt(pen, kPaper);
    pen.move(0.1, -0.88).line(0.3, -0.6).move(0.1, -0.88).line(0.06, -0.58).rope(kPaper, 0.08, 0.045);
    pen.circle(0.1, -0.88, 0.09).ink(kPaper, 0.05);
}

void robe(Pen& pen, const Creature& c)
{
    trunk(pen, -0.2, 0.92);
    pen.ink(cloth(c, -1.6, -0.1), kLine);
    pen.move(-0.17, -1.6)
        .curve(-0.14, -1.0, -0.2, -0.6, -0.26, -0.12)
        .line(0.26, -0.12)
        .curve(0.2, -0.6, 0.14, -1.0, 0.17, -1.6)
        .close();
    pen.fill(mix(kPaper, c.element.light, 0.25));
    pen.move(-0.17, -1.55)
        .curve(-0.14, -1.0, -0.2, -0.6, -0.26, -0.13)
        .move(0.17, -1.55)
        .curve(0.14, -1.0, 0.2, -0.6, 0.26, -0.13)
        .stroke(kGold, 0.06);
    hem(pen, -0.2, 0.92, kGold);
    pen.apart([&] {
        pen.shift(0, -0.52).zoom(0.13);
        elementShape(pen, c.element, mix(c.element.light, c.element.dark, 0.6));
    });
    belt(pen, mix(c.element.dark, kInk, 0.2));
}

void armour(Pen& pen, const Creature& c)
{
    trunk(pen, -0.48, 0.78);
    // The gradient starts at -1.0 since the plate, drawn further down, hides the cloth above.
    pen.ink(cloth(c, -1.0, -0.4), kLine);
    for (double x : {-0.4, 0.0, 0.4})
        pen.move(x, -0.86).line(x * 1.3, -0.44).stroke(darker(c.element.dark, 0.2), 0.05);
    hem(pen, -0.48, 0.78, kGold);
    pen.move(-0.47, -1.62)
        .curve(-0.62, -1.3, -0.66, -1.1, -0.66, -0.94)
        .curve(-0.3, -0.78, 0.3, -0.78, 0.66, -0.94);
    pen.curve(0.66, -1.1, 0.62, -1.3, 0.47, -1.62).close().ink(steel(-1.6, -0.8), kLine);
    pen.move(0, -1.5).line(0, -0.86).stroke(rgb(0x8FA3C0), 0.05);
    pen.circle(0, -1.16, 0.17)
        .ink(Paint::round({-0.05, -1.22}, {0, -1.16}, 0.2, {{0, kPaper}, {1, c.element.light}}), 0.055);
    belt(pen, kGold);
}

void torso(Pen& pen, const Creature& c)
{
    void (*const outfits[])(Pen&, const Creature&) = {tunic, happi, robe, armour};
    outfits[c.outfit](pen, c);
    if (c.rarity < 3) return;
    pen.pair([&] {
        pen.move(0.3, -1.6)
            .curve(0.7, -1.78, 1.0, -1.5, 0.96, -1.2)
            .curve(0.7, -1.32, 0.5, -1.3, 0.34, -1.34)
            .close();
        pen.ink(Paint::down(-1.7, -1.2, rgb(0xFFF0B5), rgb(0xE09A24)), kLine);
    });
}

void scarf(Pen& pen, const Creature& c)
{
    if (c.outfit == Creature::Happi || c.outfit == Creature::Robe) return;
    // kAlarm is the light colour of red itself, so a scarf in it would hardly show on red cloth.
    const Colour colour = c.element.name == "red" ? kGold : kAlarm;
    pen.move(0.3, -1.56)
        .curve(0.7, -1.5, 0.95, -1.25, 1.25, -1.34)
        .curve(1.15, -1.1, 0.85, -1.02, 0.5, -1.2)
        .close();
    pen.ink(darker(colour, 0.15), 0.06);
    pen.move(-0.6, -1.66).curve(-0.3, -1.42, 0.3, -1.42, 0.6, -1.66).rope(colour, 0.21, 0.065);
}

/// The thing in the raised paw, which is at (0, 0); up is where it points.
void weapon(Pen& pen, const Creature& c)
{
    const Colour gem = lighter(c.element.light, 0.2);
    // A value without a case leaves the paw empty. The staff, for one, runs from 0.9 to -1.25 and
    // so through (0, 0), where drawFigure later lays the paw over it.
    switch (c.arm) {
    case Creature::Sword:
        pen.move(-0.14, -0.3)
            .line(-0.17, -1.62)
            .line(0, -1.95)
            .line(0.17, -1.62)
            .line(0.14, -0.3)
            .close()
            .ink(steel(-1.9, -0.3), kLine);
        pen.move(0, -0.34).line(0, -1.66).stroke(rgb(0x8FA3C0), 0.05);
        pen.box(-0.42, -0.36, 0.84, 0.17, 0.08).ink(kGold, 0.06);
        pen.box(-0.08, -0.2, 0.16, 0.46, 0.05).ink(rgb(0x8A5434), 0.06);
        pen.circle(0, 0.32, 0.12).ink(gem, 0.06);
        break;
    case Creature::Staff:
        pen.move(0, 0.9).line(0, -1.25).rope(rgb(0xA06A3C), 0.12, 0.06);
        pen.star(0, -1.52, 0.46, 0.5, 5).ink(kGold, kLine);
        pen.circle(0, -1.5, 0.2)
            .ink(Paint::round({-0.06, -1.56}, {0, -1.5}, 0.22, {{0, kPaper}, {1, gem}}), 0.05);
        break;
    case Creature::Archery:
        pen.move(0.1, -1.2).line(0.1, 0.9).stroke(kPaper, 0.04);
        // The bow ends 0.05 beyond its string at top and bottom and is drawn over it, so the
        // string's ends are hidden.
        pen.move(0.1, -1.25).curve(-0.55, -0.7, -0.55, 0.4, 0.1, 0.95).rope(rgb(0xC98A4A), 0.13, 0.06);
        pen.move(0.5, -0.15).line(-0.85, -0.15).rope(kPaper, 0.06, 0.035);
        pen.polygon({{-0.8, -0.32}, {-1.14, -0.15}, {-0.8, 0.02}}).ink(steel(-0.3, 0), 0.05);
        break;
    case Creature::Hammer:
        pen.move(0, 0.6).line(0, -1.1).rope(rgb(0xA06A3C), 0.14, 0.065);
        pen.box(-0.6, -1.6, 1.2, 0.66, 0.14).ink(steel(-1.6, -0.9), kLine);
        pen.box(-0.16, -1.62, 0.32, 0.7, 0.04).ink(kGold, 0.06);
        break;
    case Creature::Lantern:
        // This mirroring stays on when the function returns; drawFigure calls it inside `apart`,
        // so nothing else is turned round.
        pen.zoom(-1, 1); // it hangs away from the head
        pen.move(0, 0.8)
            .line(0, -1.35)
            .curve(0.1, -1.6, 0.5, -1.6, 0.56, -1.3)
            .rope(rgb(0xA06A3C), 0.11, 0.055);
        // The glow goes under the lantern's box, which has its middle at the same x: 0.28 + 0.56 /
        // 2 = 0.56.
        pen.glow([&] { pen.circle(0.56, -0.92, 0.3); }, kGold, 0.5, 0.6);
        pen.box(0.28, -1.24, 0.56, 0.62, 0.2)
            .ink(Paint::round({0.56, -0.93}, 0, 0.4, {{0, kPaper}, {1, kGold}}), kLine);
        pen.box(0.32, -1.32, 0.48, 0.13, 0.05).ink(kAlarm, 0.05);
        pen.box(0.32, -0.68, 0.48, 0.13, 0.05).ink(kAlarm, 0.05);
        break;
    case Creature::Shield:
        pen.move(0, -1.0).curve(0.3, -0.85, 0.6, -0.82, 0.8, -0.85).curve(0.8, 0.1, 0.5, 0.5, 0, 0.72);
        pen.curve(-0.5, 0.5, -0.8, 0.1, -0.8, -0.85).curve(-0.6, -0.82, -0.3, -0.85, 0, -1.0).close();
        pen.ink(Paint::down(-1, 0.7, rgb(0xFFE99A), rgb(0xE09A24)), kLine);
        // A smaller copy of the outline, 0.64 to each side instead of 0.8, which leaves a golden
        // rim.
        pen.move(0, -0.8).curve(0.3, -0.68, 0.5, -0.66, 0.64, -0.68).curve(0.62, 0.05, 0.4, 0.36, 0, 0.54);
        pen.curve(-0.4, 0.36, -0.62, 0.05, -0.64, -0.68)
            .curve(-0.5, -0.66, -0.3, -0.68, 0, -0.8)
            .close()
            .ink(cloth(c, -0.8, 0.5), 0.05);
        pen.apart([&] {
            pen.shift(0, -0.16).zoom(0.32);
            elementShape(pen, c.element, c.element.mark);
        });
        break;
    }
}

void paw(Pen& pen, const Creature& c, double x, double y)
{
    pen.circle(x, y, 0.23)
        .ink(Paint::round({x - 0.07, y - 0.08}, {x, y}, 0.26, {{0, lighter(c.fur, 0.25)}, {1, c.fur}}),
             kLine);
}

void sleeve(Pen& pen, const Creature& c, Spot shoulder, Spot hand)
{
    pen.move(shoulder.x, shoulder.y).line(hand.x, hand.y);
    pen.rope(Paint::down(shoulder.y - 0.2, shoulder.y + 0.5, lighter(c.element.light, 0.08),
                         mix(c.element.light, c.element.dark, 0.55)),
             0.35, kLine);
    // The cuff lies where the sleeve ends.
    const double along = 0.78;
    const Spot cuff{shoulder.x + (hand.x - shoulder.x) * along, shoulder.y + (hand.y - shoulder.y) * along};
    const double length = std::hypot(hand.x - shoulder.x, hand.y - shoulder.y);
    // The arm's direction turned by a right angle and brought to 0.15, so the cuff is 0.3 long.
    // Shoulder and hand must not be the same spot, or this divides by zero.
    const Spot across{-(hand.y - shoulder.y) / length * 0.15, (hand.x - shoulder.x) / length * 0.15};
    pen.move(cuff.x - across.x, cuff.y - across.y)
        .line(cuff.x + across.x, cuff.y + across.y)
        .stroke(kGold, 0.09);
}

} // namespace

void drawFigure(Pen& pen, const Creature& c, double step)
{
    // 0 at steps 0, 0.5 and 1, so a pair of steps starts and ends standing; at 0.25 one foot is
    // highest and at 0.75 the other.
    const double swing = std::sin(step * 2 * M_PI);
    pen.apart([&] {
        pen.shift(0, -0.1 * std::abs(swing)).turn(0.07 * swing);
        // The weapon is held up on the right, the tail looks out on the left.
        pen.zoom(-1, 1);
        wings(pen, c);
        cape(pen, c);
        tail(pen, c);
        // In mirrored places: -1.12 shows on the right. The weapon's origin and the raised paw
        // share this spot.
        const Spot hand{-1.12, -1.16};
        pen.apart([&] {
            pen.shift(hand.x, hand.y)
                .turn(c.arm == Creature::Shield || c.arm == Creature::Hammer ? -0.1 : -0.26);
            weapon(pen, c);
        });
        legs(pen, c, swing);
        sleeve(pen, c, {0.5, -1.42}, {0.92, -0.98});
        paw(pen, c, 0.98, -0.9);
        torso(pen, c);
        scarf(pen, c);
        // With a shield there is no raised arm: sleeve and paw would be painted over its face, as
        // it is drawn earlier.
        if (c.arm != Creature::Shield) {
            sleeve(pen, c, {-0.5, -1.42}, {-0.95, -1.2});
            paw(pen, c, hand.x, hand.y);
        }
        // The shade of the head on neck and scarf; it has to come after them and before the head.
        pen.oval(0, -1.52, 0.62, 0.16).fill(kInk.with(0.28));
    });
    pen.apart([&] {
        // Rises by the same 0.1 as the body, or the head would come off the neck. At rest it is
        // tilted by 0.04.
        pen.shift(0.12 * swing, kHeadHeight - 0.1 * std::abs(swing)).turn(0.04 + 0.1 * swing);
        drawHead(pen, c);
    });
}

void drawLids(Pen& pen, Creature c)
{
    // `c` is a copy, so the caller's creature keeps its eyes as they were.
    c.eyesClosed = true;
    const bool high = c.animal == "frog";
    const double x = high ? 0.5 : c.animal == "owl" ? 0.34 : 0.38, y = high ? -0.64 : 0.0;
    pen.apart([&] {
        // The place and tilt that drawFigure gives the head at step 0; at another step the lids
        // would miss the eyes.
        pen.shift(0, kHeadHeight).turn(0.04);
        // The whole head is drawn again with shut eyes, but only two ovals around the eyes let it
        // through.
        pen.oval(x, y, 0.2, 0.26).oval(-x, y, 0.2, 0.26).clip().clear();
        drawHead(pen, c);
    });
}

} // namespace art
