#pragma once

#include <cstdint>

/// What sort of thing a gadget is.
enum class kCategory : int32_t {
    Plain = 0,
    SoapBall = 1,
    Lens = 2, ///< it works while time stands still
    Bubble = 3,
    Fixture = 4,    ///< no item, and no contact skills
    Attachment = 5, ///< no item; may lie on its parent
    Knife = 6,
    Trap = 7,
    IronBall = 8,     ///< counts as no item
    StageGimmick = 9, ///< belongs to the stage, and isn't saved
    Deflector = 10,   ///< whoever strikes it passes
    Pillar = 11,
    Obstacle = 12,
    Decoy = 13,
    Marker = 14,
    Post = 15,
    Attachment2 = 16,
    LaunchedCopy = 17, ///< of a unit; counts as no item
    Fixture2 = 18,     ///< nothing passes it
    Veil = 19,
    Projectile = 20, ///< stops when time does
    IronBall2 = 21,
    PoisonBottle = 22,
    Relic = 23,
    Token = 24,
    Pod = 25,
    Flare = 26, ///< appears with an effect
    Spark = 27, ///< ends with the action
    Seal = 28,
    Charm = 29,
    Ember = 30, ///< ends with the action; counts as no item
    Other = 31,
    Vanguard = 32, ///< goes ahead of its owner
};
