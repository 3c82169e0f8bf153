#pragma once

#include "units/filter/UnitTableFilter.h"
#include "units/items/GrowthItems.h"

#include <vector>

/// What can be done to the slots of a unit, once, for an item and gold: a potion makes the third one
/// variable, and a book opens a fourth, the assist slot. Both lead through the same list, balloon and effect;
/// here is all in which they differ.
struct SlotChange {
    /// Where the server tells what it needs; "/execute" below it does it.
    const char* path;
    /// The screen on which a unit is chosen, and the one that shows the change.
    const char* scene;
    const char* resultScene;
    UnitTableFilter::Context list;

    bool (*suits)(const UserCardInfo& unit);
    GrowthMaterial (*readMaterial)(JSON::Value json);

    /// The first four are keys of the dictionary "common", `advice` is one of "navigation_text_unit.json".
    struct Texts {
        const char* title;
        const char* nobody;
        const char* confirmTitle;
        const char* amounts; ///< as in `MaterialButton::Looks`
        const char* advice;
        const char* nobodyTitle;
        const char* question;
        const char* ready;
    } texts;

    struct Pictures {
        const char* button;
        const char* buttonOff;
        const char* help;
    } pictures;

    struct Animations {
        const char* unit;
        const char* items; ///< one for each number of items
        const char* words;
        const char* item; ///< the placeholder of each item
    } animations;
    /// What the player is told in the end.
    std::string (*outcome)(const UserCardInfo& unit);

    static const SlotChange kAssist, kVariable;
};

/// What the change of one unit's slots needs.
struct SlotChangeNeeds {
    static SlotChangeNeeds read(const SlotChange& change, JSON::Value json);

    /// Why the unit can't be changed, a line each.
    std::vector<std::string> obstacles(const UserCardInfo& unit) const;

    std::vector<GrowthMaterial> materials;
    int32_t needCost = 0;
    bool hasEnoughMoney = false;
};
