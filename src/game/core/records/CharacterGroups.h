#pragma once

#include "game/core/json/JSON.h"

#include <bitset>
#include <string>

/// The groups of characters that filters, skills and constraints ask for.
struct CharacterGroups : std::bitset<9> {
    enum Group {
        Vampire,
        Ripple,
        LumenUser,
        Harrowgate,
        Bellamont,
        ObelithMen,
        Gang,
        DunmoorTeam,
        HushwingTeam
    };

    /// From an object with a flag for each group, as in a character's "attribute_%05d.json".
    void read(JSON::Value json);
    /// What players call a Group.
    static std::string nameOf(size_t group);
};
