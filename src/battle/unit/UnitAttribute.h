#pragma once

#include "battle/kinds/Category.h"
#include "game/core/records/CharacterGroups.h"

#include <bitset>
#include <optional>

/// The groups that a unit belongs to. The first nine flags are those of `CharacterGroups`, and are asked by
/// their names: `attribute[CharacterGroups::Vampire]`. The others are sorts of gadgets.
struct UnitAttribute : std::bitset<30> {
    /// The group that a skill means by a character category, if it means exactly one.
    static std::optional<CharacterGroups::Group> groupOf(int characterCategory);

    bool isCharacterCategory(int category) const;
    bool isGagetCategory(kCategory category) const;
    void setGroups(const CharacterGroups& groups);
};
