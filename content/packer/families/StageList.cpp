#include "drawing/Creature.h"
#include "drawing/Icons.h"
#include "drawing/Scenery.h"
#include "drawing/Surface.h"
#include "drawing/Text.h"
#include "families/Families.h"

#include <utility>

// The bars of the stage list, the rows of its lists, and the two side maps.

namespace art {

namespace {

Paint faceOf(Tone tone, double top, double foot)
{
    return Paint::down(top, foot, tone.light, tone.dark);
}

void nightSky(Pen& pen, double horizon, int seed)
{
    pen.all(
        Paint::line({0, 0}, {0, horizon}, {{0, rgb(0x231A52)}, {0.6, rgb(0x5B3A86)}, {1, rgb(0xE67A8F)}}));
    drawStars(pen, horizon * 0.8, seed);
}

void river(Pen& pen, double top)
{
    const double w = pen.width(), h = pen.height();
    Scatter any(4);
    for (double x = -6; x < w + 10; x += 17)
        drawPlant(pen, "round", x, top + 6, any(22, 36), darker(rgb(0x3E6C8A), any(0.3, 0.5)));
    pen.box(0, top, w, h - top).fill(Paint::down(top, h, rgb(0x6A5CB8), rgb(0x1F2A66)));
    for (int i = 0; i < 46; ++i) {
        const double x = any(0, w), y = any(top + 4, h), length = any(6, 22);
        pen.move(x, y).line(x + length, y).stroke((i % 3 ? kPaper : kGold).with(0.25), 1.1);
    }
}

void street(Pen& pen, double top)
{
    pen.box(0, top, pen.width(), pen.height())
        .fill(Paint::down(top, top + 150, rgb(0x9A6A78), rgb(0x33265F)));
}

} // namespace

/// A "background" that the game shows at twice its size. With "stalls" they line a street.
void drawFarBackground(Pen& pen, const Recipe& recipe)
{
    Pen full(pen.width() * 2, pen.height() * 2);
    drawBackground(full, recipe);
    if (recipe.flag("stalls")) {
        street(full, 250);
        double x = -4;
        for (const char* stall : {"targets", "candy", "goldfish", "masks", "lots"})
            drawLandmark(full, stall, std::exchange(x, x + 82), 258, 0.76);
        full.all(kNight.with(0.3));
        drawLanternString(full, {-6, 122}, {170, 128}, 7, true);
        drawLanternString(full, {170, 128}, {326, 150}, 6, true);
    }
    pen.zoom(pen.width() / cairo_image_surface_get_width(full.surface()));
    cairo_set_source_surface(pen.cairo(), full.surface(), 0, 0);
    cairo_paint(pen.cairo());
}

// --- The bars

/// A world in the selector's ring. The header hides its upper half.
void drawWorldTab(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width();
    const Tone tone = toneOf(recipe.text("tone"));
    pen.all(kNight);
    plate(pen, 2, 43, w - 4, 25, 12, tone);
    drawIcon(pen, recipe.text("icon"), 15, 55.5, 7.5);
    write(pen, recipe.caption, w / 2 + 8, 59.6, captionOn(tone, 11.5, w - 34));
}

/// Lies over the ring, and leaves only the world in its middle bright.
void drawWorldWindow(Pen& pen, const Recipe&)
{
    const double w = pen.width(), h = pen.height();
    const Colour dim = kNight.with(0.62), clear = kNight.with(0);
    pen.all(Paint::line({0, 0}, {w, 0},
                        {{0.08, kNight},
                         {0.13, dim},
                         {0.372, dim},
                         {0.378, clear},
                         {0.653, clear},
                         {0.659, dim},
                         {0.9, dim},
                         {0.945, kNight}}));
    pen.box(0, h - 6, w, 6).fill(kNight);
}

/// The ground of tabs and buttons. It reaches from "top" to "foot", with a gold line on the
/// "edge" that faces the map. Below the selector it points at the world that is shown, unless it is "plain".
void drawMapBar(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), h = recipe.number("foot", pen.height()), top = recipe.number("top");
    pen.box(0, top, w, h - top).fill(Paint::down(top, top + 40, rgb(0x3B2F7C), kNight));
    const bool isAbove = recipe.text("edge") == "foot";
    pen.box(0, isAbove ? h - 3 : top, w, 3).fill(kInk);
    pen.box(0, isAbove ? h - 3 : top + 1.6, w, 1.4).fill(kBrass);
    if (isAbove && !recipe.flag("plain")) pen.polygon({{159, 6}, {171, 6}, {165, 0.8}}).ink(kGold, 1);
}

/// A small label with its caption: "tone", and an "icon" in front. "free" keeps that much of the picture's
/// left end empty.
void drawListMark(Pen& pen, const Recipe& recipe)
{
    const double free = recipe.number("free");
    const double w = pen.width() - free, h = pen.height(), size = recipe.number("letters", h * 0.58);
    pen.shift(free, 0);
    const Tone tone = toneOf(recipe.text("tone"));
    const std::string icon = recipe.text("icon");
    const double sign = icon.empty() ? 0 : h * 0.7;
    pen.box(1, 1, w - 2, h - 2, recipe.number("round", h / 2 - 1)).ink(faceOf(tone, 0, h), 1.2);
    if (!icon.empty()) drawIcon(pen, icon, 3 + sign / 2, h / 2, sign / 2);
    write(pen, recipe.caption, (w + sign) / 2, h / 2 + size * 0.36, captionOn(tone, size, w - sign - 7));
}

/// Shut while there are rewards to earn, "open" when all have been.
void drawRewardChest(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), h = pen.height();
    if (!recipe.flag("open")) return drawIcon(pen, "chest", w / 2, h * 0.55, w * 0.4);
    pen.zoom(w / 28);
    pen.box(4, 4, 20, 11, 4).ink(rgb(0x7A4326), 1.2);
    drawLight(pen, 14, 13, 13, kGold, 0.9);
    drawIcon(pen, "star", 14, 10, 6.5);
    pen.box(3, 15, 22, 10, 2).ink(faceOf(toneOf("gold"), 15, 25), 1.2);
    pen.box(12, 15, 4, 5, 1).ink(kPaper, 0.9);
}

// --- Lists

/// A card in the colours "from" and "to", dark enough for white words, with a faint "icon" on its right.
/// One with "counts" has a band for them there, and the icon on its left.
void drawStageRow(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), h = pen.height();
    const Colour from = recipe.colour("from", kLilac), to = recipe.colour("to", kDusk);
    pen.box(1, 4, w - 2, h - 5, 10).ink(darker(to, 0.5), 1.6);
    pen.apart([&] {
        pen.box(1, 1, w - 2, h - 5, 10).clip();
        pen.all(Paint::down(0, h, from, to));
        for (double x = 190; x < w + 20; x += 16)
            pen.polygon({{x, 0}, {x + 8, 0}, {x - 12, h}, {x - 20, h}}).fill(kPaper.with((x - 180) / 900));
        if (recipe.flag("counts"))
            pen.box(159, 4.5, w - 165, 17, 8).fill(kInk.with(0.4));
        else
            pen.veil(0.22, [&] { drawIcon(pen, recipe.text("icon", "star"), w - 66, h / 2, 22); });
        pen.polygon({{0, 0}, {60, 0}, {52, h}, {0, h}}).fill(kInk.with(0.3));
        if (recipe.flag("counts"))
            pen.veil(0.55, [&] { drawIcon(pen, recipe.text("icon"), 37, h / 2 - 1, 12); });
        pen.box(2, 2, w - 4, h - 7, 9).stroke(Paint::down(0, h, kPaper.with(0.6), kPaper.with(0)), 1.4);
    });
    pen.box(1, 1, w - 2, h - 5, 10).stroke(kInk, 1.6);
    if (const std::string sign = recipe.text("sign"); !sign.empty()) drawIcon(pen, sign, 29, h / 2 - 2, 13);
}

/// Who waits in the stage.
void drawStageFace(Pen& pen, const Recipe& recipe)
{
    drawWholeHeadAt(pen, creatureOf(recipe), pen.width() / 2, pen.height() * 0.53, pen.height() * 0.3);
}

/// Lies behind that face.
void drawStageTicket(Pen& pen, const Recipe& recipe)
{
    pen.shift(pen.width() / 2, pen.height() / 2).turn(-0.14);
    pen.box(-28, -21, 56, 42, 4).ink(faceOf(toneOf(recipe.text("tone")), -21, 21), 1.5);
    pen.box(-24.5, -17.5, 49, 35, 2).dashes(2, 3).stroke(kPaper, 1);
}

/// A card for white words, "whole" or one of its pieces: "up", "middle" or "under".
void drawCardPiece(Pen& pen, const Recipe& recipe)
{
    const std::string part = recipe.text("part");
    const bool whole = part == "whole";
    const double top = part == "up" || whole ? 1 : -20,
                 foot = pen.height() + (part == "under" || whole ? -1 : 20);
    pen.box(1, top, pen.width() - 2, foot - top, 8).ink(rgb(0x3B2F7C), 1.6);
    pen.box(2.6, top + 1.6, pen.width() - 5.2, foot - top - 3.2, 6.5).stroke(kBrass.with(0.7), 0.8);
}

// --- Side maps

/// The animal that stands "at" x, y with a "head" of that size.
void drawMapHost(Pen& pen, const Recipe& recipe)
{
    const std::vector<content::Json>& at = recipe.values["at"].list();
    pen.shift(at.at(0).number(), at.at(1).number()).zoom(recipe.number("head"));
    pen.oval(0, 0, 1.2, 0.25).fill(kInk.with(0.35));
    drawFigure(pen.fine(0.75), creatureOf(recipe));
}

/// The host's balloon; the bar above it hides the picture's top.
void drawTalkWindow(Pen& pen, const Recipe&)
{
    const auto body = [&]() -> Pen& { return pen.box(16, 15, pen.width() - 22, 41, 14); };
    const auto tail = [&]() -> Pen& { return pen.polygon({{22, 38}, {26, 53}, {3, 60}}); };
    body();
    tail().strokeKeep(kInk, 5).stroke(kPaper, 2.4);
    body().fill(kDusk);
    tail().fill(kDusk);
}

/// A round sign with an "icon" over its caption.
void drawMapSign(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width();
    const Tone tone = toneOf(recipe.text("tone"));
    plate(pen, 3, 2, w - 6, w - 8, w / 2 - 4, tone);
    drawIcon(pen, recipe.text("icon"), w / 2, w * 0.4, w * 0.24);
    write(pen, recipe.caption, w / 2, w * 0.83, captionOn(tone, 9.5, w - 4));
}

/// A stage's button: a window for its sign, and a dark band for its title.
void drawStripButton(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), h = pen.height();
    plate(pen, 3, 2, w - 6, h - 7, 9, toneOf(recipe.text("tone")));
    pen.box(6, h - 35, w - 12, 14, 6).fill(kInk.with(0.82));
}

/// The "place" in a frame. As a "stamp" it is round, and blank while it is "locked". The "whole"
/// picture has no frame, and leaves room on the left for who waits there.
void drawPlaceView(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), h = pen.height();
    if (recipe.flag("whole")) {
        nightSky(pen, h * 0.72, 8);
        recipe.flag("river") ? river(pen, h * 0.7) : street(pen, h * 0.7);
        drawLanternString(pen, {0, 44}, {w, 44}, 11, true);
        return drawLandmark(pen, recipe.text("place"), w * 0.6, h * 0.86, 1.1);
    }
    const bool isStamp = recipe.flag("stamp");
    const auto frame = [&] { pen.box(3, 3, w - 6, h - 6, isStamp ? w / 2 - 3 : 10); };
    const auto landmark = [&](double x) {
        drawLandmark(pen, recipe.text("place"), x, h * (isStamp ? 0.76 : 0.92), h / (isStamp ? 150 : 112));
    };
    if (recipe.flag("locked")) {
        frame();
        pen.apart([&] { pen.fillKeep(kSand).dashes(5, 5).stroke(kBrass, 2); });
        pen.veil(0.18, [&] { landmark(w / 2); });
        write(pen, "？", w / 2, h * 0.6, {.size = 30, .fill = kBrass, .weight = Weight::Black});
    } else {
        pen.apart([&] {
            frame();
            pen.clip();
            nightSky(pen, h * 0.72, 8);
            recipe.flag("river") ? river(pen, h * 0.7) : street(pen, h * 0.7);
            if (!isStamp) drawLanternString(pen, {0, 6}, {w, 6}, 11, true);
            landmark(w / 2);
        });
        frame();
        pen.strokeKeep(kInk, isStamp ? 5.5 : 2).stroke(kGold, isStamp ? 2.6 : 0);
    }
    write(pen, recipe.caption, w / 2, h - 5, {.size = 12, .room = w - 8, .outline = kInk});
}

/// A sheet of paper from "top" to the picture's foot, with the caption as a small heading at "heading".
void drawPaperSheet(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), top = recipe.number("top", 2), side = recipe.number("side", 3);
    paperPanel(pen, side, top, w - 2 * side, pen.height() - top - 5, 14);
    if (recipe.caption.empty()) return;
    const double y = recipe.number("heading");
    pen.box(side + 16, y, w - 2 * side - 32, 62, 9).fill(kBrass.with(0.25));
    ribbon(pen, side + 12, y - 12, 110, 18, toneOf("teal"));
    write(pen, recipe.caption, side + 67, y + 1, captionOn(toneOf("teal"), 11, 80));
}

/// One "layer" of the second side map's picture: "river", "fireworks", "boat" or "floats". With each episode
/// "n" the night gets livelier.
void drawBoatingLayer(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), h = pen.height();
    const int episode = int(recipe.number("n"));
    const std::string layer = recipe.text("layer");
    if (layer == "river") {
        nightSky(pen, h * 0.56, episode);
        drawMoon(pen, 268, 74, 20);
        river(pen, h * 0.56);
    } else if (layer == "fireworks") {
        drawFirework(pen, 48, 60, 36, kRose);
        if (episode >= 1) drawFirework(pen, 226, 78, 24, kMint);
        if (episode >= 2) drawFirework(pen, 150, 52, 44, kGold);
    } else if (layer == "boat") {
        for (const double x : {22.0, w - 22})
            pen.move(x, h - 30).line(x, 8).rope(kSand, 2.4, 1.1);
        drawLanternString(pen, {22, 8}, {w - 22, 8}, 6, true);
        const std::vector<content::Json>& crew = recipe.values["heroes"].list();
        for (int i = 0; i < 3; ++i)
            pen.apart([&] {
                pen.shift(w / 2 + (i - 1) * 48, h - 20).zoom(17);
                drawFigure(pen, travellerOf(crew.at(i)));
            });
        drawBoat(pen, w / 2, h - 4, w - 6);
    } else {
        for (int i = 0; i < 7; ++i)
            drawPaperLantern(pen, 22 + i * 46, h / 2 + (i % 2 ? 5 : -4), 5.5, true, i % 2 ? kGold : kRose);
    }
}

} // namespace art
