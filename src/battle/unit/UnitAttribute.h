#pragma once

#include "battle/kinds/Category.h"
#include "battle/kinds/CharacterCategory.h"
#include "game/core/records/CharacterGroups.h"

#include <bitset>
#include <optional>

/// The groups that a unit belongs to. The first nine flags are those of `CharacterGroups`, and are asked by
/// their names: `attribute[CharacterGroups::Vampire]`. The others are sorts of gadgets.
struct UnitAttribute : std::bitset<30> {
    enum GadgetFlag {
        SoapBall = 9,
        Bubble,
        Lens,
        Fixture,
        Attachment,
        Knife,
        Trap,
        IronBall,
        Decoy,
        Marker,
        Post,
        LaunchedCopy,
        Projectile,
        PoisonBottle,
        Relic,
        Token,
        Pod,
        Spark,
        Ember,
        Seal,
        Charm
    };

    /// The group that a skill means by a character category, if it means exactly one.
    static std::optional<CharacterGroups::Group> groupOf(int characterCategory);

    bool isCharacterCategory(int category) const;
    bool isGagetCategory(kCategory category) const;
    void setGroups(const CharacterGroups& groups);
};
