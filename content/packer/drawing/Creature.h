#pragma once

#include "drawing/Pen.h"

#include <string>

namespace art {

/// One of the seven elements: its colours from light to dark and the colour of its mark.
struct Element {
    std::string name;
    Colour light, dark, mark;
};
const Element& elementOf(const std::string& name);

/// The round badge that tells an element by colour and shape.
void drawElementMark(Pen& pen, const Element& element, double x, double y, double r);
/// Only the shape of the mark, in the current place, about 1 high.
void elementShape(Pen& pen, const Element& element, const Paint& paint);

/// What makes one animal differ from the next. The same seed always gives the same animal.
struct Creature {
    std::string animal;
    Element element;
    int rarity = 1; ///< 1 to 4: grander clothes and more gold
    Colour fur, dark, light, eye;
    bool brave = false;
    bool eyesClosed = false;
    enum Gear { None, Band, Helmet, Hood, Flower, Crown, Goggles, Leaf, Bow, Mask } gear = None;
    Colour gearColour;
    enum Outfit { Tunic, Happi, Robe, Armour } outfit = Tunic;
    enum Arm { Sword, Staff, Archery, Hammer, Lantern, Shield } arm = Sword;

    Creature(const std::string& animal, const std::string& element, int seed, int rarity = 1);
};

/// The head, 1 from its middle to its edge; ears and headgear reach further.
void drawHead(Pen& pen, const Creature& creature);
/// The whole animal, standing on (0, 0), about 4 high; its head is 1 from middle to edge. It waddles through
/// one pair of steps while `step` goes from 0 to 1.
void drawFigure(Pen& pen, const Creature& creature, double step = 0);
/// The lids of the standing animal alone: what lies over its picture when it blinks.
void drawLids(Pen& pen, Creature creature);

inline void drawHeadAt(Pen& pen, const Creature& creature, double x, double y, double r)
{
    pen.apart([&] {
        pen.shift(x, y).zoom(r);
        drawHead(pen, creature);
    });
}

} // namespace art
