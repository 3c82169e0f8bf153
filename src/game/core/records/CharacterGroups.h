#pragma once

#include "game/core/json/JSON.h"

#include <bitset>
#include <cstdint>
#include <optional>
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

    /// From the character's data file; nothing when there's none.
    static std::optional<CharacterGroups> ofCharacter(int32_t characterId);
    /// From an object with a flag for each group.
    void read(JSON::Value json);
    /// What players call a Group.
    static std::string nameOf(size_t group);
};
