#include "drawing/Icons.h"
#include "drawing/Surface.h"
#include "drawing/Text.h"
#include "families/Families.h"

// The bingo: a board from a festival stall, whose holes are covered with paper until somebody punches them.

namespace art {

namespace {

constexpr int kSide = 5;
constexpr double kFirst = 35.5, kStep = 42, kHole = 17.5;

void paperCover(Pen& pen, double x, double y, Tone tone, const std::string& icon)
{
    pen.circle(x, y + 1.5, kHole + 1.5).fill(kInk.with(0.35));
    pen.circle(x, y, kHole).ink(Paint::down(y - kHole, y + kHole, tone.light, tone.dark), 1.5);
    pen.circle(x, y, kHole - 2.6).stroke(kPaper.with(0.55), 0.9);
    drawIcon(pen, icon, x, y, 9.5);
}

} // namespace

/// The board with all its covers, which show the recipe's "icons" in turn.
void drawPunchBoard(Pen& pen, const Recipe& recipe)
{
    constexpr const char* kTones[] = {"rose", "gold", "teal", "sky", "quiet"};
    const double w = pen.width(), h = pen.height();
    const std::vector<content::Json>& icons = recipe.values["icons"].list();
    pen.box(1, 1, w - 2, h - 2, 12).ink(Paint::down(0, h, rgb(0xE8B673), rgb(0x9C6232)), 1.8);
    for (int i = 1; i < 9; ++i)
        pen.move(6, i * h / 9 + (i % 2) * 3)
            .curve(w * 0.3, i * h / 9 - 4, w * 0.6, i * h / 9 + 6, w - 6, i * h / 9)
            .stroke(rgb(0x7A4A28).with(0.28), 1);
    pen.box(5, 5, w - 10, h - 10, 9).stroke(kGold, 1.6);
    for (int i = 0; i < 4; ++i)
        pen.circle(i % 2 == 0 ? 10.5 : w - 10.5, i < 2 ? 10.5 : h - 10.5, 2.4).ink(kBrass, 1);
    for (int column = 0; column < kSide; ++column)
        for (int row = 0; row < kSide; ++row)
            paperCover(pen, kFirst + column * kStep, h - 204.5 + row * kStep,
                       toneOf(kTones[(column + row * 2) % 5]),
                       icons[size_t(column * 3 + row * 7) % icons.size()].text());
}

/// What is there after the punch: torn paper around a hole with a star in it. One that is "free" has a medal.
void drawPunchedHole(Pen& pen, const Recipe& recipe)
{
    const double x = pen.width() / 2, y = pen.height() / 2;
    if (recipe.flag("free")) {
        pen.star(x, y, kHole + 1.5, 0.86, 14)
            .ink(Paint::down(0, pen.height(), lighter(kGold, 0.5), kBrass), 1.5);
        pen.circle(x, y, kHole - 4).fill(kAlarm);
        write(pen, recipe.caption, x, y + 3, {.size = 8.5, .fill = kPaper, .room = 24});
        return;
    }
    pen.circle(x, y, kHole + 0.4).fill(rgb(0x7A4A28));
    pen.star(x, y, kHole + 0.6, 0.8, 11, 0.2).ink(Paint::down(0, pen.height(), kPaper, kSand), 1.2);
    pen.star(x, y + 0.5, kHole - 2.5, 0.84, 9).fill(Paint::round({x, y}, 0, kHole, {{0, kDusk}, {1, kInk}}));
    pen.glow([&] { pen.star(x, y, 7.5); }, kGold, 4, 0.8);
    pen.star(x, y, 8, 0.5).ink(Paint::down(y - 8, y + 8, lighter(kGold, 0.6), kGold), 1.2);
}

} // namespace art
