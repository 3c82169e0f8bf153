#include "drawing/Creature.h"
#include "drawing/Icons.h"
#include "drawing/Scenery.h"
#include "drawing/Surface.h"
#include "drawing/Text.h"
#include "families/Families.h"

#include <cmath>

namespace art {

namespace {

// The strip at the foot of the home screen climbs to the right.
const double kSlant = std::sin(13 * M_PI / 180);

/// A band whose left and right edges are upright while its long edges climb; x and y are its upper left
/// corner.
void slantedBand(Pen& pen, double x, double y, double w, double h)
{
    pen.polygon({{x, y}, {x + w, y - w * kSlant}, {x + w, y - w * kSlant + h}, {x, y + h}});
}

} // namespace

/// The frame around a team member. The window that shows the member sits "up" points above the frame's
/// middle; the frame ends "below" points above the picture's foot.
void drawMemberFrame(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), h = pen.height();
    const double top = 1.5 + recipe.number("above");
    plate(pen, 1.5, top, w - 3, h - top - recipe.number("below") - 5.5, 9, {rgb(0xFFE79A), rgb(0xE08A1C)});
    const double windowHeight = recipe.number("window", 94);
    const double middle = h / 2 - recipe.number("up");
    pit(pen, (w - 43) / 2 + recipe.number("aside"), middle - windowHeight / 2 - 0.6, 43, windowHeight + 1.2,
        7);
}

/// What stands behind a team member: the element's colour and mark. "height" is how much of the picture it
/// fills. Without an element it's an empty place, "top" points below the picture's edge.
void drawMemberWindow(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), h = recipe.number("height", pen.height());
    const std::string name = recipe.text("element");
    if (name.empty()) {
        const double top = recipe.number("top");
        pen.box(9, top, w - 18, h, 5).fill(kInk.with(0.3));
        pen.dashes(4, 4).box(9, top, w - 18, h, 5).stroke(kLilac, 1.2).dashes(0, 0);
        return;
    }
    const auto window = [&] { pen.box(0.6, 0.6, w - 1.2, h - 1.2, 6); };
    const Element& element = elementOf(name);
    pen.apart([&] {
        window();
        pen.clip();
        pen.clear().all(
            Paint::down(0, h, lighter(element.light, 0.25), mix(element.light, element.dark, 0.85)));
        drawLightBurst(pen, w / 2, h * 0.5, h, 0.13);
        pen.apart([&] {
            pen.shift(w * 0.52, h * 0.25).zoom(w * 0.42);
            elementShape(pen, element, kPaper.with(0.22));
        });
        pen.box(0, h - 20, w, 20).fill(Paint::down(h - 20, h, kInk.with(0), kInk.with(0.5)));
    });
    window();
    pen.stroke(kInk, 1.2);
}

/// The climbing track on which the banners run. "middle" is where its middle line leaves the picture on the
/// left, counted from the picture's foot; "band" is how wide it is.
void drawBannerStrip(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), h = pen.height(), band = recipe.number("band");
    const double top = h - recipe.number("middle") - band / 2;
    const auto track = [&] { slantedBand(pen, -4, top + 4 * kSlant, w + 8, band); };
    pen.shadow(track, -1, 3, 0.45);
    track();
    pen.ink(Paint::line({w * 0.4, top - 70}, {w * 0.4 + band * kSlant, top - 70 + band},
                        {{0, rgb(0x57469F)}, {1, rgb(0x211849)}}),
            2);
    pen.apart([&] {
        track();
        pen.clip();
        pen.clear();
        for (int i = 0; i < 26; ++i)
            pen.star(6 + i * 13.0, top + 14 - i * 13 * kSlant + (i % 3) * 17, 3.4).fill(kLilac.with(0.3));
    });
}

/// The two rails that hold the banners; everything between them stays open.
void drawBannerFrame(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), h = pen.height(), band = recipe.number("band"), rail = 4.6;
    const double middle = h - recipe.number("middle");
    for (double y : {middle - band / 2 - rail, middle + band / 2}) {
        const auto bar = [&] { slantedBand(pen, -4, y + 4 * kSlant, w + 8, rail); };
        pen.shadow(bar, 1, 2, 0.4);
        bar();
        pen.ink(Paint::line({w / 2, y - w / 2 * kSlant}, {w / 2 + rail * kSlant, y - w / 2 * kSlant + rail},
                            {{0, rgb(0xFFF3C0)}, {1, rgb(0xE08A1C)}}),
                1.5);
        for (double x = 14; x < w; x += 28)
            pen.circle(x, y + rail / 2 - x * kSlant, 1.2).fill(rgb(0x9A5A00));
    }
}

/// An event's banner for the climbing strip: a title, a line below it and its heroes.
void drawEventBanner(Pen& pen, const Recipe& recipe)
{
    const double slant = recipe.flag("flat") ? 0 : kSlant;
    const double w = pen.width(), h = pen.height(), rise = w * slant, band = h - rise;
    const Colour from = recipe.colour("from", kRose), to = recipe.colour("to", kGold);
    const Colour edge = mix(from, kInk, 0.62);
    const auto shape = [&] {
        if (recipe.flag("flat"))
            pen.box(1.5, 1.5, w - 3, h - 3, 10);
        else
            slantedBand(pen, 0, rise, w, band);
    };
    pen.apart([&] {
        shape();
        pen.clip();
        pen.clear().all(Paint::line({0, 0}, {w, 0}, {{0, from}, {1, to}}));
        drawLightBurst(pen, w * 0.8, h * 0.34, w, 0.16);
        double x = w - band * 0.5;
        for (const content::Json& hero : recipe.values["heroes"].list()) {
            drawHeadAt(pen, creatureOf(hero), x, rise + band * 0.62 - x * slant, band * 0.3);
            x -= band * 0.68;
        }
        cairo_matrix_t lean;
        cairo_matrix_init(&lean, 1, -slant, 0, 1, 0, rise);
        cairo_transform(pen.cairo(), &lean);
        Lettering title;
        title.size = recipe.number("letters", 15);
        title.weight = Weight::Black;
        title.align = 0;
        title.outline = edge;
        title.room = x - band * 0.1;
        write(pen, recipe.caption, 8, band * (recipe.flag("flat") ? 0.62 : 0.46), title);
    });
    if (recipe.flag("flat")) {
        shape();
        pen.stroke(kInk, 2);
    }
}

/// Lanterns on a string below the header, as far as the buttons there leave room.
void drawGarland(Pen& pen, const Recipe&)
{
    constexpr double kTop = 38, kReach = 166, kSag = 19;
    constexpr int kLanterns = 5;
    const Colour colours[] = {kAlarm, kGold, kRose, rgb(0xFF9F45)};
    pen.move(-4, kTop)
        .curve(44, kTop + kSag * 1.35, kReach - 40, kTop + kSag * 1.35, kReach, kTop)
        .strokeKeep(kInk.with(0.8), 2)
        .stroke(rgb(0xB98A3A), 0.9);
    for (int i = 0; i < kLanterns; ++i) {
        const double t = 0.12 + i * 0.18, x = kReach * t, y = kTop + 4 * kSag * t * (1 - t);
        pen.glow([&] { pen.circle(x, y + 8, 5); }, kGold, 7, 0.35);
        pen.oval(x, y + 8, 5, 5.8)
            .ink(Paint::round({x - 1, y + 6}, {x, y + 8}, 8,
                              {{0, kPaper}, {0.35, colours[i % 4]}, {1, darker(colours[i % 4], 0.3)}}),
                 1.1);
        pen.box(x - 2.6, y + 1.2, 5.2, 1.8, 0.8).ink(rgb(0x8A5434), 0.7);
        pen.box(x - 2.6, y + 12.6, 5.2, 1.8, 0.8).ink(rgb(0x8A5434), 0.7);
    }
}

/// A card that leads into an event: its hero or sign with the caption below, or above with "titled"; "strip"
/// keeps that much of its foot dark for the time that the game writes there.
void drawCardButton(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width() - 4, h = pen.height() - 7, strip = recipe.number("strip"), sight = h - strip;
    const Colour from = recipe.colour("from", rgb(0xFF8A5C)), to = recipe.colour("to", rgb(0xD6366F));
    const bool titled = recipe.flag("titled");
    plate(pen, 2, 2, w, h, 9, {from, to});
    pen.apart([&] {
        pen.box(2.8, 2.8, w - 1.6, h - 1.6, 8).clip();
        pen.clear().all(Paint::down(2, h, from, to));
        drawLightBurst(pen, 2 + w * 0.5, 2 + sight * 0.4, w, 0.15);
        const double lower = titled ? sight * 0.28 : 0;
        if (recipe.values["animal"]) {
            drawWholeHeadAt(pen, creatureOf(recipe), 2 + w * recipe.number("hero at", 0.5),
                            2 + sight * 0.5 + lower, sight * 0.36);
        }
        if (const std::string icon = recipe.text("icon"); !icon.empty())
            drawIcon(pen, icon, 2 + w * recipe.number("icon at", 0.5), 2 + sight * 0.36 + lower,
                     sight * 0.28);
        if (!titled)
            pen.box(0, sight * 0.62, w + 4, h)
                .fill(Paint::down(sight * 0.62, sight, kInk.with(0), kInk.with(0.5)));
        if (strip > 0) pen.box(0, 2 + sight, w + 4, strip).fill(kInk.with(0.75));
        pen.box(2.8, 2.8, w - 1.6, h - 1.6, 8)
            .stroke(Paint::down(2, h, kPaper.with(0.7), kPaper.with(0)), 1.6);
    });
    pen.box(2, 2, w, h, 9).stroke(kInk, 1.6);
    Lettering look = captionOn({from, to}, recipe.number("letters", 11), w - 8);
    look.weight = Weight::Black;
    look.outlineWidth = look.size * 0.32;
    write(pen, recipe.caption, 2 + w / 2, titled ? 3.5 + look.size : sight - 3, look);
}

/// A short spark of light.
void drawFlash(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), h = pen.height();
    const Colour colour = recipe.colour("colour", kGold);
    pen.all(Paint::round({w / 2, h / 2}, 0, w / 2,
                         {{0, kPaper.with(0.9)}, {0.25, colour.with(0.5)}, {1, colour.with(0)}}));
    pen.star(w / 2, h / 2, w * 0.48, 0.1, 4).fill(kPaper.with(0.9));
    pen.star(w / 2, h / 2, w * 0.27, 0.14, 4, M_PI / 4).fill(kPaper.with(0.8));
}

} // namespace art
