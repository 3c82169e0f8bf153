/*
 * Paints the layered surfaces of the interface, such as plates, panels, ribbons and gauges, and
 * translates the tone names and hex colours of recipes. A Tone from toneOf supplies the light and
 * dark ends for plate, ribbon and captionOn, while the panels and the pit bring their own colours.
 * Each painter works from back to front: shadow, body, light, and outlines where they must stay
 * visible. Names or colours that cannot be read end the program.
 */
#include "drawing/Surface.h"

#include "Files.h"
#include "drawing/Text.h"

#include <charconv>

namespace art {

// An empty name and "quiet" both get the violet pair at the end. The check for unknown names has
// to stay behind all the named tones, so a new tone goes above it.
Tone toneOf(const std::string& name)
{
    if (name == "gold") return {rgb(0xFFDC74), rgb(0xF59A1B)};
    if (name == "teal") return {rgb(0x78E8CF), rgb(0x1FA58C)};
    if (name == "rose") return {rgb(0xFF9FB4), rgb(0xE8446C)};
    if (name == "sky") return {rgb(0x9AD4FF), rgb(0x2F7FE0)};
    if (name == "berry") return {rgb(0xEE6F9F), rgb(0xA8306F)};
    if (name == "ember") return {rgb(0xF79055), rgb(0xC2432F)};
    if (name == "leaf") return {rgb(0x5CC07A), rgb(0x1F7A55)};
    if (name == "lake") return {rgb(0x55A8EE), rgb(0x2A58B8)};
    if (name == "plum") return {rgb(0xB277E0), rgb(0x6A36A8)};
    if (name == "grey") return {rgb(0xA8A3BF), rgb(0x6A6488)};
    if (name == "night") return {rgb(0x6152AD), rgb(0x33276E)};
    if (!name.empty() && name != "quiet") content::fail("there is no tone \"" + name + '"');
    return {rgb(0x8C7DD6), rgb(0x4F3F97)};
}

Colour colourOf(const std::string& hex)
{
    uint32_t number = 0;
    const auto [end, error] = std::from_chars(hex.data(), hex.data() + hex.size(), number, 16);
    // Together these accept exactly six hex digits. The string ends in a zero, so *end is non-zero
    // when reading stopped early, as at the G in "F3A04G"; "F3A04" reads well but fails on its
    // length.
    if (error != std::errc() || *end || hex.size() != 6)
        content::fail('"' + hex + "\" is no colour like F3A04E");
    return rgb(number);
}

// The lip reaches 3 below the given box, so the plate takes up h + 3 in height, and its shadow
// more.
void plate(Pen& pen, double x, double y, double w, double h, double r, Tone tone)
{
    pen.shadow([&] { pen.box(x, y + 3, w, h, r); }, 1, 2, 0.3);
    pen.box(x, y + 3, w, h, r).fillKeep(mix(tone.dark, kInk, 0.45)).stroke(kInk, 1.6);
    pen.box(x, y, w, h, r).fill(Paint::down(y, y + h, tone.light, tone.dark));
    pen.apart([&] {
        pen.box(x, y, w, h, r).clip();
        // Light on the upper edge, a warm return of it at the foot.
        pen.box(x + 0.8, y + 0.8, w - 1.6, h - 1.6, r - 0.8)
            .stroke(Paint::down(y, y + h, kPaper.with(0.75), kPaper.with(0)), 1.6);
        const Colour light = lighter(tone.light, 0.55);
        // The gradient ends before the box does, so the highlight has no visible lower edge. For h
        // 40 it fades out at y + 16.8, while the box goes on to y + 20.2.
        pen.box(x + 2.5, y + 2.2, w - 5, h * 0.45, std::max(0.0, r - 2))
            .fill(Paint::down(y + 2, y + h * 0.42, light.with(0.42), light.with(0)));
        pen.box(x, y + h * 0.7, w, h * 0.3)
            .fill(Paint::down(y + h * 0.7, y + h, tone.light.with(0), tone.light.with(0.22)));
    });
    // The outline comes last and outside the clip, which would cut off its outer half.
    pen.box(x, y, w, h, r).stroke(kInk, 1.6);
}

void nightPanel(Pen& pen, double x, double y, double w, double h, double r, double shade)
{
    constexpr double kRim = 4.5;
    const Colour top = rgb(0x9A4A92), body = rgb(0x40307F), foot = rgb(0x2B2266);
    pen.shadow([&] { pen.box(x, y, w, h, r); }, 1.2, 2.2, 0.35);
    // The middle is even, so that a panel can be put together from pieces.
    const Colour rim = rgb(0xF6EACD);
    pen.box(x, y, w, h, r);
    // The stops are fractions of the height: h 200 with shade 34 puts them at 0.17 and 0.83. They
    // stay in order only while h is at least twice the shade, which is 68 by default.
    pen.fillKeep(
        Paint::line({0, y}, {0, y + h},
                    {{0, rgb(0xFFFDF4)}, {shade / h, rim}, {1 - shade / h, rim}, {1, rgb(0xE6D0A0)}}));
    pen.stroke(kInk, 1.8);
    pen.box(x + kRim, y + kRim, w - 2 * kRim, h - 2 * kRim, r - kRim + 1).fillKeep(body);
    pen.apart([&] {
        // Clips to the path that fillKeep left behind, so nothing may start a new path between the
        // two.
        pen.clip();
        pen.clear().box(x, y, w, shade).fill(Paint::down(y, y + shade, top, top.with(0)));
        pen.box(x, y + h - shade, w, shade).fill(Paint::down(y + h - shade, y + h, foot.with(0), foot));
    });
    // Traced again after the shading, which would otherwise cover the inner half of the line.
    pen.box(x + kRim, y + kRim, w - 2 * kRim, h - 2 * kRim, r - kRim + 1).stroke(kInk, 1.2);
    pen.box(x + 2.1, y + 2.1, w - 4.2, h - 4.2, r - 1.6).stroke(kBrass.with(0.75), 0.8);
    // The upper corners have a small gold stud; the lower ones belong to the buttons.
    for (double cx : {x + kRim + 5.6, x + w - kRim - 5.6})
        pen.star(cx, y + kRim + 5.6, 3.1, 0.42, 4).fill(kGold);
}

void paperPanel(Pen& pen, double x, double y, double w, double h, double r)
{
    pen.shadow([&] { pen.box(x, y, w, h, r); }, 1.2, 2.2, 0.35);
    pen.box(x, y, w, h, r).ink(Paint::down(y, y + h, kPaper, mix(kPaper, kSand, 0.8)), 1.8);
    pen.box(x + 3.2, y + 3.2, w - 6.4, h - 6.4, r - 2.6).stroke(kBrass.with(0.6), 0.9);
}

void ribbon(Pen& pen, double x, double y, double w, double h, Tone tone)
{
    // For h 30 the fold is 12.6 and the inset 11, so the front part starts 11 in from each end.
    // The tails run 23.6 inwards, and their inner part lies hidden behind it.
    const double fold = h * 0.42, inset = std::min(11.0, fold);
    for (double side : {0.0, 1.0}) {
        // The ends look out from behind the front part.
        const double edge = side ? x + w : x, in = side ? -1 : 1;
        // The last point is the notch of the swallowtail, cut in by three quarters of the fold at
        // about half height.
        pen.polygon({{edge, y + 3.5},
                     {edge + in * (fold + inset), y + 3.5},
                     {edge + in * (fold + inset), y + h + 2.5},
                     {edge, y + h + 2.5},
                     {edge + in * fold * 0.75, y + h / 2 + 3}});
        pen.ink(darker(tone.dark, 0.25), 1.5);
    }
    pen.box(x + inset, y, w - 2 * inset, h, 3).ink(Paint::down(y, y + h, tone.light, tone.dark), 1.6);
    pen.move(x + inset + 3, y + 2.6).line(x + w - inset - 3, y + 2.6).stroke(kPaper.with(0.55), 0.9);
    pen.move(x + inset + 3, y + h - 2.6).line(x + w - inset - 3, y + h - 2.6).stroke(kGold.with(0.7), 0.9);
}

void pit(Pen& pen, double x, double y, double w, double h, double r)
{
    // The dark end is at the top, the reverse of a plate, which makes the surface look sunken.
    pen.box(x, y, w, h, r).fill(Paint::down(y, y + h, kInk, rgb(0x2B2258)));
    pen.box(x + 0.5, y + 0.5, w - 1, h - 1, r - 0.5).stroke(Paint::down(y, y + h, kInk, rgb(0x6A5CB0)), 1);
}

void filling(Pen& pen, double x, double y, double w, double h, Colour top, Colour foot)
{
    pen.box(x, y, w, h, h / 2).fill(Paint::down(y, y + h, top, foot));
    // The light is shorter than the filling by 0.3 h at each end, so w must be more than 0.6 h for
    // it to have any width.
    pen.box(x + h * 0.3, y + h * 0.16, w - h * 0.6, h * 0.28, h * 0.14).fill(kPaper.with(0.5));
}

void pennants(Pen& pen, double x, double y, double w, double h)
{
    const Colour colours[] = {kRose, kGold, kMint, kSky};
    // Rounded down, and the step is then stretched to fill the width: w 100 and h 8 give 6 flags
    // 16.7 apart, each 9.6 wide. Below twice h there is no flag, only the string.
    const int count = int(w / (h * 2));
    const double step = w / count;
    for (int i = 0; i < count; ++i) {
        const double middle = x + (i + 0.5) * step;
        pen.polygon({{middle - h * 0.6, y}, {middle + h * 0.6, y}, {middle, y + h}}).fill(colours[i % 4]);
    }
    pen.move(x, y).line(x + w, y).stroke(kSand, 0.8);
}

// Sets only size, room and outline; the other fields keep the defaults of Lettering.
Lettering captionOn(Tone tone, double size, double room)
{
    Lettering look;
    look.size = size;
    look.room = room;
    look.outline = mix(tone.dark, kInk, 0.72);
    return look;
}

} // namespace art
