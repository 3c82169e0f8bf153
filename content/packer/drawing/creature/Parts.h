#pragma once

#include "drawing/creature/Brush.h"

// What the files of this folder ask of each other. Creatures look slightly to the right.

namespace art::creature {

/// What all of one kind have in common.
struct Animal {
    enum class Limbs { Paws, Wings };

    Part head;                  ///< with its ears and its face
    Part back;                  ///< tail and wings, around the hip
    std::vector<uint32_t> furs; ///< for the crowd; without any it has its element's colour
    Limbs limbs = Limbs::Paws;
};

// Animals.cpp
const Animal& animalNamed(const std::string& name);
void head(Brush& b);

// Dragons.cpp
void dragonHead(Brush& b);
void dragonBack(Brush& b);

// Faces.cpp
void eye(Brush& b, Spot place, double size, Colour lashes = kInk);
void eyes(Brush& b, Colour lashes = kInk);
void mouth(Brush& b, double y);
void beak(Brush& b, double y, double size);

// Headgear.cpp: around the middle of the head
void headgear(Brush& b);

// Outfits.cpp: the trunk runs from the neck at y = 0 to the hip at 1 and is 1 to each side
struct Outfit {
    enum class Sleeves { None, Narrow, Wide };

    Part draw;
    Sleeves sleeves;
};
const Outfit& outfitNamed(const std::string& name);

// Weapons.cpp, Belongings.cpp: the paw is at (0, 0), up is where the thing points
void held(Brush& b, const std::string& name);
Part belongingNamed(const std::string& name);
void flame(Brush& b);

// Splendours.cpp: around the spot on which the creature stands
void splendour(Brush& b);
void ornaments(Brush& b);

// Figure.cpp
void figure(Brush& b, double step);
void shoulders(Brush& b);

} // namespace art::creature
