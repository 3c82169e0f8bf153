#pragma once

#include "game/core/records/UserCardInfo.h"
#include "units/filter/UnitTableFilter.h"

#include <vector>

/// The orders of the unit lists, and which of them the player has chosen for each list.
struct UnitTableSort {
    using Context = UnitTableFilter::Context;

    /// The numbers are stored on the device. An order begins with the greatest value unless it says
    /// otherwise.
    enum Type {
        kCommon = 0, ///< element, rarity, level, …, id; it also settles the ties of all others
        kLevel = 1,
        kHitPoint = 2,
        kAttack = 3,
        kCost = 4,
        kSupportCost = 5,
        kDefense = 6,
        kRarity = 7,
        kCompMaterial = 8, ///< frogs, then the least precious
        kAvailableDay = 9,
        kElement = 10,
        kElementToo = 11,
        kTotal = 12,
        kOldestId = 13,
        kRank = 14,
        kCommandSkillLevel = 15,
        kRange = 16,
        kReach = 17,
        kSupportSkillLevel = 18,
        kUnsorted = 19,  ///< as is any number that has no name here
        kUnitLimit = 20, ///< by element, those at their last level first
        kUnitSell = 21,  ///< the least precious first
        kUnitAntiSkill = 22,
        kLinkSkillLevel = 23,
        kDateModified = 24,
        kAbilityLevel = 25,
        kAbilitySlotLevel = 26,
    };

    /// With `isFiltered`, those that pass the filter come first.
    static void sort(std::vector<UserCardInfo>& units, int type, bool isFiltered);

    /// The one that the list opens with.
    static int getSortType(Context context);
    /// Some lists always open alike, and keep nothing.
    static void setSortType(Context context, int type);
    /// The type itself, or the list's own order for one that the player can't choose.
    static int clampSortType(Context context, int type);
};
