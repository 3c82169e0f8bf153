/*
 * Paints the fountain scene from back to front, and the turtle as a picture of its own. The
 * scene's helpers work in fixed picture coordinates, so the basin, the jet's foot and the seats
 * have to be moved together.
 */
#include "families/Families.h"

// The fountain at which the frogs gather.

namespace art {

namespace {

/// Where the game seats the frogs, from the upper left.
constexpr Spot kSeats[] = {{190, 140}, {274, 243}, {164, 207}, {109, 117}, {270, 118}};

// The spot is the frog's, and the pad's middle lies 13 points below it: a seat at y 140 has its
// pad at 153.
void drawLilyPad(Pen& pen, Spot at)
{
    pen.oval(at.x, at.y + 16, 30, 10).fill(kInk.with(0.25));
    pen.oval(at.x, at.y + 13, 29, 10)
        .ink(Paint::down(at.y + 3, at.y + 23, rgb(0x8BDB7C), rgb(0x2F8B57)), 1.6);
    // A wedge in a water-like blue, laid over the pad so that it looks notched.
    pen.polygon({{at.x, at.y + 13}, {at.x + 27, at.y + 7}, {at.x + 30, at.y + 14}}).fill(rgb(0x2E6FB0));
    for (int i = 0; i < 4; ++i)
        pen.move(at.x, at.y + 13)
            .line(at.x - 22 + i * 11, at.y + 7 + (i % 3) * 6)
            .stroke(kPaper.with(0.25), 0.8);
}

void drawBasin(Pen& pen)
{
    constexpr double kX = 172, kY = 192, kWide = 178, kHigh = 116;
    pen.oval(kX, kY + 14, kWide, kHigh).fill(kInk.with(0.4));
    pen.oval(kX, kY, kWide, kHigh).ink(Paint::down(70, 310, rgb(0xC9BDEB), rgb(0x6A5BA8)), 2);
    pen.oval(kX, kY + 4, kWide - 13, kHigh - 12).ink(Paint::down(90, 300, rgb(0x3A9BD8), rgb(0x1F3F8F)), 1.6);
    // Wider rings are fainter, from 0.2 down to 0.08; the widest, 142 by 88, stays within the
    // water's 165 by 104.
    for (int i = 0; i < 5; ++i)
        pen.oval(kX, kY + 6, 34 + i * 27, 16 + i * 18).stroke(kPaper.with(0.2 - i * 0.03), 1.3);
}

/// Drops on their way up and down again.
void drawJet(Pen& pen, Spot foot)
{
    // Five streams fan out evenly and end 18 points above the foot, the outer ones 54 points to
    // either side.
    for (int side = -2; side <= 2; ++side)
        pen.move(foot.x, foot.y)
            .curve(foot.x + side * 6, foot.y - 90, foot.x + side * 22, foot.y - 84, foot.x + side * 27,
                   foot.y - 18)
            .stroke(kPaper.with(side == 0 ? 0.75 : 0.4), side == 0 ? 4 : 2.2);
    // Comes after the streams to cover the point where they start.
    pen.oval(foot.x, foot.y, 17, 6)
        .ink(Paint::down(foot.y - 6, foot.y + 6, rgb(0xE4DCF7), rgb(0x8C7DC6)), 1.4);
}

} // namespace

/// A basin under a night sky, with a pad for each frog.
void drawFountain(Pen& pen, const Recipe& recipe)
{
    drawBackground(pen, recipe);
    drawBasin(pen);
    drawJet(pen, {222, 196});
    for (const Spot& seat : kSeats)
        drawLilyPad(pen, seat);
}

/// The stone turtle on its rim.
void drawTurtle(Pen& pen, const Recipe&)
{
    // One gradient serves all the stone parts, so their shading depends on height and matches
    // where they meet.
    const Paint stone = Paint::down(10, 74, rgb(0xD5CBEE), rgb(0x7666B2));
    pen.oval(44, 78, 40, 7).fill(kInk.with(0.35));
    for (const double x : {22.0, 60.0})
        pen.box(x, 58, 14, 20, 6).ink(stone, 1.6);
    pen.oval(78, 44, 13, 12).ink(stone, 1.8);
    // The shell follows the legs and the head, whose inner ends it hides.
    pen.oval(44, 48, 34, 24).ink(stone, 1.8);
    pen.oval(44, 42, 27, 17).stroke(kInk.with(0.35), 1.3);
    for (const double x : {32.0, 44.0, 56.0})
        pen.move(x, 26).line(x + (x - 44) * 0.4, 60).stroke(kInk.with(0.3), 1.2);
    pen.circle(82, 41, 1.8).fill(kInk);
    pen.move(80, 49).curve(84, 51, 88, 50, 89, 47).stroke(kInk, 1.2);
}

} // namespace art
