/*
 * Paints small signs, looked up by name, as stacks of inked shapes. The name picks a drawing
 * function from a table, and that function runs with the pen moved and zoomed so that the box from
 * -1 to 1 lands on the wanted spot. Shapes are painted from back to front, so the order of
 * statements decides what hides what. Line widths and gradient ends are in box units too and grow
 * with the sign. A drawing function counts on an empty path at its start and may leave the pen
 * moved or mirrored, because the group around it puts the place back.
 */
#include "drawing/Icons.h"

#include "Files.h"
#include "drawing/Creature.h"
#include "drawing/Text.h"

#include <cmath>
#include <cstdlib>
#include <map>

// Every sign is drawn in a box from -1 to 1.

namespace art {

namespace {

// The usual outline width in box units. The zoom scales it like any length: a sign with r = 10
// gets 0.13 * 10 = 1.3 points, before the pen's fine share.
constexpr double kLine = 0.13;

// This gradient and those below run from light at `top` to dark at `foot` and keep their end
// colours beyond both. Passing the edges of a small part gives it the full range of colour; the
// defaults spread that range over the whole box.
Paint golden(double top = -1, double foot = 1)
{
    return Paint::down(top, foot, rgb(0xFFE99A), rgb(0xF09A1E));
}
Paint rosy(double top = -1, double foot = 1)
{
    return Paint::down(top, foot, rgb(0xFF9AB0), rgb(0xE8446C));
}
Paint teal(double top = -1, double foot = 1)
{
    return Paint::down(top, foot, rgb(0x8CF0DA), rgb(0x1FA58C));
}
Paint blue(double top = -1, double foot = 1)
{
    return Paint::down(top, foot, rgb(0xA5D8FF), rgb(0x2F7FE0));
}
Paint paper(double top = -1, double foot = 1)
{
    return Paint::down(top, foot, kPaper, rgb(0xE3D3B4));
}
Paint steel(double top = -1, double foot = 1)
{
    return Paint::down(top, foot, rgb(0xFDFDF6), rgb(0x8FA3C0));
}

void gift(Pen& p)
{
    p.box(-0.78, -0.2, 1.56, 1.08, 0.12).ink(rosy(-0.2, 0.9), kLine);
    p.box(-0.92, -0.46, 1.84, 0.42, 0.1).ink(rosy(-0.6, 0.2), kLine);
    // The ribbon crosses lid and body in one piece, from the lid's top at -0.46 to the body's foot
    // at -0.46 + 1.34 = 0.88.
    p.box(-0.17, -0.46, 0.34, 1.34).ink(golden(), 0.09);
    // Only the right loop is described. It starts at x = 0.02, next to the mirror axis, so that
    // both loops meet over the ribbon.
    p.pair([&] {
        p.move(0.02, -0.46)
            .curve(0.2, -1.1, 0.85, -1.05, 0.7, -0.7)
            .curve(0.6, -0.5, 0.3, -0.46, 0.02, -0.46)
            .close()
            .ink(golden(-1, -0.4), kLine);
    });
}

void letter(Pen& p)
{
    p.box(-0.92, -0.62, 1.84, 1.32, 0.16).ink(paper(-0.6, 0.7), kLine);
    // A plain stroke keeps its width whatever the pen's fine share is, unlike the ink around it.
    // The seal comes afterwards to cover the corner of the flap at (0, 0.2).
    p.move(-0.86, -0.52).line(0, 0.2).line(0.86, -0.52).stroke(kInk, 0.12);
    p.circle(0, 0.2, 0.25).ink(rosy(0, 0.5), 0.09);
}

void bell(Pen& p)
{
    // The clapper goes first: its centre is at 0.7 and the body ends at 0.6, so the body hides the
    // upper part and leaves the lower one showing.
    p.circle(0, 0.7, 0.22).ink(golden(0.5, 0.9), kLine);
    // This path goes on in the next statement. Nothing that fills, strokes or clears may come
    // between the two.
    p.move(-0.84, 0.6).curve(-0.5, 0.3, -0.62, -0.2, -0.5, -0.45).curve(-0.35, -0.9, 0.35, -0.9, 0.5, -0.45);
    p.curve(0.62, -0.2, 0.5, 0.3, 0.84, 0.6).close().ink(golden(-0.9, 0.6), kLine);
    p.circle(0, -0.86, 0.13).ink(golden(-1, -0.7), kLine);
    // With y running down, angles grow clockwise: pi is the left side and 1.5 pi the top, so this
    // gleam lies on the upper left.
    p.arc(-0.05, -0.1, 0.36, M_PI, M_PI * 1.4).stroke(kPaper.with(0.9), 0.1);
}

void friends(Pen& p)
{
    Creature back("rabbit", "blue", 3), front("bear", "red", 2);
    // The head at the upper right is drawn first, so the larger one at the lower left overlaps it.
    drawHeadAt(p, back, 0.42, -0.12, 0.52);
    drawHeadAt(p, front, -0.38, 0.3, 0.58);
}

void scroll(Pen& p)
{
    p.box(-0.62, -0.8, 1.24, 1.6, 0.08).ink(paper(), kLine);
    p.box(-0.82, -0.95, 1.64, 0.34, 0.17).ink(golden(-1, -0.5), kLine);
    p.box(-0.82, 0.62, 1.64, 0.34, 0.17).ink(golden(0.5, 1), kLine);
    p.move(-0.32, 0).line(-0.08, 0.26).line(0.38, -0.28).stroke(rgb(0xE8446C), 0.2);
}

void swords(Pen& p)
{
    p.pair([&] {
        p.apart([&] {
            // The blade is drawn upright and then turned clockwise by 45 degrees. Its tip at (0,
            // -1.2) lands on about (0.85, -0.85), which is why it may be longer than the box. The
            // mirrored sword is painted first and lies below this one.
            p.turn(M_PI / 4);
            p.move(-0.15, 0.34)
                .line(-0.15, -0.92)
                .line(0, -1.2)
                .line(0.15, -0.92)
                .line(0.15, 0.34)
                .close()
                .ink(steel(-1.1, 0.4), kLine);
            p.box(-0.4, 0.32, 0.8, 0.17, 0.08).ink(golden(0.3, 0.5), 0.1);
            p.box(-0.1, 0.48, 0.2, 0.44, 0.06).ink(rgb(0x8A5434), 0.1);
        });
    });
}

void capsule(Pen& p)
{
    p.apart([&] {
        p.turn(0.5);
        // An arc from pi to 0 runs on to 2 pi, over the top, while the one from 0 to pi runs
        // through the bottom. Both halves end at y = 0.02, so their outlines share one seam.
        p.arc(0, -0.24, 0.72, M_PI, 0).line(0.72, 0.02).line(-0.72, 0.02).close().ink(rosy(-1, 0), kLine);
        p.arc(0, 0.24, 0.72, 0, M_PI).line(-0.72, 0.02).line(0.72, 0.02).close().ink(paper(0, 1), kLine);
        p.star(0, -0.4, 0.33).fill(kPaper);
        p.arc(0, -0.24, 0.54, M_PI * 1.08, M_PI * 1.4).stroke(kPaper.with(0.8), 0.1);
    });
}

void menu(Pen& p)
{
    // The bars start at -0.75, -0.19 and 0.37. They share one gradient over the whole height, so
    // each is a little darker than the one above it.
    for (int i = 0; i < 3; ++i)
        p.box(-0.85, -0.75 + i * 0.56, 1.7, 0.38, 0.19).ink(paper(-0.8, 0.8), 0.11);
}

void home(Pen& p)
{
    p.move(-0.62, -0.05)
        .line(-0.62, 0.86)
        .line(0.62, 0.86)
        .line(0.62, -0.05)
        .close()
        .ink(paper(0, 0.9), kLine);
    p.box(-0.2, 0.26, 0.4, 0.6, 0.18).ink(rgb(0x8A5434), 0.1);
    // The roof is painted after the walls to cover their upper corners at (0.62, -0.05) and
    // (-0.62, -0.05).
    p.move(-1.02, 0.08)
        .line(0, -0.92)
        .line(1.02, 0.08)
        .line(0.76, 0.26)
        .line(0, -0.48)
        .line(-0.76, 0.26)
        .close()
        .ink(rosy(-1, 0.3), kLine);
}

void team(Pen& p)
{
    Creature bear("bear", "red", 1);
    drawHeadAt(p, bear, 0, 0.08, 0.86);
}

void gem(Pen& p)
{
    p.polygon({{-0.55, -0.72}, {0.55, -0.72}, {0.98, -0.2}, {0, 0.92}, {-0.98, -0.2}})
        .ink(Paint::down(-0.7, 0.9, rgb(0xC9F6FF), rgb(0x2F8DEB)), kLine);
    // The facets are white veils without ink, so the colours of the stone show through them.
    p.polygon({{-0.3, -0.2}, {0.3, -0.2}, {0, 0.84}}).fill(rgb(0xFFFFFF).with(0.35));
    p.polygon({{-0.9, -0.2}, {-0.5, -0.66}, {-0.3, -0.2}}).fill(rgb(0xFFFFFF).with(0.5));
    p.move(-0.92, -0.2).line(0.92, -0.2).stroke(kPaper.with(0.85), 0.07);
}

/// A polished stone with the six corners of the slots that it's for.
void slotStone(Pen& p)
{
    // A star of three points whose inner corners reach as far as the outer ones is a hexagon. The
    // turn by pi / 6 puts the first corner at -60 degrees and the second at 0, which gives flat
    // edges at top and bottom and corners at left and right.
    const auto hexagon = [&](double r) -> Pen& { return p.star(0, 0, r, 1, 3, M_PI / 6); };
    hexagon(1).ink(rosy(-0.9, 0.9), kLine);
    // Bevel between the hexagons of radius 0.92 and 0.56: (0.46, -0.8) and (0.28, -0.49) are their
    // corners at -60 degrees. This half is lit from the upper left, the next one is in shade.
    // Other radii need new corners here.
    p.polygon({{-0.92, 0}, {-0.46, -0.8}, {0.46, -0.8}, {0.28, -0.49}, {-0.28, -0.49}, {-0.56, 0}})
        .fill(kPaper.with(0.5));
    p.polygon({{0.92, 0}, {0.46, 0.8}, {-0.46, 0.8}, {-0.28, 0.49}, {0.28, 0.49}, {0.56, 0}})
        .fill(kInk.with(0.2));
    hexagon(0.56).stroke(kPaper.with(0.85), 0.07);
}

void coin(Pen& p)
{
    p.circle(0, 0, 0.92).ink(golden(), kLine);
    // The swapped ends put the dark colour at the top and the light one at the foot, against the
    // rim's gradient, so the middle looks sunken.
    p.circle(0, 0, 0.66).ink(golden(1, -1), 0.06);
    p.star(0, 0.02, 0.46, 0.5).fill(rgb(0xB9700F));
    p.arc(0, 0, 0.78, M_PI * 1.1, M_PI * 1.5).stroke(kPaper.with(0.85), 0.09);
}

void star(Pen& p)
{
    // A star of radius 1 reaches up by 1 but down by only about 0.81. The shift by 0.06 brings it
    // closer to the middle. The star variants in the table repeat these numbers and have to change
    // along with them.
    p.star(0, 0.06, 1, 0.5).ink(golden(), kLine);
}

void cross(Pen& p)
{
    // Both bars belong to one path, so the rope lays all the ink before any colour. Two separate
    // ropes would leave an ink edge across the crossing.
    p.move(-0.6, -0.6).line(0.6, 0.6).move(0.6, -0.6).line(-0.6, 0.6).rope(kPaper, 0.36, 0.13);
}

void plus(Pen& p)
{
    p.circle(0, 0, 0.9).ink(teal(), kLine * 1.2);
    p.move(-0.48, 0).line(0.48, 0).move(0, -0.48).line(0, 0.48).stroke(kPaper, 0.28);
}

void less(Pen& p)
{
    // The same bar as the level one in `more`, so the two signs match when they stand side by
    // side.
    p.move(-0.65, 0).line(0.65, 0).rope(kPaper, 0.4, kLine);
}

void more(Pen& p)
{
    p.move(-0.65, 0).line(0.65, 0).move(0, -0.65).line(0, 0.65).rope(kPaper, 0.4, kLine);
}

void back(Pen& p)
{
    p.move(0.9, -0.32)
        .line(0.05, -0.32)
        .line(0.05, -0.85)
        .line(-0.95, 0)
        .line(0.05, 0.85)
        .line(0.05, 0.32)
        .line(0.9, 0.32)
        .close()
        .ink(paper(), kLine);
}

void check(Pen& p)
{
    p.move(-0.7, 0.05).line(-0.2, 0.6).line(0.75, -0.6).rope(teal(-0.7, 0.6), 0.34, 0.13);
}

void question(Pen& p)
{
    Lettering look;
    look.size = 2.1;
    look.weight = Weight::Black;
    look.outline = kInk;
    look.outlineWidth = 0.36;
    write(p, "?", 0, 0.78, look);
}

void key(Pen& p)
{
    p.apart([&] {
        p.turn(-0.7);
        // Shaft and teeth are one rope and join without ink between them. The shaft starts at 0.1,
        // inside the round grip that reaches -0.36 + 0.48 = 0.12 and is painted over it.
        p.move(0.1, 0)
            .line(0.98, 0)
            .move(0.62, 0)
            .line(0.62, 0.34)
            .move(0.92, 0)
            .line(0.92, 0.3)
            .rope(kGold, 0.2, 0.11);
        p.circle(-0.36, 0, 0.48).ink(golden(-0.5, 0.5), kLine);
        // The hole is painted in a dark colour, not cut out: what lies behind the sign doesn't
        // show through.
        p.circle(-0.36, 0, 0.18).ink(kNight, 0.08);
    });
}

void gear(Pen& p)
{
    for (int i = 0; i < 8; ++i)
        p.apart([&] {
            p.turn(i * M_PI / 4);
            p.box(-0.2, -0.98, 0.4, 0.5, 0.08).ink(steel(), kLine);
        });
    p.circle(0, 0, 0.68).ink(steel(-0.7, 0.7), kLine);
    // These strips join the teeth to the disc. They run without ink from -0.86 to -0.46 and so
    // paint over the disc's outline at 0.68. Their half width of 0.13 just fits between the
    // outlines of a tooth: 0.2 - 0.065 = 0.135.
    for (int i = 0; i < 8; ++i)
        p.apart([&] {
            p.turn(i * M_PI / 4);
            p.box(-0.13, -0.86, 0.26, 0.4).fill(rgb(0xDCE4EE));
        });
    p.circle(0, 0, 0.26).ink(kDusk, 0.1);
}

void book(Pen& p)
{
    p.box(-0.76, -0.86, 1.5, 1.74, 0.14).ink(blue(), kLine);
    p.box(-0.5, 0.56, 1.16, 0.22).ink(kPaper, 0.07);
    // The spine ends at x = -0.48 and covers the left end of the pages, which start at -0.5.
    p.box(-0.76, -0.86, 0.28, 1.74, 0.1).ink(rgb(0x1F5FB8), 0.09);
    p.star(0.16, -0.16, 0.42).fill(kGold);
}

void speaker(Pen& p)
{
    p.move(-0.9, -0.3)
        .line(-0.45, -0.3)
        .line(0.05, -0.78)
        .line(0.05, 0.78)
        .line(-0.45, 0.3)
        .line(-0.9, 0.3)
        .close()
        .ink(paper(), kLine);
    // Both waves share the centre (0.1, 0) and span 0.9 radians to either side of straight right.
    p.arc(0.1, 0, 0.42, -0.9, 0.9).rope(kGold, 0.16, 0.09);
    p.arc(0.1, 0, 0.82, -0.9, 0.9).rope(kGold, 0.16, 0.09);
}

void heart(Pen& p)
{
    p.move(0, 0.88)
        .curve(-1.5, -0.1, -0.85, -1.15, 0, -0.44)
        .curve(0.85, -1.15, 1.5, -0.1, 0, 0.88)
        .close()
        .ink(rosy(), kLine);
    p.oval(-0.45, -0.34, 0.18, 0.12, -0.6).fill(kPaper.with(0.8));
}

void dumplings(Pen& p)
{
    // The stick goes first, so it shows only at the ends and wherever the balls leave it free.
    p.move(-0.78, 0.95).line(0.8, -0.98).rope(rgb(0xD8A86A), 0.12, 0.07);
    struct Ball {
        double x, y;
        Colour colour;
    };
    // The order is the stacking: each ball overlaps the one before it, since the centres are about
    // 0.63 apart and the balls 0.8 wide. The first one has to name its type, because the bare
    // braces after it give the compiler nothing to deduce.
    for (const Ball& ball :
         {Ball{-0.34, 0.42, rgb(0x9ADB6A)}, {0.06, -0.07, kPaper}, {0.46, -0.56, rgb(0xFF8FB0)}}) {
        // The gradient is tied to the ball's own height, so all three are shaded alike wherever
        // they sit.
        p.circle(ball.x, ball.y, 0.4)
            .ink(Paint::down(ball.y - 0.4, ball.y + 0.4, lighter(ball.colour, 0.3), darker(ball.colour, 0.1)),
                 kLine);
        p.oval(ball.x - 0.14, ball.y - 0.18, 0.12, 0.08, -0.6).fill(kPaper.with(0.9));
    }
}

void bolt(Pen& p)
{
    p.polygon({{0.2, -1}, {-0.62, 0.14}, {-0.08, 0.14}, {-0.24, 1}, {0.62, -0.24}, {0.08, -0.24}, {0.42, -1}})
        .ink(Paint::down(-1, 1, rgb(0xD8FFB0), rgb(0x35B060)), kLine);
}

void ring(Pen& p, Colour top, Colour foot)
{
    // Only the band is painted, with ink on its inner and outer side, and the middle stays
    // see-through. The stone comes later and hides the top of the band at 0.24 - 0.66 = -0.42.
    p.oval(0, 0.24, 0.64, 0.66).rope(Paint::down(-0.5, 0.9, top, foot), 0.24, 0.11);
    p.polygon({{-0.3, -0.96}, {0.3, -0.96}, {0.52, -0.66}, {0, -0.16}, {-0.52, -0.66}})
        .ink(rosy(-1, -0.2), 0.11);
}

void ticket(Pen& p)
{
    p.apart([&] {
        p.turn(-0.25);
        // The notches need `arcBack`: from -pi / 2 back to pi / 2 it passes through the left side
        // and bites into the ticket as far as 0.98 - 0.2 = 0.78. A forward arc would bulge
        // outwards.
        p.move(-0.98, -0.56)
            .line(0.98, -0.56)
            .line(0.98, -0.2)
            .arcBack(0.98, 0, 0.2, -M_PI / 2, M_PI / 2)
            .line(0.98, 0.56)
            .line(-0.98, 0.56);
        p.line(-0.98, 0.2).arcBack(-0.98, 0, 0.2, M_PI / 2, -M_PI / 2).close().ink(golden(-0.6, 0.6), kLine);
        // The round line ends add half the width, 0.035, to both ends of a dash, so of each gap of
        // 0.14 only 0.07 stays open. The closing call makes lines solid again.
        p.dashes(0.12, 0.14).move(0.42, -0.46).line(0.42, 0.46).stroke(rgb(0x9A5A00), 0.07).dashes(0, 0);
        p.star(-0.24, 0.02, 0.4).fill(rgb(0xE8446C));
    });
}

void potion(Pen& p)
{
    p.box(-0.2, -0.95, 0.4, 0.3, 0.06).ink(rgb(0xB07A4A), 0.1);
    // The outline goes down the right side here and up the left side in the next statement. It is
    // painted after the cork and covers its lower edge.
    p.move(-0.22, -0.66)
        .line(0.22, -0.66)
        .line(0.22, -0.26)
        .curve(0.8, 0.0, 0.84, 0.9, 0.3, 0.92)
        .line(-0.3, 0.92);
    p.curve(-0.84, 0.9, -0.8, 0.0, -0.22, -0.26)
        .close()
        .ink(Paint::down(-0.6, 0.9, kPaper, rgb(0x4FD1B5)), kLine);
    p.oval(-0.3, 0.36, 0.1, 0.2, 0.3).fill(kPaper.with(0.85));
}

void chest(Pen& p)
{
    // The curve doesn't reach its control points: they lie at -0.9, the top of the lid at about
    // -0.68.
    p.move(-0.9, -0.02)
        .curve(-0.9, -0.9, 0.9, -0.9, 0.9, -0.02)
        .close()
        .ink(Paint::down(-0.8, 0, rgb(0xC98A4A), rgb(0x8A5434)), kLine);
    p.box(-0.9, -0.02, 1.8, 0.84, 0.08).ink(Paint::down(0, 0.8, rgb(0xA56A38), rgb(0x6A4030)), kLine);
    // The gold band lies on the seam where lid and body meet, and the clasp is painted over it.
    p.move(-0.9, -0.02).line(0.9, -0.02).rope(kGold, 0.13, 0.065);
    p.box(-0.2, -0.18, 0.4, 0.44, 0.08).ink(golden(-0.2, 0.3), 0.1);
}

void dice(Pen& p)
{
    const auto die = [&](double x, double y, double turn, std::initializer_list<Spot> pips) {
        p.apart([&] {
            // The order matters: shift, then turn, then zoom, so that each die turns around its
            // own centre and the pips are given in the die's own box. The zoom shrinks the outline
            // too, to 0.13 * 1.4 * 0.62, about 0.11.
            p.shift(x, y).turn(turn).zoom(0.62);
            p.box(-0.9, -0.9, 1.8, 1.8, 0.34).ink(paper(-0.9, 0.9), kLine * 1.4);
            // A single pip is larger and has a colour of its own.
            for (const Spot& pip : pips)
                p.circle(pip.x, pip.y, pips.size() == 1 ? 0.34 : 0.18).fill(pips.size() == 1 ? kAlarm : kInk);
        });
    };
    die(0.42, -0.36, 0.3, {{-0.4, -0.4}, {0, 0}, {0.4, 0.4}});
    die(-0.34, 0.3, -0.2, {{0, 0}});
}

void shop(Pen& p)
{
    p.box(-0.74, -0.2, 1.48, 1.06, 0.06).ink(paper(-0.2, 0.9), kLine);
    p.box(-0.5, 0.12, 0.46, 0.74).ink(rgb(0x8A5434), 0.09);
    p.box(0.12, 0.14, 0.44, 0.36, 0.04).ink(blue(0, 0.5), 0.09);
    // Each stripe widens from 0.4 at the top to 0.48 at the foot and ends in a half circle of
    // radius 0.24. Together they span -0.8 to 0.8 above and -0.96 to 0.96 below. Changing the
    // count means changing these steps.
    for (int i = 0; i < 4; ++i)
        p.move(-0.96 + i * 0.48, -0.3)
            .line(-0.8 + i * 0.4, -0.86)
            .line(-0.4 + i * 0.4, -0.86)
            .line(-0.48 + i * 0.48, -0.3)
            .arc(-0.72 + i * 0.48, -0.3, 0.24, 0, M_PI)
            .close()
            .ink(i % 2 ? Paint(kPaper) : rosy(-0.9, -0.1), 0.1);
}

void trophy(Pen& p)
{
    // The handles come before the cup, which hides their inner ends.
    p.pair([&] { p.arc(0.6, -0.4, 0.3, -M_PI / 2, M_PI / 2).rope(kGold, 0.15, 0.095); });
    p.move(-0.6, -0.86)
        .line(0.6, -0.86)
        .curve(0.6, -0.1, 0.3, 0.16, 0, 0.2)
        .curve(-0.3, 0.16, -0.6, -0.1, -0.6, -0.86)
        .close()
        .ink(golden(-0.9, 0.2), kLine);
    p.box(-0.12, 0.18, 0.24, 0.3).ink(golden(0.2, 0.5), 0.1);
    p.box(-0.46, 0.46, 0.92, 0.36, 0.08).ink(rgb(0x8A5434), kLine);
    p.star(0, -0.42, 0.28).fill(kPaper);
}

void flag(Pen& p)
{
    p.move(-0.6, 0.95).line(-0.6, -0.92).rope(rgb(0xC98A4A), 0.13, 0.085);
    p.move(-0.5, -0.86)
        .curve(-0.1, -1.05, 0.3, -0.6, 0.92, -0.8)
        .line(0.92, 0.06)
        .curve(0.3, 0.25, -0.1, -0.2, -0.5, 0)
        .close()
        .ink(rosy(-0.9, 0.1), kLine);
    p.star(0.2, -0.38, 0.26).fill(kPaper);
}

void news(Pen& p)
{
    // A speaking horn: something is announced.
    p.apart([&] {
        p.turn(-0.28);
        p.move(-0.3, -0.3)
            .line(0.72, -0.86)
            .line(0.72, 0.62)
            .line(-0.3, 0.2)
            .close()
            .ink(golden(-0.9, 0.6), kLine);
        p.box(-0.86, -0.32, 0.6, 0.54, 0.14).ink(rosy(-0.3, 0.2), kLine);
        p.move(-0.62, 0.24)
            .line(-0.46, 0.82)
            .line(-0.2, 0.8)
            .line(-0.3, 0.24)
            .close()
            .ink(rosy(0.2, 0.8), 0.11);
        // The mouth is painted last, over the straight right edge of the horn at x = 0.72.
        p.oval(0.72, -0.12, 0.16, 0.74).ink(rgb(0xB9700F), 0.11);
    });
}

void phone(Pen& p)
{
    p.box(-0.52, -0.94, 1.04, 1.88, 0.2).ink(kNight, kLine);
    p.box(-0.38, -0.7, 0.76, 1.3, 0.04).fill(blue());
    p.circle(0, 0.77, 0.08).fill(kPaper);
}

void pencil(Pen& p)
{
    p.apart([&] {
        // Drawn upright with the point down; the turn brings the point to the lower left, at about
        // (-0.69, 0.69).
        p.turn(M_PI / 4);
        p.box(-0.22, -0.96, 0.44, 0.34, 0.1).ink(rosy(), 0.11);
        p.box(-0.22, -0.66, 0.44, 1.12).ink(golden(-0.6, 0.5), 0.11);
        p.polygon({{-0.22, 0.46}, {0.22, 0.46}, {0, 0.98}}).ink(kPaper, 0.11);
        // The lead has the same slope as the wood around it, 0.08 to 0.19 against 0.22 to 0.52, so
        // their sides line up.
        p.polygon({{-0.08, 0.79}, {0.08, 0.79}, {0, 0.98}}).fill(kInk);
    });
}

// The bare shape, shared by the shield sign and by the backing of shielded icons. The paint is a
// parameter because the two differ in colour.
void emptyShield(Pen& p, const Paint& paint)
{
    p.move(0, -0.98)
        .curve(0.3, -0.82, 0.6, -0.78, 0.84, -0.8)
        .curve(0.84, 0.3, 0.5, 0.7, 0, 0.98)
        .curve(-0.5, 0.7, -0.84, 0.3, -0.84, -0.8)
        .curve(-0.6, -0.78, -0.3, -0.82, 0, -0.98)
        .close()
        .ink(paint, kLine);
}

void shield(Pen& p)
{
    emptyShield(p, blue());
    p.move(0, -0.6).line(0, 0.6).move(-0.5, -0.2).line(0.5, -0.2).stroke(kPaper, 0.2);
}

void feather(Pen& p)
{
    p.apart([&] {
        p.turn(M_PI / 5);
        p.move(0, -1)
            .curve(0.62, -0.55, 0.56, 0.25, 0.1, 0.56)
            .line(-0.1, 0.56)
            .curve(-0.56, 0.25, -0.62, -0.55, 0, -1)
            .close()
            .ink(paper(), kLine);
        p.move(0.42, -0.1).line(0.06, 0.12).move(-0.44, 0.1).line(-0.06, 0.32).stroke(kInk.with(0.5), 0.07);
        p.move(0, -0.7).line(0, 1).stroke(golden(-0.7, 1), 0.12);
    });
}

void clock(Pen& p)
{
    p.circle(0, 0, 0.9).ink(golden(), kLine);
    p.circle(0, 0, 0.66).ink(paper(), 0.08);
    // Both hands are one line through the centre, so they meet in a round joint.
    p.move(0, -0.42).line(0, 0).line(0.3, 0.18).stroke(kInk, 0.14);
}

void puzzle(Pen& p)
{
    p.box(-0.8, -0.8, 1.6, 1.6, 0.2).ink(paper(), kLine);
    const Colour colours[] = {kRose, kGold, kMint, kSky};
    // The dots go row by row: i = 5 is column 2 of row 1, at (0.48, 0). The colours repeat after
    // four while a row has three, so equal colours move one column to the right with each row.
    for (int i = 0; i < 9; ++i)
        p.circle(-0.48 + i % 3 * 0.48, -0.48 + i / 3 * 0.48, 0.17).fill(i % 4 == 3 ? kSand : colours[i % 4]);
}

void person(Pen& p)
{
    Creature cat("cat", "gold", 2);
    drawHeadAt(p, cat, 0, 0.16, 0.84);
}

void arrow(Pen& p, double side)
{
    // Mirrors for -1 and leaves the drawing as it is for 1. The zoom isn't undone here, so this
    // has to run inside a group, as it does from `drawIcon`.
    p.zoom(side, 1);
    p.polygon({{-0.5, -0.85}, {0.8, 0}, {-0.5, 0.85}}).ink(paper(), kLine * 1.2);
}

void chick(Pen& p)
{
    Creature chick("chick", "gold", 4);
    drawHeadAt(p, chick, 0, 0.16, 0.86);
}

void up(Pen& p)
{
    p.polygon({{0, -0.95}, {0.9, 0.1}, {0.38, 0.1}, {0.38, 0.9}, {-0.38, 0.9}, {-0.38, 0.1}, {-0.9, 0.1}})
        .ink(golden(), kLine);
}

void down(Pen& p)
{
    p.polygon({{-0.85, -0.5}, {0.85, -0.5}, {0, 0.8}}).ink(paper(), kLine * 1.2);
}

void lock(Pen& p)
{
    // The arc runs over the top and down the right side; the move then starts the left leg. The
    // body is painted later and hides the ends of both legs.
    p.arc(0, -0.2, 0.42, M_PI, 0)
        .line(0.42, 0.1)
        .move(-0.42, -0.2)
        .line(-0.42, 0.1)
        .rope(steel(-0.7, 0.1), 0.2, 0.1);
    p.box(-0.72, -0.06, 1.44, 0.96, 0.18).ink(golden(0, 0.9), kLine);
    p.circle(0, 0.34, 0.15).fill(kInk);
    p.box(-0.06, 0.36, 0.12, 0.3).fill(kInk);
}

void frog(Pen& p)
{
    Creature frog("frog", "green", 1);
    drawHeadAt(p, frog, 0, 0.16, 0.86);
}

void balloon(Pen& p)
{
    // The tail goes first, so the bubble covers the place where they join.
    p.polygon({{-0.5, 0.4}, {-0.62, 0.98}, {0.06, 0.5}}).ink(teal(0, 1), kLine);
    p.oval(0, -0.1, 0.94, 0.72).ink(teal(-0.8, 0.6), kLine);
    for (double x : {-0.42, 0.0, 0.42})
        p.circle(x, -0.1, 0.13).fill(kPaper);
}

void lantern(Pen& p)
{
    p.move(0, -1).line(0, -0.7).stroke(kInk, 0.14);
    // The light starts left of the middle, at (-0.1, 0), and falls off towards a circle around the
    // lantern's own centre.
    p.oval(0, 0.05, 0.72, 0.72)
        .ink(
            Paint::round({-0.1, 0}, {0, 0.05}, 0.85, {{0, kPaper}, {0.4, rgb(0xFF9F45)}, {1, rgb(0xD6362F)}}),
            kLine);
    p.move(-0.4, -0.5)
        .curve(-0.62, -0.2, -0.62, 0.3, -0.4, 0.6)
        .move(0.4, -0.5)
        .curve(0.62, -0.2, 0.62, 0.3, 0.4, 0.6)
        .stroke(rgb(0x8E1F22).with(0.4), 0.07);
    p.box(-0.36, -0.74, 0.72, 0.2, 0.07).ink(golden(-0.8, -0.5), 0.09);
    p.box(-0.36, 0.66, 0.72, 0.2, 0.07).ink(golden(0.6, 0.9), 0.09);
}

/// A round seal with a paw in it.
void stamp(Pen& p)
{
    p.circle(0, 0, 0.94).ink(blue(), kLine);
    p.circle(0, 0, 0.72).stroke(kPaper, 0.1);
    p.oval(0, 0.22, 0.33, 0.26).fill(kPaper);
    // The two outer toes sit lower than the inner ones, at -0.1 instead of -0.32, which makes the
    // arch of a paw.
    for (const double x : {-0.38, -0.14, 0.14, 0.38})
        p.oval(x, std::abs(x) > 0.3 ? -0.1 : -0.32, 0.11, 0.15).fill(kPaper);
}

/// A wooden charm on a string.
void tag(Pen& p)
{
    // The string goes first, so that the wood and its outline lie over its ends.
    p.move(-0.3, -0.56).curve(-0.2, -1.05, 0.2, -1.05, 0.3, -0.56).stroke(kRose, 0.14);
    p.polygon({{-0.62, -0.34}, {0, -0.72}, {0.62, -0.34}, {0.62, 0.94}, {-0.62, 0.94}})
        .ink(Paint::down(-0.7, 0.94, rgb(0xF2CF96), rgb(0xB9793F)), kLine);
    p.star(0, 0.3, 0.42, 0.5).fill(rgb(0xD6362F));
}

void element(Pen& p, const char* name)
{
    drawElementMark(p, elementOf(name), 0, 0, 0.9);
}

using Draw = void (*)(Pen&);

// Signs with a parameter are wrapped in lambdas without captures, which turn into plain function
// pointers. The table is filled while the program starts, so no initialiser of a global in another
// source file may draw icons. Of a name listed twice only one entry would remain, without an
// error.
const std::map<std::string, Draw> kIcons = {
    {"gift", gift},
    {"letter", letter},
    {"bell", bell},
    {"friends", friends},
    {"scroll", scroll},
    {"swords", swords},
    {"capsule", capsule},
    {"menu", menu},
    {"home", home},
    {"team", team},
    {"gem", gem},
    {"slot stone", slotStone},
    {"coin", coin},
    {"star", star},
    {"cross", cross},
    {"plus", plus},
    {"less", less},
    {"more", more},
    {"back", back},
    {"check", check},
    {"question", question},
    {"key", key},
    {"gear", gear},
    {"book", book},
    {"speaker", speaker},
    {"heart", heart},
    {"dumplings", dumplings},
    {"bolt", bolt},
    {"ticket", ticket},
    {"potion", potion},
    {"chest", chest},
    {"dice", dice},
    {"shop", shop},
    {"trophy", trophy},
    {"flag", flag},
    {"news", news},
    {"phone", phone},
    {"pencil", pencil},
    {"shield", shield},
    {"feather", feather},
    {"clock", clock},
    {"puzzle", puzzle},
    {"person", person},
    {"left", [](Pen& p) { arrow(p, -1); }},
    {"right", [](Pen& p) { arrow(p, 1); }},
    {"chick", chick},
    {"up", up},
    {"down", down},
    {"lock", lock},
    {"empty star", [](Pen& p) { p.star(0, 0.06, 1, 0.5).ink(rgb(0x3A2D78), kLine); }},
    {"rose star", [](Pen& p) { p.star(0, 0.06, 1, 0.5).ink(rosy(), kLine); }},
    {"frog", frog},
    {"balloon", balloon},
    {"lantern", lantern},
    {"stamp", stamp},
    {"tag", tag},
    {"red", [](Pen& p) { element(p, "red"); }},
    {"blue", [](Pen& p) { element(p, "blue"); }},
    {"green", [](Pen& p) { element(p, "green"); }},
    {"white", [](Pen& p) { element(p, "white"); }},
    {"black", [](Pen& p) { element(p, "black"); }},
    {"gold", [](Pen& p) { element(p, "gold"); }},
    {"silver", [](Pen& p) { element(p, "silver"); }},
    {"ring", [](Pen& p) { ring(p, rgb(0xFFE99A), rgb(0xF09A1E)); }},
    {"platinum ring", [](Pen& p) { ring(p, rgb(0xFDFDF6), rgb(0x8FB0D0)); }},
};

} // namespace

void drawIcon(Pen& pen, const std::string& name, double x, double y, double r)
{
    const auto icon = kIcons.find(name);
    if (icon == kIcons.end()) {
        // The lookup below relies on this call not returning, since `icon` points at no entry
        // here.
        content::fail("there is no icon \"" + name + "\"");
    }
    // No outline gets thicker than those of large shapes.
    const double fine = pen.fine();
    pen.clear().fine(std::min(fine, 2.2 / (kLine * r))).apart([&] {
        pen.shift(x, y).zoom(r);
        icon->second(pen);
    });
    // The share isn't part of the state that `apart` restores, so it is put back by hand.
    pen.fine(fine);
}

void drawShieldedIcon(Pen& pen, const std::string& name, double x, double y, double r)
{
    pen.clear().apart([&] {
        pen.shift(x, y).zoom(r);
        emptyShield(pen, steel());
    });
    // The sign sits a little above the centre, where the shield is wider. At r = 50 it moves up by
    // 5 points and gets a radius of 28.
    drawIcon(pen, name, x, y - r * 0.1, r * 0.56);
}

} // namespace art
