#include "drawing/Icons.h"

#include "drawing/Surface.h"
#include "drawing/Text.h"
#include "families/Families.h"

namespace art {

/// A sign by itself; "disc" puts it on a round ground, "badge" writes the caption across its foot.
void drawIconPicture(Pen& pen, const Recipe& recipe)
{
    const double w = pen.width(), h = pen.height(), r = std::min(w, h) / 2;
    const std::string disc = recipe.text("disc");
    if (!disc.empty()) {
        const Tone tone = toneOf(disc);
        pen.circle(w / 2, h / 2, r - 1).ink(Paint::down(0, h, tone.light, tone.dark), 1.5);
        pen.arc(w / 2, h / 2, r - 3, 3.5, 4.8).stroke(kPaper.with(0.7), 1.2);
    }
    const double sign = recipe.number("sign", disc.empty() ? r * 0.88 : r * 0.58);
    pen.veil(recipe.flag("faint") ? 0.4 : 1, [&] { drawIcon(pen, recipe.text("icon"), w / 2, h / 2, sign); });
    if (!recipe.caption.empty()) {
        Lettering look;
        look.size = recipe.number("letters", r * 0.5);
        look.weight = Weight::Black;
        look.outline = kInk;
        look.room = w - 2;
        write(pen, recipe.caption, w / 2, h - look.size * 0.2, look);
    }
}

} // namespace art
