#include "drawing/Creature.h"

#include <cmath>
#include <map>
#include <random>

namespace art {

namespace {

const Element kElements[] = {
    {"red", rgb(0xF2503B), rgb(0x8E1F22), kPaper},
    {"blue", rgb(0x3C9BF5), rgb(0x174A94), kPaper},
    {"green", rgb(0x3FBF6A), rgb(0x15633A), kPaper},
    {"white", rgb(0xFFF1B8), rgb(0xB88A2E), rgb(0x6B4A12)},
    {"black", rgb(0x7A5CC9), rgb(0x2B1B5A), kPaper},
    {"gold", rgb(0xFFC53D), rgb(0x9A5A00), kPaper},
    {"silver", rgb(0xC9D8E6), rgb(0x5B7087), rgb(0x2F4257)},
    {"material", rgb(0xB9A58A), rgb(0x6B5840), kPaper},
};

const std::map<std::string, std::vector<uint32_t>> kFurs = {
    {"cat", {0xF3B25E, 0x8E8AA6, 0x5A5478, 0xF6E3C5}},
    {"fox", {0xF07A35, 0xE9B44C, 0x9FB6D9}},
    {"bear", {0xA5683A, 0x7C5646, 0xE8DCC8}},
    {"rabbit", {0xFBEFE6, 0xD9C3F0, 0xD8AC7C}},
    {"frog", {0x6CCB5F, 0x3FB7A8, 0xF2C53D}},
    {"owl", {0x9A7B5C, 0x6F7FB8, 0xE6D2A6}},
    {"wolf", {0x8B98B5, 0x5B627E, 0xD8DEEA}},
    {"panda", {0xFFFDF6}},
    {"dragon", {0xE8554E, 0x3F8FE0, 0x7C5BD1, 0x45B070}},
    {"chick", {0xFFD64D, 0xFFB0A0, 0x9AD8F5}},
    {"tiger", {0xFFA23E, 0xF7E6CF}},
    {"penguin", {0x3E5C96, 0x4A4560, 0x5FA9C9}},
    {"sheep", {0xF1DCC4, 0x8C7A86, 0xE7B79A}},
    {"deer", {0xC98850, 0xA86E4C, 0xE3C49C}},
};

constexpr double kLine = 0.075;

bool isOneOf(const std::string& animal, std::initializer_list<const char*> names)
{
    for (const char* name : names)
        if (animal == name) return true;
    return false;
}

void inked(Pen& pen, const Paint& paint, double width = kLine)
{
    pen.ink(paint, width);
}

Paint furOf(const Creature& c)
{
    return Paint::round({-0.25, -0.45}, {0, 0.05}, 1.25,
                        {{0, lighter(c.fur, 0.32)}, {0.55, c.fur}, {1, mix(c.fur, c.dark, 0.6)}});
}

void skull(Pen& pen, const Creature& c, double scale = 1)
{
    const double wide = c.animal == "frog" ? 1.02 : c.animal == "penguin" || c.animal == "chick" ? 0.9 : 0.96;
    pen.oval(0, 0.05, wide * scale, 0.84 * scale);
}

void ears(Pen& pen, const Creature& c)
{
    const std::string& a = c.animal;
    if (isOneOf(a, {"cat", "fox", "wolf"})) {
        const double high = a == "fox" ? 0.1 : 0;
        pen.pair([&] {
            const auto ear = [&] {
                pen.move(0.16, -0.62).curve(0.3, -1.05 - high, 0.62, -1.24 - high, 0.8, -1.16 - high);
                pen.curve(0.95, -0.85, 0.93, -0.5, 0.82, -0.28).close();
            };
            ear();
            pen.fill(furOf(c));
            pen.move(0.42, -0.66).line(0.72, -0.98 - high).line(0.76, -0.46).close();
            pen.fill(mix(kRose, c.light, 0.35));
            if (a == "fox")
                pen.apart([&] {
                    ear();
                    pen.clip();
                    pen.clear().circle(0.84, -1.3, 0.36).fill(c.dark);
                });
            ear();
            pen.trace(kLine);
        });
    } else if (isOneOf(a, {"bear", "panda", "tiger"})) {
        pen.pair([&] {
            pen.circle(0.64, -0.66, 0.29);
            inked(pen, a == "panda" ? Paint(kInk) : furOf(c));
            pen.circle(0.64, -0.64, 0.15).fill(a == "panda" ? rgb(0x4A4560) : mix(c.light, kRose, 0.25));
        });
    } else if (a == "rabbit") {
        pen.pair([&] {
            pen.oval(0.34, -1.06, 0.22, 0.56, 0.16);
            inked(pen, furOf(c));
            pen.oval(0.34, -1.03, 0.1, 0.39, 0.16).fill(mix(kRose, c.light, 0.15));
        });
    } else if (a == "dragon") {
        pen.pair([&] {
            pen.move(0.3, -0.62)
                .curve(0.35, -1, 0.6, -1.15, 0.76, -1.3)
                .curve(0.9, -1, 0.82, -0.7, 0.64, -0.46)
                .close();
            inked(pen, Paint::down(-1.3, -0.5, rgb(0xFFF3CF), rgb(0xE0B565)));
            pen.move(0.46, -0.92)
                .line(0.72, -0.78)
                .move(0.56, -1.08)
                .line(0.8, -0.98)
                .stroke(rgb(0xB98A3A), 0.05);
            pen.move(0.84, -0.14).line(1.2, -0.3).line(1.08, 0.02).line(1.22, 0.2).line(0.86, 0.28).close();
            inked(pen, c.dark);
        });
    } else if (a == "owl") {
        pen.pair([&] {
            pen.move(0.2, -0.72).line(0.82, -1.1).line(0.84, -0.36).close();
            inked(pen, c.dark);
        });
    } else if (a == "deer") {
        pen.pair([&] {
            pen.move(0.3, -0.68)
                .curve(0.3, -1.05, 0.52, -1.1, 0.5, -1.42)
                .move(0.42, -1.04)
                .curve(0.6, -1.1, 0.74, -1.12, 0.78, -1.3);
            pen.rope(rgb(0xE3C49C), 0.12, 0.065);
            pen.oval(0.92, -0.42, 0.32, 0.17, -0.35);
            inked(pen, furOf(c));
            pen.oval(0.93, -0.42, 0.19, 0.08, -0.35).fill(mix(kRose, c.light, 0.3));
        });
    } else if (a == "sheep") {
        pen.pair([&] {
            pen.oval(0.98, -0.1, 0.3, 0.15, 0.35);
            inked(pen, furOf(c));
        });
    } else if (a == "chick" || a == "penguin") {
        pen.move(-0.05, -0.7)
            .curve(-0.3, -0.95, -0.28, -1.1, -0.12, -1.18)
            .curve(-0.12, -1.02, 0.0, -1.0, 0.04, -0.95);
        pen.curve(0.04, -1.1, 0.16, -1.2, 0.3, -1.16).curve(0.2, -1.05, 0.22, -0.9, 0.1, -0.7).close();
        inked(pen, a == "chick" ? c.fur : kGold);
    }
}

/// What covers part of the face: cheeks, stripes, patches.
void markings(Pen& pen, const Creature& c)
{
    const std::string& a = c.animal;
    pen.apart([&] {
        skull(pen, c);
        pen.clip();
        pen.circle(-0.18, -0.42, 1.02).fill(rgb(0xFFFFFF).with(0.13));
        if (isOneOf(a, {"fox", "wolf", "cat", "tiger", "deer"})) {
            pen.pair([&] {
                pen.move(-0.02, a == "deer" ? 0.1 : 0.22)
                    .curve(0.35, 0.08, 0.7, 0.2, 1.1, 0)
                    .line(1.1, 1.2)
                    .line(-0.02, 1.2)
                    .close();
                pen.fill(c.light);
            });
        }
        if (a == "bear" || a == "dragon")
            pen.oval(0, 0.42, 0.42, 0.3).fill(c.light.with(a == "bear" ? 0.9 : 0.55));
        if (a == "penguin") pen.pair([&] { pen.oval(0.36, 0.22, 0.44, 0.56).fill(kPaper); });
        if (a == "tiger")
            pen.pair([&] {
                pen.move(0.0, -0.8).line(0.0, -0.5).move(0.24, -0.8).line(0.2, -0.56);
                pen.move(1.0, -0.02).line(0.76, 0.02).move(0.98, 0.24).line(0.78, 0.2).trace(0.1);
            });
        if (a == "cat")
            pen.move(0, -0.8)
                .line(0, -0.56)
                .move(-0.2, -0.76)
                .line(-0.16, -0.58)
                .move(0.2, -0.76)
                .line(0.16, -0.58)
                .stroke(c.dark, 0.09);
        if (a == "deer")
            for (const Spot spot : {Spot{-0.3, -0.55}, {0.02, -0.62}, {0.32, -0.52}})
                pen.circle(spot.x, spot.y, 0.07).fill(c.light);
        pen.oval(0, 0.96, 0.9, 0.24).fill(c.dark.with(0.25));
    });
    if (a == "panda") pen.pair([&] { pen.oval(0.4, 0.0, 0.26, 0.33, -0.4).fill(kInk); });
    if (a == "sheep") {
        const auto wool = [&] {
            for (int i = 0; i < 7; ++i) {
                const double angle = M_PI * (1.02 + i * 0.16);
                pen.circle(std::cos(angle) * 0.78, -0.18 + std::sin(angle) * 0.62, 0.25);
            }
        };
        wool();
        pen.trace(kLine * 2);
        wool();
        pen.fill(kPaper);
    }
}

/// Two arcs, as of somebody content.
void closedEyes(Pen& pen, const Creature& c)
{
    const bool onDark = c.animal == "panda";
    const bool high = c.animal == "frog";
    const bool isOwl = c.animal == "owl";
    const double x = high ? 0.5 : isOwl ? 0.34 : 0.38, y = high ? -0.7 : -0.06;
    pen.pair([&] {
        if (high || isOwl) {
            pen.circle(isOwl ? 0.37 : 0.5, isOwl ? -0.08 : -0.62, isOwl ? 0.36 : 0.32);
            inked(pen, isOwl ? Paint(c.light) : furOf(c));
        }
        pen.arc(x, y, 0.15, 0.25, M_PI - 0.25).stroke(onDark ? kPaper : kInk, 0.075);
    });
}

void eyes(Pen& pen, const Creature& c)
{
    if (c.eyesClosed) return closedEyes(pen, c);
    if (c.animal == "frog") {
        pen.pair([&] {
            pen.circle(0.5, -0.62, 0.32);
            inked(pen, furOf(c));
            pen.circle(0.5, -0.64, 0.22);
            inked(pen, kPaper, 0.05);
            pen.oval(0.47, -0.61, 0.12, 0.14).fill(kInk);
        });
        for (double x : {-0.52, 0.42})
            pen.circle(x, -0.68, 0.05).fill(kPaper);
        return;
    }
    if (c.animal == "owl") {
        pen.pair([&] {
            pen.circle(0.37, -0.08, 0.36);
            inked(pen, c.light);
            pen.circle(0.34, -0.06, 0.22).fill(Paint::down(-0.28, 0.16, darker(kGold, 0.2), rgb(0xFFE27A)));
            pen.circle(0.34, -0.06, 0.14).fill(kInk);
        });
        for (double x : {-0.4, 0.28})
            pen.circle(x, -0.13, 0.055).fill(kPaper);
        return;
    }
    pen.pair([&] {
        const bool onDark = c.animal == "panda";
        pen.oval(0.38, 0.0, 0.16, 0.215).fill(onDark ? Paint(kPaper) : Paint(kInk));
        pen.oval(0.38, 0.03, 0.125, 0.165)
            .fill(Paint::down(-0.1, 0.2, darker(c.eye, 0.55), lighter(c.eye, 0.35)));
        pen.oval(0.38, 0.0, 0.065, 0.09).fill(kInk);
        if (c.brave)
            pen.move(0.2, -0.27)
                .line(0.58, -0.36)
                .stroke(c.animal == "panda" ? kInk : darker(c.dark, 0.2), 0.09);
        pen.oval(0.66, 0.3, 0.14, 0.08).fill(kRose.with(0.5));
    });
    // Both lights come from the same side, so they aren't mirrored.
    for (double x : {-0.43, 0.33}) {
        pen.circle(x, -0.085, 0.06).fill(kPaper);
        pen.circle(x + 0.09, 0.11, 0.03).fill(kPaper.with(0.8));
    }
}

void mouth(Pen& pen, const Creature& c)
{
    if (isOneOf(c.animal, {"owl", "chick", "penguin"})) {
        pen.move(-0.16, 0.2).curve(-0.05, 0.1, 0.05, 0.1, 0.16, 0.2).line(0, 0.44).close();
        inked(pen, Paint::down(0.12, 0.44, rgb(0xFFC04D), rgb(0xF07A2A)), 0.055);
        return;
    }
    if (c.animal == "frog") {
        pen.arc(0, 0.02, 0.52, 0.42, M_PI - 0.42).trace(0.075);
        pen.pair([&] { pen.oval(0.66, 0.26, 0.14, 0.08).fill(kRose.with(0.5)); });
        return;
    }
    if (c.animal == "dragon") {
        pen.pair([&] { pen.circle(0.09, 0.27, 0.03).fill(kInk); });
        pen.arc(0, 0.28, 0.2, 0.3, M_PI - 0.3).trace(0.06);
        pen.polygon({{0.08, 0.46}, {0.17, 0.42}, {0.15, 0.54}}).fill(kPaper);
        return;
    }
    pen.oval(0, 0.25, 0.11, 0.08)
        .fill(c.animal == "rabbit" || c.animal == "cat" ? mix(kRose, kInk, 0.2) : kInk);
    if (c.brave) {
        pen.move(-0.15, 0.4).curve(-0.08, 0.6, 0.08, 0.6, 0.15, 0.4).close();
        pen.ink(rgb(0xC23A52), 0.05);
    } else {
        pen.arc(-0.1, 0.34, 0.11, 0.1, M_PI - 0.3).trace(0.06);
        pen.arc(0.1, 0.34, 0.11, 0.3, M_PI - 0.1).trace(0.06);
    }
}

void headgear(Pen& pen, const Creature& c)
{
    const Colour colour = c.gearColour;
    switch (c.gear) {
    case Creature::None: break;
    case Creature::Band:
        pen.arc(0, 0.1, 0.93, M_PI * 1.17, M_PI * 1.83)
            .rope(Paint::down(-0.9, -0.3, lighter(colour, 0.2), darker(colour, 0.15)), 0.17, 0.065);
        pen.circle(0, -0.83, 0.14).ink(kGold, 0.06);
        break;
    case Creature::Helmet:
        pen.move(-0.93, -0.2)
            .curve(-0.9, -1.15, 0.9, -1.15, 0.93, -0.2)
            .curve(0.5, -0.46, -0.5, -0.46, -0.93, -0.2)
            .close();
        inked(pen, Paint::down(-0.95, -0.25, lighter(colour, 0.45), darker(colour, 0.25)));
        pen.move(-0.1, -0.93).line(0.1, -0.93).line(0.07, -0.36).line(-0.07, -0.36).close().ink(kGold, 0.05);
        pen.move(0, -0.92)
            .curve(-0.1, -1.3, 0.25, -1.45, 0.55, -1.3)
            .curve(0.35, -1.2, 0.3, -1.0, 0.1, -0.9)
            .close();
        inked(pen, kAlarm, 0.06);
        break;
    case Creature::Hood:
        pen.move(-1.04, 0.3)
            .curve(-1.1, -0.6, -0.5, -1.05, 0.1, -1.3)
            .curve(0.3, -1.2, 1.15, -0.6, 1.04, 0.3);
        pen.curve(0.86, -0.3, 0.5, -0.56, 0, -0.56).curve(-0.5, -0.56, -0.86, -0.3, -1.04, 0.3).close();
        inked(pen, Paint::down(-1.2, 0.2, lighter(colour, 0.25), darker(colour, 0.3)));
        pen.move(-0.9, -0.1)
            .curve(-0.75, -0.5, -0.4, -0.67, 0, -0.67)
            .curve(0.4, -0.67, 0.75, -0.5, 0.9, -0.1)
            .stroke(kGold, 0.055);
        break;
    case Creature::Flower:
        for (int i = 0; i < 5; ++i) {
            const double angle = i * 2 * M_PI / 5;
            pen.circle(-0.58 + std::cos(angle) * 0.16, -0.62 + std::sin(angle) * 0.16, 0.125)
                .ink(rgb(0xFF9AB0), 0.05);
        }
        pen.circle(-0.58, -0.62, 0.1).fill(kGold);
        break;
    case Creature::Crown:
        pen.move(-0.44, -0.66)
            .line(-0.52, -1.16)
            .line(-0.24, -0.94)
            .line(0, -1.28)
            .line(0.24, -0.94)
            .line(0.52, -1.16);
        pen.line(0.44, -0.66).curve(0.2, -0.76, -0.2, -0.76, -0.44, -0.66).close();
        inked(pen, Paint::down(-1.25, -0.66, rgb(0xFFE99A), rgb(0xF0A020)), 0.065);
        pen.circle(0, -0.86, 0.08).ink(colour, 0.04);
        break;
    case Creature::Goggles:
        pen.arc(0, 0.12, 0.95, M_PI * 1.12, M_PI * 1.88).rope(rgb(0x8A5A3A), 0.1, 0.05);
        pen.pair([&] {
            pen.circle(0.27, -0.64, 0.25);
            inked(pen, kBrass);
            pen.circle(0.27, -0.64, 0.16).ink(Paint::down(-0.8, -0.48, rgb(0xD5F6FF), rgb(0x58B6E8)), 0.045);
        });
        break;
    case Creature::Bow:
        pen.apart([&] {
            pen.shift(0.52, -0.72).turn(0.35);
            pen.pair([&] {
                pen.move(0.05, 0)
                    .curve(0.3, -0.36, 0.52, -0.3, 0.5, 0)
                    .curve(0.52, 0.3, 0.3, 0.36, 0.05, 0)
                    .close();
                inked(pen, Paint::down(-0.3, 0.3, rgb(0xFF9AB0), rgb(0xE8446C)), 0.06);
            });
            pen.circle(0, 0, 0.13).ink(rgb(0xE8446C), 0.06);
        });
        break;
    case Creature::Mask:
        // A festival mask, worn on the side of the head.
        pen.apart([&] {
            pen.shift(-0.56, -0.66).turn(-0.42).zoom(0.46);
            pen.pair([&] {
                pen.move(0.3, -0.6).line(0.72, -1.15).line(0.82, -0.3).close();
                inked(pen, kPaper, 0.12);
                pen.polygon({{0.5, -0.68}, {0.66, -0.9}, {0.7, -0.5}}).fill(kAlarm);
            });
            pen.move(-0.85, -0.35)
                .curve(-0.8, -0.8, 0.8, -0.8, 0.85, -0.35)
                .curve(0.9, 0.3, 0.3, 0.75, 0, 0.95);
            pen.curve(-0.3, 0.75, -0.9, 0.3, -0.85, -0.35).close();
            inked(pen, Paint::down(-0.7, 0.9, kPaper, kSand), 0.13);
            pen.pair([&] {
                pen.move(0.24, -0.02).curve(0.4, -0.22, 0.56, -0.22, 0.66, -0.12).stroke(kInk, 0.13);
                pen.move(0.3, 0.3).line(0.62, 0.24).stroke(kAlarm, 0.09);
            });
            pen.circle(0, 0.5, 0.1).fill(kInk);
            pen.oval(0, -0.46, 0.12, 0.17).fill(kAlarm);
        });
        break;
    case Creature::Leaf:
        pen.move(0.02, -0.74).curve(0.0, -1.0, 0.1, -1.15, 0.2, -1.2).stroke(rgb(0x2F7A45), 0.09);
        pen.move(0.18, -1.16)
            .curve(0.3, -1.55, 0.8, -1.5, 0.95, -1.3)
            .curve(0.8, -1.0, 0.4, -0.95, 0.18, -1.16)
            .close();
        inked(pen, Paint::line({0.2, -1.4}, {0.9, -1.1}, {{0, rgb(0x9BE07A)}, {1, rgb(0x3FA65A)}}), 0.06);
        break;
    }
}

} // namespace

const Element& elementOf(const std::string& name)
{
    for (const Element& element : kElements)
        if (element.name == name) return element;
    return kElements[0];
}

void elementShape(Pen& pen, const Element& element, const Paint& paint)
{
    const std::string& e = element.name;
    pen.clear();
    if (e == "red") {
        pen.move(0, -1.05).curve(0.15, -0.4, 0.9, -0.2, 0.72, 0.45).curve(0.6, 1.05, -0.6, 1.05, -0.72, 0.45);
        pen.curve(-0.85, 0, -0.45, -0.1, -0.4, -0.5).curve(-0.1, -0.3, -0.15, -0.7, 0, -1.05);
    } else if (e == "blue") {
        pen.move(0, -1.05)
            .curve(0.3, -0.4, 0.8, 0, 0.75, 0.4)
            .curve(0.7, 1.1, -0.7, 1.1, -0.75, 0.4)
            .curve(-0.8, 0, -0.3, -0.4, 0, -1.05);
    } else if (e == "green") {
        pen.move(-0.85, 0.85)
            .curve(-1, -0.6, 0.1, -1, 0.95, -0.9)
            .curve(1, 0.3, 0.3, 1, -0.55, 0.72)
            .line(-0.75, 1);
    } else if (e == "white") {
        for (int i = 0; i < 8; ++i) {
            const double a = i * M_PI / 4;
            pen.move(std::cos(a) * 0.66, std::sin(a) * 0.66).line(std::cos(a) * 1.0, std::sin(a) * 1.0);
        }
        pen.stroke(paint, 0.24);
        pen.circle(0, 0, 0.44);
    } else if (e == "black") {
        pen.arc(0, 0, 0.95, 0.6, 5.2).arcBack(0.42, -0.2, 0.72, 4.7, 0.95);
    } else if (e == "gold") {
        pen.move(-0.95, 0.7)
            .line(-0.95, -0.55)
            .line(-0.42, 0.05)
            .line(0, -0.85)
            .line(0.42, 0.05)
            .line(0.95, -0.55)
            .line(0.95, 0.7);
    } else if (e == "silver") {
        pen.move(0, -1.1)
            .line(0.28, -0.75)
            .line(0.28, 0.35)
            .line(0.7, 0.35)
            .line(0.7, 0.6)
            .line(0.16, 0.6)
            .line(0.16, 1.05);
        pen.line(-0.16, 1.05)
            .line(-0.16, 0.6)
            .line(-0.7, 0.6)
            .line(-0.7, 0.35)
            .line(-0.28, 0.35)
            .line(-0.28, -0.75);
    } else {
        pen.polygon({{0, -0.9}, {0.85, -0.4}, {0.85, 0.5}, {0, 0.95}, {-0.85, 0.5}, {-0.85, -0.4}});
    }
    pen.close().fill(paint);
}

void drawElementMark(Pen& pen, const Element& element, double x, double y, double r)
{
    pen.circle(x, y, r).ink(Paint::down(y - r, y + r, lighter(element.light, 0.15), element.dark), r * 0.18);
    pen.apart([&] {
        pen.shift(x, y).zoom(r * 0.6);
        elementShape(pen, element, element.mark);
    });
}

Creature::Creature(const std::string& animal, const std::string& elementName, int seed, int rarity)
    : animal(animal), element(elementOf(elementName)), rarity(rarity)
{
    // Only the generator itself is the same everywhere; the library's distributions are not.
    std::mt19937 random(unsigned(seed) * 7919u + unsigned(animal.size()) * 31u + unsigned(animal[0]));
    const auto pick = [&](size_t count) { return random() % count; };
    const std::vector<uint32_t>& furs = kFurs.count(animal) ? kFurs.at(animal) : kFurs.at("cat");
    fur = rgb(furs[pick(furs.size())]);
    if (animal == "dragon") fur = mix(element.light, element.dark, 0.12); // a dragon is what it breathes
    dark = mix(fur, kInk, 0.35);
    light = lighter(fur, 0.62);
    const Colour eyes[] = {rgb(0x3C63D8), rgb(0x1F8A5A), rgb(0xB5422E), rgb(0x7A4CC0), rgb(0x9A6A1A)};
    eye = eyes[pick(5)];
    brave = pick(2);
    const Gear gears[] = {None, Band, Helmet, Hood, Flower, Goggles, Leaf, Mask, Bow, Band};
    gear = rarity >= 4 ? Crown : gears[pick(10)];
    // Ears, horns and big eyes leave no room for everything.
    const Gear light[] = {Flower, Leaf, Mask, Bow};
    if ((gear == Helmet && isOneOf(animal, {"rabbit", "deer", "frog", "sheep", "owl"})) ||
        ((gear == Hood || gear == Goggles) &&
         isOneOf(animal, {"rabbit", "deer", "frog", "dragon", "sheep"})) ||
        (gear == Band && animal == "frog"))
        gear = light[pick(4)];
    if (animal == "frog" && gear != Crown) gear = brave ? Leaf : None;
    gearColour = mix(element.light, element.dark, 0.2);
    arm = Arm(pick(6));
    outfit = rarity >= 4 ? Armour : Outfit(pick(4));
}

void drawHead(Pen& pen, const Creature& c)
{
    pen.apart([&] {
        ears(pen, c);
        skull(pen, c);
        inked(pen, furOf(c));
        markings(pen, c);
        skull(pen, c);
        pen.trace(kLine);
        eyes(pen, c);
        mouth(pen, c);
        headgear(pen, c);
    });
}

} // namespace art
