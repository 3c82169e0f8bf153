#pragma once

#include <cstdint>
#include <string>
#include <vector>

/// In which menus an entry of `UnitSortData` stands. A menu asks for several groups at once.
namespace UnitFlag {

enum Filter : uint32_t {
    kElements = 0x2,
    kRarities = 0x4,
    kFrog = 0x8,
    kFavorite = 0x10,
    kBreakSkills = 0x20,
    kSpecials = 0x40, ///< special slot, link skill, support only
    kParts = 0x80,    ///< of the story
    kCharacterGroups = 0x100,
    kTeams = 0x200,
    kAbilityReleased = 0x400,
    kEquipped = 0x800,
    kBreakSkillMasterable = 0x1000,
    kGoldFrog = 0x2000,
    kNormal = 0x4000,
    kLastLevel = 0x8000,
    kVariable = 0x10000,
    kAssist = 0x20000,

    // What the menus ask for
    kForVariableSlot = 0x40000,
    kForGoldSupporters = 0x80000,
    kForSilverSupporters = 0x100000,
    kForAssistSlot = 0x200000,
    kForUnits = kElements | kRarities | kFrog | kFavorite | kBreakSkills | kSpecials | kParts |
                kCharacterGroups | kTeams | kVariable | kAssist,
    kForLimitBreak = kElements | kLastLevel,
    kForBreakSkills = kElements | kBreakSkills,
    kForAutoSale = kGoldFrog | kNormal,
    kForSupporters = kAbilityReleased | kEquipped,
};

enum Sort : uint32_t { kSortUnits = 2, kSortSupporters = 4, kSortLinkUnits = 8 };

} // namespace UnitFlag

/// A check box of the sort and filter menus. Its pictures are named by the keys, in
/// "literals_filter_button_file_name.json" and "literals_sort_button_file_name.json".
struct FilterIconValue {
    int32_t order;
    int32_t type; ///< its id, which the player's own filters store
    std::string onKey, offKey;
    uint32_t menuFlags;
    int32_t value;                 ///< a bit of `UnitTableFilter`, or a type of `UnitTableSort`
    bool isGrayWhereFixed = false; ///< lists that never show favourites show it, but it can't be pressed
};

/// A sign that the player can give to a filter of their own.
struct CustomFilterIcon {
    int32_t order;
    std::string image;
    int32_t tag;
};

/// What a list of units can be filtered and sorted by. All answers are in the order in which they are shown.
struct UnitSortData {
    using Entries = std::vector<FilterIconValue>;

    static const FilterIconValue kFilterIcon; ///< of the button that applies the filter
    static const Entries kFilterArray, kSortArray;
    static const std::vector<CustomFilterIcon> kCustomIconArray;

    // Null for one that isn't there.
    static const FilterIconValue* GetFilterArrayToType(int32_t type);
    static const FilterIconValue* GetSortArrayToType(int32_t type);
    static const CustomFilterIcon* GetCustomIconArrayToTag(int32_t tag);

    /// Whether the entry stands in one of the groups; never the variable abilities while they're switched
    /// off.
    static bool isEnableFilterFlag(const FilterIconValue& entry, uint32_t groups);
    static bool isEnableSortFlag(const FilterIconValue& entry, uint32_t groups)
    {
        return entry.menuFlags & groups;
    }
    static Entries GetFilterArrayToFilter(uint32_t groups);
    static Entries GetSortArrayToFilter(uint32_t groups);
};
