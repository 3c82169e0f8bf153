#pragma once

#include <cstdint>

/// What a skill's parameter can ask of a unit: a group, an element, a chapter of the story or a rarity.
enum class kCharacterCategory : int32_t {
    Vampire = 0,
    LumenUser = 1,
    Harrowgate = 2,
    Bellamont = 3,
    ObelithMen = 4,
    Ripple = 5,
    Night = 6, ///< vampires, and men of the obelith
    SoapBall = 7,
    Lens = 8,
    Red = 9,
    Blue = 10,
    Green = 11,
    White = 12,
    Black = 13,
    Chapter1 = 14,
    Chapter2 = 15,
    Chapter3 = 16,
    RarityN = 17,
    RarityR = 18,
    RaritySR = 19,
    RaritySSR = 20,
    Chapter4 = 21,
    Gold = 26,
    Silver = 27,
    Gang = 28,
    DunmoorTeam = 29,
    HushwingTeam = 30,
};
