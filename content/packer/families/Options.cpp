#include "drawing/Creature.h"
#include "drawing/Icons.h"
#include "drawing/Surface.h"
#include "drawing/Text.h"
#include "families/Families.h"

namespace art {

/// The settings' ground: sections with a heading and its "unit", labelled places for ticks and sliders.
/// Heights count from the picture's foot, as on the screen.
void drawOptionsFrame(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), h = pen.height();
    for (const content::Json& section : recipe.values["sections"].list()) {
        const double top = h - section["top"].number(), foot = h - section["foot"].number();
        nightPanel(pen, 6, top, w - 12, foot - top, 12);
        const Tone tone = toneOf(section["tone"].text());
        ribbon(pen, w / 2 - 80, top - 8, 160, 19, tone);
        const Creature keeper = creatureOf(section);
        drawHeadAt(pen, keeper, w / 2 - 66, top + 2, 9.5);
        Lettering look = captionOn(tone, 11.5, 100);
        write(pen, section["title"].text(), w / 2, top + 5.5, look);
    }
    for (const content::Json& place : recipe.values["places"].list()) {
        const double x = place["x"].number(), y = h - place["y"].number();
        if (place["tick"].flag())
            pen.box(x - 15, y - 13, 30, 26, 6)
                .ink(Paint::down(y - 13, y + 13, rgb(0x1B1636), rgb(0x43367F)), 1.4);
        if (const std::string icon = place["icon"].text(); !icon.empty())
            drawIcon(pen, icon, x, y, place["size"].number(9));
        Lettering look;
        look.size = place["size"].number(9);
        look.room = place["room"].number(50);
        if (const int kind = int(place["digits"].number()); kind > 0) {
            const Colour tops[] = {kPaper, rgb(0xFFF3B0), rgb(0xD5F6FF), rgb(0xFFD0EC)};
            const Colour feet[] = {rgb(0xD8C9A0), rgb(0xFF7A2F), rgb(0x3C9BF5), rgb(0xE8446C)};
            const Colour edges[] = {kNight, rgb(0x7A1420), rgb(0x123A80), rgb(0x6A1050)};
            writeNumber(pen, "123", x, y + 5, 14, tops[kind - 1], feet[kind - 1], edges[kind - 1]);
        } else {
            write(pen, place["text"].text(), x, y + look.size * 0.36, look);
        }
    }
}

/// The slider's knob sings louder the further it goes: "n" from 0 to 5.
void drawVolumeThumb(Pen& pen, const Recipe& recipe)
{
    const double m = pen.width() / 2, n = recipe.number("n");
    Creature singer("chick", "gold", 4);
    if (n >= 5) singer.gear = "crown";
    singer.mood = "merry";
    singer.fur = rgb(0xFFD64D);
    drawHeadAt(pen, singer, m, pen.height() * 0.6, m * 0.66);
    if (n == 0) {
        Lettering look;
        look.size = m * 0.62;
        look.outline = kInk;
        write(pen, "z", m * 1.6, m * 0.7, look);
    }
    for (int i = 0; i < (int(n) + 1) / 2; ++i)
        pen.arc(m * 1.35, m * 0.8, m * (0.26 + i * 0.2), -1.2, 0.2).strokeKeep(kInk, 3).stroke(kGold, 1.5);
}

/// The plate of an option, chosen above and not chosen below; the game writes on it in black.
void drawChoiceSheet(Pen& pen, const Recipe&)
{
    constexpr double kAir = 3, kLip = 3;
    const double w = pen.width(), h = pen.height() / 2;
    plate(pen, 1, kAir, w - 2, h - 2 * kAir - kLip, 5, toneOf("gold"));
    plate(pen, 1, h + kAir, w - 2, h - 2 * kAir - kLip, 5, {rgb(0xFFF8E7), rgb(0xC9C3DC)});
}

} // namespace art
