#include "drawing/creature/Parts.h"

// What is made to fight with. From the third rarity on it is gilded.

namespace art::creature {

namespace {

Colour fittings(const Brush& b)
{
    return b.who.rarity >= 3 ? kGold : kIron;
}

void shaft(Brush& b)
{
    b.rope("M0 .85 L0 -1.4", b.who.rarity >= 3 ? mix(kGold, kWood, 0.35) : kWood, 0.1);
}

void hilt(Brush& b)
{
    b.rope("M0 .3 L0 -.2", kWood, 0.12);
    b.part("M0 -.36 L.3 -.34 .44 -.46 Q.44 -.16 0 -.16 |", fittings(b));
    b.part("O0 -.27 .08 .08", b.glow);
}

void sword(Brush& b)
{
    if (b.who.rarity >= 3) b.shine(0, -1.2, 0.6, b.glow.with(0.4));
    b.part("M0 -1.95 L.22 -1.58 .16 -.3 0 -.3 |", lighter(kSteel, 0.4));
    b.line("M0 -.45 L0 -1.55", b.glow, 0.09);
    hilt(b);
}

void fireSword(Brush& b)
{
    b.part("M-.2 -.35 Q-.5 -.8 -.35 -1.35 L-.22 -1.15 Q-.3 -1.7 .1 -2.15 Q.1 -1.75 .32 -1.5 L.42 -1.7 Q.6 "
           "-1.2 .38 -.9 L.52 -.92 .2 -.35 Z",
           rgb(0xFF7A35));
    b.part("M0 -1.75 L.17 -1.45 .13 -.3 0 -.3 |", kBone);
    hilt(b);
}

void katana(Brush& b)
{
    b.part("M-.07 -.25 Q-.05 -1.3 -.35 -2.05 Q.2 -1.6 .1 -.25 Z", lighter(kSteel, 0.5));
    b.rope("M0 .4 L0 -.2", b.cloth, 0.13);
    b.part("O0 -.24 .22 .06", kGold);
}

void fang(Brush& b)
{
    b.part("M-.12 -.2 Q.1 -.8 -.3 -1.4 Q.5 -1.1 .36 -.7 L.48 -.62 .28 -.48 .34 -.36 .14 -.2 Z", b.glow);
    b.rope("M0 .25 L0 -.15 M-.2 -.2 L.22 -.2", fittings(b), 0.11);
}

void dagger(Brush& b)
{
    b.part("M0 -1.1 L.19 -.45 0 -.2 |", kSteel);
    b.rope("M0 -.2 L0 .2 O0 .34 .1 .1", fittings(b), 0.07);
}

void throwingStar(Brush& b)
{
    b.part("M0 -1.1 L.15 -.65 .6 -.5 .15 -.35 0 .1 |", b.who.element.name == "green" ? kLeaf : kSteel);
    b.patch("O0 -.5 .08 .08", kInk);
}

void spear(Brush& b)
{
    shaft(b);
    b.part("M0 -2.25 L.17 -1.65 0 -1.4 |", kSteel);
    b.part("M0 -1.45 L.18 -1.12 0 -1.18 |", kAlarm);
}

void icicle(Brush& b)
{
    shaft(b);
    b.part("M0 -2.3 L.2 -1.55 .46 -1.8 .3 -1.25 0 -1.05 |", kIce);
    b.line("M0 -2.05 L0 -1.25", kPaper);
}

void trident(Brush& b)
{
    shaft(b);
    b.part("M0 -2.15 L.13 -1.8 .06 -1.5 Q.3 -1.5 .26 -1.7 L.38 -2 Q.62 -1.35 0 -1.28 |", kGold);
}

void lance(Brush& b)
{
    b.rope("M0 .45 L0 -.2", kWood, 0.12);
    b.part("M0 -2.2 L.18 -.5 .36 -.2 0 -.16 |", kSteel);
    b.line("M-.13 -.6 L.12 -.8 M-.09 -1.05 L.08 -1.22", b.trim, 0.08);
}

void axe(Brush& b)
{
    shaft(b);
    b.part("M-.2 -1.35 L.2 -1.38 .6 -1.62 Q.88 -1.15 .6 -.7 L.2 -1 -.2 -1.02 Z", kSteel);
}

void mallet(Brush& b)
{
    shaft(b);
    b.part("M0 -1.55 L.55 -1.6 Q.68 -1.3 .55 -1 L0 -1.05 |", b.who.rarity >= 3 ? kGold : rgb(0xE8C27A));
    b.line("M.38 -1.55 L.38 -1.05 &", b.trim, 0.08);
}

void club(Brush& b)
{
    b.part("M.2 -1.65 L.42 -1.5 .2 -1.4 .38 -1.15 .16 -1.05 .32 -.8 .1 -.7 Z &", kSteel);
    b.part("M0 -1.85 Q.3 -1.85 .26 -1.5 L.07 .3 0 .3 |", fittings(b));
    b.patch("O0 -1.5 .06 .06 O0 -1.15 .06 .06 O0 -.8 .05 .05", kPaper);
}

void bow(Brush& b)
{
    b.line("M-.3 -1.15 L-.3 1.05", kPaper, 0.035);
    b.rope("M-.25 -1.3 Q-.4 -1.05 -.05 -.75 Q.2 -.4 0 0 Q.2 .4 -.05 .7 Q-.4 .95 -.25 1.2", fittings(b), 0.12);
    b.rope("M-.4 0 L.5 0", kPaper, 0.04);
    b.part("M.42 -.15 L.78 0 .42 .15 Z", b.glow);
}

void sling(Brush& b)
{
    b.rope("M0 .3 L0 -.5 Q.4 -.7 .38 -1.3 &", kWood, 0.15);
    b.line("M.38 -1.2 L0 -1 &", kGold, 0.07);
    b.part("M0 -1.65 Q.3 -1.4 .24 -1.1 L0 -1.1 |", kGold);
    b.part("O0 -1.05 .27 .13", kWood);
}

void shield(Brush& b)
{
    b.part("M0 -.8 Q.3 -.62 .62 -.66 Q.65 .3 0 .7 |", b.who.element.name == "green" ? kWood : kSteel);
    b.part("M0 -.6 Q.25 -.48 .46 -.5 Q.45 .2 0 .5 |", b.cloth);
    b.emblem(0, -0.08, 0.28, kPaper);
}

void glove(Brush& b)
{
    b.part("M0 0 L.24 0 .24 .24 0 .24 |", kGold);
    b.part("O0 -.28 .4 .38 O-.34 -.12 .15 .18", b.trim);
    b.sparkle(-0.1, -0.4, 0.14);
}

void staff(Brush& b)
{
    shaft(b);
    b.shine(0, -1.65, 0.62, b.glow.with(0.6));
    b.part("M0 -1.22 C.55 -1.3 .55 -1.9 .22 -2.05 C.42 -1.75 .3 -1.42 0 -1.4 |", kGold);
    b.part("O0 -1.68 .2 .2", b.glow);
}

void crescent(Brush& b)
{
    shaft(b);
    b.part("M.05 -1.25 C.9 -1.4 .8 -2.3 -.05 -2.25 Q-.4 -2.2 -.55 -1.95 C.2 -2.3 .55 -1.6 -.05 -1.5 Z",
           kBone);
}

void bough(Brush& b)
{
    b.rope("M0 .9 Q.12 0 -.03 -.7 Q-.1 -1.2 .25 -1.4 C.55 -1.75 0 -2 -.18 -1.65", kWood, 0.15);
    b.shine(0.08, -1.58, 0.5, kBone.with(0.6));
    b.part("O.08 -1.56 .13 .13", kMint);
    b.part("M.05 -1 Q.3 -1.25 .55 -1 Q.3 -.8 .05 -1 Z", kLeaf);
}

const std::map<std::string, Part> kWeapons = {
    {"sword", sword},       {"fire sword", fireSword},
    {"katana", katana},     {"fang", fang},
    {"dagger", dagger},     {"throwing star", throwingStar},
    {"spear", spear},       {"icicle", icicle},
    {"trident", trident},   {"lance", lance},
    {"axe", axe},           {"mallet", mallet},
    {"club", club},         {"bow", bow},
    {"sling", sling},       {"shield", shield},
    {"glove", glove},       {"staff", staff},
    {"crescent", crescent}, {"bough", bough},
};

} // namespace

void held(Brush& b, const std::string& name)
{
    if (name.empty()) return;
    const auto weapon = kWeapons.find(name);
    (weapon != kWeapons.end() ? weapon->second : belongingNamed(name))(b);
}

} // namespace art::creature
