#pragma once

#include "drawing/Element.h"

#include <string>

namespace art {

/// One animal and all that it wears and holds. The words are the names in the tables of creature/; a word
/// that no table has stops the packer, an empty one draws nothing.
struct Creature {
    std::string animal;
    Element element;
    int rarity = 1; ///< 1 plain, 2 with a cape, 3 with a great weapon and ornaments, 4 in its splendour
    Colour fur, cloth, trim;
    std::string build = "small"; ///< Figure.cpp
    std::string pose = "stand";  ///< Figure.cpp
    std::string mood = "sweet";  ///< Faces.cpp
    std::string outfit = "tunic";
    std::string gear;      ///< on the head
    std::string weapon;    ///< in the paw on the right
    std::string other;     ///< in the paw on the left
    std::string splendour; ///< the aura and the ground of the rarest and of bosses
    bool eyesClosed = false;
    bool isTravelling = false; ///< has left its aura and its ground behind
    bool isCompact = false;    ///< leaves out all that reaches far: for a narrow window

    /// Somebody from the crowd, bareheaded and with empty paws. The seed chooses the fur.
    Creature(const std::string& animal, const std::string& element, int seed, int rarity = 1);
};

/// A rectangle in the pen's current place.
struct Extent {
    double left = 0, top = 0, right = 0, bottom = 0;
};

/// The head, 1 from its middle to its edge; ears and headgear reach further.
void drawHead(Pen& pen, const Creature& creature);
void drawHeadAt(Pen& pen, const Creature& creature, double x, double y, double r);
/// The same, but moved and made smaller where the picture or the clip would cut something off.
void drawWholeHeadAt(Pen& pen, const Creature& creature, double x, double y, double r);
/// How far the head reaches from that spot, with its ears and headgear.
double reachOfHead(const Creature& creature, Spot from);
/// What lies below the head on a coin: the shoulders, and the weapon that looks over one of them.
void drawShoulders(Pen& pen, const Creature& creature);

/// The whole animal, standing on (0, 0), about 4 high and wide. Where the picture or the clip would cut it,
/// it steps aside and shrinks, unless its feet are out of sight: that is a close-up. It waddles through one
/// pair of steps while `step` goes from 0 to 1.
void drawFigure(Pen& pen, const Creature& creature, double step = 0);
/// Moves and shrinks the pen's place until the figure fits into that room.
void fitFigure(Pen& pen, const Creature& creature, Extent room);

} // namespace art
